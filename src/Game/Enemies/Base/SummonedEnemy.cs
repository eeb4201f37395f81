/// <summary>Keeps the enemy beside it hidden until a wave or a puzzle calls it in.</summary>
public sealed class SummonedEnemy : Behaviour
{
    private const float TIME_BETWEEN_PARTICLE_AND_SUMMON = 0.1f;                 // seconds

    /// <summary>From the feet to the middle of a summoning cloud, which stands in front of the enemy.</summary>
    public static readonly Vector3 ParticleOffset = new(0, 50, -25);

    [Content("is among those of its wave that attack first")] public bool AggressionPriority { get; set; }

    public bool IsSummoned { get; private set; }

    public AbstractEnemy AbstractEnemy => Find<AbstractEnemy>() ?? throw new InvalidOperationException($"the SummonedEnemy on \"{Name}\" needs an enemy beside it");

    // Not at its creation: the enemy must belong to its room and wake with it, so that its machine runs when it is called.
    protected override void OnFirstFrame()
    {
        if (!IsSummoned) Object.Active = false;
    }

    /// <summary>Wisps rise for so long where it will appear.</summary>
    public void ShowOmen(float seconds)
    {
        if (IsKeptAway) return;
        var wisps = ParticleRetriever.Emit(ParticleAlias.PreSpecialEnemySummon, Object.Position);
        this.After(seconds, () => wisps.Alive()?.Stop());
    }

    /// <summary>The story has no place for it any more.</summary>
    private bool IsKeptAway => Find<BaseObjectLifetimeController>() is { IsAbsent: true };

    /// <param name="startEnemyAggressiveState">False: it appears idle.</param>
    /// <param name="aggressive">It attacks at once; otherwise it surrounds the hero first.</param>
    public void SummonEnemy(bool startEnemyAggressiveState, bool aggressive)
    {
        if (IsKeptAway) return;
        IsSummoned = true;
        if (IsInSight) ShowSummoning();
        this.After(TIME_BETWEEN_PARTICLE_AND_SUMMON, () =>
        {
            Object.Active = true;
            AbstractEnemy.OnSummoned();
            if (startEnemyAggressiveState) SetEnemyAggressiveState(aggressive);
        });
    }

    /// <summary>Solved fights call their enemies in as soon as a level begins, in all of its rooms.</summary>
    private bool IsInSight => SubAreaManager.Instance.Alive() is not { AreaContainer: not null } rooms
        || rooms.CurrentSubArea is { } room && room.Bounds.ContainsXAndZOnly(Object.Position);

    private void ShowSummoning()
    {
        AudioManager.Play(AudioID.Puzzle_EnemySpawn_Spawn, Object.Position);
        ParticleRetriever.Emit(ParticleAlias.ParticleGeneralSummon, Object.Position + ParticleOffset);
    }

    public void SetEnemyAggressiveState(bool aggressive) =>
        AbstractEnemy.SendStateMessage(aggressive ? eStateMachineMessage.ChallengeRoomSummon_Aggressive : eStateMachineMessage.ChallengeRoomSummon_NonAggressive);
}
