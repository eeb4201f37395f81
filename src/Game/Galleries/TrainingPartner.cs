/*
 * Runs a practice character on three states: free, struck and dead. OnHitTook takes the damage and
 * sends TookDamage or Died to the state machine with the details of the blow. The struck state
 * pushes him and returns to the free one when the knockback reports its end; the dead state ends
 * his movement and calls OnDeath. Begin sets his life and starts the machine, and is handed to the
 * snapshot together with his position.
 */
using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;

/// <summary>A character with nothing but what all of them have. He stands or strolls about, and takes whatever comes.</summary>
public sealed class TrainingPartner : CharacterWithLifetime
{
    private const float FLASH = 0.07f;                           // seconds

    /// <summary>
    /// An offset from him, not a place in the world: the stars take it as their local position.
    /// </summary>
    public static readonly Vector3 OverHisHead = new(0, 110, 90);

    [Content("life points")] private int _life = 120;
    [Content("strolls about, so many units a second; 0: stands")] private float _speed;

    public float Speed => _speed;

    protected override IReadOnlyList<Type> GetCharacterStates() => [typeof(TrainingPartner_Free), typeof(TrainingPartner_Struck), typeof(TrainingPartner_Dead)];
    public override Type GetInitialState() => typeof(TrainingPartner_Free);
    public override Type GetStateToTransitionToOnDied() => typeof(TrainingPartner_Dead);
    /// <summary>
    /// A plain configuration is enough, as Begin sets his life from _life.
    /// </summary>
    protected override CharacterConfiguration CreateCharacterConfiguration() => new EnemyConfiguration();
    /// <summary>
    /// This and the stun time below come unchanged from the attack, so he shows a blow's full push
    /// and stun.
    /// </summary>
    protected override float GetAttackReceiverTranslation(AbstractAttackInfo atkInfo) => atkInfo.AttackReceiverTranslation;
    protected override float GetStunDurationPosAttackReceiverTranslation(AbstractAttackInfo atkInfo) => atkInfo.PosTranslationStunningDuration;
    protected override IReadOnlyList<int> GetCombatLayersCollision() => [];
    protected override IReadOnlyList<int> GetSceneLayersCollision() => [];

    protected override Snapshot InternalAwake()
    {
        var snapshot = base.InternalAwake();
        // Begin is not called here but given to the snapshot as an action, beside the position he
        // has at this moment and the way to set it again.
        snapshot.AddModules(new CacheModule<Vector3>(Position, position => Position = position), new ActionModule(Begin));
        return snapshot;
    }

    private void Begin()
    {
        CurrentLife = _life;
        StateMachine.StartMachine(GetInitialState());
    }

    protected override void InternalUpdate() => StateMachine.OnUpdate();

    /// <summary>
    /// Returns whether the blow counted. A dead or invulnerable partner gives false before any
    /// damage, flash or message.
    /// </summary>
    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        if (IsDead || IsInvulnerable) return false;
        bool lives = ReceiveDamage(hit.RealDamage, hit.Info);
        SetHitEffectShaderApplication(true);
        After(FLASH, () => SetHitEffectShaderApplication(false));
        // ReceiveDamage tells whether he survived. That picks the message, and the pack carries
        // the opposite, whether the blow killed.
        StateMachine.InterpretMessage(lives ? eStateMachineMessage.TookDamage : eStateMachineMessage.Died, new StateDataPack_Enemy_DamageInfo(normalizedDirection, hit, !lives));
        return true;
    }
}

public sealed class TrainingPartner_Free(Character character) : AbstractCharacterState(character)
{
    private const float SHORTEST_WAY = 0.6f, LONGEST_WAY = 2.5f;             // seconds

    private readonly TrainingPartner mPartner = (TrainingPartner)character;
    /// <summary>
    /// Compared with mElapsed, so it is a moment and not a length.
    /// </summary>
    private float mWayEndsAt;                                                // seconds in this state

    public override bool IsIdle => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        eStateMachineMessage.TookDamage => GoTo<TrainingPartner_Struck>(),
        eStateMachineMessage.Died => GoTo<TrainingPartner_Dead>(),
        _ => Transition.None,
    };

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        // Zero makes the first update choose a way at once instead of waiting for one left from an
        // earlier stay in this state.
        mWayEndsAt = 0;
        mCharacter.CharacterAnimator!.Play(mPartner.Speed > 0 ? "Walk" : "Idle", RandomSource.Value);
    }

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (mPartner.Speed == 0 || mElapsed < mWayEndsAt) return;
        // A way of 1.5 s drawn at second 4 lasts until 5.5; updates before that return early and
        // leave velocity and facing alone.
        mWayEndsAt = mElapsed + RandomSource.Range(SHORTEST_WAY, LONGEST_WAY);
        var way = RandomSource.Range(0, MathF.Tau).Build3DDirection();
        // Worked out only when a way begins, so a changed speed multiplier or poison shows here
        // with the next way, 2.5 s later at most.
        mCharacter.SetAbsoluteVelocity(mCharacter.LimitToPoisonedVelocity(mPartner.Speed * mCharacter.GetMovementSpeedMultiplier()), way);
        mCharacter.CurrentLookingDirection = way.GetDirectionFromOffset();
    }
}

/// <summary>Pushed and stunned. Another blow meanwhile begins it anew.</summary>
public sealed class TrainingPartner_Struck(Character character) : AbstractCharacterState(character)
{
    private StunStars? mStars;

    /// <summary>
    /// DamageKnockbackFinished comes from the callback given to ReceiveKnockback below, and is the
    /// one answer here that leads back to the free state.
    /// </summary>
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        eStateMachineMessage.TookDamage => GoTo<TrainingPartner_Struck>(),
        eStateMachineMessage.Died => GoTo<TrainingPartner_Dead>(),
        eStateMachineMessage.DamageKnockbackFinished => GoTo<TrainingPartner_Free>(),
        _ => Transition.None,
    };

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        // Ends the stroll's movement before the knockback sets its own.
        mCharacter.Stop();
        mCharacter.CharacterAnimator!.Play("Damage");
        mStars = PoolManager.Instance.PopWithoutPoolElement<StunStars>();
        // The pool may have no stars to give; he is then struck without them.
        if (mStars)
        {
            mStars.Object.SetParent(mCharacter.Object);
            mStars.Object.LocalPosition = TrainingPartner.OverHisHead;
        }
        // Without the details there is no knockback, and so no message that ends this state.
        // OnHitTook sends them with every blow.
        if (dataPack is not StateDataPack_Enemy_DamageInfo blow) return;
        // He faces where the blow came from: pushed along (1, 0, 0), he looks along (-1, 0, 0).
        mCharacter.CurrentLookingDirection = (-blow.NormalizedDirection).GetDirectionFromOffset();
        mCharacter.ReceiveKnockback(blow.NormalizedDirection, () => mCharacter.StateMachine.InterpretMessage(eStateMachineMessage.DamageKnockbackFinished), blow.AttackInfo);
    }

    /// <summary>
    /// Gives the stars back to the pool, and does nothing if there were none or they are gone.
    /// </summary>
    public override void OnStateDeactivated() => mStars.Alive()?.Find<PoolElement>()!.OnPoolElementActionFinished();
}

public sealed class TrainingPartner_Dead(Character character) : AbstractCharacterState(character)
{
    /// <summary>
    /// A blow can kill him while he strolls or is being pushed, so movement is ended before the
    /// fall and OnDeath comes last.
    /// </summary>
    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        mCharacter.CancelMoveToPosition();
        mCharacter.Stop();
        mCharacter.CharacterAnimator!.Play("Fall");
        mCharacter.OnDeath();
    }
}
