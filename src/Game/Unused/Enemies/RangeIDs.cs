/// <summary>Keys for ranges that a species adds to its attack starters'. None uses these now.</summary>
public static class RangeIDs
{
    public const string SQUARED_ATTACK_RANGE = "SquaredAttackRange", SQUARED_ATTACK_DISAGGRO_RANGE = "SquaredAttackDisaggroRange", SQUARED_TOO_CLOSE_RANGE = "TooCloseRange";
}
