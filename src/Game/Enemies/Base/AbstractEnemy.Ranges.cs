using vorel.Corvane.Characters;

// Where the hero is, which attacks reach him, and which one comes next.
public abstract partial class AbstractEnemy
{
    public const string APPROACH_RANGE_ID = "APPROACH_RANGE_ID", AGGRO_RANGE_ID = "AGGRO_RANGE_ID";
    public const float APPROACH_RANGE = 450, AGGRO_RANGE = 700, TOO_CLOSE_TO_MAIN_CHAR_DISTANCE = 300;       // units
    public const float TOO_CLOSE_TO_MAIN_CHAR_SQUARED_DISTANCE = TOO_CLOSE_TO_MAIN_CHAR_DISTANCE * TOO_CLOSE_TO_MAIN_CHAR_DISTANCE;

    private OrderedDictionary<string, RangeData> mSquaredRanges = [];
    private OrderedDictionary<IAttackStarterState, int> mBufferedIAttackStarterStatesPrioritiesList = [];

    /// <summary>With the key of the range, and whether the hero is now within it.</summary>
    public event Action<string, bool>? RangeStateChanged;

    /// <summary>A ring around the enemy, and where the hero was last seen in relation to it. Both distances are squared.</summary>
    public sealed class RangeData(string id, float maxRange, float minRange = 0, bool isAttackStarter = false)
    {
        public string ID { get; } = id;
        public float MaxRange { get; } = maxRange;
        public float MinRange { get; } = minRange;
        public bool IsAttackStarter { get; } = isAttackStarter;

        public bool OutsideMin { get; private set; } = true;
        public bool OutsideMax { get; private set; }
        public bool InsideMax { get; private set; }
        public bool WithinRange => InsideMax && OutsideMin;

        public void UpdateDistanceToMainChar(float squaredDistance) =>
            (OutsideMin, InsideMax, OutsideMax) = (squaredDistance >= MinRange, squaredDistance <= MaxRange, squaredDistance >= MaxRange);

        public void Reset() => (OutsideMin, InsideMax, OutsideMax) = (true, false, false);
    }

    // ---- ranges

    /// <summary>Ranges beside those of approach, aggro and the attack starters.</summary>
    protected virtual IReadOnlyList<RangeData> GetSpecificRangeDataList() => [];

    /// <summary>The key of an attack starter's range.</summary>
    public static string RangeIDOf(Type starterState) => starterState.Name;

    private void BuildRangeTable()
    {
        List<RangeData> ranges = [new(APPROACH_RANGE_ID, Squared(APPROACH_RANGE)), new(AGGRO_RANGE_ID, Squared(AGGRO_RANGE)), .. GetSpecificRangeDataList()];
        foreach (var starter in mBufferedIAttackStarterStatesPrioritiesList.Keys)
            ranges.Add(new(starter.SquaredRangeID, Squared(starter.GetMaxRange()), Squared(starter.MinRange), isAttackStarter: true));
        mSquaredRanges = [];
        foreach (var range in ranges) mSquaredRanges.Add(range.ID, range);
    }

    private static float Squared(float distance) => distance * distance;

    /// <summary>Attacks first, so that a state which the aggro range leads to already knows what reaches the hero.</summary>
    private void UpdateRanges()
    {
        float squaredDistance = GetSquaredDistanceFromCharacter(Hero);
        var ranges = mSquaredRanges;                             // a message may replace the table
        for (int i = ranges.Count - 1; i >= 0; i--)
        {
            var range = ranges.GetAt(i).Value;
            bool wasWithin = range.WithinRange;
            range.UpdateDistanceToMainChar(squaredDistance);
            if (range.WithinRange == wasWithin) continue;
            RangeStateChanged?.Invoke(range.ID, range.WithinRange);
            SendStateMessage(eStateMachineMessage.RangeStateChanged, new StateDataPack_Enemy_RangeStateChanged(range.ID, range.WithinRange));
        }
    }

    /// <summary>The next frame reports every range that the hero is within.</summary>
    public void ReportRangesAnew()
    {
        foreach (var range in mSquaredRanges.Values) range.Reset();
    }

    private RangeData RangeOf(string rangeID) => mSquaredRanges.TryGetValue(rangeID, out var range) ? range
        : throw new KeyNotFoundException($"{GetType().Name} has no range \"{rangeID}\"; it has {string.Join(", ", mSquaredRanges.Keys)}");

    /// <summary>Neither too far nor too near.</summary>
    public bool GetIsAttackWithinRange(string rangeID) => RangeOf(rangeID).WithinRange;
    public bool GetIsAttackOutsideMinRange(string rangeID) => RangeOf(rangeID).OutsideMin;
    public bool GetIsAttackOutsideMaxRange(string rangeID) => RangeOf(rangeID).OutsideMax;
    public bool GetIsAttackInsideMaxRange(string rangeID) => RangeOf(rangeID).InsideMax;

    /// <summary>Of its attack starter of that kind.</summary>
    public bool GetIsAttackWithinRange<T>() where T : AbstractEnemyState, IAttackStarterState => GetIsAttackWithinRange(GetState<T>().SquaredRangeID);

    public bool IsThereAnAttackWithinRange()
    {
        foreach (var range in mSquaredRanges.Values)
            if (range is { IsAttackStarter: true, WithinRange: true }) return true;
        return false;
    }

    // ---- distances and directions, all on the ground

    public bool IsTooCloseToMainChar(float squaredDistance = TOO_CLOSE_TO_MAIN_CHAR_SQUARED_DISTANCE) => GetSquaredDistanceFromCharacter(Hero) <= squaredDistance;

    public Vector3 GetDifferenceVectorFromCharacter(Character character) => (character.Position - Position).RemoveY();
    public float GetSquaredDistanceFromCharacter(Character character) => GetDifferenceVectorFromCharacter(character).LengthSquared();
    public Vector3 GetNormalizedDirectionToMainCharIgnoringY() => GetDifferenceVectorFromCharacter(Hero).NormalizedIgnoringY();

    public virtual void LookTo(Vector3 direction) => CurrentLookingDirection = direction.GetDirectionFromOffset();
    public void LookTo(Character character) => LookTo(GetDifferenceVectorFromCharacter(character));
    public void LookToMainChar() => LookTo(Hero);

    public bool IsThereAnyObstacleBetweenMeAndTheMainChar(int[] layerNumbers) => IsThereAnyObstacleBetweenMeAndDestiny(Hero.Position, layerNumbers);

    public bool IsThereAnyObstacleBetweenMeAndDestiny(Vector3 destination, int[] layerNumbers)
    {
        const float RAY_HEIGHT = 5;                              // units; a ray on the ground itself would graze the undersides of boxes
        if (SceneColliderContainer.Collider is not CapsuleCollider) return true;
        int mask = 0;
        foreach (int layer in layerNumbers) mask |= 1 << layer;
        var way = (destination - Position).RemoveY();
        return World.Physics.Ray(Position + new Vector3(0, RAY_HEIGHT, 0), way, way.Length(), out _, mask, triggersToo: false);
    }

    // ---- walking

    /// <summary>Whether a complete path leads there; its corners are then in <see cref="Character.NavigationPath"/>.</summary>
    public virtual bool CalculateNavMeshPath(Vector3 destination) => CalculateNavigationPath(destination, PathStatus.Complete);

    /// <summary>On foot or from afar.</summary>
    public bool CanGetAtHero() => HasRangedIAttackStarters() || CalculateNavMeshPath(Hero.Position);

    /// <summary>Towards the next corner of the path found last; zero if that has none.</summary>
    public Vector3 DirectionAlongPath => NavigationPath.Count < 2 ? default : (NavigationPath[1] - Position).NormalizedIgnoringY();

    /// <summary>A random point so many units from the hero, on ground of any island.</summary>
    public bool TryFindGroundAroundHero(float distance, out Vector3 place, int attempts = 5)
    {
        place = default;
        for (int i = 0; i < attempts; i++)
        {
            place = Hero.Position + new Vector3(RandomSource.Range(-1f, 1f), 0, RandomSource.Range(-1f, 1f)).NormalizedIgnoringY() * distance;
            if (VerifyPathIsValid(place) != PathStatus.Invalid) return true;
        }
        return false;
    }

    /// <summary>One physics step along the path found last, which ends at the path's end.</summary>
    /// <param name="speed">Units a second eastwards; northwards it is more, so that it looks the same.</param>
    public void StepAlongPath(float speed)
    {
        var direction = DirectionAlongPath;
        float length = direction.GetDistortionScale() * speed * Clock.FIXED_DELTA;
        if (NavigationPath.Count == 2) length = MathF.Min(length, (NavigationPath[1] - Position).RemoveY().Length());
        MoveAutoDirection(direction * length, lookToDirection: true);
    }

    // ---- the choice of the next attack

    /// <param name="starters">With the uses that each has left; null for all its starter states with their priorities.</param>
    protected virtual void InitializeIAttackStarterBuffer(OrderedDictionary<IAttackStarterState, int>? starters)
    {
        mBufferedIAttackStarterStatesPrioritiesList = starters ?? [];
        if (starters is not null) return;
        foreach (var state in StateMachine.GetStates())
            if (state is IAttackStarterState starter) mBufferedIAttackStarterStatesPrioritiesList.Add(starter, starter.AttackPriority);
    }

    /// <summary>Its attack starters with the uses that each has left in this cycle; selectors may edit it.</summary>
    public OrderedDictionary<IAttackStarterState, int> GetIAttackerStatesPrioritiesList() => mBufferedIAttackStarterStatesPrioritiesList;

    /// <summary>Another set of attacks, as in a boss's next phase. All ranges are reported anew.</summary>
    public void SetIAttackerStatesPrioritiesList(OrderedDictionary<IAttackStarterState, int> starters)
    {
        mBufferedIAttackStarterStatesPrioritiesList = starters;
        BuildRangeTable();
    }

    public AbstractEnemyState? SelectNextAttackStarter() => SelectNextAttackStarter_Overridable() as AbstractEnemyState;

    /// <summary>Any, whatever uses are left; <see cref="AttackStarterSelectorTemplates"/> has the other ways.</summary>
    protected virtual IAttackStarterState? SelectNextAttackStarter_Overridable() => AttackStarterSelectorTemplates.SelectAny(mBufferedIAttackStarterStatesPrioritiesList);

    public void ConsumeAttack(IAttackStarterState starter)
    {
        if (mBufferedIAttackStarterStatesPrioritiesList.ContainsKey(starter)) mBufferedIAttackStarterStatesPrioritiesList[starter]--;
        TryRefreshAttackStarterPriorities();
    }

    protected void TryRefreshAttackStarterPriorities()
    {
        var starters = mBufferedIAttackStarterStatesPrioritiesList;
        if (!AttackStarterSelectorTemplates.AllPriorityIsZero(starters)) return;
        for (int i = 0; i < starters.Count; i++) starters.SetAt(i, starters.GetAt(i).Key.AttackPriority);
    }

    public bool HasRangedIAttackStarters()
    {
        foreach (var starter in mBufferedIAttackStarterStatesPrioritiesList.Keys)
            if (starter.IsRanged) return true;
        return false;
    }
}
