namespace Corvane.Engine.Tests;

public sealed class FrameTaskTests : IDisposable
{
    private readonly World mWorld = new();
    private readonly List<string> mHeard = [];

    public void Dispose() => mWorld.Dispose();

    private IEnumerator<Wait> Steps(string name)
    {
        try
        {
            mHeard.Add(name + " starts");
            yield return Wait.Frame;
            mHeard.Add(name + " second frame");
            yield return Wait.Seconds(0.5f);
            mHeard.Add(name + " half a second later");
        }
        finally { mHeard.Add(name + " ends"); }
    }

    private IEnumerator<Wait> After(FrameTask other)
    {
        yield return Wait.For(other);
        mHeard.Add("after");
    }

    [Fact]
    public void A_task_starts_at_once_and_waits_for_what_it_says()
    {
        var task = mWorld.Tasks.Start(Steps("a"));
        mWorld.Tasks.Start(After(task));
        Assert.Equal(["a starts"], mHeard);
        mWorld.Step(0.1f);
        for (int i = 0; i < 5; i++)
        {
            Assert.Equal(["a starts", "a second frame"], mHeard);
            mWorld.Step(0.1f);
        }
        Assert.False(task.IsRunning);
        mWorld.Step(0.1f);
        Assert.Equal(["a starts", "a second frame", "a half a second later", "a ends", "after"], mHeard);
    }

    [Fact]
    public void A_stopped_task_cleans_up_and_its_handle_does_not_reach_the_next_one()
    {
        var first = mWorld.Tasks.Start(Steps("a"));
        first.Stop();
        Assert.Equal(["a starts", "a ends"], mHeard);
        mWorld.Step(0.1f);
        var second = mWorld.Tasks.Start(Steps("b"));
        first.Stop();
        Assert.True(second.IsRunning);
    }

    private static IEnumerator<Wait> FailingAtItsEnd()
    {
        try { yield return Wait.Seconds(1); }
        finally { throw new InvalidOperationException("no end"); }
    }

    [Fact]
    public void A_task_that_fails_while_it_is_stopped_harms_nobody_else()
    {
        var owner = mWorld.NewObject("owner");
        mWorld.Tasks.Start(FailingAtItsEnd(), owner);
        mWorld.Tasks.Start(Steps("a"));
        owner.Destroy();
        mWorld.Step(0.1f);
        mWorld.Step(0.1f);
        Assert.Contains("no end", Assert.Single(Log.TakeErrors()));
        Assert.Contains("a second frame", mHeard);
    }

    [Fact]
    public void A_task_with_an_owner_ends_with_it()
    {
        var owner = mWorld.NewObject("owner");
        var task = mWorld.Tasks.Start(Steps("a"), owner);
        owner.Destroy();
        mWorld.Step(0.1f);
        mWorld.Step(0.1f);
        Assert.False(task.IsRunning);
    }

    [Fact]
    public void The_end_of_a_frame_in_which_its_scene_has_gone_runs_no_task()
    {
        IEnumerator<Wait> WaitForTheEnd()
        {
            yield return Wait.EndOfFrame;
            mHeard.Add("a destroyed owner's task");
        }

        IEnumerator<Wait> OpenNextScene()
        {
            yield return Wait.Frame;
            mWorld.OpenScene("next", []);
        }

        mWorld.Tasks.Start(WaitForTheEnd(), mWorld.NewObject("owner"));
        mWorld.Tasks.Start(OpenNextScene());
        mWorld.Step(0.1f);
        Assert.Equal("next", mWorld.SceneName);
        Assert.Empty(mHeard);
    }
}
