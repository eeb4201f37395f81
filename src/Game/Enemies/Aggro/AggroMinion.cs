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

    /// <param name="forceUnlessLocked">No cooldown keeps it waiting.</param>
    public bool TryAllocateAggro(AbstractEnemy enemy, AggroCategories category, bool forceUnlessLocked)
    {
        if (IsLocked || !forceUnlessLocked && IsAllocated(category)) return false;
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
