using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static CharacterStateMachine.eStateMachineMessage;

// Diver on the floor of the arena, where he fights like a big enemy until his time is over.

public sealed class BossDiverState_EnterArena(Character character) : AbstractBossDiverState_Teleport(character)
{
    protected override Vector3 Destination => Boss.DiverFreeFightEnterPosition;
    protected override (float Out, float In) ShadowFade => (0.7f, 0.5f);
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_TeleportStart;
    public override bool IsHitInvulnerable() => false;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_WaitAndDecide);
    protected override void OnStateDeactivated_Overridable() => Boss.OnArrivedInArena();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        Boss.OnEnterArena();
    }

    protected override void OnArrived()
    {
        PlayAudio(AudioID.Boss_Desert_Diru_TeleportEnd);
        Boss.SetOnTheFloor(true);
        Boss.SpawnCompanion();
    }
}

public sealed class BossDiverState_LeaveArena(Character character) : AbstractBossDiverState_Teleport(character)
{
    protected override Vector3 Destination => Boss.DiverTopPosition;
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_TeleportStart;
    protected override void OnArrived() => PlayAudio(AudioID.Boss_Desert_Diru_TeleportEnd);
    protected override void OnStateDeactivated_Overridable() => Boss.OnLeaveArena();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        Boss.SetOnTheFloor(false);
        Boss.DismissCompanion();
    }
}

// ---- moving

public sealed class BossDiverState_Aggressive(Character character) : GenericEnemyState_Aggressive(character)
{
    private const float WAIT_WITHOUT_PATH = 1;                   // seconds

    protected override string GetAnimationName() => "FreeFightMode";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override bool NeedIsInsideFrustumToEnterInAggressive() => false;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == CouldNotFindAPath ? GoTo<BossDiverState_Idle>(new StateDataPack_Enemy_DiverFreeFight(GetType(), WAIT_WITHOUT_PATH)) : base.Answer(message, pack);
}

public sealed class BossDiverState_Surrounding : GenericEnemyState_Surrounding
{
    private const float REST = 2;                                // seconds

    public BossDiverState_Surrounding(Character character) : base(character) => (mLookToMainCharOnUpdate, mLookToImmediateDestination) = (false, true);

    protected override string GetAnimationName() => "FreeFightMode";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override Type GetStateToTransitionToOnFinishedMoving() => typeof(BossDiverState_Idle);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnFinishedRunningAway() => new StateDataPack_Enemy_DiverFreeFight(typeof(BossDiverState_Aggressive), REST);
}

// ---- three blows with the plug

public sealed class BossDiverState_PreCombo(Character character) : AbstractEnemyState_PreAttack_Melee(character)
{
    public override int MaxRange => 200;                         // units
    public override AggroCategories AggroCategory => AggroCategories.Boss_Diver;
    protected override string GetAnimationName() => "MeleePreAttack";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_PreAttackCombo;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_Combo2);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => ((Boss_Diver)mEnemy).WarningVerticalPosition = 225;
}

/// <summary>One blow of the combo, aimed as it begins.</summary>
public abstract class AbstractBossDiverState_Combo(Character character) : AbstractEnemyState_AttackingWithoutStarter<Attack_Slash>(character)
{
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() =>
        [new(GetWeaponSwooshFrame(), () => PlayAudio(AudioID.Boss_Desert_Diru_AttackCombo, AudioID.Attack_Slash_Enemy_Melee_Heavy))];

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, DistanceOfOwner = 180, BaseAttackTranslation = 150, AttackDuration = 0.32f, AttackInitialSize = 1.5f,
    };

    protected MovementData Step(int startFrame, int numberOfFrames, int translation) => new(this, startFrame, numberOfFrames, translation, downscaleTranslationIfCloserThanAttackRange: true);
}

/// <summary>Hands its wind-up on to the next blow.</summary>
public abstract class BossDiverState_Bridge(Character character) : AbstractBossDiverState_Combo(character)
{
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_Enemy_FromPreAttackToAttack(mMyPreAttackStarter!);
}

public sealed class BossDiverState_Combo2(Character character) : BossDiverState_Bridge(character)
{
    protected override string GetAnimationName() => "MeleeAttack01";
    protected override MovementData CreateMovementData() => Step(startFrame: 23, numberOfFrames: 9, translation: 60);
    protected override int GetWeaponSwooshFrame() => 27;
    protected override int GetCreateAttackFrame() => 29;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_Combo3);
}

public sealed class BossDiverState_Combo3(Character character) : BossDiverState_Bridge(character)
{
    protected override string GetAnimationName() => "MeleeAttack02";
    protected override MovementData CreateMovementData() => Step(startFrame: 20, numberOfFrames: 16, translation: 60);
    protected override int GetWeaponSwooshFrame() => 21;
    protected override int GetCreateAttackFrame() => 29;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_Combo4);
}

public sealed class BossDiverState_Combo4(Character character) : AbstractBossDiverState_Combo(character)
{
    private const float REST = 1;                                // seconds

    protected override string GetAnimationName() => "MeleeAttack03";
    protected override MovementData CreateMovementData() => Step(startFrame: 15, numberOfFrames: 23, translation: 80);
    protected override int GetCreateAttackFrame() => 20;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_Idle);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_Enemy_DiverFreeFight(typeof(BossDiverState_Surrounding), REST);
}

// ---- all hoses at once

public sealed class BossDiverState_EnergyExplosion(Character character) : AbstractEnemyState_Attacking_Melee<Attack_DiverShockwave>(character)
{
    private Boss_Diver Boss => (Boss_Diver)mEnemy;

    public override int MaxRange => 250;                         // units
    protected override string GetAnimationName() => "EnergyExplosion";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_PreAttackTentacles;
    protected override int GetCreateAttackFrame() => 79;

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, AttackDuration = 0.7f, AttackInitialSize = 0, AttackEndSize = 1 };

    protected override AttackDataPack GetAttackDataPack() =>
        new(mAttackInfo, Boss.Position with { Y = ATTACK_HEIGHT }, mAttackDirection, Boss.Object, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        Boss.WarningVerticalPosition = 195;
    }
}
