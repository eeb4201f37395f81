using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>
/// The loudspeaker. Its own thread asks the mixer for samples. The game's timing never depends on it: without a device, or with one
/// that swallows sound without playing it, everything goes on in silence.
/// Closing it can take a second or two: create it before the window, so that the window goes first.
/// </summary>
public sealed unsafe partial class SoundDevice : IDisposable
{
    private const int CHANNELS = 2, BITS = 32;
    private const double MOST_AHEAD = 0.5;       // seconds; real devices keep far less in store

    private static volatile SoundMixer? sMixer;
    private static long sStart, sFrames;

    private AudioStream mStream;
    private bool mIsOpen;

    /// <summary>False when the machine has no sound device.</summary>
    public bool TryOpen(SoundSystem sound)
    {
        if (OperatingSystem.IsLinux()) SilenceComplaints();
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Info("there is no sound device: the game plays in silence");
            return false;                        // any other sound call of the library would crash now
        }
        (sMixer, sStart, sFrames) = (sound.Connect(), Stopwatch.GetTimestamp(), 0);
        mStream = Raylib.LoadAudioStream(SoundItem.RATE, BITS, CHANNELS);
        Raylib.SetAudioStreamCallback(mStream, &Fill);
        Raylib.PlayAudioStream(mStream);
        return mIsOpen = true;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* samples, uint frames)
    {
        var buffer = new Span<float>(samples, CHANNELS * (int)frames);
        if (sMixer is not { } mixer)
        {
            buffer.Clear();
            return;
        }
        try { mixer.Fill(buffer); }
        catch (Exception e)                      // here it would end the program on the spot
        {
            sMixer = null;
            buffer.Clear();
            Log.Error("the mixer, so the game goes on in silence", e);
        }

        // A device without a clock takes sound as fast as it gets it, and would keep a core busy.
        sFrames += frames;
        double ahead = sFrames / (double)SoundItem.RATE - Stopwatch.GetElapsedTime(sStart).TotalSeconds;
        if (ahead > MOST_AHEAD) Thread.Sleep(TimeSpan.FromSeconds(ahead - MOST_AHEAD));
    }

    public void Dispose()
    {
        if (!mIsOpen) return;
        mIsOpen = false;
        sMixer = null;
        Raylib.StopAudioStream(mStream);
        Raylib.UnloadAudioStream(mStream);
        Raylib.CloseAudioDevice();
    }

    /// <summary>Where there is no sound card, the system's library would write thirty lines about it to the console.</summary>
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
