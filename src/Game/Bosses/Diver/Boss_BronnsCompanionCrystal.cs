using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>Diver's flying fish, which comes and goes with each free fight. Nothing hurts or hooks it; what it throws shuts the hero into a crystal.</summary>
[PoolElementDescriptor("Prefabs/BossDiver/Boss_BronnsCompanionCrystal", 1, MapRegion.Desert)]
public sealed class Boss_BronnsCompanionCrystal : AbstractEnemy_DefaultBehaviour_Small_Ranged
{
    private Boss_Diver? mBoss;

    public bool HasFreeFightEnded => !mBoss || mBoss.HasFreeFightEnded;

    public override AudioID GetAudioID_Aggro => AudioID.Default;
    public override AudioID GetAudioID_Death => AudioID.Default;
    public override bool IsFake() => true;
    public override bool AvoidsHook => true;
    public override HookInteractionStates GetCurrentHookInteractionState() => HookInteractionStates.Obstruct;
    protected override bool HasStagger2() => false;
    protected override bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) => false;
    protected override EnemyConfiguration CreateEnemyConfiguration() => AbstractDiverMinion.CreateUndyingConfiguration();

    public override Type GetInitialState() => typeof(BossBronnsCompanionCrystal_OutOfTheArena);

    protected override Type GetWaitAndDecideState() => typeof(BossBronnsCompanionCrystal_WaitAndDecide);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
    [
        typeof(BossBronnsCompanionCrystal_OutOfTheArena), typeof(BossBronnsCompanionCrystal_EnterArena), typeof(BossBronnsCompanionCrystal_LeaveArena),
        typeof(BossBronnsCompanionCrystal_PreRangedAttack), typeof(BossBronnsCompanionCrystal_RangedAttack),
    ];

    public void Configure(Boss_Diver boss)
    {
        mBoss = boss;
        SendStateMessage(OnCompanionSpawned);
    }

    public void LeaveArena() => SendStateMessage(FreeFightFinished);
    public bool CanLeaveArena() => StateMachine.CurrentState is not (BossBronnsCompanionCrystal_PreRangedAttack or BossBronnsCompanionCrystal_RangedAttack);

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        AbstractDiverMinion.EmitChips(this, normalizedDirection);
        return base.OnHitTook(normalizedDirection, hit);
    }

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        OnCompanionSpawned => GoTo<BossBronnsCompanionCrystal_EnterArena>(),
        FreeFightFinished => GoTo<BossBronnsCompanionCrystal_LeaveArena>(),
        _ => base.GetDefaultStateMachineTransition(message, pack),
    };
}

public sealed class BossBronnsCompanionCrystal_OutOfTheArena(Character character) : AbstractEnemyState(character)
{
    protected override string GetAnimationName() => "OutOfTheArena";
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
}

public sealed class BossBronnsCompanionCrystal_EnterArena(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "EnterArena";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsCompanionCrystal_WaitAndDecide);

    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) =>
        mEnemy.FindBelow<ShadowWithFade>()!.Fade(AbstractFadeView.Mode.FadeIn, GetAnimationLength(true));
}

public sealed class BossBronnsCompanionCrystal_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        ((Boss_BronnsCompanionCrystal)mEnemy).HasFreeFightEnded ? StateOf<GenericEnemyState_Surrounding>() : base.GetStateToTransitionToOnWaitTimeFinished();
}

public sealed class BossBronnsCompanionCrystal_PreRangedAttack(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    public override AggroCategories AggroCategory => AggroCategories.Boss_BronnsCompanion;
    protected override string GetAnimationName() => "PreRangedAttack";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_Companion_PreAttack;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsCompanionCrystal_RangedAttack);
}

public sealed class BossBronnsCompanionCrystal_RangedAttack(Character character) : AbstractEnemyState_AttackingWithoutStarter_Ranged<Attack_Projectile_CompanionCrystal>(character)
{
    protected override string GetAnimationName() => "RangedAttack";
    protected override int GetCreateAttackFrame() => 10;
    protected override AudioID GetAudioID_CreateAttack => AudioID.Boss_Desert_Diru_Companion_Attack;

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 18400, AttackDuration = 20, AttackInitialSize = 2.5f };

    protected override AttackDataPack GetAttackDataPack() =>
        new(mAttackInfo, ProjectileExitPosition, (Hero.Position - ProjectileExitPosition).NormalizedIgnoringY(), mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE);
}

public sealed class BossBronnsCompanionCrystal_LeaveArena(Character character) : AbstractEnemyState(character)
{
    protected override string GetAnimationName() => "LeaveArena";
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => Transition.None;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mEnemy.LookToMainChar();
        mEnemy.FindBelow<ShadowWithFade>()!.Fade(AbstractFadeView.Mode.FadeOut, GetAnimationLength(true));
        After(GetAnimationLength(true), () => SpawnerManager.RemoveEnemy(mEnemy));
    }
}
