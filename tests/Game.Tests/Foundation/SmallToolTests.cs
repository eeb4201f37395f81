using vorel.Utils.UpdateSystem;

namespace Corvane.Game.Tests.Foundation;

public sealed class SmallToolTests : IDisposable
{
    private readonly HeadlessGame mGame = new();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void States_with_priority_hold_back_the_others()
    {
        var ran = new List<string>();
        var machine = new StateMachine<List<string>>(ran);
        foreach (string key in new[] { "a", "b", "first" })
            machine.AddState(key, key == "first", new DelegateState<List<string>>(log =>
            {
                log.Add(key);
                if (key == "a") machine.SetState("b");
            }));
        machine.SetState("first");
        machine.SetState("a");
        machine.SetState("first");
        Assert.Equal(["first"], ran);
        machine.NotifyCompletion("first");
        Assert.Equal(["first", "a", "first"], ran);            // b was asked for after the second "first"
        machine.NotifyCompletion("first");
        Assert.Equal("b", ran.Last());
    }

    [Fact]
    public void A_tank_gives_each_its_share_and_none_twice_in_a_row()
    {
        var tank = new TankSequenceManager(canRepeatSameSequence: false);
        Assert.Null(tank.SortSequence());
        tank.AddSequence("a", 2);
        tank.AddSequence("b", 1);
        object? last = null;
        for (int i = 0; i < 50; i++)
        {
            var drawn = tank.SortSequence();
            Assert.NotEqual(last, drawn);
            last = drawn;
        }

        var free = new TankSequenceManager(canRepeatSameSequence: true);
        free.AddSequence("a", 2);
        free.AddSequence("b", 1);
        for (int batch = 0; batch < 10; batch++) Assert.Equal(2, free.GetOccurrencesOfSequence([free.SortSequence()!, free.SortSequence()!, free.SortSequence()!], "a"));
    }

    [Theory]
    [InlineData(-1, null)]
    [InlineData(10, 10)]
    [InlineData(19, 10)]
    [InlineData(1000, 20)]
    public void Limits_hold_their_ends(int value, int? limit)
    {
        var limits = new LimitGenerator();
        limits.AddLimit(0, 9);
        limits.AddLimit(10, 19);
        limits.AddFinalLimit(20);
        Assert.Equal(limit, limits.GetLimit(value)?.InitialContainingValue);
    }

    private sealed class Save : IVersionFetcher<int>, IUpdate
    {
        public List<int> Versions { get; } = [1];
        public int GetActualVersion() => Versions[^1];
        public int GetUpdatedVersion() => 5;
        public void SetVersion(int version) => Versions.Add(version);
        public void Run() { }
    }

    [Fact]
    public void Old_data_comes_forward_step_by_step()
    {
        var save = new Save();
        var updates = new UpdateSystemManager<int>(save);
        foreach (int version in new[] { 3, 1, 2 }) updates.AddUpdate(version, save);
        updates.RunUpdates();
        updates.RunUpdates();
        Assert.Equal([1, 2, 3, 5], save.Versions);
    }

    [Fact]
    public void Doomed_components_are_found_no_more()
    {
        var box = mGame.World.NewObject("box");
        BoxCollider first = box.Add<BoxCollider>(), second = box.Add<BoxCollider>();
        SafeBehaviourManager.Destroy(first);
        Assert.Equal((first, second), (box.Find<BoxCollider>(), SafeBehaviourManager.GetComponent<BoxCollider>(box)));
    }

    [Fact]
    public void Tasks_start_later_and_wait_for_the_real_clock()
    {
        int done = 0;
        IEnumerator<Wait> Twice()
        {
            done++;
            yield return new WaitForRealSeconds(1).AsWait();
            done++;
        }
        Assert.Throws<ArgumentOutOfRangeException>(() => AsyncManager.ExecuteAction(null, -0.1f, () => done++));
        AsyncManager.Execute(null, 0.5f, Twice);
        mGame.Run(0.6f);
        Clock.Scale = 0;
        Assert.Equal(1, done);
        mGame.Run(1.1f);
        Assert.Equal(2, done);
    }

    [Fact]
    public void Pictures_on_a_line_change_every_sixth_frame_at_ten_a_second()
    {
        Sprite[] pictures = [Sprite.White, new("b", Texture.White, default, default, default), new("c", Texture.White, default, default, default)];
        var line = mGame.World.NewObject("line").Add<LineRenderer>();
        var animator = line.Object.Add<TextureCollectionMaterialAnimator>();
        animator.Textures = pictures;
        animator.Play();
        string shown = "";
        for (int i = 0; i < 18; i++)
        {
            mGame.Step();
            shown += line.Sprite!.Name[0];
        }
        Assert.Equal("wwwwwbbbbbbccccccw", shown);
    }
}
