using vorel.Corvane.Characters;

/// <summary>A state with which an enemy begins an attack, mostly by winding up.</summary>
public interface IAttackStarterState
{
    /// <summary>How often it comes before all attacks count anew.</summary>
    int AttackPriority { get; }
    /// <summary>Under which the enemy keeps the distances of this attack.</summary>
    string SquaredRangeID { get; }
    int MaxRange { get; }                                        // units
    int MinRange { get; }
    bool IsRanged { get; }
    AggroCategories AggroCategory { get; }
    /// <summary>Layers of what must not stand between the enemy and the hero: one of <see cref="OBSTACLE_MASKS"/>.</summary>
    int[] ObstacleMaskLayerNumbers { get; }
    int GetMaxRange();
}

public static class OBSTACLE_MASKS
{
    public static readonly int[] NONE = [];
    public static readonly int[] SCENARIO = [NewConstants.LayerNumbers.SCENARIO_SCENE];
    public static readonly int[] SCENARIO_AND_TILEMAP = [NewConstants.LayerNumbers.TILE_MAP, NewConstants.LayerNumbers.SCENARIO_SCENE];
}

/// <summary>
/// Ways to choose the next attack among those that an enemy knows. With priorities, one that is left three times is drawn three times as often as
/// one that is left once; when none is left, all are equal. Null when nothing suits.
/// </summary>
public static class AttackStarterSelectorTemplates
{
    public static IAttackStarterState? SelectAny(OrderedDictionary<IAttackStarterState, int>? startersList) =>
        startersList is { Count: > 0 } ? startersList.GetAt(RandomSource.Range(0, startersList.Count)).Key : null;

    public static IAttackStarterState? SelectOneConsiderPriority(OrderedDictionary<IAttackStarterState, int> starters) =>
        SelectOneAttackStarter(starters, _ => true, considerPriorities: true);

    // ---- by distance

    public static IAttackStarterState? SelectOneOutsideMinRangeWithoutConsiderPriority(AbstractEnemy enemy, OrderedDictionary<IAttackStarterState, int> starters) =>
        SelectOneAttackStarter(starters, one => enemy.GetIsAttackOutsideMinRange(one.SquaredRangeID), considerPriorities: false);

    public static IAttackStarterState? SelectOneOutsideMinRangeConsideringPriorities(AbstractEnemy enemy, OrderedDictionary<IAttackStarterState, int> starters) =>
        SelectOneAttackStarter(starters, one => enemy.GetIsAttackOutsideMinRange(one.SquaredRangeID), considerPriorities: true);

    public static IAttackStarterState? SelectOneRangedAttackOutsideMinRangeConsideringPriorities(AbstractEnemy enemy, OrderedDictionary<IAttackStarterState, int> starters) =>
        SelectOneAttackStarter(starters, one => one.IsRanged && enemy.GetIsAttackOutsideMinRange(one.SquaredRangeID), considerPriorities: true);

    public static IAttackStarterState? SelectOneInsideRangeConsideringPriorities(AbstractEnemy enemy, OrderedDictionary<IAttackStarterState, int> starters) =>
        SelectOneAttackStarter(starters, one => enemy.GetIsAttackWithinRange(one.SquaredRangeID), considerPriorities: true);

    public static IAttackStarterState? SelectOneWithinRangeOrRangedAttackOutsideRangeConsideringPriorities(AbstractEnemy enemy, OrderedDictionary<IAttackStarterState, int> starters) =>
        SelectOneAttackStarter(starters, one => enemy.GetIsAttackWithinRange(one.SquaredRangeID) || one.IsRanged && enemy.GetIsAttackOutsideMinRange(one.SquaredRangeID),
            considerPriorities: true);

    // ---- by the way to the hero: he may stand on another island

    /// <summary>Missiles only where it can't walk.</summary>
    public static IAttackStarterState? SelectOneConsiderIslandAndConsiderPriority(AbstractEnemy enemy, OrderedDictionary<IAttackStarterState, int> starters) =>
        SelectOneAttackStarter(starters, one => one.IsRanged != CanReachHero(enemy), considerPriorities: true);

    public static IAttackStarterState? SelectOneConsiderIslandToNotRangedAttackAndConsiderPriority(AbstractEnemy enemy, OrderedDictionary<IAttackStarterState, int> starters) =>
        SelectOneAttackStarter(starters, one => one.IsRanged || CanReachHero(enemy), considerPriorities: true);

    private static bool CanReachHero(AbstractEnemy enemy) =>
        MainCharacter.Instance.Alive() is { } hero && enemy.VerifyPathIsValid(hero.Position) == PathStatus.Complete;

    // ---- the choice

    public static IAttackStarterState? SelectOneAttackStarter(OrderedDictionary<IAttackStarterState, int> starters, Predicate<IAttackStarterState> priorityFilter, bool considerPriorities)
    {
        var suitable = new List<KeyValuePair<IAttackStarterState, int>>();
        foreach (var starter in starters)
            if (priorityFilter(starter.Key)) suitable.Add(starter);
        if (suitable.Count == 0) return null;

        int total = 0;
        foreach (var (_, priority) in suitable) total += Math.Max(0, priority);
        if (!considerPriorities || total == 0) return suitable[RandomSource.Range(0, suitable.Count)].Key;
        int drawn = RandomSource.Range(0, total);
        return suitable.First(starter => (drawn -= Math.Max(0, starter.Value)) < 0).Key;
    }

    /// <summary>Then they count anew.</summary>
    public static bool AllPriorityIsZero(OrderedDictionary<IAttackStarterState, int> starters)
    {
        foreach (var (_, priority) in starters)
            if (priority > 0) return false;
        return true;
    }
}
