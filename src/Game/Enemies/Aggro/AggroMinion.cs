/// <summary>
/// A token that lets one enemy at a time attack. After its release the kinds of attacks that it serves cool down. Whoever was refused stands in
/// line, and comes before those who have had their turn since.
/// </summary>
public sealed class AggroMinion(AggroCooldowns cooldowns)
{
    public const float SMALL_COOLDOWN_WHEN_ATTACK_IS_CANCELED = 0.25f;           // seconds

    private const double PATIENCE = 5;                                           // seconds in which one in line must ask again, or lose its place

    private readonly record struct Refused(AbstractEnemy Enemy, AggroCategories Category, double AskedAt);

    private readonly float[] mRemainingTimes = new float[Enum.GetValues<AggroCategories>().Length];      // seconds, by category
    private readonly List<Refused> mLine = [];
    private AggroCategories mGrantedCategory;

    public AggroCooldowns Cooldowns { get; } = cooldowns;
    public AbstractEnemy? LockingEnemy { get; private set; }

    public bool IsLocked => LockingEnemy;
    public bool IsCoolingDown => mRemainingTimes.AsSpan().ContainsAnyExcept(0);

    public bool Serves(AggroCategories category) => Cooldowns.ContainsKey(category);

    /// <summary>Whether that kind of attack is cooling down.</summary>
    public bool IsAllocated(AggroCategories category) => mRemainingTimes[(int)category] > 0;

    /// <param name="forceUnlessLocked">Neither a cooldown nor the line keeps it waiting.</param>
    public bool TryAllocateAggro(AbstractEnemy enemy, AggroCategories category, bool forceUnlessLocked)
    {
        int place = PlaceInLine(enemy);
        if (IsLocked || !forceUnlessLocked && (IsAllocated(category) || IsSomebodyBefore(place < 0 ? mLine.Count : place)))
        {
            var refused = new Refused(enemy, category, Clock.Now);
            if (place < 0) mLine.Add(refused);
            else mLine[place] = refused;
            return false;
        }
        if (place >= 0) mLine.RemoveAt(place);
        (LockingEnemy, mGrantedCategory) = (enemy, category);
        return true;
    }

    /// <summary>-1: not in line. Whoever was refused may ask in every frame, so this must not allocate.</summary>
    private int PlaceInLine(AbstractEnemy enemy)
    {
        for (int i = 0; i < mLine.Count; i++)
            if (mLine[i].Enemy == enemy) return i;
        return -1;
    }

    private bool IsSomebodyBefore(int place)
    {
        for (int i = 0; i < place; i++)
            if (CanAttackNow(mLine[i])) return true;
        return false;
    }

    /// <summary>Its kind of attack doesn't cool down, and neither a hook, a blow nor the edge of the screen keeps it from it.</summary>
    private bool CanAttackNow(Refused one) => !IsAllocated(one.Category) && !one.Enemy.IsDazed && (one.Enemy is AbstractBoss || one.Enemy.IsInsideCameraFrustum);

    public bool IsSomebodyElseInLine(AbstractEnemy enemy) => mLine.Exists(one => one.Enemy != enemy);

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

    /// <summary>Drops from the line who has lost patience, died or gone with his level, which it would keep in memory.</summary>
    public void Forget() => mLine.RemoveAll(static one => Clock.Now - one.AskedAt > PATIENCE || !one.Enemy || one.Enemy.IsDead);

    public void Restart()
    {
        if (IsLocked)
            Log.Info("You just restarted an Aggro Minion that was locked by an enemy. This enemy will soon try to free the newly elected Aggro Minion, who will then throw an Assertion. You can ignore it.");
        LockingEnemy = null;
        Array.Clear(mRemainingTimes);
    }
}
