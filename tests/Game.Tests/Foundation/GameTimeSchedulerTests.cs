using static vorel.Utils.GameTimeScheduler;

namespace Corvane.Game.Tests.Foundation;

public sealed class GameTimeSchedulerTests : IDisposable
{
    private readonly World mWorld = new();
    private readonly List<string> mHeard = [];

    public GameTimeSchedulerTests() => Create();

    public void Dispose()
    {
        mWorld.Dispose();
        Log.TakeErrors();
    }

    private void Run(float seconds)
    {
        for (int i = 0; i < MathF.Round(seconds * 10); i++) mWorld.Step(0.1f);
    }

    private Action Say(string what) => () => mHeard.Add($"{what} at {Clock.UnscaledNow:0.0}");

    [Fact]
    public void A_pause_holds_what_exists_then_and_lets_the_rest_run()
    {
        Schedule(ScheduleType.Normal, Say("before"), 1, 1.05f);
        Schedule(ScheduleType.TimeScaleIndependent, Say("unscaled"), 1, 2.05f);
        Run(0.6f);
        SetPause(true);
        Schedule(ScheduleType.Normal, Say("during"), 1, 1.05f);
        Run(5);
        SetPause(false);
        Run(1);
        Assert.Equal(["during at 1.7", "unscaled at 2.1", "before at 6.1"], mHeard);
    }

    [Fact]
    public void Time_beyond_an_interval_counts_for_the_next_call_but_a_pass_calls_once()
    {
        var payload = Schedule(ScheduleType.Normal, Say("tick"), 3, 0.04f);
        Run(0.2f);
        Assert.Equal((2, false), (mHeard.Count, payload.HasFinished()));
        Run(0.5f);
        Assert.Equal((3, true), (mHeard.Count, payload.HasFinished()));
    }

    [Fact]
    public void An_action_that_fails_is_over_and_the_others_run()
    {
        Schedule(ScheduleType.Normal, () => throw new InvalidOperationException("planned"), 1, 0.05f);
        Schedule(ScheduleType.Normal, Say("next"), 1, 0.05f);
        Run(0.5f);
        Assert.Single(mHeard);
        Assert.Single(Log.TakeErrors());
    }

    [Fact]
    public void Actions_can_stop_schedule_and_be_named_while_a_pass_runs()
    {
        var doomed = new SchedulePayload?[1];
        Schedule(ScheduleType.Normal, () =>
        {
            doomed[0]!.Stop();
            Schedule(ScheduleType.Normal, Say("born"), 1, 0.05f);
            RemoveAll(Never);
        }, 1, 0.05f);
        doomed[0] = Schedule(ScheduleType.Normal, Say("doomed"), 1, 0.05f);
        Schedule(ScheduleType.LateUpdate, Never, 0.05f);
        Run(0.1f);
        Assert.Empty(mHeard);
        Run(0.1f);
        Assert.Equal(["born at 0.2"], mHeard);
        Assert.False(IsRunning(Never));
    }

    private static void Never() => Assert.Fail("was removed before its turn");

    [Fact]
    public void A_single_call_without_delay_runs_at_once_and_a_next_frame_action_in_the_next_frame()
    {
        Schedule(ScheduleType.Normal, Say("now"), 1, 0);
        NextFrameScheduler.Create();
        mWorld.NewObject("queues").Add<GameObjectBridgeBehaviour>(b => b.Initialize(_ =>
        {
            if (Clock.Frame == 1) NextFrameScheduler.Schedule(Say("next"));
        }, null, null, null));
        Run(0.3f);
        Assert.Equal(["now at 0.0", "next at 0.2"], mHeard);
    }
}
