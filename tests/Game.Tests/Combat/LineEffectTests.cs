namespace Corvane.Game.Tests.Combat;

public sealed class LineEffectTests : IDisposable
{
    private readonly World mWorld = new();

    public LineEffectTests() => GameTimeScheduler.Create();

    public void Dispose() => mWorld.Dispose();

    [Fact]
    public void A_chain_hangs_between_its_ends_and_runs_back_when_the_hook_returns()
    {
        SceneObject from = mWorld.NewObject("from"), to = mWorld.NewObject("to"), chain = mWorld.NewObject("chain");
        to.Position = new(100, 0, 0);
        var line = chain.Add<LineRenderer>();
        var effect = chain.Add<DavedHookChain>();
        effect.StartLineEffect(from, to);
        effect.StartLineEffect(from, to);
        Assert.Equal([0, 25, 50, 75, 100], line.Points.ToArray().Select(point => point.X));
        Assert.Equal(100 / 150f, line.TextureScale);
        for (int i = 0; i < 4; i++) mWorld.Step(0.1f);
        Assert.Equal(-0.06f, line.TextureOffset, 4);                 // one redraw a frame, though it was started twice
        effect.RevertDirection();
        for (int i = 0; i < 4; i++) mWorld.Step(0.1f);
        Assert.Equal(-0.02f, line.TextureOffset, 4);
        effect.StopLineEffect();
        Assert.False(line.Enabled);
    }

    [Theory]
    [InlineData(SortingOrderEnum._08_GroundAttack, 3, -300)]
    [InlineData(SortingOrderEnum._05_Puzzle, 5, -1300)]
    [InlineData(SortingOrderEnum._00_Water, 1, -2200)]
    [InlineData(SortingOrderEnum._10_Above, 1, 100)]
    public void Bands_lie_upon_each_other(SortingOrderEnum band, int subLayer, int order)
    {
        var o = mWorld.NewObject("sign");
        var picture = o.Add<SpriteRenderer>();
        o.Add<ChangeSortingOrder>(change => change.SubLayer = subLayer).SetLayer(band);
        Assert.Equal(order, picture.SortingOrder);
    }
}
