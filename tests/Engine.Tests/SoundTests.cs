namespace Corvane.Engine.Tests;

/// <summary>Without a device: what the game's clock says of sounds.</summary>
public sealed class SoundTests : IDisposable
{
    private const float FRAME = 1f / 60;

    private readonly World mWorld = new(new ContentLibrary
    {
        Sounds = new(
        [
            Item("shout", "Player", seconds: 0.5f),
            Item("wheel", "Level", seconds: 2, loops: true),
            Item("gate", "Level", seconds: 0.5f),
            Item("song", "Music", seconds: 3, loops: true),
            Item("dance", "Music", seconds: 3, loops: true),
            new() { Name = "steps", Category = "Player", Takes = [1000, 2000, 3000] },
            new() { Name = "hello", Category = "Interface", Throats = 2, Takes = [1000, 2000, 3000, 4000, 5000, 6000] },
        ]),
    });

    private SoundSystem Sound => mWorld.Sound;

    public void Dispose() => mWorld.Dispose();

    private static SoundItem Item(string name, string category, float seconds, bool loops = false) =>
        new() { Name = name, Category = category, Loops = loops, Takes = [(int)(seconds * SoundItem.RATE)] };

    private void Run(int frames)
    {
        for (int i = 0; i < frames; i++) mWorld.Step(FRAME);
    }

    /// <summary>In how many frames the sound ends; at most ten seconds.</summary>
    private int FramesLeft(SoundHandle sound)
    {
        int frames = 0;
        for (; sound.IsPlaying && frames < 600; frames++) Run(1);
        return frames;
    }

    [Theory]
    [InlineData("shout", 0, 0, 30)]
    [InlineData("shout", 0.25f, 0, 45)]
    [InlineData("shout", 0, 0.4f, 6)]
    [InlineData("wheel", 0, 0, 600)]
    public void A_sound_lasts_as_long_as_it_is_whatever_the_time_scale(string name, float delay, float startTime, int frames)
    {
        Run(7);
        Clock.Scale = 0;
        Assert.Equal(frames, FramesLeft(Sound.Play(name, delay: delay, startTime: startTime)));
    }

    [Fact]
    public void Sounds_leave_the_chance_of_the_game_alone()
    {
        RandomSource.Seed(1);
        float expected = RandomSource.Value;
        RandomSource.Seed(1);
        Sound.Play("steps");
        Assert.Equal(expected, RandomSource.Value);
    }

    [Fact]
    public void Everybody_speaks_with_his_own_throat_and_does_not_repeat_himself()
    {
        int before = -1;
        var said = new HashSet<int>();
        for (int i = 0; i < 40; i++)
        {
            Sound.Play("hello", throat: 3);
            int take = Sound.Find("hello")!.LastTake;
            Assert.NotEqual(before, take);
            said.Add(before = take);
        }
        Assert.Equal([1, 3, 5], said.Order());
    }

    [Fact]
    public void A_handle_knows_only_its_own_sound()
    {
        var first = Sound.Play("shout");
        Run(31);
        var second = Sound.Play("gate");
        first.Stop();
        first.Volume = 0;
        Assert.False(first.IsPlaying);
        Assert.Equal(("gate", 1f), (second.Item?.Name, second.Volume));
        default(SoundHandle).Stop();
    }

    [Fact]
    public void A_stopped_sound_fades_and_is_gone()
    {
        var wheel = Sound.Play("wheel");
        Run(10);
        wheel.Stop(0.2f);
        wheel.Stop(5);                           // it fades already
        Assert.Equal(12, FramesLeft(wheel));
        var waiting = Sound.Play("wheel", delay: 1);
        waiting.Stop(0.2f);
        Assert.False(waiting.IsPlaying);
    }

    [Fact]
    public void Categories_pause_and_resume_apart()
    {
        var gate = Sound.Play("gate");
        var shout = Sound.Play("shout");
        Run(10);
        Sound.PauseCategory("Level");
        shout.Paused = true;
        Run(100);
        Assert.True(gate.IsPlaying && gate.Paused && Sound.IsPlaying("shout"));
        Assert.Equal(30, FramesLeft(Sound.Play("gate")));             // began after the pause
        Sound.ResumeCategory("Player");                              // frees what was paused by its handle
        Assert.Equal(20, FramesLeft(shout));
        gate.Paused = false;                                         // an exception from its category's pause
        Assert.Equal(20, FramesLeft(gate));
        var wheel = Sound.Play("wheel");
        Sound.StopCategory("Level");
        Assert.False(wheel.IsPlaying);
    }

    [Fact]
    public void Music_knows_its_piece_and_fades_into_the_next()
    {
        var song = Sound.PlayMusic("song", 1);
        Run(60);
        Sound.PlayMusic("dance", 1);
        Assert.Equal("dance", Sound.Music.Item?.Name);
        Assert.Equal(60, FramesLeft(song));
        Sound.StopMusic(1);
        Assert.False(Sound.Music.IsPlaying);
        Assert.True(Sound.IsPlaying("dance"));   // fading
    }

    [Fact]
    public void A_loop_ends_with_the_object_that_it_follows_and_a_shout_is_heard_out()
    {
        var eel = mWorld.NewObject("eel");
        var wheel = Sound.Play("wheel", eel.Position, eel);
        var shout = Sound.Play("shout", eel.Position, eel);
        Run(5);
        eel.Destroy();
        Assert.InRange(FramesLeft(wheel), 6, 8);
        Assert.True(shout.IsPlaying);
    }

    [Fact]
    public void Takes_change_each_time_and_a_missing_sound_is_told_once()
    {
        var lines = new List<string>();
        var writer = Log.Writer;
        Log.Writer = line => lines.Add(line.Text);
        for (int i = 0; i < 3; i++) Assert.False(Sound.Play("drum").IsPlaying);
        Log.Writer = writer;
        Assert.Contains("\"drum\"", Assert.Single(lines));
        var lengths = Enumerable.Range(0, 50).Select(_ => FramesLeft(Sound.Play("steps"))).ToList();
        Assert.DoesNotContain(lengths.Zip(lengths.Skip(1)), pair => pair.First == pair.Second);
        Assert.Equal(3, lengths.Distinct().Count());
    }
}
