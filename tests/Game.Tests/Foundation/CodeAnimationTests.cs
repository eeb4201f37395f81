using vorel.Utils.Animations;

namespace Corvane.Game.Tests.Foundation;

public sealed class CodeAnimationTests : IDisposable
{
    private readonly World mWorld = new();

    public CodeAnimationTests() => CodeAnimationManager.Initialize();

    public void Dispose() => mWorld.Dispose();

    private sealed class Heard(bool loop) : CodeAnimation<float, List<float>>([1, 2], [10f, 20f], 0f, loop)
    {
        protected override void Write(int index, List<float> target, float from, float to, float t) => target.Add(KeyValue.Mix(from, to, t));
    }

    [Theory]
    [InlineData(false, new float[] { 0, 0, 5, 10, 15, 20 })]
    [InlineData(true, new float[] { 0, 0, 5, 10, 15, 20, 0, 0, 5 })]
    public void Every_key_is_reached_even_while_time_stands_still(bool loop, float[] expected)
    {
        Clock.Scale = 0;
        var written = new List<float>();
        var animation = new Heard(loop);
        CodeAnimationManager.Instance.ActivateAnimation(animation, [written]);
        for (int i = 0; i < 30; i++)
        {
            mWorld.Step(0.1f);                                 // half a second in five frames: only every fifth value is looked at
        }
        Assert.Equal(20, written.Max(value => value), 3);
        Assert.Equal(loop, CodeAnimationManager.Instance.IsPlaying(animation, false));

        written.Clear();
        animation.ActivateAnimation([written], 1);
        bool hasEnded = false;
        for (int i = 0; i < (loop ? 6 : 4); i++) hasEnded = animation.Update(0.5f);
        Assert.Equal(expected, written);
        Assert.Equal(!loop, hasEnded);
    }

    [Fact]
    public void A_paused_animation_that_is_started_anew_runs_once()
    {
        var target = mWorld.NewObject("target");
        var animation = new GameobjectPositionAnimation([1], [new Vector3(10, 0, 0)], Vector3.Zero, false);
        var manager = CodeAnimationManager.Instance;
        manager.ActivateAnimation(animation, [target]);
        manager.PauseAnimation(animation);
        manager.ActivateAnimation(animation, [target]);
        manager.ResumeAnimation(animation);
        for (int i = 0; i < 6; i++) mWorld.Step(0.1f);
        Assert.Equal(5, target.Position.X, 3);
    }
}
