using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using static AbstractAttackInfo;
using static PropStateMachine.eStateMachineMessage;
using PropMessage = PropStateMachine.eStateMachineMessage;

/// <summary>The boss who summons a <see cref="RotatoryCrystal"/>.</summary>
public interface IRotatoryCrystalOwner : IEngineObject
{
    bool IsInSecondPhase { get; }

    /// <summary>The crystal has gone.</summary>
    void ChooseAndUseNextAttack();
}

/// <summary>What the large crystal and its small ones share: they come from a pool, fade their shadows, and stand still when the hero dies.</summary>
public abstract class AbstractRotatoryCrystal : BaseGroundProp
{
    protected readonly PropStateKey mUninitialized = new("UNINITIALIZED"), mCreating = new("CREATING"), mPreAttack = new("PRE_ATTACK"),
        mActivatingAttack = new("ACTIVATING_ATTACK"), mRotating = new("ROTATING"), mDeactivatingAttack = new("DEACTIVATING_ATTACK"),
        mRemoving = new("REMOVING"), mRemoved = new("REMOVED"), mIdle = new("IDLE");

    public override bool ShouldStopProjectiles => false;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Crystal_Hit;

    private ShadowWithFade? Shadow => FindBelow<ShadowWithFade>();

    public void TryRestartMachine()
    {
        if (!StateMachine.IsIn(mUninitialized)) StateMachine.SetState(mUninitialized);
    }

    protected void Begin()
    {
        LifetimeController.InvokeOnActivate();
        StateMachine.InterpretMessage(Initialized);
    }

    protected PropState Stage(PropStateKey key, string clip = "") => State(key, clip).On(MainCharacterIsDead, mIdle);

    protected PropState Waiting() => Stage(mUninitialized).OnEnter(() => Shadow.Alive()?.SetAlpha(0)).On(Initialized, mCreating);
    protected PropState Appearing() => Fading(mCreating, "Creating", AbstractFadeView.Mode.FadeIn);
    protected PropState Vanishing() => Fading(mRemoving, "Removing", AbstractFadeView.Mode.FadeOut).On(WaitTimeFinished, mRemoved);
    protected PropState Gone() => State(mRemoved).OnEnter(ReturnToPool).On(ReturningToPool, mUninitialized);

    private PropState Fading(PropStateKey key, string clip, AbstractFadeView.Mode mode) => Stage(key, clip).OnEnter(() => Shadow.Alive()?.Fade(mode, ClipLength(clip)));

    private void ReturnToPool()
    {
        StateMachine.InterpretMessage(ReturningToPool);
        Find<PoolElement>()!.OnPoolElementActionFinished();
    }
}

/// <summary>Leads a ring of small crystals: they charge, breathe fire outwards, turn once, and vanish with it.</summary>
[PoolElementDescriptor("Prefabs/Attacks/RotatoryCrystal", 1, MapRegion.Desert)]
public sealed class RotatoryCrystal : AbstractRotatoryCrystal
{
    private const float MINI_CRYSTAL_OFFSET = 50;                // units from the middle
    private const float CHARGE_TIME = 1.8f;                      // seconds

    [Content("how far the ring turns; degrees")] private int _totalAngle = 360;
    [Content("turns, and carries the small crystals")] private SceneObject _crystalContainer = null!;

    private readonly List<RotatoryCrystalMini> mMiniCrystals = [];
    private SceneObject? mCrystalPoolTransform;
    private IRotatoryCrystalOwner? mBoss;
    private int mCrystalAmount;
    private float mTurn, mDuration;                              // degrees, seconds

    /// <param name="velocity">Degrees a second.</param>
    public void Configure(int crystalAmount, IRotatoryCrystalOwner boss, bool isTurningClockwise, float velocity)
    {
        (mCrystalAmount, mBoss) = (crystalAmount, boss);
        mTurn = Math.Abs(_totalAngle) * (isTurningClockwise ? 1 : -1);
        mDuration = Math.Abs(_totalAngle) / velocity;
        _crystalContainer.LocalEulerAngles = default;
        Begin();
    }

    public void OnMainCharDies() => StateMachine.InterpretMessage(MainCharacterIsDead);

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mUninitialized;
        return
        [
            Waiting(),
            Appearing().OnEnter(CreateRing).On(WaitTimeFinished, mPreAttack),
            Leading(mPreAttack, PreAttackStarted).Lasting(CHARGE_TIME).OnEnter(() => PlaySound(AudioID.Boss_Desert_Diru_RotatoryCrystal_Energizing))
                .On(WaitTimeFinished, mActivatingAttack),
            Leading(mActivatingAttack, AttackActivated).On(WaitTimeFinished, mRotating),
            Leading(mRotating, Rotating).Looping().OnUpdate(Turn).On(OnRotatingDurationFinished, mDeactivatingAttack),
            Leading(mDeactivatingAttack, AttackDeactivated).On(WaitTimeFinished, mRemoving),
            Vanishing().OnEnter(() => Dismiss(Removing)),
            Gone().OnExit(() => mBoss.Alive()?.ChooseAndUseNextAttack()),
            State(mIdle).OnEnter(() => Dismiss(MainCharacterIsDead)),
        ];
    }

    private PropState Leading(PropStateKey key, PropMessage order) => Stage(key, "Idle").OnEnter(() => mMiniCrystals.ForEach(mini => mini.GoToNextStage(order)));

    private void CreateRing()
    {
        PlaySound(AudioID.Boss_Desert_Diru_RotatoryCrystal_ShowUp);
        mMiniCrystals.Clear();
        float first = mBoss.Alive() is { IsInSecondPhase: true } ? 45 : 90;          // degrees
        for (int i = 0; i < mCrystalAmount; i++)
        {
            if (PoolManager.Instance.PopWithoutPoolElement<RotatoryCrystalMini>() is not { } mini) return;
            mCrystalPoolTransform = mini.Object.Parent;
            mini.Object.SetParent(_crystalContainer);
            mini.TryRestartMachine();
            mini.Configure(this);
            (float sin, float cos) = MathF.SinCos(float.DegreesToRadians(first + 360f / mCrystalAmount * i));
            mini.Object.LocalPosition = new Vector3(cos, 0, -sin) * MINI_CRYSTAL_OFFSET;
            mMiniCrystals.Add(mini);
        }
    }

    private void Turn()
    {
        float share = Math.Clamp(StateMachine.CurrentState!.Elapsed / mDuration, 0, 1);
        _crystalContainer.LocalEulerAngles = new(0, mTurn * share, 0);
        foreach (var mini in mMiniCrystals) mini.StandUpright();
        if (share >= 1) StateMachine.InterpretMessage(OnRotatingDurationFinished);
    }

    private void Dismiss(PropMessage order)
    {
        foreach (var mini in mMiniCrystals)
        {
            mini.GoToNextStage(order);
            mini.Object.SetParent(mCrystalPoolTransform);
        }
        mMiniCrystals.Clear();
    }

    protected override bool InternalOnHitByAttack(Interactors interactor, AbstractAttack attack, AbstractAttackInfo info, Vector3 hitPoint)
    {
        if (interactor != Interactors.PropInteractor || attack.Owner.Alive()?.Find<MainCharacter>() is null) return false;
        GateEffects.ChipStone(attack, hitPoint);
        return true;
    }
}

/// <summary>One of the ring. It takes each step when the large crystal tells it to.</summary>
[PoolElementDescriptor("Prefabs/Attacks/RotatoryCrystalMini", 4, MapRegion.Desert)]
public sealed class RotatoryCrystalMini : AbstractRotatoryCrystal
{
    [Content("where the flame comes out")] private SceneObject _exitTransform = null!;

    private readonly AttackInfo_Trap mAttackInfo = new(DazeTypes.Knockdown, Interactors.PropInteractor, Interactors.FireInteractor)
    {
        BaseDamage = 100, AttackDuration = float.PositiveInfinity, TierType = typeof(Tier4),
    };

    private RotatoryCrystal mRotatoryCrystal = null!;
    private Attack_RotatoryCrystal? mAttack;
    private SceneObject? mAttackPoolTransform;

    public void Configure(RotatoryCrystal rotatoryCrystal)
    {
        mRotatoryCrystal = rotatoryCrystal;
        Begin();
    }

    public void GoToNextStage(PropMessage message) => StateMachine.InterpretMessage(message);

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mUninitialized;
        return
        [
            Waiting().OnEnter(RemoveFlame),
            Appearing().On(PreAttackStarted, mPreAttack),
            Stage(mPreAttack, "PreAttack").On(AttackActivated, mActivatingAttack),
            Stage(mActivatingAttack, "Attack").Looping().OnEnter(LightFlame).On(Rotating, mRotating),
            Stage(mRotating, "Attack").Looping().On(AttackDeactivated, mDeactivatingAttack),
            Stage(mDeactivatingAttack, "Attack").OnEnter(StopFlame).On(Removing, mRemoving),
            Vanishing().OnEnter(RemoveFlame),
            Gone(),
            State(mIdle).OnEnter(StopFlame),
        ];
    }

    /// <summary>The ring turns the flame, but must not turn the picture.</summary>
    internal void StandUpright()
    {
        Object.Rotation = Quaternion.Identity;
        if (mAttack) mAttack.Object.Position = _exitTransform.Position;
    }

    private void LightFlame()
    {
        var outwards = (Object.Position - mRotatoryCrystal.Object.Position).NormalizedIgnoringY();
        mAttack = AbstractAttack.Create<Attack_RotatoryCrystal>(new AttackDataPack(mAttackInfo, _exitTransform.Position, outwards, Object, NewConstants.LayerNumbers.ENEMY_ATTACK));
        if (!mAttack) return;
        mAttackPoolTransform = mAttack.Object.Parent;
        mAttack.Object.SetParent(Object.Parent);
    }

    private void StopFlame()
    {
        if (!mAttack) return;
        mAttack.Object.SetParent(mAttackPoolTransform);
        mAttack.StopFlame();
    }

    private void RemoveFlame()
    {
        if (mAttack) mAttack.RemoveIfOwnedBy(Object);
        mAttack = null;
    }
}
