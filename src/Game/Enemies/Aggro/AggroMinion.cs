using static AggroCategories;

/// <summary>The kinds of attacks that wait for each other.</summary>
public enum AggroCategories
{
    SmallMelee, SmallRanged, Support, MassiveMelee, MassiveRanged, Lobster_Projectile, Parasited, ISpecial,
    Boss_VovOza_Shaman, Boss_Dravek, Boss_DarkHook_FreeFight_Sword, Boss_DarkHook_FreeFight_Polearm, Boss_DarkHook_FreeFight_Hammer,
    Boss_Diver, Boss_BronnsHand_DrainLife, Boss_BronnsHand_Projectile, Boss_BronnsHand_SmashingPunch, Boss_BronnsCompanion,
    GnomeZombie, ExplosiveLureChallenge, Daved, Daved_Capsule, Daved_Capsule_LongerCooldown,
}

/// <summary>A token that lets one enemy at a time attack. After its release the kinds of attacks that it serves cool down.</summary>
public sealed class AggroMinion(AggroCooldowns cooldowns)
{
    public const float SMALL_COOLDOWN_WHEN_ATTACK_IS_CANCELED = 0.25f;           // seconds

    private readonly float[] mRemainingTimes = new float[Enum.GetValues<AggroCategories>().Length];      // seconds, by category
    private AggroCategories mGrantedCategory;

    public AggroCooldowns Cooldowns { get; } = cooldowns;
    public AbstractEnemy? LockingEnemy { get; private set; }

    public bool IsLocked => LockingEnemy;
    public bool IsCoolingDown => mRemainingTimes.AsSpan().ContainsAnyExcept(0);

    public bool Serves(AggroCategories category) => Cooldowns.ContainsKey(category);

    /// <summary>Whether that kind of attack is cooling down.</summary>
    public bool IsAllocated(AggroCategories category) => mRemainingTimes[(int)category] > 0;

    public bool TryAllocateAggro(AbstractEnemy enemy, AggroCategories category, bool forceUnlessLocked)
    {
        if (IsLocked || IsAllocated(category) && !forceUnlessLocked) return false;
        (LockingEnemy, mGrantedCategory) = (enemy, category);
        return true;
    }

    /// <summary>Never shortens a cooldown that is running.</summary>
    public void UnlockEnemyAggro(bool useFullCooldown)
    {
        LockingEnemy = null;
        foreach (var (waiting, seconds) in Cooldowns[mGrantedCategory])
            mRemainingTimes[(int)waiting] = MathF.Max(mRemainingTimes[(int)waiting], useFullCooldown ? seconds : SMALL_COOLDOWN_WHEN_ATTACK_IS_CANCELED);
    }

    /// <summary>Cooldowns stand still while it is held.</summary>
    public void CustomUpdate(float seconds)
    {
        if (IsLocked) return;
        foreach (ref float remaining in mRemainingTimes.AsSpan()) remaining = MathF.Max(0, remaining - seconds);
    }

    public void Restart()
    {
        if (IsLocked)
            Log.Info("You just restarted an Aggro Minion that was locked by an enemy. This enemy will soon try to free the newly elected Aggro Minion, who will then throw an Assertion. You can ignore it.");
        LockingEnemy = null;
        Array.Clear(mRemainingTimes);
    }
}

/// <summary>The kinds of attacks that a token serves, and how many seconds each kind must wait after an attack of that kind.</summary>
public sealed class AggroCooldowns : Dictionary<AggroCategories, Dictionary<AggroCategories, float>>
{
    /// <summary>Each of them waits after its own attacks, and after those of the others.</summary>
    public AggroCooldowns Among(float own, float others, params AggroCategories[] categories)
    {
        foreach (var category in categories)
        {
            var waiting = this[category] = [];
            foreach (var other in categories) waiting[other] = other == category ? own : others;
        }
        return this;
    }

    public AggroCooldowns Alone(float seconds, AggroCategories category) => Among(seconds, seconds, category);

    /// <summary>The next attack may follow at once.</summary>
    public AggroCooldowns None(AggroCategories category)
    {
        this[category] = [];
        return this;
    }

    /// <summary>He keeps to the same beat on every difficulty.</summary>
    public static AggroCooldowns OfTheRival() => new()
    {
        [Daved] = new() { [Daved] = 0, [Daved_Capsule] = 0, [Daved_Capsule_LongerCooldown] = 0 },
        [Daved_Capsule] = new() { [Daved] = 0, [Daved_Capsule] = 15 },
        [Daved_Capsule_LongerCooldown] = new() { [Daved] = 0, [Daved_Capsule_LongerCooldown] = 25 },
    };
}
