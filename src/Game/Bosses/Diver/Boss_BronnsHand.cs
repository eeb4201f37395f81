using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>One of Diver's four gloves. It never leaves its place and never dies; he feels every hit that it takes.</summary>
[PoolElementDescriptor("Prefabs/BossDiver/Boss_BronnsHand", 6, MapRegion.Desert)]
public sealed class Boss_BronnsHand : AbstractDiverMinion
{
    private const float SHADOW_FADE = 1;                         // seconds
    private const float WARNING_ABOVE_HAND = 200, WARNING_ABOVE_PEARL = 145;     // units

    [Content("where the stolen life ends")] private SceneObject _destinationTransform = null!;
    [Content("where the pearl leaves")] private SceneObject _dartExitPosition = null!;

    private Boss_Diver? mBoss;

    /// <summary>The attack of Diver's that it belongs to.</summary>
    public BossDiverState_HandsOfDoom? HandsState { get; private set; }
    public SceneObject DrainDestination => _destinationTransform;
    public Vector3 ProjectileExitPosition => _dartExitPosition.Position;
    public bool IsDraining => StateMachine.CurrentState is BossBronnsHandState_PreDrainLife or BossBronnsHandState_DrainLife;

    private ShadowWithFade Shadow => FindBelow<ShadowWithFade>()!;

    protected override float AlertSizeMultiplier => 1.3f;
    protected override float AlertLocalPositionVertical => StateMachine.CurrentState is BossBronnsHandState_SpawnProjectile ? WARNING_ABOVE_PEARL : WARNING_ABOVE_HAND;
    public override bool HasKnockdown() => false;
    protected override bool HasHitTookKnockback() => false;

    public override Type GetInitialState() => typeof(BossBronnsHandState_OutOfTheArena);

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(BossBronnsHandState_OutOfTheArena), typeof(BossBronnsHandState_EnterArena), typeof(BossBronnsHandState_WaitAndDecide), typeof(BossBronnsHandState_Aggressive),
        typeof(BossBronnsHandState_Surrounding), typeof(BossBronnsHandState_PreDrainLife), typeof(BossBronnsHandState_DrainLife), typeof(BossBronnsHandState_SpawnProjectile),
        typeof(BossBronnsHandState_SmashingPunch), typeof(BossBronnsHandState_DamagePause), typeof(BossBronnsHandState_DamageStagger), typeof(BossBronnsHandState_Idle),
        typeof(BossBronnsHandState_WaitingToLeave), typeof(BossBronnsHandState_LeaveArena), typeof(BossBronnsHandState_Patrolling),
    ];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneWithinRangeOrRangedAttackOutsideRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());

    public void Configure(Boss_Diver boss, BossDiverState_HandsOfDoom handsState)
    {
        (mBoss, HandsState, ShowLifeBar) = (boss, handsState, false);
        Face(boss.DiverTopPosition.X - Position.X);
        Shadow.Fade(AbstractFadeView.Mode.FadeIn, SHADOW_FADE);
        SendStateMessage(OnHandSpawned);
    }

    public void LeaveArena()
    {
        SendStateMessage(OnHandsOfDoomFinished);
        if (Object.Active) Shadow.Fade(AbstractFadeView.Mode.FadeOut, SHADOW_FADE);
    }

    public bool HasAttackEnded() => HandsState is not { HasAttackEnded: false };

    public bool CanLeaveArena() =>
        !IsDraining && StateMachine.CurrentState is not (BossBronnsHandState_EnterArena or BossBronnsHandState_SmashingPunch or BossBronnsHandState_SpawnProjectile or BossBronnsHandState_LeaveArena);

    /// <summary>It turns only to drain, so the side on which its punch will land can be seen beforehand.</summary>
    public override void LookTo(Vector3 direction)
    {
        if (StateMachine.CurrentState is BossBronnsHandState_PreDrainLife) Face(direction.X);
    }

    private void Face(float eastwards) => CurrentLookingDirection = eastwards > 0 ? Direction.East : Direction.West;

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        bool wasTaken = base.OnHitTook(normalizedDirection, hit);
        if (wasTaken) mBoss.Alive()?.ReceiveHandDamage(hit);
        if (IsDraining) SendStateMessage(HitTookWhileDrainingLife);
        return wasTaken;
    }

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        OnHandSpawned => GoTo<BossBronnsHandState_EnterArena>(),
        OnHandsOfDoomFinished => GoTo<BossBronnsHandState_LeaveArena>(),
        HitTookWhileDrainingLife => GoTo<BossBronnsHandState_DamagePause>(new StateDataPack_Enemy_DamageInfo(default, new AttackInfo_Enemy(DazeTypes.Daze), killed: false)),
        _ => base.GetDefaultStateMachineTransition(message, pack),
    };
}

// ---- coming and deciding

public sealed class BossBronnsHandState_OutOfTheArena(Character character) : AbstractEnemyState(character)
{
    protected override string GetAnimationName() => "OutOfTheArena";
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
}

public sealed class BossBronnsHandState_EnterArena(Character character) : AbstractEnemyState_Waiting(character)
{
    private const float SHORTEST_WAIT = 0.5f, LONGEST_WAIT = 1.5f;               // seconds; so that the four don't decide at once

    protected override string GetAnimationName() => "EnterArena";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_HandsOfDoom_ShowUp;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsHandState_WaitAndDecide);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_Enemy_ToWaitAndDecide(RandomSource.Range(SHORTEST_WAIT, LONGEST_WAIT), false);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => mEnemy.DetectCollisions = false;
    protected override void OnStateDeactivated_Overridable() => mEnemy.DetectCollisions = true;
}

public sealed class BossBronnsHandState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        ((Boss_BronnsHand)mEnemy).HasAttackEnded() ? typeof(BossBronnsHandState_WaitingToLeave) : base.GetStateToTransitionToOnWaitTimeFinished();
}

/// <summary>Instead of a chase it waits for the hero to come within the range of its attack.</summary>
public sealed class BossBronnsHandState_Aggressive(Character character) : GenericEnemyState_Aggressive(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override bool GetEmitWalkingAndFootParticles() => false;
    protected override bool NeedIsInsideFrustumToEnterInAggressive() => false;
    public override void StateFixedUpdate() { }
}

/// <summary>Waits for its turn, one clip long.</summary>
public sealed class BossBronnsHandState_Surrounding(Character character) : GenericEnemyState_Surrounding(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GetAnimationFrames(), () => Send(FinishedMoving))];
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) { }
    public override void StateFixedUpdate() { }
}

/// <summary>Once the hero is dead.</summary>
public sealed class BossBronnsHandState_Idle(Character character) : GenericEnemyState_Idle(character);

/// <summary>Nothing sends a hand on patrol.</summary>
public sealed class BossBronnsHandState_Patrolling(Character character) : GenericEnemyState_Patrolling(character)
{
    protected override string? GetAnimationName() => null;
}

// ---- attacks

public sealed class BossBronnsHandState_PreDrainLife(Character character) : AbstractEnemyState_PreAttack_Ranged(character)
{
    public override int MaxRange => 2000;                        // units
    public override AggroCategories AggroCategory => AggroCategories.Boss_BronnsHand_DrainLife;
    protected override string GetAnimationName() => "DrainLifePre";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_HandsOfDoom_PreDrainLife;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsHandState_DrainLife);
}

/// <summary>Only a hit ends it, and Diver's attack goes on until then.</summary>
public sealed class BossBronnsHandState_DrainLife(Character character) : AbstractEnemyState_Lifesteal(character), IDontInterruptStateWhenHooked
{
    protected override AttackInfo_Enemy AttackInfo { get; } = new(DazeTypes.Knockdown) { BaseDamage = 75 };
    protected override float TIME_TO_FIRST_HIT => DifficultyManager.INSTANCE.GetBoss_Diver_DrainLifeFirstTickTime();
    protected override float TIME_BETWEEN_HIT => 3;

    public override int? TryGetFrameWhenAttackIsCreated() => 0;
    protected override string GetAnimationName() => "DrainLifeLoop";
    protected override SceneObject LifeStealDestiny() => ((Boss_BronnsHand)mEnemy).DrainDestination;
}

public sealed class BossBronnsHandState_SmashingPunch(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Shockwave>(character)
{
    public override int MaxRange => 200;                         // units
    public override AggroCategories AggroCategory => AggroCategories.Boss_BronnsHand_SmashingPunch;
    protected override string GetAnimationName() => "Punch";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_HandsOfDoom_PreSmashPunch;
    protected override int GetCreateAttackFrame() => 70;

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 0.5f, AttackEndSize = 1, AttackDuration = 0.25f, DistanceOfOwner = 44,
    };

    protected override AttackDataPack GetAttackDataPack()
    {
        float side = mEnemy.CurrentLookingDirection == Direction.West ? -1 : 1;
        var fist = mEnemy.Position.RemoveY() + new Vector3(side * mAttackInfo.DistanceOfOwner, ATTACK_HEIGHT, 0);
        return new(mAttackInfo, fist, default, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE);
    }
}

/// <summary>It shows a pearl, and then lets it home on the hero.</summary>
public sealed class BossBronnsHandState_SpawnProjectile(Character character) : AbstractEnemyState_Attacking_Ranged_IgnoreObstacles<Attack_Projectile_Boss_BronnsHand>(character)
{
    private const int RUN_ATTACK_FRAME = 96;

    public override int MaxRange => 2000;                        // units
    public override AggroCategories AggroCategory => AggroCategories.Boss_BronnsHand_Projectile;
    protected override Vector3 ProjectileExitPosition => ((Boss_BronnsHand)mEnemy).ProjectileExitPosition;
    protected override string GetAnimationName() => "Projectile";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_HandsOfDoom_PreHomingProjectile;
    protected override int GetCreateAttackFrame() => 60;
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() => [new(RUN_ATTACK_FRAME, Launch)];

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 14000, AttackDuration = 8, StartStopped = true };

    protected override AttackDataPack GetAttackDataPack() =>
        new(mAttackInfo, ProjectileExitPosition, (Hero.Position - ProjectileExitPosition).NormalizedIgnoringY(), mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE);

    private void Launch()
    {
        if (Attack && Attack.Object.Active)
        {
            AudioManager.Play(AudioID.Boss_Desert_Diru_HandsOfDoom_ProjectileShot, Attack.Object.Position);
            ParticleRetriever.Emit(ParticleAlias.ChargedSpecialAttack, Attack.Object.Position);
            Attack.Run();
        }
        Attack = null;                                           // it flies on, whatever becomes of the hand
    }

    protected override void OnStateDeactivated_Overridable()
    {
        RemoveAttack();
        base.OnStateDeactivated_Overridable();
    }
}

// ---- a hit while it drains

public sealed class BossBronnsHandState_DamagePause(Character character) : GenericEnemyState_DamagePause(character)
{
    protected override string? GetAnimationName() => null;
}

public sealed class BossBronnsHandState_DamageStagger(Character character) : GenericEnemyState_DamageStagger_WaitAndDecideFollowUp(character)
{
    private const float REST = 1;                                // seconds

    protected override string GetAnimationName() => "Hit";
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnDamageKnockbackFinished() => new StateDataPack_Enemy_ToWaitAndDecide(REST, false);
}

// ---- leaving

public sealed class BossBronnsHandState_WaitingToLeave(Character character) : AbstractEnemyState(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        if (((Boss_BronnsHand)mEnemy).HandsState is { } attack && attack.Hands.TrueForAll(hand => hand.CanLeaveArena())) attack.OnHandsReadyToLeaveArena();
    }
}

public sealed class BossBronnsHandState_LeaveArena(Character character) : AbstractEnemyState(character)
{
    public override bool IsHitInvulnerable() => true;
    protected override string GetAnimationName() => "LeaveArena";
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => Transition.None;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mEnemy.DetectCollisions = false;
        After(GetAnimationLength(true), () => SpawnerManager.RemoveEnemy(mEnemy));       // not a frame action: those stop when the hero dies
    }
}
