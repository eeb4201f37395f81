namespace Corvane.Engine.Tests;

public sealed class TweenTests : IDisposable
{
    private readonly World mWorld = new();
    private readonly List<string> mHeard = [];

    public void Dispose()
    {
        mWorld.Dispose();
        Log.TakeErrors();
    }

    private void Frames(int count)
    {
        for (int i = 0; i < count; i++) mWorld.Step(1 / 60f);
    }

    [Fact]
    public void A_tween_waits_then_moves_from_where_the_object_is_and_takes_exactly_its_time()
    {
        var o = mWorld.NewObject("o");
        mWorld.Tweens.MoveLocal(o, Axis.Y, 100, 0.5f).After(0.25f).Eased(Ease.OutQuad).Then(() => mHeard.Add("there"));
        Frames(10);
        o.Position = new(7, 20, 0);
        Frames(5 + 15);
        Assert.Equal(new Vector3(7, 20 + 80 * 0.75f, 0), Rounded(o.Position));
        Frames(14);
        Assert.Empty(mHeard);
        Frames(1);
        Assert.Equal((new Vector3(7, 100, 0), "there", 0), (o.Position, Assert.Single(mHeard), mWorld.Tweens.Count));
    }

    [Fact]
    public void It_goes_back_and_forth_in_its_own_time()
    {
        float value = -1;
        var tween = mWorld.Tweens.Run(null, 0f, 10f, 0.1f, v => value = v).BackAndForth(2).Unscaled();
        Clock.Scale = 0;
        float[] seen = [.. Enumerable.Range(0, 24).Select(_ => { Frames(1); return MathF.Round(value, 1); })];
        Assert.Equal((5f, 10f, 0f, 10f, 0f), (seen[2], seen[5], seen[11], seen[17], seen[23]));
        Assert.False(tween.IsRunning);
    }

    [Fact]
    public void Whatever_ends_a_tween_early_ends_it_silently()
    {
        SceneObject cancelled = mWorld.NewObject("cancelled"), destroyed = mWorld.NewObject("destroyed"), other = mWorld.NewObject("other");
        var picture = cancelled.Add<SpriteRenderer>();
        mWorld.Tweens.Fade(picture, 0, 0.1f).Then(() => mHeard.Add("faded"));
        mWorld.Tweens.Scale(destroyed, 2, 0.1f).Then(() => mHeard.Add("scaled"));
        mWorld.Tweens.Call(other, 0.1f, () => mHeard.Add("called"));
        mWorld.Tweens.Call(other, -1, () => mWorld.Tweens.Call(other, -1, () => mHeard.Add("next frame")));
        Frames(3);
        mWorld.Tweens.Cancel(cancelled);
        destroyed.Destroy();
        Frames(10);
        Assert.Equal(["next frame", "called"], mHeard);
        Assert.Equal(0.5f, picture.Color.A, 3);
        Assert.Empty(Log.Errors);
    }

    [Fact]
    public void Every_easing_leads_from_start_to_end()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal((0f, 1f), (MathF.Round(ease.At(0), 4), MathF.Round(ease.At(1), 4)));
            float largestStep = Enumerable.Range(1, 200).Max(i => MathF.Abs(ease.At(i / 200f) - ease.At((i - 1) / 200f)));
            Assert.True(largestStep < 0.15f, $"{ease} leaps by {largestStep}");
        }
        Assert.Equal((0.125f, 0.875f), (Ease.InCubic.At(0.5f), Ease.OutCubic.At(0.5f)));
        Assert.True(Ease.OutBack.At(0.7f) > 1 && Ease.Spring.At(0.35f) > 1 && Ease.OutBounce.At(0.8f) < 1);
    }

    private static Vector3 Rounded(Vector3 v) => new(MathF.Round(v.X, 2), MathF.Round(v.Y, 2), MathF.Round(v.Z, 2));
}
