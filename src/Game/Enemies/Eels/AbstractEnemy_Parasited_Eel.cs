using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Marks a part of an eel that is lit while it is charged.</summary>
public sealed class EelElectricPart : Behaviour;

/// <summary>Marks where the sparks of a charged eel come from.</summary>
public sealed class EelShockParent : Behaviour;

/// <summary>
/// What all eels share: in a fight they blink ever faster, and are then charged for a moment. A charged eel shocks whoever touches or
/// hits it, and the hook passes through it. A hit before that makes it begin anew.
/// </summary>
public abstract class AbstractEnemy_Parasited_Eel : AbstractEnemy_Parasited
{
    public enum eEletricStates { Uninitialized, Deactivate, Activating, Active }

    private const float MIN_START_SHOCK_TIME = 3, MAX_START_SHOCK_TIME = 6;      // seconds

    private static readonly SimulatedTimerShiftValue[] sBlinks = [new(2, 4), new(1, 5), new(0.75f, 12)];
    private static Vector3 SHOCK_PARENT_POS_WEST => new(-40, 0, -1);
    private static Vector3 SHOCK_PARENT_POS_EAST => new(0, 0, -1);

    protected readonly AttackInfo_Enemy mShockAttackInfo = new(DazeTypes.Knockdown, Interactors.ShockInteractor) { BaseDamage = 100, TierType = typeof(Tier3) };

    private readonly List<EelElectricPart> mElectricalParts = [];
    private EelShockParent? mShockParent;
    private SimulatedTimerShift? mSimulatedTimerShift;
    private ParticleEmitter? mParticleElectrocuting;
    private Attack_Shock? mShockAttack;
    private float mTimeLeft;                                     // seconds of the wait, or of the charge
    private bool mIsShockStateActivated;

    [Content("carries its shock and its dash")] public SceneObject AttackColliderParent { get; private set; } = null!;

    public eEletricStates ShockState { get; private set; }

    private bool IsElectrocuting => ShockState == eEletricStates.Active;

    // ---- what each kind says

    protected virtual int BaseLife => DifficultyManager.INSTANCE.EnemyLife_Medium_Regular;
    protected virtual float TIME_DURATION_ELECTRICAL_ATTACK => 1;                // seconds
    protected virtual bool DeactivateShockByHit => true;

    /// <summary>Beside those that all eels have.</summary>
    protected abstract IReadOnlyList<Type> GetStates_KindSpecific();

    protected override EnemyConfiguration CreateEnemyConfiguration() => new()
    {
        MaxLife = BaseLife,
        AggressiveSpeed = 180,                                   // units a second
        SurroundSpeed = 180,
        TierType = typeof(Tier3),
    };

    protected override bool CanChangeSize => true;
    protected override float AlertLocalPositionVertical => 125;  // units

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_DarkForest_Eel_GenericSmall_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_DarkForest_Eel_GenericSmall_Death;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_DarkForest_Eel_GenericSmall_Fish;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_DarkForest_Eel_GenericSmall_KnockHit;
    public override AudioID GetAudioID_TakeHit => AudioID.Enemies_DarkForest_Eel_GenericSmall_StaggerHit;

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(GenericEnemyState_DamagePause), typeof(GenericEnemyState_Knockdown_Flying), typeof(GenericEnemyState_Knockdown_Knocked), typeof(GenericEnemyState_Dead),
        typeof(GenericEnemyState_Patrolling), typeof(GenericEnemyState_FishingStun_RunningAwayFollowUp), typeof(EelGenericState_Idle), typeof(EelGenericState_Aggressive),
        typeof(EelGenericState_Surrounding), typeof(EelGenericState_RunningAway), typeof(EelGenericState_ReceiveOrRemoveParasite), .. GetStates_KindSpecific(),
    ];

    // ---- creation, sleep and parasite: each ends its charge

    protected override Snapshot InternalAwake()
    {
        mShockParent = FindBelow<EelShockParent>() ?? throw new InvalidOperationException($"{GetType().Name} on \"{Name}\" needs a child with an EelShockParent: let its template extend \"eel body\"");
        Object.FindAllBelow(mElectricalParts, inactiveToo: true);
        var snapshot = base.InternalAwake();
        snapshot.AddModules(new ActionModule(ForceDeactivateShock));
        return snapshot;
    }

    protected override void OnSetParasiteActivated(bool isParasited) => ForceDeactivateShock();

    protected override void OnSleep()
    {
        ForceDeactivateShock();
        base.OnSleep();
    }

    protected override void OnDestroyed()
    {
        EndBlinkAndCharge();
        base.OnDestroyed();
    }

    protected override void OnDirectionChanged_Overridable(Direction direction)
    {
        if (mShockParent && direction is Direction.West or Direction.East) mShockParent.Object.LocalPosition = direction == Direction.West ? SHOCK_PARENT_POS_WEST : SHOCK_PARENT_POS_EAST;
    }

    // ---- wait, blink, charge

    public void InitializeShockState() => mIsShockStateActivated = true;
    public void StopShockState() => mIsShockStateActivated = false;

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        bool isWaiting = ShockState == eEletricStates.Deactivate && mIsShockStateActivated && !Hero.IsDead;
        if (!(isWaiting || IsElectrocuting) || (mTimeLeft -= Clock.Delta) > 0) return;
        if (isWaiting) Blink();
        else ForceDeactivateShock();
    }

    /// <summary>The wait begins anew.</summary>
    public void ForceDeactivateShock()
    {
        EndBlinkAndCharge();
        ShowElectricParts(false);
        ShockState = eEletricStates.Deactivate;
        mTimeLeft = RandomSource.Range(MIN_START_SHOCK_TIME, MAX_START_SHOCK_TIME);
    }

    private void Blink()
    {
        ShockState = eEletricStates.Activating;
        mSimulatedTimerShift = new(sBlinks);
        mSimulatedTimerShift.TickUnsafePlayed += () => ShowElectricParts(true);
        mSimulatedTimerShift.TickSafePlayed += () => ShowElectricParts(false);
        mSimulatedTimerShift.SimulationFinished += Charge;
        GeneralSimulator.Instance.StartSimulation(mSimulatedTimerShift);
    }

    private void Charge()
    {
        ShockState = eEletricStates.Active;
        mTimeLeft = TIME_DURATION_ELECTRICAL_ATTACK;
        mSimulatedTimerShift = null;
        ShowElectricParts(true);
        if (PoolManager.Instance.IsBlocked) return;
        mShockAttack = AbstractAttack.Create<Attack_Shock>(new AttackDataPack(mShockAttackInfo, default, default, AttackColliderParent, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE));
        mParticleElectrocuting = ParticleRetriever.Emit(ParticleAlias.ElectrocutingParticle, mShockParent!.Object.Position);
        mParticleElectrocuting.Alive()?.Object.SetParent(mShockParent.Object);
    }

    private void EndBlinkAndCharge()
    {
        mSimulatedTimerShift?.Cancel();
        mShockAttack.Alive()?.RemoveIfOwnedBy(AttackColliderParent);
        if (mParticleElectrocuting && mParticleElectrocuting.Object.Parent == mShockParent!.Object) mParticleElectrocuting.Find<PoolElement>()!.OnPoolElementActionFinished();
        (mSimulatedTimerShift, mShockAttack, mParticleElectrocuting) = (null, null, null);
    }

    private void ShowElectricParts(bool value)
    {
        foreach (var part in mElectricalParts) part.Object.Active = value;
    }

    // ---- blows and the hook

    public override bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        if (!base.OnHitByAttack(attackObject, attackInfo, hitPoint, out attackResult)) return false;
        if (IsElectrocuting && mShockAttack && attackObject.OwnerAsCharacter is MainCharacter hero)
        {
            hero.OnHitByAttack(mShockAttack, mShockAttackInfo, hero.Position, out _);
            CombatHitMaker.Create(hitPoint);
        }
        else if (!IsElectrocuting && DeactivateShockByHit) ForceDeactivateShock();
        return true;
    }

    public override void OnDidHitByHook(Vector3 collisionPoint)
    {
        if (IsElectrocuting) base.OnDidHitByHook(collisionPoint);
        else ForceDeactivateShock();
    }

    public override HookInteractionStates GetCurrentHookInteractionState() => IsElectrocuting ? HookInteractionStates.Ignore : base.GetCurrentHookInteractionState();
}

// ---- the states of all eels; a ridden one runs

public sealed class EelGenericState_Idle(Character character) : GenericEnemyState_Idle(character)
{
    protected override float GetAnimationSpeedMultiplier_Level2() => mEnemy.IsRidden() ? 2 : 1;
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => (mEnemy as AbstractEnemy_Parasited_Eel)?.StopShockState();
    protected override void OnStateDeactivated_Overridable() => (mEnemy as AbstractEnemy_Parasited_Eel)?.InitializeShockState();
}

public sealed class EelGenericState_Aggressive(Character character) : GenericEnemyState_Aggressive(character)
{
    protected override string GetAnimationName() => mEnemy.IsRidden() ? "Run" : "Walk";
    protected override IEnumerable<string> ClipsToCheck => ["Run", "Walk"];
    protected override float GetMovementSpeedMultiplier() => base.GetMovementSpeedMultiplier() * (mEnemy.IsRidden() ? 1.5f : 1);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();
}

public sealed class EelGenericState_Surrounding(Character character) : GenericEnemyState_Surrounding_MoveBackwardMode(character)
{
    protected override string GetMoveForwardAnimName() => mEnemy.IsRidden() ? "Run" : "Walk";
    protected override string GetMoveBackwardAnimName() => mEnemy.IsRidden() ? "Run" : "WalkBackward";
    protected override float GetWalkSpeedMultiplier() => base.GetWalkSpeedMultiplier() * (mEnemy.IsRidden() ? 1.5f : 1);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => mLookToMainCharOnStateActivated = mLookToMainCharOnUpdate = !mEnemy.IsRidden();
}

public sealed class EelGenericState_RunningAway(Character character) : GenericEnemyState_RunningAway(character)
{
    protected override string GetAnimationName() => mEnemy.IsRidden() ? "Run" : "Walk";
    protected override float GetAnimationSpeedMultiplier_Level2() => mEnemy.IsRidden() ? 2 : 1.5f;
    protected override float GetWalkSpeedMultiplier() => mEnemy.GetMovementSpeedMultiplier() * (mEnemy.IsRidden() ? 2.5f : 1.5f);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();
}

public sealed class EelGenericState_ReceiveOrRemoveParasite(Character character) : GenericEnemyState_ReceiveOrRemoveParasite(character);
