using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>
/// The loudspeaker. Its own thread asks the mixer for samples. The game's timing never depends on it: without a device, or with one
/// that swallows sound without playing it, everything goes on in silence.
/// </summary>
public sealed unsafe class SoundDevice : IDisposable
{
    private const int CHANNELS = 2, BITS = 32;
    private const double MOST_AHEAD = 0.5;       // seconds; real devices keep far less in store

    private static SoundMixer? sMixer;
    private static long sStart, sFrames;

    private readonly AudioStream mStream;

    private SoundDevice(SoundMixer mixer)
    {
        (sMixer, sStart, sFrames) = (mixer, Stopwatch.GetTimestamp(), 0);
        mStream = Raylib.LoadAudioStream(SoundItem.RATE, BITS, CHANNELS);
        Raylib.SetAudioStreamCallback(mStream, &Fill);
        Raylib.PlayAudioStream(mStream);
    }

    /// <summary>None when the machine has no sound device.</summary>
    public static SoundDevice? TryOpen(SoundSystem sound)
    {
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady()) return new(sound.Connect());
        Log.Info("no sound device: the game plays in silence");
        return null;                             // any other sound call of the library would crash now
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* samples, uint frames)
    {
        var buffer = new Span<float>(samples, CHANNELS * (int)frames);
        if (sMixer is { } mixer) mixer.Fill(buffer);
        else buffer.Clear();

        // A device without a clock takes sound as fast as it gets it, and would keep a core busy.
        sFrames += frames;
        double ahead = sFrames / (double)SoundItem.RATE - Stopwatch.GetElapsedTime(sStart).TotalSeconds;
        if (ahead > MOST_AHEAD) Thread.Sleep(TimeSpan.FromSeconds(ahead - MOST_AHEAD / 2));
    }

    /// <summary>Can take a second or two: let the window go first.</summary>
    public void Dispose()
    {
        sMixer = null;
        Raylib.StopAudioStream(mStream);
        Raylib.UnloadAudioStream(mStream);
        Raylib.CloseAudioDevice();
    }
}
