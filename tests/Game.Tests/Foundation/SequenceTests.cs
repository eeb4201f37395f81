namespace Corvane.Game.Tests.Foundation;

public sealed class SequenceTests
{
    private static IEnumerable<int> Lazy(params int[] items) => items.Where(_ => true);

    public static TheoryData<string, object?, object?> Results => new()
    {
        { "first of nothing", Lazy().First(), 0 },
        { "first that nobody is", new[] { "a" }.First(x => x == "b"), null },
        { "last of a lazy one", Lazy(1, 2, 3).Last(), 3 },
        { "skip in a list", new List<int> { 1, 2, 3 }.Skip(2).Joined(), "3" },
        { "skip fewer than none", Lazy(1, 2).Skip(-1).Joined(), "" },
        { "skip while", Lazy(1, 5, 1).SkipWhile(x => x < 3).Joined(), "5 1" },
        { "take none", Lazy(1, 2).Take(0).Joined(), "" },
        { "least of nothing", Lazy().Min(x => x), int.MaxValue },
        { "greatest of nothing", Lazy().Max(x => (float)x), float.MinValue },
        { "first of equals", new[] { (1, 'a'), (1, 'b') }.MinSource(x => x.Item1).Item2, 'a' },
        { "sorting keeps equals in order", new[] { (2, 'b'), (1, 'a'), (2, 'c') }.NewOrderBy(x => x.Item1).Select(x => x.Item2).Joined(), "a b c" },
        { "turned round", new[] { 1, 2, 3 }.Reverse().Joined(), "3 2 1" },
        { "each once", Lazy(1, 2, 1, 3, 2).Distinct().Joined(), "1 2 3" },
        { "one and a sequence", Lazy(1, 1).Union(1).Joined(), "1" },
        { "without", Lazy(1, 1, 2, 3).Except(Lazy(2)).Joined(), "1 3" },
        { "in both", Lazy(1, 1, 2, 3).Intersect(Lazy(3, 1, 1)).Joined(), "1 3" },
        { "exactly one", Lazy(1, 2, 3).OneAndOnlyOne(x => x > 1), false },
        { "for the log", new[] { 1, 2, 3 }.Log() + new Dictionary<string, int> { ["a"] = 1, ["b"] = 2 }.Log(), "{ 1, 2, 3 }{ [a-1], [b-2] }" },
        { "longer", Lazy(1, 2).SequenceEqual(Lazy(1, 2, 3)), false },
    };

    [Theory]
    [MemberData(nameof(Results))]
    public void Operators_give(string what, object? result, object? expected) => Assert.Equal((what, expected), (what, result));

    [Fact]
    public void A_seed_gives_the_same_order_for_ever()
    {
        var list = new List<int> { 0, 1, 2, 3, 4, 5, 6, 7, 8, 9 };
        list.Shuffle(0);
        Assert.Equal([0, 4, 5, 8, 2, 1, 3, 6, 9, 7], list);
    }

    [Fact]
    public void An_abandoned_walk_leaves_nothing_behind_for_the_next()
    {
        Assert.Equal(1, Lazy(1, 2, 1).Distinct().First());
        Assert.Equal("1 2", Lazy(1, 2, 1).Distinct().Joined());
    }

    [Fact]
    public void Only_these_fail_on_an_empty_sequence()
    {
        Assert.Equal("The collection does not contain exactly one element", Assert.Throws<InvalidOperationException>(() => Lazy().Single()).Message);
        Assert.Throws<ArgumentOutOfRangeException>(() => Lazy(1, 2, 3).ElementAt(3));
        Assert.Throws<ArgumentException>(() => Lazy().Max(x => x, (a, b) => a - b));
    }
}

internal static class TestWords
{
    public static string Joined<T>(this IEnumerable<T> sequence) => string.Join(' ', sequence);
}
