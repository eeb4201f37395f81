using vorel.Corvane.Characters;
using PropMessage = PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

/// <summary>
/// A prop that attacks can hit, with a state machine, life, effects and a drop. A subclass names the interactors that it answers to, its
/// effects and sounds, and its states; <see cref="Bush"/> is a small one to begin with.
/// </summary>
public abstract class BaseGroundProp : BaseAnimatorProp, IAttackReceiver, IObjectProgression
{
    private const float CROSS_FADE_TIME = 0.15f, NAV_MESH_DELAY = 0.05f;             // seconds
    private const float DIALOG_COOLDOWN = 0.5f, DIALOG_COOLDOWN_STEP = 0.1f;         // seconds without a dialog
    private const float BROKEN_SHADOW_WIDTH = 0.6f;
    private const float STEP_ASIDE = 30;                 // units: he may still stagger from it, and must not touch it again

    /// <summary>Pieces fly towards the viewer.</summary>
    protected static readonly Vector3 DEFAULT_HIT_NORMAL = -Vector3.UnitZ;

    private static readonly Interactors[] sInteractors = Enum.GetValues<Interactors>();     // ascending: the lowest accepted one wins

    [Content("damage can destroy it")] private bool _isDestroyable;
    [Content("prop damage that it takes; most attacks deal 1")] private int _propLife = 1;

    private readonly ParticleDatapack mParticleDatapack = new();
    private Collider[] mCollisionVolumes = [];
    private FigureTree[] mFigures = [];
    private PropCut[] mPropCut = [];
    private PropUncut[] mPropUncut = [];
    private PropShadow? mPropShadow;
    private NavObstacle? mNavMeshObstacle;
    private SchedulePayload? mSchedulePathOpened, mCooldownDialogPayload;
    private bool mAnimatorsMayRest;

    static BaseGroundProp() => ProcessState.OnReset(() => NavMeshRefreshed = null);

    /// <summary>A prop is out of the way: whoever follows a path looks for a new one.</summary>
    public static event Action? NavMeshRefreshed;

    /// <summary>Damage has brought its life to 0.</summary>
    public event Action<BaseGroundProp>? PropDestroyed;
    /// <summary>It looks broken now; also when a saved game says so.</summary>
    public event Action<BaseGroundProp>? PropDidDestroyed;

    [Content("writes every change of state into the log")] public bool IsLoggingStateEnabled { get; set; }

    public PropStateMachine StateMachine { get; private set; } = null!;

    /// <summary>Null unless its destruction is saved.</summary>
    public ObjectProgressionConfiguration? ObjectProgression { get; private set; }

    public bool IsDestroyable => _isDestroyable;
    /// <summary>One point of damage destroys it.</summary>
    protected bool BreaksAtOnce => _isDestroyable && _propLife == 1;
    public int LifeInitialized { get; private set; }
    public int PropLife { get; protected set; }
    public virtual bool HasShowedDialogRecently { get; set; }

    public bool EnableCollisions
    {
        set
        {
            foreach (var volume in mCollisionVolumes) volume.Enabled = value;
            if (value) LetHeroOut();
        }
    }

    /// <summary>A hero who stands where the colliders come back would be stuck in them, or between them and a wall.</summary>
    private void LetHeroOut()
    {
        if (HoldsHero()) After(NAV_MESH_DELAY, MoveHeroOut);
    }

    private bool HoldsHero()
    {
        if (MainCharacter.Instance.Alive() is not { DetectCollisions: true } hero) return false;
        foreach (var volume in mCollisionVolumes)
            if (volume.IsRunning && !volume.IsTrigger && volume.Bounds.IntersectsXAndZOnly(hero.Bounds)) return true;
        return false;
    }

    private void MoveHeroOut()
    {
        if (!HoldsHero()) return;
        var hero = MainCharacter.Instance!;
        var ground = World.Navigation.NearestGround(hero.Position);
        hero.Position = World.Navigation.NearestGround(ground + (ground - hero.Position).NormalizedIgnoringY() * STEP_ASIDE);
    }

    /// <summary>Out of life; a prop that can't be destroyed never had any. <see cref="EngineObject.IsDestroyed"/> is about its object instead.</summary>
    public bool GetIsDestroyed() => PropLife < 1;

    // ---- what the kinds of props decide

    public abstract bool ShouldStopProjectiles { get; }

    /// <summary>True: whole again and in its first state whenever its room wakes.</summary>
    public virtual bool ShouldResetStatus() => false;

    /// <summary>Once, when the prop is created.</summary>
    protected abstract List<PropState> InitializePropStates(out PropStateKey initialState);

    /// <summary>Any of these costs it life.</summary>
    protected virtual Interactors DamagedBy => default;
    /// <summary>Any of these sends <see cref="PropMessage.ReceiveHit"/>.</summary>
    protected virtual Interactors HitBy => default;

    protected virtual float PropLifeMultiplier => 1;
    protected virtual PropEffectType? PropHitEffectToPlay => null;
    protected virtual PropEffectType? PropDestroyEffectToPlay => null;
    protected virtual PropEffectType? PropFireEffectToPlay => null;
    protected virtual PropEffectType? PropIceEffectToPlay => null;
    protected virtual Color? PropHitEffectColor => null;
    protected virtual Color? PropDestroyEffectColor => null;
    protected virtual bool FlipParticle => false;
    public virtual AudioID? GetAudioID_AttackReceiveHit => null;
    protected virtual AudioID AudioID_Destroyed => AudioID.Default;
    protected virtual bool ShouldSaveStatusDestroyedInGame => ObjectProgression;

    /// <summary>The colour that it was painted in, for the pieces that fly off it.</summary>
    protected Color? PaintedColor => Find<SetRandomColor>()?.PaintedColor;

    protected PropState State(PropStateKey key, string clip = "") => new(this, key, clip);

    /// <inheritdoc cref="PropState_Destroyed"/>
    protected PropState DestroyedState(PropStateKey key, string clip = "") => new PropState_Destroyed(this, key, clip);

    // ---- lifetime

    protected override Snapshot InternalAwake()
    {
        ObjectProgression = Find<ObjectProgressionConfiguration>();
        StateMachine = new(IsLoggingStateEnabled);
        (mCollisionVolumes, mFigures) = (AllBelow<Collider>(), AllBelow<FigureTree>());
        mNavMeshObstacle = Find<NavObstacle>();
        LifetimeController.OnActivate += LetHeroOut;             // what was broken on his last visit stands again, maybe where he arrives
        if (_isDestroyable)
        {
            PropLife = LifeInitialized = (int)(PropLifeMultiplier * _propLife);
            (mPropCut, mPropUncut, mPropShadow) = (AllBelow<PropCut>(), AllBelow<PropUncut>(), FindBelow<PropShadow>());
        }
        var snapshot = base.InternalAwake();
        StateMachine.AddStates(InitializePropStates(out var initialState));
        if (ShouldResetStatus()) AddReset(snapshot, initialState);
        else StateMachine.StartMachine(initialState);
        return snapshot;
    }

    private void AddReset(Snapshot snapshot, PropStateKey initialState)
    {
        snapshot.AddModules(new ActionModule(ResetStatus));
        foreach (var animator in Animators) snapshot.AddModules(new RestoreObjectStatesModule(animator));
        snapshot.AddModules(new ActionModule(() => StateMachine.SetState(initialState)));
    }

    protected override void InternalUpdate()
    {
        StateMachine.OnUpdate();
        if (mAnimatorsMayRest) TryRestAnimators();
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        if (ShouldResetStatus()) StateMachine.StopMachine();
    }

    protected override void OnDestroyed()
    {
        EndDialogCooldown();                             // some props share the flag with all of their kind
        base.OnDestroyed();
    }

    public void ResetStatus()
    {
        PropLife = LifeInitialized;
        EnableCollisions = true;
        if (mNavMeshObstacle) mNavMeshObstacle.Enabled = true;
        ShowFigures(isBroken: false);
    }

    // ---- clips

    /// <param name="randomizeAnimationStart">It begins up to a second into the clip, so that neighbours are out of step.</param>
    public void PlayAnimation(string animName, bool hasCrossFade = false, bool randomizeAnimationStart = false)
    {
        float start = randomizeAnimationStart ? RandomSource.Value : 0;
        mAnimatorsMayRest = false;
        EnableAnimators(true);
        for (int i = 0; i < Animators.Count; i++) Animators[i].CrossFade(animName, hasCrossFade ? CROSS_FADE_TIME : 0, start);
    }

    /// <summary>In seconds.</summary>
    public float ClipLength(string clip) => Animators.Count > 0
        ? Animators[0].ClipLength(clip)
        : throw new InvalidOperationException($"{GetType().Name} on \"{Name}\" plays \"{clip}\", but has no Animator: add one to its template");

    /// <summary>Switches the animators off as soon as the clip shows its last frame, which is up to two frames after its state's time is up.</summary>
    internal void RestAnimators() => mAnimatorsMayRest = Animators.Count > 0;

    private void TryRestAnimators()
    {
        var first = Animators[0];
        if (first.Enabled && first.IsPlaying && first.FindClip(first.CurrentClip) is { Loops: false }) return;
        mAnimatorsMayRest = false;
        EnableAnimators(false);
    }

    // ---- hits

    public bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        attackResult = new(Killed: false, this, HasStagger: false);
        if (attackObject.Owner == Object) return false;
        foreach (var interactor in sInteractors)
            if (attackInfo.HasFlag(interactor) && InternalOnHitByAttack(interactor, attackObject, attackInfo, hitPoint)) return true;
        return false;
    }

    /// <summary>Called for each interactor of the attack, until one is accepted.</summary>
    protected virtual bool InternalOnHitByAttack(Interactors interactor, AbstractAttack attack, AbstractAttackInfo info, Vector3 hitPoint)
    {
        if ((DamagedBy & interactor) != 0) TryReceiveDamage(hitPoint, HitNormal(attack, hitPoint), info.PropDamage);
        else if ((HitBy & interactor) != 0) TryReceiveHit(hitPoint, HitNormal(attack, hitPoint), PropMessage.ReceiveHit);
        else return false;
        return true;
    }

    /// <summary>The way that its pieces fly.</summary>
    protected virtual Vector3 HitNormal(AbstractAttack attack, Vector3 hitPoint) => DEFAULT_HIT_NORMAL;

    public void TryReceiveHit(Vector3 collisionPoint, Vector3 normal, PropMessage message)
    {
        StateMachine.InterpretMessage(message);
        Emit(PropHitEffectToPlay, PropHitEffectColor, collisionPoint, normal);
    }

    public void TryReceiveDamage(Vector3 collisionPoint, Vector3 normal, int damage)
    {
        if (!_isDestroyable || PropLife <= 0) return;
        ReceiveDamage(damage);
        if (PropLife > 0) TryReceiveHit(collisionPoint, normal, PropMessage.ReceiveDamage);
        else Break(collisionPoint, normal);
    }

    public virtual void ReceiveDamage(int damage) => PropLife = Math.Max(0, PropLife - damage);

    private void Emit(PropEffectType? effect, Color? color, Vector3 point, Vector3 normal)
    {
        if (effect is null) return;
        mParticleDatapack.SetEffect(effect);
        mParticleDatapack.SetColor(color);
        PropParticleEffectMaker.Emit(mParticleDatapack, point, normal, FlipParticle);
    }

    protected SoundHandle PlaySound(AudioID sound) => AudioManager.Play(sound, Object.Position);

    // ---- destruction

    private void Break(Vector3 collisionPoint, Vector3 normal)
    {
        PlaySound(AudioID_Destroyed);
        Emit(PropDestroyEffectToPlay, PropDestroyEffectColor, collisionPoint, normal);
        if (ShouldSaveStatusDestroyedInGame) ObjectProgression.Alive()?.CompleteProgress();
        RollDrop();
        PropDestroyed?.Invoke(this);
        QuestSystemManager.ValidateProp(this);
        ClearTheWay();
        StateMachine.InterpretMessage(PropMessage.Destroyed);
    }

    /// <summary>One draw from the drop table of its class.</summary>
    protected void RollDrop() => DropItemManager.Instance.TryDropItems(this, Object, DropItemManager.TierOfLevel);

    private void ClearTheWay()
    {
        Find<Warner>()?.ChangeClearState(true);
        EnableCollisions = false;
        RefreshNavMesh();
    }

    /// <summary>Solid colliders block paths by themselves; only props that block more need an obstacle.</summary>
    public void RefreshNavMesh()
    {
        if (mNavMeshObstacle) mNavMeshObstacle.Enabled = false;
        else if (Array.TrueForAll(mCollisionVolumes, volume => volume.IsTrigger)) return;
        if (NavMeshRefreshed is null) return;
        mSchedulePathOpened?.Stop();
        mSchedulePathOpened = this.After(NAV_MESH_DELAY, () => NavMeshRefreshed?.Invoke(), GameTimeScheduler.ScheduleType.LateUpdate);
    }

    /// <summary>Only the look: no effect, no drop, no record.</summary>
    public virtual void DestroyProp()
    {
        PropLife = 0;
        ShowFigures(isBroken: true);
        if (mPropShadow) mPropShadow.Object.LocalScale *= new Vector3(BROKEN_SHADOW_WIDTH, 1, 1);
        foreach (var part in mPropUncut)
        {
            foreach (var picture in AllBelow<SpriteRenderer>(part.Object)) picture.Enabled = false;
            foreach (var particles in AllBelow<ParticleEmitter>(part.Object))
            {
                particles.Stop();
                particles.Clear();
            }
        }
        foreach (var part in mPropCut)
            foreach (var picture in AllBelow<SpriteRenderer>(part.Object)) picture.Enabled = true;
        PropDidDestroyed?.Invoke(this);
    }

    private void ShowFigures(bool isBroken)
    {
        foreach (var figure in mFigures)
        {
            figure.Show("whole", !isBroken);
            figure.Show("broken", isBroken);
            figure.ShadowWidth = isBroken ? BROKEN_SHADOW_WIDTH : 1;
        }
    }

    // ---- saved as destroyed

    public void CompleteObjectProgression()
    {
        bool sleeps = LifetimeController.CurrentState == ObjectLifetimeState.Slept;
        if (sleeps) LifetimeController.InvokeOnActivate();       // or its sleeping look would be recorded as the one to wake with
        InternalCompleteObjectProgression();
        RefreshOriginalStatesOfRendereresAndBehaviours(StopSubAreaReset: true);
        if (sleeps) LifetimeController.InvokeOnSleep();
    }

    protected virtual void InternalCompleteObjectProgression()
    {
        ClearTheWay();
        DestroyProp();
    }

    // ---- content

    protected override void OnAuthored(Action<string> complain)
    {
        if (DamagedBy != default && !_isDestroyable) complain($"attacks should damage a {GetType().Name}: set isDestroyable");
        if (_isDestroyable && (int)(PropLifeMultiplier * _propLife) < 1) complain("it would be destroyed from the beginning: propLife must be 1 or more");
        if ((DamagedBy | HitBy) != default && FindBelow<ColliderContainer>(inactiveToo: true) is null) complain("attacks can't find it: it needs a ColliderContainer beside its collider");
    }

    /// <summary>For <see cref="OnAuthored"/>: an action behind the end of its state's clip never runs.</summary>
    protected void AskForClip(string clip, int frameOfAction, Action<string> complain)
    {
        if (!(FindBelow<Animator>()?.FindClip(clip)?.Length > frameOfAction)) complain($"{GetType().Name} needs an Animator with a clip \"{clip}\" of more than {frameOfAction} frames");
    }

    // ---- remarks

    /// <summary>Says why the hero's attack was of no use, but not at every blow of a combo.</summary>
    /// <param name="dialogs">Of the sheet UI.</param>
    public void TryDamageDialog(SceneObject? attackOwner, IReadOnlyList<DialogProperties> dialogs, bool forceDialog = false)
    {
        if (!forceDialog && (HasShowedDialogRecently || attackOwner.Alive()?.Find<MainCharacter>() is null)) return;
        if (DialogManager.IsDialogHappening) return;
        HasShowedDialogRecently = true;
        DialogManager.StartDialog(dialogs, LocalizationSheets.UI, pauseGame: true);
        StartPropDialogCooldown();
    }

    public void StartPropDialogCooldown()
    {
        float quiet = 0;                                 // seconds
        mCooldownDialogPayload?.Stop();
        mCooldownDialogPayload = this.Every(DIALOG_COOLDOWN_STEP, () =>
        {
            if (!DialogManager.IsDialogHappening && (quiet += DIALOG_COOLDOWN_STEP) > DIALOG_COOLDOWN) EndDialogCooldown();
        }, GameTimeScheduler.ScheduleType.Normal);
    }

    private void EndDialogCooldown()
    {
        if (mCooldownDialogPayload is null) return;
        mCooldownDialogPayload.Stop();
        mCooldownDialogPayload = null;
        HasShowedDialogRecently = false;
    }
}
