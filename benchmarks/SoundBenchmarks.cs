/*
 * Times the game's frame with many effects playing, then the mixing behind it, then the decoder
 * alone. Voices keeps its handles busy through a local Step and fills the mixer's buffer by hand.
 * Decoding needs no world and reads one music file straight from the sound bank.
 */
namespace Corvane.Benchmarks;

/// <summary>The built sounds of the game, played as loud as a boss fight. The content build itself says how long rendering takes.</summary>
public static class SoundBenchmarks
{
    private const int VOICES = 32;

    [Measures("32 voices and music")]
    public static void Voices(Report report)
    {
        using var world = new World(ContentLibrary.Load(ContentLibrary.FindFolder()));
        world.Sound.Listener = world.NewObject("ears");
        var mixer = world.Sound.Connect();
        world.Sound.PlayMusic("BGM_Boss_Final");
        // Step indexes this list up to VOICES, so the content must have at least 32 effects that
        // neither loop nor are music.
        var effects = world.Content.Sounds.Items.Where(item => !item.IsMusic && !item.Loops).Take(VOICES).ToList();
        var playing = new SoundHandle[VOICES];
        void Step()
        {
            for (int i = 0; i < VOICES; i++)
                if (!playing[i].IsPlaying) playing[i] = world.Sound.Play(effects[i].Name, new Vector3(i * 20, 0, 0));
            world.Step(1f / Clock.FRAMES_PER_SECOND);
        }
        var frame = new float[2 * SoundItem.RATE / Clock.FRAMES_PER_SECOND];
        // This step asks for the effects, and the wait below lets their files arrive before
        // anything is timed. After ten seconds the measuring begins anyway.
        Step();
        SpinWait.SpinUntil(() => world.Content.Sounds.Items.All(item => item.IsMusic || item.File is not null), TimeSpan.FromSeconds(10));
        report.Say("the game's frame with 32 sounds", 0.05, Report.Median(600, Step), "ms");
        // Step stays inside the timed action so that ended voices start again before each mix. The
        // figure therefore holds the game's frame too.
        report.Say("the device's thread: decoding and mixing a 60th of a second", 1, Report.Median(600, () => { Step(); mixer.Fill(frame); }), "ms");
        report.Say("the same, garbage", 0, Report.Bytes(600, () => { Step(); mixer.Fill(frame); }), "bytes");
    }

    [Measures("a second of music")]
    public static void Decoding(Report report)
    {
        var bank = SoundBank.Load(Path.Combine(ContentLibrary.FindFolder(), SoundBank.FOLDER));
        var file = new SoundFile(Path.Combine(bank.Folder, "Theme_Corvane_2" + SoundFile.EXTENSION));
        var decoder = new SoundDecoder();
        report.Say("decoding a second of music", 5, Report.Median(100, () =>
        {
            decoder.Open(file.Data, file.StartOf(0), channels: 2);
            // The length is read after each Next, and the last block may run past the second: with
            // blocks of 1024 at a rate of 48000, 47 blocks give 48128 frames.
            for (int frames = 0; frames < SoundItem.RATE; frames += decoder.Left.Length) decoder.Next();
        }), "ms");
    }
}
