using Corvane.Content.Sound;

namespace Corvane.Content.Tests.Sound;

/// <summary>What would reach the loudspeaker.</summary>
public sealed class SoundMixerTests : IDisposable
{
    private const int FRAMES_A_STEP = SoundItem.RATE / Clock.FRAMES_PER_SECOND;

    private readonly string mFolder = Directory.CreateTempSubdirectory().FullName;
    private readonly World mWorld;
    private readonly SoundMixer mMixer;

    public SoundMixerTests()
    {
        SoundItem[] items = [Record("hum", 0.2f, loops: true), Record("song", 0.2f, loops: true, isMusic: true), Record("horn", 0.5f)];
        mWorld = new(new ContentLibrary { Sounds = new(items, [new() { Name = "menu", Music = -20 }, new() { Name = "cave", Echo = 0 }], mFolder) });
        mMixer = mWorld.Sound.Connect();
        foreach (var item in items) mWorld.Content.Sounds.Request(item);
        SpinWait.SpinUntil(() => items.All(item => item.File is not null), TimeSpan.FromSeconds(10));
    }

    public void Dispose()
    {
        mWorld.Dispose();
        Directory.Delete(mFolder, true);
    }

    /// <summary>A soft tone of 100 Hz that fits into a loop.</summary>
    private SoundItem Record(string name, float seconds, bool loops = false, bool isMusic = false)
    {
        float[] tone = [.. Enumerable.Range(0, (int)(seconds * SoundItem.RATE)).Select(i => 0.25f * MathF.Cos(MathF.Tau * 100 * i / SoundItem.RATE))];
        SoundFile.Write(Path.Combine(mFolder, name + SoundFile.EXTENSION), 0, [(tone.Length, SoundEncoder.Encode([tone], loops))]);
        return new() { Name = name, Category = "Level", Loops = loops, IsMusic = isMusic, Takes = [tone.Length] };
    }

    /// <summary>Plays some frames of the game, and answers what was heard meanwhile.</summary>
    private float[] Step(int frames)
    {
        var heard = new float[frames * FRAMES_A_STEP * 2];
        for (int i = 0; i < frames; i++)
        {
            mWorld.Step(1f / Clock.FRAMES_PER_SECOND);
            mMixer.Fill(heard.AsSpan(i * FRAMES_A_STEP * 2, FRAMES_A_STEP * 2));
        }
        return heard;
    }

    private static float Peak(float[] heard, int side) => heard.Where((_, i) => i % 2 == side).Max(Math.Abs);

    private (float Left, float Right) Peaks()
    {
        Step(3);                                                  // until all changes are smoothed
        float[] heard = Step(3);
        return (Peak(heard, 0), Peak(heard, 1));
    }

    private void ExpectPeaks(float both)
    {
        var (left, right) = Peaks();
        Assert.Equal(both, left, 0.12f * both + 0.001f);
        Assert.Equal(both, right, 0.12f * both + 0.001f);
    }

    [Fact]
    public void Volumes_pauses_and_mixes_are_heard()
    {
        var hum = mWorld.Sound.Play("hum");
        ExpectPeaks(0.25f);
        hum.Volume = 0.4f;
        ExpectPeaks(0.1f);
        mWorld.Sound.PauseCategory("Level");
        ExpectPeaks(0);
        mWorld.Sound.PlayMusic("song", 0);
        mWorld.Sound.MusicVolume = -6.02f;
        ExpectPeaks(0.125f);
        mWorld.Sound.SetMix("menu", 0.1f);
        Step(6);
        ExpectPeaks(0.0125f);
        mWorld.SetApplicationPaused(true);
        ExpectPeaks(0);
    }

    [Fact]
    public void A_damaged_sound_does_no_harm_to_the_others()
    {
        string file = Path.Combine(mFolder, "scrap" + SoundFile.EXTENSION);
        File.WriteAllBytes(file, [.. Enumerable.Repeat((byte)255, 100)]);
        Assert.Throws<InvalidDataException>(() => new SoundFile(file));

        mWorld.Sound.Play("hum");
        foreach (byte damage in new byte[] { 0, 1, 127, 255 })
        {
            var horn = mWorld.Content.Sounds.Find("horn")!.File!;
            horn.Data.AsSpan(horn.StartOf(0)).Fill(damage);
            mWorld.Sound.Play("horn");
            Assert.All(Step(40), sample => Assert.InRange(sample, -1, 1));
        }
        ExpectPeaks(0.25f);
    }

    [Fact]
    public void Placed_sounds_come_from_their_side_and_fade_with_the_distance()
    {
        mWorld.Sound.Listener = mWorld.NewObject("ears");
        var crab = mWorld.NewObject("crab");
        var hum = mWorld.Sound.Play("hum", crab.Position, crab);
        ExpectPeaks(0.25f);
        crab.Position = new(500, 0, 0);
        var (left, right) = Peaks();
        Assert.True(right > 1.5f * left && left > 0.1f, $"{left} {right}");
        crab.Position = new(0, 0, 5000);
        ExpectPeaks(0);
        hum.SpatialBlend = 0;
        ExpectPeaks(0.25f);
    }

    [Fact]
    public void Nothing_clicks_and_a_sound_is_heard_to_its_end()
    {
        var hum = mWorld.Sound.Play("hum");
        float[] heard = Step(60);                                 // five times over the loop's seam
        hum.Stop();
        heard = [.. heard, .. Step(2)];
        float steepest = heard.Skip(2).Zip(heard).Max(pair => Math.Abs(pair.First - pair.Second));
        Assert.InRange(steepest, 0, 0.01f);
        ExpectPeaks(0);

        mWorld.Sound.Play("horn");
        heard = Step(40);
        Assert.InRange(Array.FindLastIndex(heard, sample => Math.Abs(sample) > 0.01f) / 2, 0.49f * SoundItem.RATE, 0.5f * SoundItem.RATE);
        mWorld.Sound.Play("horn", startTime: 0.4f);
        heard = Step(40);
        Assert.InRange(Array.FindLastIndex(heard, sample => Math.Abs(sample) > 0.01f) / 2, 0.09f * SoundItem.RATE, 0.1f * SoundItem.RATE);
    }

    [Fact]
    public void A_recording_holds_each_frame_and_names_each_sound()
    {
        string path = Path.Combine(mFolder, "play.wav");
        mWorld.Content.Sounds.Find("horn")!.File = null;          // not read yet: the recording waits for it
        mWorld.Content.Sounds.Find("horn")!.IsRequested = false;
        using (var recorder = new SoundRecorder(path))
            for (int frame = 0; frame < 30; frame++)
            {
                if (frame == 12) mWorld.Sound.Play("horn");
                mWorld.Step(1f / Clock.FRAMES_PER_SECOND);
                recorder.Record(mWorld.Sound);
            }
        Assert.Equal(["0.200 horn"], File.ReadAllLines(Path.ChangeExtension(path, ".txt")));
        const int HEAD = 44, FRAME_BYTES = 4 * FRAMES_A_STEP;
        byte[] wave = File.ReadAllBytes(path);
        Assert.Equal((HEAD + 30 * FRAME_BYTES, 30 * FRAME_BYTES), (wave.Length, BitConverter.ToInt32(wave, 40)));
        Assert.InRange(wave.AsSpan(HEAD).IndexOfAnyExcept((byte)0), 12 * FRAME_BYTES, 13 * FRAME_BYTES);
    }

    [Fact]
    public void A_cave_answers_placed_sounds()
    {
        mWorld.Sound.SetMix("cave");
        mWorld.Sound.Play("horn", Vector3.Zero).Stop(0.1f);
        Step(20);
        Assert.InRange(Peak(Step(5), 0), 0.001f, 0.2f);
        Step(200);
        ExpectPeaks(0);
    }
}
