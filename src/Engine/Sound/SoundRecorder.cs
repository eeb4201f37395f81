using System.Globalization;

namespace Corvane.Engine;

/// <summary>
/// Stands in for the loudspeaker, and writes down what players would hear. Each frame of the game gives its share of the file, however fast
/// the game runs. Beside it lies a list of when each sound began: "SECONDS NAME".
/// </summary>
public sealed class SoundRecorder(string path) : IDisposable
{
    private const int CHANNELS = 2;

    private readonly WaveFile mFile = new(path, CHANNELS);
    private readonly StreamWriter mList = File.CreateText(Path.ChangeExtension(path, ".txt"));
    private readonly float[] mSamples = new float[CHANNELS * SoundItem.RATE / Clock.FRAMES_PER_SECOND];
    private SoundSystem? mSound;
    private SoundMixer? mMixer;
    private int mFrames;

    /// <summary>After each frame of the game. It may be another game than the last time: scripts can start it again.</summary>
    public void Record(SoundSystem sound)
    {
        if (mSound != sound)
        {
            (mSound, mMixer) = (sound, sound.Connect(waitsForFiles: true));
            sound.Began = name => mList.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{mFrames / (float)Clock.FRAMES_PER_SECOND:0.000} {name}"));
        }
        mMixer!.Fill(mSamples);
        mFile.Write(mSamples);
        mFrames++;
    }

    public void Dispose()
    {
        mFile.Dispose();
        mList.Dispose();
    }
}
