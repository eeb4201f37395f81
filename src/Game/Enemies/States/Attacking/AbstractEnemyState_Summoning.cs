using vorel.Corvane.Characters;

/// <summary>Conjures other enemies around the hero. Its enemy is an <see cref="ISummonerEnemy"/>, and their class has a pool.</summary>
public abstract class AbstractEnemyState_Summoning(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    private const float MIN_SQR_DISTANCE_BETWEEN_SUMMONS = 150 * 150;
    private const float TIME_BETWEEN_PARTICLE_AND_SUMMON = 4 / REQUIRED_ANIMATION_FPS;       // seconds
    private const int BASE_MAX_SUMMON_ANGLE = 180;                                           // degrees

    private int mCurrentNumberOfSummons;

    protected ISummonerEnemy SummonerEnemy => (ISummonerEnemy)mEnemy;

    /// <summary>The places found this time.</summary>
    protected List<Vector3> PositionToSummon { get; } = [];

    // ---- what each summoner says

    protected abstract Type SummonedEnemyType { get; }
    protected abstract ParticleAlias ParticleSummon { get; }
    protected abstract int GetSummonFrame();
    protected virtual int NumberOfSummons => 1;
    protected virtual AudioID GetAudioID_PreSummon => AudioID.Enemies_TropicalForest_VovOza_ShamanSummoner_MagicRitual;
    protected virtual AudioID GetAudioID_Summon => AudioID.Enemies_TropicalForest_VovOza_ShamanSummoner_Summon;

    /// <summary>Whether one of them may appear there: where the summoner or the hero can walk to.</summary>
    protected virtual bool InternalExtraVerificationPositionToSummon(Vector3 position) =>
        mEnemy.VerifyPathIsValid(position) == PathStatus.Complete || Hero.VerifyPathIsValid(position) == PathStatus.Complete;

    protected virtual void SummonEnemy(Vector3 position)
    {
        if (SpawnerManager.SpawnEnemy(position, SummonedEnemyType) is { } summoned) SummonerEnemy.OnEnemySummoned(summoned);
    }

    public override int MinRange => 0;
    public override int MaxRange => 750;
    public override AggroCategories AggroCategory => AggroCategories.Support;

    protected override string? GetAnimationName() => "Conjuring";
    protected override AudioID EnterSound => GetAudioID_PreSummon;
    protected override int? TryGetFrameToHideAttackWarningAt() => GetSummonFrame();
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GetSummonFrame(), Conjure)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mCurrentNumberOfSummons = Math.Min(NumberOfSummons, SummonerEnemy.MaxAliveSummonedEnemies - SummonerEnemy.CurrentlySummonedEnemies.Count);
        base.OnStateActivated_Overridable(dataPack);
        PositionToSummon.Clear();
    }

    private void Conjure()
    {
        for (int i = 0; i < mCurrentNumberOfSummons; i++)
        {
            if (!TryDeterminePositionToSummonEnemy(out var position)) continue;
            position = mEnemy.World.Navigation.NearestGround(position);
            PositionToSummon.Add(position);
            SummonEnemyParticle(position);
        }
        // The enemy's timer, not the state's: once the cloud is there, a hit on the summoner comes too late.
        mEnemy.After(TIME_BETWEEN_PARTICLE_AND_SUMMON, () => PositionToSummon.ForEach(SummonEnemy));
    }

    private bool TryDeterminePositionToSummonEnemy(out Vector3 position) =>
        GenericEnemyState_Aggressive.TryFindValidPositionAroundPlayerToRangeAttack(mEnemy, Hero, MinRange, MaxRange, BASE_MAX_SUMMON_ANGLE, out position, ExtraVerificationPositionToSummon);

    private bool ExtraVerificationPositionToSummon(Vector3 position) =>
        !PositionToSummon.Exists(taken => Vector3.DistanceSquared(taken, position) < MIN_SQR_DISTANCE_BETWEEN_SUMMONS) && InternalExtraVerificationPositionToSummon(position);

    private void SummonEnemyParticle(Vector3 position)
    {
        AudioManager.Play(GetAudioID_Summon, position);
        ParticleRetriever.Emit(ParticleSummon, position + SummonedEnemy.ParticleOffset);
    }
}
