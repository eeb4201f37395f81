namespace Corvane.Game.Tests.Foundation;

public sealed class PauseTests : IDisposable
{
    private readonly World mWorld = new();

    public PauseTests()
    {
        GameTimeScheduler.Create();
        OverallPausableBehaviourGroup.Create();
    }

    public void Dispose() => mWorld.Dispose();

    private sealed class Waiter : PausableBehaviour
    {
        public int Frames { get; private set; }
        protected override void UpdateWhenNotPaused() => Frames++;
    }

    private (Waiter, Body, Animator, ParticleEmitter) NewActor(string name)
    {
        var actor = mWorld.NewObject(name);
        return (actor.Add<Waiter>(), actor.Add<Body>(b => b.Velocity = new(100, 0, 0)), actor.Add<Animator>(), actor.Add<ParticleEmitter>(p => p.Speed = 2));
    }

    [Fact]
    public void The_first_request_freezes_the_last_release_frees_exactly_what_was_frozen()
    {
        var (waiter, body, animator, particles) = NewActor("frozen");
        var (sparedWaiter, sparedBody, _, _) = NewActor("spared");
        animator.Enabled = false;
        var pause = PhysicsPauseManager.Instance;
        pause.Pause(sparedBody.Object);
        pause.Pause(this);
        var (bornWaiter, _, _, _) = NewActor("born in the pause");
        mWorld.Step(0.1f);
        Assert.Equal((0, 1, 1), (waiter.Frames, sparedWaiter.Frames, bornWaiter.Frames));
        Assert.Equal((0f, 0f, 10f), (body.Object.Position.X, particles.Speed, sparedBody.Object.Position.X));
        pause.Resume(this);
        mWorld.Step(0.1f);
        Assert.Equal(0, waiter.Frames);
        waiter.Object.Active = false;                          // asleep when the pause ends, and yet not frozen for ever
        pause.Resume(sparedBody.Object);
        pause.Resume(this);
        waiter.Object.Active = true;
        mWorld.Step(0.1f);
        Assert.Equal((1, 2f, false, false), (waiter.Frames, particles.Speed, animator.Enabled, pause.IsPaused));
        Assert.Equal(10, body.Object.Position.X, 3);
    }

    [Fact]
    public void Time_comes_back_at_the_scale_it_had_and_sleepers_hear_the_end_of_a_logical_pause()
    {
        Clock.Scale = 0.5f;
        TimeScalePauseManager.Instance.Pause(this);
        Assert.Equal(0, Clock.Scale);
        TimeScalePauseManager.Instance.Resume(this);
        Assert.Equal(0.5f, Clock.Scale);

        var (waiter, _, _, _) = NewActor("sleeper");
        LogicalPauseManager.Instance.Pause(this);
        waiter.Object.Active = false;
        LogicalPauseManager.Instance.Resume(this);
        Assert.False(waiter.IsPaused);
    }

    [Fact]
    public void What_several_hold_back_is_free_when_the_last_has_let_go_or_was_destroyed()
    {
        var heard = new List<bool>();
        var held = new Semaphore(changed => heard.Add(changed.IsLocked));
        var (lesson, gate) = (mWorld.NewObject("lesson"), mWorld.NewObject("gate"));
        held.SetLock(lesson, true);
        held.SetLock(lesson, true);
        held.AddLock(gate);
        Assert.Equal("lesson, gate", $"{held}");
        held.RemoveLock(this);                                 // who has none
        held.SetLock(lesson, false);
        Assert.Equal("gate", $"{held}");
        held.AddLock(lesson);
        held.RemoveLock();                                     // without a name: the newest
        Assert.Equal("gate", $"{held}");
        gate.Destroy();
        mWorld.Step(0.1f);
        held.RemoveLocksOfDestroyed();
        Assert.Equal([true, false], heard);
    }
}
