/// <summary>Keeps the enemy beside it hidden until a wave or a puzzle calls it in.</summary>
public sealed class SummonedEnemy : Behaviour
{
    private const float TIME_BETWEEN_PARTICLE_AND_SUMMON = 0.1f;                 // seconds

    private const float PARTICLE_FRONT_FORCING_OFFSET = 25, PARTICLE_Y_POSITION_OFFSET = 25;         // units

    /// <summary>From the feet to the middle of a summoning cloud, which stands in front of the enemy.</summary>
    public static readonly Vector3 ParticleOffset = new(0, PARTICLE_Y_POSITION_OFFSET + 25, -PARTICLE_FRONT_FORCING_OFFSET);

    [Content("is among those of its wave that attack first")] public bool AggressionPriority { get; set; }

    public bool IsSummoned { get; private set; }

    public AbstractEnemy AbstractEnemy => Find<AbstractEnemy>() ?? throw new InvalidOperationException($"the SummonedEnemy on \"{Name}\" needs an enemy beside it");

    // Not at its creation: the enemy must belong to its room and wake with it, so that its machine runs when it is called.
    protected override void OnFirstFrame()
    {
        if (!IsSummoned) Object.Active = false;
    }

    /// <param name="startEnemyAggressiveState">False: it appears idle.</param>
    /// <param name="aggressive">It attacks at once; otherwise it surrounds the hero first.</param>
    public void SummonEnemy(bool startEnemyAggressiveState, bool aggressive)
    {
        if (Find<BaseObjectLifetimeController>() is { IsAbsent: true }) return;              // the story has no place for it any more
        IsSummoned = true;
        AudioManager.Play(AudioID.Puzzle_EnemySpawn_Spawn, Object.Position);
        ParticleRetriever.Emit(ParticleAlias.ParticleGeneralSummon, Object.Position + ParticleOffset);
        this.After(TIME_BETWEEN_PARTICLE_AND_SUMMON, () =>
        {
            Object.Active = true;
            AbstractEnemy.OnSummoned();
            if (startEnemyAggressiveState) SetEnemyAggressiveState(aggressive);
        });
    }

    public void SetEnemyAggressiveState(bool aggressive) =>
        AbstractEnemy.SendStateMessage(aggressive ? eStateMachineMessage.ChallengeRoomSummon_Aggressive : eStateMachineMessage.ChallengeRoomSummon_NonAggressive);
}
