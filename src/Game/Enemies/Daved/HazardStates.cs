/*
 * Gives the rival two ways to make the ground dangerous: capsules lobbed around the hero, and a
 * poison cloud around himself while he lies knocked down. The capsule state counts what he may
 * still throw in its eligibility test, then places and throws them one by one at a fixed frame of
 * the clip, handing each landing point over through a field. The poison state takes its radii and
 * duration from the enemy, and leads on to getting up whether it runs its course or is refused.
 */
using vorel.Corvane.Characters;

/// <summary>The rival lobs capsules around the hero, as many as he is short of totems.</summary>
public sealed class DavedState_CapsuleAttack(Character character) : AbstractEnemyState_Attacking_Ranged_IgnoreObstacles<Attack_DavedCapsule>(character)
{
    private const int THROW_FRAME = 39;
    private const int MIN_DISTANCE_BOMBS_FROM_PLAYER = 300, MAX_DISTANCE_BOMBS_FROM_PLAYER = 500;        // units
    /// <summary>
    /// Compared with DistanceSquared, so 160000 stands for 400 units; a plain distance here would
    /// let capsules land almost on top of one another.
    /// </summary>
    private const float MIN_DISTANCE_BETWEEN_BOMBS = 400 * 400;                                          // units, squared
    private const float MAX_ANGLE_TO_ATTEMPTS = 180;                                                     // degrees

    private readonly List<Vector3> mCapsulePostions = [];
    /// <summary>
    /// Carries the landing point from TrySetEndAttackPosition to GetAttackDataPack, so it must be
    /// set before each CreateAttack.
    /// </summary>
    private Vector3 mEndAttackPosition;
    /// <summary>
    /// Written by TestStateEligibility and read when the throw frame comes; it is not counted again
    /// in between.
    /// </summary>
    private int mNumberOfCapsulesToSummon;

    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    public override int MinRange => 0;
    public override AggroCategories AggroCategory => Daved.CapsuleHasLongerCooldown() ? AggroCategories.Daved_Capsule_LongerCooldown : AggroCategories.Daved_Capsule;
    protected override AudioID GetAudioID_CreateAttack => AudioID.Attack_Slash_Enemy_Ranged;
    protected override string GetAnimationName() => "CapsuleThrow";
    protected override int GetCreateAttackFrame() => THROW_FRAME;
    /// <summary>
    /// The base list is left out on purpose of the loop in Throw, which calls CreateAttack itself,
    /// once for each capsule.
    /// </summary>
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(THROW_FRAME, Throw)];
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => Daved.ResetLastAttackWasMeleeCounter();

    protected override void PlayEnterSound() =>
        PlayAudio(AudioID.Enemies_TropicalForest_VovOza_ShamanSummoner_PrePotionAttackShout, AudioID.Enemies_TropicalForest_VovOza_ShamanSummoner_PrePotionAttack);

    protected override AttackInfo_Enemy CreateAttackInfo()
    {
        var info = AbstractEnemy_Daved.CreateAttackInfo(damage: 0, hitsProps: true);
        info.AttackInitialSize = 0.5f;
        return info;
    }

    protected override AttackDataPack GetAttackDataPack() =>
        new AttackDatapack_SimulatedMovementAttack(mAttackInfo, ProjectileExitPosition, default, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK, mEndAttackPosition);

    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        // With a maximum of 3 and one totem counted, 2 capsules are due. With a maximum of 1 and
        // one totem the result is 0, and the state is refused in favour of the aggressive one.
        mNumberOfCapsulesToSummon = Daved.GetMaxNumberOfCapsulesAttack() - Daved.TotalSummonedTotems;
        if (mNumberOfCapsulesToSummon > 0) return base.TestStateEligibility(ref dataPack, out replacingStateType);
        replacingStateType = StateOf<AbstractEnemyState_Aggressive>();
        return false;
    }

    private void Throw()
    {
        mCapsulePostions.Clear();
        float firstAngle = RandomSource.Range(0f, 360f);
        for (int i = 0; i < mNumberOfCapsulesToSummon; i++)
        {
            // Spreads the capsules evenly from a random start: three get offsets of 0, 120 and 240
            // degrees. The division is between integers, which is exact for the regional maxima of
            // 1 to 3. A direction without a valid spot costs that capsule, and the others still
            // fly.
            if (!TrySetEndAttackPosition(PositionCheck.Turned(Vector3.UnitX, firstAngle + 360 / mNumberOfCapsulesToSummon * i))) continue;
            CreateAttack();
            if (Attack) Daved.OnCapsuleSummoned(Attack);
            // Added after the search, so that the next capsule keeps its distance from this one.
            mCapsulePostions.Add(mEndAttackPosition);
        }
    }

    /// <summary>The search goes all the way round and knows no chance, so asking again would find nothing new.</summary>
    private bool TrySetEndAttackPosition(Vector3 direction)
    {
        var found = PositionCheck.GetValidPositionAroundPoint(
            Hero.Position, MIN_DISTANCE_BOMBS_FROM_PLAYER, MAX_DISTANCE_BOMBS_FROM_PLAYER, mEnemy, direction, MAX_ANGLE_TO_ATTEMPTS, IsApartFromOthers);
        // On failure the field holds the zero vector, which is no landing point, so callers must
        // heed the returned value.
        mEndAttackPosition = found ?? default;
        return found is not null;
    }

    /// <summary>
    /// Exactly 400 units apart is enough, while 300 gives 90000 and is refused. Both lists may be
    /// empty, and TrueForAll then accepts the place.
    /// </summary>
    private bool IsApartFromOthers(Vector3 place) =>
        mCapsulePostions.TrueForAll(other => Vector3.DistanceSquared(place, other) >= MIN_DISTANCE_BETWEEN_BOMBS)
        && Daved.CurrentlySummonedTotems.TrueForAll(totem => Vector3.DistanceSquared(place, totem.Object.Position) >= MIN_DISTANCE_BETWEEN_BOMBS);
}

/// <summary>Lying on the ground, the rival poisons a hero who stands over him.</summary>
public sealed class DavedState_PoisonTrap : AbstractEnemyState_AttackingWithoutStarter<Attack_DavedPoison>
{
    private const int DAMAGE = 75;

    public DavedState_PoisonTrap(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    public override bool IsHitInvulnerable() => true;
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_Zombie_MeleeSmall_PreRisingAttack;
    protected override string GetAnimationName() => "PoisonTrap";
    protected override int? TryGetFrameToShowAttackWarningAt() => 10;
    protected override int? TryGetFrameToHideAttackWarningAt() => 57;
    /// <summary>
    /// Ten frames after the warning is hidden at 57.
    /// </summary>
    protected override int GetCreateAttackFrame() => 67;
    protected override int GetAttackRangeForAttacksWithoutAnAttackStarter() => 300;
    protected override AggroCategories? GetUseHelperAttackStarterClass() => AggroCategories.Daved;
    protected override AttackInfo_Enemy CreateAttackInfo() => AbstractEnemy_Daved.CreateAttackInfo(DAMAGE, hitsProps: true);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_Knockdown_Rising>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => null;

    protected override AttackDataPack GetAttackDataPack() =>
        new AttackDatapack_MushroomPoison(mAttackInfo, mEnemy.Position, default, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK, Daved.DamageRadius, Daved.MaxDamageRadius)
        {
            Duration = Daved.AttackMushoroomPoisonDuration,
        };

    /// <summary>
    /// Whatever replacement the base proposes is overwritten with rising, so a refused trap still
    /// gets him off the ground.
    /// </summary>
    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        if (base.TestStateEligibility(ref dataPack, out replacingStateType)) return true;
        replacingStateType = StateOf<AbstractEnemyState_Knockdown_Rising>();
        return false;
    }
}
