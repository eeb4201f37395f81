using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Weapons;
using static PropStateMachine.eStateMachineMessage;

/// <summary>Gives its bomb to a blade, a hook or a blast, and grows the next one when that bomb has exploded or drowned.</summary>
public sealed class Puzzle_BombFlower : BaseGroundProp, IHookPullable
{
    [Content("where a new bomb is placed")] private SceneObject _bombSpawnPosition = null!;

    private readonly PropStateKey mRipe = new("RIPE"), mWithoutBomb = new("IDLE_WITHOUT_BOMB"), mHit = new("HIT"), mGrowing = new("GROWING");

    private BombFlower_Aim? mAim;
    private int mExtratedBombsAmount;                    // as long as the scene lives

    public BombFlower_Bomb? ActiveBomb { get; private set; }

    private bool IsRipe => StateMachine.IsIn(mRipe);

    public override bool ShouldStopProjectiles => true;
    public override bool ShouldResetStatus() => true;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Puzzle_BombFlower_Cut;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    protected override Interactors HitBy => Interactors.CutPropInteractor | Interactors.BombInteractor;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mRipe;
        return
        [
            State(mRipe, "IdleWithBomb").Looping().OnEnter(Ripen)
                .On(ReceiveHit, mHit)
                .On(BeginFishing, mHit),
            State(mHit, "Cutting").OnEnter(GiveBomb)
                .On(WaitTimeFinished, mWithoutBomb)
                .On(RespawnBomb, mGrowing),
            State(mWithoutBomb, "IdleWithoutBomb").Looping()
                .On(RespawnBomb, mGrowing),
            State(mGrowing, "Growing").OnEnter(() => PlaySound(AudioID.Puzzle_BombFlower_GrowUp))
                .On(WaitTimeFinished, mRipe),
        ];
    }

    protected override void OnActivate() => mAim = BombFlower_Aim.AttachTo(Object);

    protected override void OnSleep()
    {
        RemoveBombFinishedEvent();
        mAim.Alive()?.Remove();
        mAim = null;
        base.OnSleep();
    }

    protected override void OnDestroyed()
    {
        RemoveBombFinishedEvent();
        base.OnDestroyed();
    }

    /// <summary>The new bomb gets the very blow that has freed it.</summary>
    protected override bool InternalOnHitByAttack(Interactors interactor, AbstractAttack attack, AbstractAttackInfo info, Vector3 hitPoint)
    {
        if (!base.InternalOnHitByAttack(interactor, attack, info, hitPoint)) return false;
        ActiveBomb.Alive()?.OnHitByAttack(attack, info, hitPoint, out _);
        return true;
    }

    private void Ripen()
    {
        EnableCollisions = true;
        mAim.Alive()?.UnlockAim();
    }

    private void GiveBomb()
    {
        EnableCollisions = false;
        mAim.Alive()?.LockAim();
        GetNewBombFromPool();
    }

    private void GetNewBombFromPool()
    {
        ActiveBomb = SpawnerManager.SpawnProp<BombFlower_Bomb>(_bombSpawnPosition.Position);
        if (!ActiveBomb) return;
        ActiveBomb.StartBombTimer(fastExplosion: false, mExtratedBombsAmount++);
        ActiveBomb.EventBombFinished += HandleBombFinished;
    }

    private void HandleBombFinished(BombFlower_Bomb bomb)
    {
        RemoveBombFinishedEvent();
        StateMachine.InterpretMessage(RespawnBomb);
    }

    private void RemoveBombFinishedEvent()
    {
        if (ActiveBomb) ActiveBomb.EventBombFinished -= HandleBombFinished;
        ActiveBomb = null;
    }

    // ---- the hook pulls the bomb, never the flower

    public HookInteractionStates GetCurrentHookInteractionState() => IsRipe ? HookInteractionStates.Attach : HookInteractionStates.Ignore;
    public bool IsFake() => !IsRipe;
    public Collider GetParticleCollider() => Find<Collider>()!;
    public Bounds GetCameraBounds() => default;

    public IHookPullable? GetPulledElement()
    {
        StateMachine.InterpretMessage(BeginFishing);
        return ActiveBomb;
    }
}

/// <summary>An arrow on the ground around a flower or a bomb: while the hero is near, it shows where a blow would send the bomb.</summary>
[PoolElementDescriptor("Prefabs/UI/BombFlower_Aim", 10)]
public sealed class BombFlower_Aim : Behaviour
{
    private const string ANIM_SHOW = "Show", ANIM_HIDE = "Hide";

    [Content("its X axis is turned away from the hero")] private SceneObject _rotateTransform = null!;
    [Content("it shows while the hero is this near; units")] private float _radius = 200;

    private Animator mAnimator = null!;
    private bool mIsLocked;

    public bool IsShowing { get; private set; }

    /// <summary>Null while a scene loads.</summary>
    public static BombFlower_Aim? AttachTo(SceneObject owner)
    {
        var aim = PoolManager.Instance.PopWithoutPoolElement<BombFlower_Aim>();
        if (!aim) return null;
        aim.Object.SetParent(owner);
        aim.Object.LocalPosition = default;
        aim.IsShowing = aim.mIsLocked = false;
        aim.mAnimator.Play(ANIM_HIDE, normalizedTime: 1);
        return aim;
    }

    protected override void OnCreated() => mAnimator = FindBelow<Animator>()!;

    public void Remove() => Find<PoolElement>()!.OnPoolElementActionFinished();

    public void LockAim() => mIsLocked = true;
    public void UnlockAim() => mIsLocked = false;

    protected override void OnFrame()
    {
        if (MainCharacter.Instance.Alive() is not { } hero) return;
        var way = (Object.Position - hero.Position).RemoveY();
        bool isWanted = !mIsLocked && !hero.IsTravellingWithHook && way.Length() <= _radius;
        if (isWanted != IsShowing) mAnimator.Play(isWanted ? ANIM_SHOW : ANIM_HIDE);
        IsShowing = isWanted;
        if (IsShowing) _rotateTransform.LocalEulerAngles = new(0, -AttackDirections.Degrees(way), 0);
    }
}
