using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Corvane.Engine.Window;

/// <summary>
/// The loudspeaker. Its own thread asks the mixer for samples. The game's timing never depends on it: without a device, or with one
/// that swallows sound without playing it, everything goes on in silence.
/// </summary>
public sealed unsafe partial class SoundDevice : IDisposable
{
    private const int CHANNELS = 2;
    private const int MOST_SAMPLES = 4096;
    private const double MOST_AHEAD = 0.5;       // seconds; real devices keep far less in store

    private static volatile SoundMixer? sMixer;
    private static long sStart, sFrames;

    private SDL_AudioStream* mStream;

    /// <summary>False when the machine has no sound device.</summary>
    public bool TryOpen(SoundSystem sound)
    {
        WindowLibrary.Begin();
        if (OperatingSystem.IsLinux()) SilenceComplaints();
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = CHANNELS, freq = SoundItem.RATE };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) mStream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
        if (mStream is null)
        {
            Log.Notice($"there is no sound device, so the game plays in silence until it is started with one ({SDL_GetError()})");
            return false;
        }
        (sMixer, sStart, sFrames) = (sound.Connect(), Stopwatch.GetTimestamp(), 0);
        SDL_ResumeAudioStreamDevice(mStream);
        return true;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint unused, SDL_AudioStream* stream, int wanted, int total)
    {
        float* samples = stackalloc float[MOST_SAMPLES];
        for (int left = wanted / sizeof(float); left > 0; left -= MOST_SAMPLES)
        {
            var buffer = new Span<float>(samples, Math.Min(left, MOST_SAMPLES));
            if (sMixer is not { } mixer) return;
            try { mixer.Fill(buffer); }
            catch (Exception e)                      // here it would end the program on the spot
            {
                sMixer = null;
                Log.Error("the mixer, so the game goes on in silence", e);
                return;
            }
            SDL_PutAudioStreamData(stream, (nint)samples, buffer.Length * sizeof(float));
            sFrames += buffer.Length / CHANNELS;
        }

        // A device without a clock takes sound as fast as it gets it, and would keep a core busy.
        double ahead = sFrames / (double)SoundItem.RATE - Stopwatch.GetElapsedTime(sStart).TotalSeconds;
        if (ahead > MOST_AHEAD) Thread.Sleep(TimeSpan.FromSeconds(ahead - MOST_AHEAD));
    }

    public void Dispose()
    {
        if (mStream is null) return;
        sMixer = null;
        SDL_DestroyAudioStream(mStream);
        mStream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    /// <summary>Where there is no sound card, the system's library would write ten lines about it to the console.</summary>
    private static void SilenceComplaints()
    {
        try { snd_lib_error_set_handler(&Ignore); }
        catch (DllNotFoundException) { }         // other systems of sound have other libraries
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }

    [LibraryImport("libasound.so.2")]
    private static partial int snd_lib_error_set_handler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);
}
