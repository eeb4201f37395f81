namespace Corvane.Game.Tests.Characters;

public sealed class AttackChoiceTests
{
    private sealed record Starter(string SquaredRangeID) : IAttackStarterState
    {
        public int AttackPriority => 1;
        public int MaxRange => 0;
        public int MinRange => 0;
        public bool IsRanged => false;
        public AggroCategories AggroCategory => AggroCategories.SmallMelee;
        public int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.NONE;
        public int GetMaxRange() => MaxRange;
    }

    [Theory]
    [InlineData(3, 1, 0, "", 75, 25, 0)]
    [InlineData(0, 0, 0, "", 33, 33, 33)]                // none is left: all are equal
    [InlineData(0, -1, 5, "c", 50, 50, 0)]               // the only one that is left doesn't suit
    [InlineData(1, 1, 1, "abc", 0, 0, 0)]
    public void Attacks_come_as_often_as_they_are_left(int a, int b, int c, string unsuitable, int shareOfA, int shareOfB, int shareOfC)
    {
        const int DRAWS = 10_000, PERCENT = DRAWS / 100, TOLERANCE = 3;
        RandomSource.Seed(5);
        var starters = new OrderedDictionary<IAttackStarterState, int> { [new Starter("a")] = a, [new Starter("b")] = b, [new Starter("c")] = c };
        var drawn = new Dictionary<string, int> { ["a"] = 0, ["b"] = 0, ["c"] = 0, ["none"] = 0 };
        for (int i = 0; i < DRAWS; i++)
            drawn[AttackStarterSelectorTemplates.SelectOneAttackStarter(starters, starter => !unsuitable.Contains(starter.SquaredRangeID), true)?.SquaredRangeID ?? "none"]++;
        Assert.InRange(drawn["a"] / PERCENT, shareOfA - TOLERANCE, shareOfA + TOLERANCE);
        Assert.InRange(drawn["b"] / PERCENT, shareOfB - TOLERANCE, shareOfB + TOLERANCE);
        Assert.InRange(drawn["c"] / PERCENT, shareOfC - TOLERANCE, shareOfC + TOLERANCE);
    }
}
