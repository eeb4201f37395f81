namespace Corvane.Game.Tests.Foundation;

public sealed class TypeTests
{
    private interface IMarked;
    private abstract class Root : IMarked;
    private abstract class Middle : Root;
    private sealed class LeafB : Middle;
    private sealed class LeafA : Middle;

    [Fact]
    public void Families_are_listed_by_name()
    {
        Assert.Equal([typeof(LeafA), typeof(LeafB)], TypeExtensions.GetSubclasses<Root>(concreteOnly: true));
        Assert.Equal([typeof(LeafA), typeof(LeafB), typeof(Middle)], TypeExtensions.GetSubclasses<Root>(concreteOnly: false));
        Assert.Equal([typeof(Middle)], TypeExtensions.GetDirectSubclasses<Root>(concreteOnly: false));
        Assert.Equal([typeof(LeafA), typeof(LeafB)], TypeExtensions.GetImplementing<IMarked>(concreteOnly: true));
    }

    [Fact]
    public void Negative_values_come_first() => Assert.Equal(QuestStates.None, EnumUtils.GetValues<QuestStates>().First());
}
