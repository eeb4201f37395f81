using vorel.Corvane.Characters;
using static AbstractAttackInfo;

/// <summary>Ranged eel: throws knives with both hands in turn, or a net. Ridden, it throws twice as many, twice as fast.</summary>
[PoolElementDescriptor("eel-ranged", 2, MapRegion.DarkForest)]
public sealed class Enemy_Eel_Ranged : AbstractEnemy_Parasited_Eel
{
    [Content("where the first knife begins")] private SceneObject _projectileExitPositionLeft = null!;
    [Content("and the second")] private SceneObject _projectileExitPositionRight = null!;

    public Vector3 ProjectileExitPositionLeft => _projectileExitPositionLeft.Position;
    public Vector3 ProjectileExitPositionRight => _projectileExitPositionRight.Position;

    protected override IReadOnlyList<Type> GetStates_KindSpecific() =>
    [
        typeof(GenericEnemyState_WaitAndDecide), typeof(GenericEnemyState_DamageStagger_AggressiveFollowUp), typeof(GenericEnemyState_Knockdown_Rising_RunAwayFollowUp),
        typeof(EelRangedState_PreAttackKnife), typeof(EelRangedState_PreAttackKnifeParasite), typeof(EelRangedState_AttackLoop01), typeof(EelRangedState_AttackLoop02),
        typeof(EelRangedState_EndAttackKnife), typeof(EelRangedState_NetAttack), typeof(EelRangedState_NetAttackParasite),
    ];
}

// ---- knives

/// <summary>A wind-up that several strikes follow.</summary>
public interface IAttackRepeat
{
    int GetSequenceAttackCounts();
}

public class EelRangedState_PreAttackKnife(Character character) : AbstractEnemyState_PreAttack_Ranged(character), IAttackRepeat
{
    public override int MinRange => 0;                           // units
    public override int MaxRange => 650;
    public int GetSequenceAttackCounts() => mEnemy.IsRidden() ? 4 : 2;
    protected override string GetAnimationName() => "PreRangedAttack";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Eel_RangedSmall_PreAttackKnife;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<EelRangedState_AttackLoop01>();

    protected override StateDataPack_Enemy_FromPreAttackToAttack GetDatapackToSendToAttack(IAttackStarterState attackStarter) =>
        new StateDataPack_Enemy_ToDecideAttack(attackStarter, StateOf<EelRangedState_EndAttackKnife>(), GetSequenceAttackCounts());
}

public sealed class EelRangedState_PreAttackKnifeParasite(Character character) : EelRangedState_PreAttackKnife(character), IStateParasite
{
    public override AggroCategories AggroCategory => AggroCategories.Parasited;
}

/// <summary>Throws one knife of a row.</summary>
public abstract class AbstractEelRangedState_AttackLoop(Character character) : AbstractEnemyState_AttackingWithoutStarter_Ranged<Attack_Knife>(character)
{
    private StateDataPack_Enemy_ToDecideAttack mSequenceDatapack = null!;

    protected Enemy_Eel_Ranged Eel => (Enemy_Eel_Ranged)mEnemy;

    /// <summary>The next throw, with the other hand.</summary>
    protected abstract Type GetNextAttackSequence();

    protected override float GetAnimationSpeedMultiplier_Level2() => mEnemy.IsRidden() ? 2 : 1;
    protected override AudioID GetAudioID_CreateAttack => AudioID.Attack_Slash_Enemy_Ranged;
    protected override int GetCreateAttackFrame() => 29;
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 7000, AttackDuration = 10 };
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => mSequenceDatapack.SequenceAttacksCount < 1 ? mSequenceDatapack.NextGroundAttack : GetNextAttackSequence();
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => mSequenceDatapack;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mSequenceDatapack = (StateDataPack_Enemy_ToDecideAttack)dataPack!;
        mSequenceDatapack.DecrementSequenceAttacksCount();
    }
}

public sealed class EelRangedState_AttackLoop01(Character character) : AbstractEelRangedState_AttackLoop(character)
{
    protected override string GetAnimationName() => "RangedAttackLoop01";
    protected override Vector3 ProjectileExitPosition => Eel.ProjectileExitPositionLeft;
    protected override Type GetNextAttackSequence() => StateOf<EelRangedState_AttackLoop02>();
}

public sealed class EelRangedState_AttackLoop02(Character character) : AbstractEelRangedState_AttackLoop(character)
{
    protected override string GetAnimationName() => "RangedAttackLoop02";
    protected override Vector3 ProjectileExitPosition => Eel.ProjectileExitPositionRight;
    protected override Type GetNextAttackSequence() => StateOf<EelRangedState_AttackLoop01>();
}

public sealed class EelRangedState_EndAttackKnife(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "RangedAttackEnd";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();
}

// ---- the net

public class EelRangedState_NetAttack(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    private const int FRAME_THROW_NET = 52;

    public override int MinRange => 0;                           // units
    public override int MaxRange => 650;
    public override AggroCategories AggroCategory => AggroCategories.Support;
    protected override string GetAnimationName() => "FlingingTheNet";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Eel_RangedSmall_PreAttackNet;
    protected override int? TryGetFrameToHideAttackWarningAt() => FRAME_THROW_NET;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FRAME_THROW_NET, ThrowNet)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();

    private void ThrowNet()
    {
        var eel = (Enemy_Eel_Ranged)mEnemy;
        var (left, right) = (eel.ProjectileExitPositionLeft, eel.ProjectileExitPositionRight);
        PlayAudio(AudioID.Attack_Slash_Enemy_Ranged);
        SpawnerManager.SpawnProp<Trap_Net>(new((left.X + right.X) / 2, left.Y, eel.Position.Z))?.InitializeNet();
    }
}

public sealed class EelRangedState_NetAttackParasite(Character character) : EelRangedState_NetAttack(character), IStateParasite
{
    public override AggroCategories AggroCategory => AggroCategories.Parasited;
}
