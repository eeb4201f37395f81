/// <summary>What differs between the regions, in the order tropical forest, swamp, dark forest, desert.</summary>
public abstract partial class AbstractEnemy_Daved
{
    /// <summary>Decides on the reward, too.</summary>
    protected abstract MapRegion GetMapRegion();

    /// <summary>
    /// Picks one column of the tables below. The last arm takes any other region, so a newly added
    /// one would play as desert until it gets an arm and a column here.
    /// </summary>
    private T PerRegion<T>(T tropical, T swamp, T darkForest, T desert) => GetMapRegion() switch
    {
        MapRegion.Tropical => tropical,
        MapRegion.Swamp => swamp,
        MapRegion.DarkForest => darkForest,
        _ => desert,
    };

    protected int GetTotalLife()              => PerRegion(4250,          5500,          5500,          4250);
    protected Type GetTier()                  => PerRegion(typeof(Tier1), typeof(Tier2), typeof(Tier3), typeof(Tier4));
    public bool HasRunMovement()              => PerRegion(false,         false,         false,         true);
    /// <summary>
    /// DavedState_CapsuleAttack subtracts the summoned totems from this, so it caps how many can be
    /// out rather than how many fly at each throw.
    /// </summary>
    public int GetMaxNumberOfCapsulesAttack() => PerRegion(1,             1,             2,             3);
    public int GetNumberOfHooksShot()         => PerRegion(1,             2,             2,             3);
    public bool HasShieldInFishingAttack()    => true;
    public bool DropsBomb_OnAttack()          => PerRegion(false,         true,          true,          true);
    public bool DropsBomb_OnFish()            => PerRegion(false,         false,         true,          true);
    public bool CapsuleHasLongerCooldown()    => PerRegion(false,         false,         false,         true);

    // ---- how often each reaction lies in its bag

    protected int GetChanceToAvoidedHitJumpingBackMelee()     => PerRegion(1, 1, 1, 2);
    /// <summary>
    /// These are weights, not percentages, and 0 keeps a reaction out of the bag. For an avoided
    /// hit the desert has 2 + 2 + 3 + 3 = 10 entries, so 2 in 10 are parries; the tropical region
    /// has 5 and no parry.
    /// </summary>
    protected int GetChanceToAvoidedHitParry()                => PerRegion(0, 1, 1, 2);
    protected int GetChanceToAvoidedHitDash()                 => PerRegion(2, 1, 1, 3);
    protected int GetChanceToAvoidedHitFail()                 => PerRegion(2, 2, 2, 3);
    protected int GetChanceToDashInstantlyAttack()            => PerRegion(0, 0, 0, 3);
    /// <summary>
    /// Mirrors the row above: each region has one kind of attack after a dash, the instant one in
    /// the desert and the ordinary one elsewhere.
    /// </summary>
    protected int GetChanceToDashMeleeAttack()                => PerRegion(2, 2, 2, 0);
    protected int GetChanceToDashAgressive()                  => PerRegion(1, 1, 1, 2);
    protected int GetChanceToDashSurrounding()                => 1;
    protected int GetChanceToDashNoWaitAndDecide()            => 1;
    protected int GetChanceToHookedJumpingBackRanged()        => PerRegion(2, 1, 1, 1);
    protected int GetChanceToHookedParry()                    => PerRegion(0, 0, 1, 1);
    protected int GetChanceToHooked()                         => PerRegion(3, 1, 2, 1);
    protected int GetChanceToKnockedPoisonTrap()              => PerRegion(0, 0, 1, 1);
    /// <summary>
    /// In the dark forest and the desert this makes the trap 1 in 3; in the first two regions
    /// rising is the only entry. It must stay above zero there, or the bag would be empty.
    /// </summary>
    protected int GetChanceToKnockedRising()                  => PerRegion(1, 1, 2, 2);
    protected int GetChanceToPlayerWasFishedMeleeAttack()     => PerRegion(1, 1, 1, 0);
    /// <summary>
    /// Complements the row above in the same way as the two dash attacks do.
    /// </summary>
    protected int GetChanceToPlayerWasFishedInstantlyAttack() => PerRegion(0, 0, 0, 1);
    protected int GetChanceToJumpedRangedAgressive()          => PerRegion(2, 2, 2, 3);
    protected int GetChanceToJumpedWaitAndDecide()            => 1;
    protected int GetChanceToJumpedSurrounding()              => 1;
}

/// <summary>
/// The kinds differ only in the region they report; every difference in strength and behaviour
/// follows from it through PerRegion.
/// </summary>
public sealed class Enemy_Daved_Tropical : AbstractEnemy_Daved
{
    protected override MapRegion GetMapRegion() => MapRegion.Tropical;
}

public sealed class Enemy_Daved_Swamp : AbstractEnemy_Daved
{
    protected override MapRegion GetMapRegion() => MapRegion.Swamp;
}

public sealed class Enemy_Daved_DarkForest : AbstractEnemy_Daved
{
    protected override MapRegion GetMapRegion() => MapRegion.DarkForest;
}

public sealed class Enemy_Daved_Desert : AbstractEnemy_Daved
{
    protected override MapRegion GetMapRegion() => MapRegion.Desert;
}
