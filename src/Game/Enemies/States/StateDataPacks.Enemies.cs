public sealed class StateDataPack_Enemy_AnimationEvent(eAnimationEventIDs eventID) : AbstractCharacterStateDataPack
{
    public eAnimationEventIDs EventID { get; set; } = eventID;
}

/// <summary>The state that gets it calls the callback.</summary>
public sealed class StateDataPack_Enemy_BossIntroInfo(Action callback) : AbstractCharacterStateDataPack
{
    public Action Callback { get; set; } = callback;
}

public sealed class StateDataPack_Enemy_DiverFreeFight(Type nextState, float stateDuration) : AbstractCharacterStateDataPack
{
    public Type NextState { get; set; } = nextState;
    public float StateDuration { get; set; } = stateDuration;
}

public sealed class StateDataPack_Enemy_DamageInfo(Vector3 normalizedDirection, AttackHit hit, bool killed) : AbstractCharacterStateDataPack
{
    public Vector3 NormalizedDirection { get; set; } = normalizedDirection;
    public AttackHit Hit { get; } = hit;
    public AbstractAttackInfo AttackInfo => Hit.Info;
    public bool Killed { get; set; } = killed;
    public bool IsAttackHitSomeone => Hit.IsAttackHitSomeone;
}

/// <summary>From winding up to the blow.</summary>
public class StateDataPack_Enemy_FromPreAttackToAttack(IAttackStarterState attackStarter) : AbstractCharacterStateDataPack
{
    public IAttackStarterState AttackStarter { get; set; } = attackStarter;
    /// <summary>Null: the attack looks for its own.</summary>
    public Vector3? PreCalculatedAttackDirection { get; set; }
}

public sealed class StateDataPack_Enemy_DashAttack(IAttackStarterState attackStarter, Vector3 finalPosition) : StateDataPack_Enemy_FromPreAttackToAttack(attackStarter)
{
    public Vector3 FinalPosition { get; set; } = finalPosition;
}

/// <summary>For attacks in a row.</summary>
public sealed class StateDataPack_Enemy_ToDecideAttack(IAttackStarterState attackStarter, Type nextGroundAttack, int sequenceAttacksCount) : StateDataPack_Enemy_FromPreAttackToAttack(attackStarter)
{
    public Type NextGroundAttack { get; set; } = nextGroundAttack;
    public int SequenceAttacksCount { get; set; } = sequenceAttacksCount;

    public void DecrementSequenceAttacksCount() => SequenceAttacksCount--;
}

public sealed class StateDataPack_Enemy_ToTired(IAttackStarterState attackStarter, Type? state, Vector3? aimDirection) : StateDataPack_Enemy_FromPreAttackToAttack(attackStarter)
{
    /// <summary>The wind-up of the special attack that this is; null for any other.</summary>
    public Type? State { get; set; } = state;
    public Vector3? AimDirection { get; set; } = aimDirection;
}

/// <summary>For a state between winding up and the blow, which hands on what is inside.</summary>
public sealed class StateDataPack_Enemy_FromPreToAttackBridge(StateDataPack_Enemy_FromPreAttackToAttack fromPreAttackToAttackPack) : AbstractCharacterStateDataPack
{
    public StateDataPack_Enemy_FromPreAttackToAttack FromPreAttackToAttackPack { get; set; } = fromPreAttackToAttackPack;
}

public sealed class StateDataPack_Enemy_DiveInfo(Vector3 divePosition) : AbstractCharacterStateDataPack
{
    public Vector3 DivePosition { get; set; } = divePosition;
}

/// <summary>One foe has seen the hero and wakes the others, each of them once.</summary>
public sealed class StateDataPack_Enemy_IGotAggroWarning(List<AbstractEnemy> alreadyWarnedEnemies) : AbstractCharacterStateDataPack
{
    public List<AbstractEnemy> AlreadyWarnedEnemies { get; set; } = alreadyWarnedEnemies;
}

public sealed class StateDataPack_Enemy_NextPhase(Boss_DarkHook bossWhoTookHit) : AbstractCharacterStateDataPack
{
    public Boss_DarkHook BossWhoTookHit { get; set; } = bossWhoTookHit;
}

public sealed class StateDataPack_Enemy_NextState(Type? nextState, Vector3 landPosition, Vector3 enterPosition, Vector3? aimDirection) : AbstractCharacterStateDataPack
{
    /// <summary>Null for a free fight.</summary>
    public Type? NextState { get; set; } = nextState;
    public Vector3 LandPosition { get; set; } = landPosition;
    public Vector3 EnterPosition { get; set; } = enterPosition;
    public Vector3? AimDirection { get; set; } = aimDirection;
}

public sealed class StateDataPack_Enemy_RangeStateChanged(string rangeID, bool withinAtkRangeValue) : AbstractCharacterStateDataPack
{
    public string RangeID { get; set; } = rangeID;
    public bool WithinAttackRange { get; set; } = withinAtkRangeValue;
}

/// <summary>Whom a parasite goes for.</summary>
public sealed class StateDatapack_Enemy_ShareEnemyInFocus(AbstractEnemy enemy) : AbstractCharacterStateDataPack
{
    public AbstractEnemy Enemy { get; set; } = enemy;
}

public sealed class StateDataPack_Enemy_ToKnockdown(Vector3 normalizedDirection, bool willDie) : AbstractCharacterStateDataPack
{
    public Vector3 NormalizedDirection { get; set; } = normalizedDirection;
    public bool WillDie { get; set; } = willDie;
}

/// <summary>Between these angles, in degrees.</summary>
public sealed class StateDataPack_Enemy_ToMoveAround(int minAngle, int maxAngle) : AbstractCharacterStateDataPack
{
    public int MinAngle { get; set; } = minAngle;
    public int MaxAngle { get; set; } = maxAngle;
}

public sealed class StateDataPack_Enemy_ToSplit(Vector3 positionToGo) : AbstractCharacterStateDataPack
{
    public Vector3 PositionToGo { get; set; } = positionToGo;
}

/// <summary>For so many seconds.</summary>
public sealed class StateDataPack_Enemy_ToStunned(float duration) : AbstractCharacterStateDataPack
{
    public float Duration { get; set; } = duration;
}

/// <summary>For so many seconds, times what the waiting state makes of them.</summary>
public class StateDataPack_Enemy_ToWaitAndDecide(float waitTime, bool dontAttackRightAwayIfInRange) : AbstractCharacterStateDataPack
{
    public float WaitTime { get; set; } = waitTime;
    public bool DontAttackRightAwayIfInRange { get; set; } = dontAttackRightAwayIfInRange;
}

public sealed class StateDataPack_Enemy_ToWaitAndDecideAndNextState(Type nextState, float waitTime, bool dontAttackRightAwayIfInRange) : StateDataPack_Enemy_ToWaitAndDecide(waitTime, dontAttackRightAwayIfInRange)
{
    public Type NextState { get; set; } = nextState;
}

public sealed class StateDataPack_Enemy_WarpInfo(Vector3? warpPosition, bool fastMode = false) : AbstractCharacterStateDataPack
{
    private Vector3? mWarpPosition = warpPosition;

    public StateDataPack_Enemy_WarpInfo(bool fastMode = false) : this(null, fastMode) { }

    /// <summary>Zero when nobody has said where to.</summary>
    public Vector3 WarpPosition { get => mWarpPosition ?? default; set => mWarpPosition = value; }
    public bool FastMode { get; set; } = fastMode;
}

public sealed class StateDatapack_VovOzaShamanShield_Shooting(float animSpeed) : AbstractCharacterStateDataPack
{
    public float NewAnimSpeedMultiplier { get; set; } = animSpeed;
}

public sealed class StateDataPack_ParasitedEnemy_ToReceiveOrRemoveParasite(Enemy_Parasite_Regular? parasite, bool receive, bool initializationParasite) : AbstractCharacterStateDataPack
{
    public Enemy_Parasite_Regular? Parasite { get; set; } = parasite;
    public bool Receive { get; set; } = receive;
    public bool InitializationParasite { get; set; } = initializationParasite;
}

public sealed class StateDataPack_Daved_ToHookAttack(Trap_DavedHookSpawner trapHookSpawner, int trapHookSpawnerDistance, List<Trap_DavedHook> trapDavedHooks) : AbstractCharacterStateDataPack
{
    public Trap_DavedHookSpawner TrapHookSpawner { get; set; } = trapHookSpawner;
    public int TrapHookSpawnerDistance { get; set; } = trapHookSpawnerDistance;
    public List<Trap_DavedHook> TrapHooks { get; set; } = trapDavedHooks;
}
