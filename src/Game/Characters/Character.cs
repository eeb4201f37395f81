using vorel.Corvane.Configurations;

namespace vorel.Corvane.Characters;

public delegate void CharacterHandler(Character character);
public delegate void CharacterParentChangedHandler(Character character, SceneObject? newParent);

/// <summary>
/// The base of the hero, enemies and bosses. Messages to the state machine decide what a character does; this class moves it, flips its
/// picture and takes its hits. The state machine is updated only while <see cref="CanMove"/> and <see cref="CanUpdateInternally"/> are true.
/// </summary>
public abstract partial class Character : Behaviour, IAttackReceiver
{
    private const string SCENE_COLLIDER_CONTAINER = "SceneCollider";         // the feet: walls and props stop them
    private const string COMBAT_COLLIDER_CONTAINER = "CombatCollider";       // the body: attacks hit it

    [Content("where he looks at first")] private Direction _currentDirection = Direction.East;
    [Content("writes each change of his state into the log")] private bool _stateMachineLogging;

    private readonly List<BaseCharacterPiece> mBaseCharactersPiece = [];
    private Direction mStartingDirection;
    private float mYPosition;
    private Animator? mAnimator;
    private CharacterConfiguration? mCharacterConfiguration;

    public event CharacterHandler? LifeChanged;
    public event CharacterHandler? DamageTook;
    public event CharacterHandler? OnCharacterDidDie;
    public event Action? BehaviourWasDestroyed;
    public event CharacterParentChangedHandler? ParentChanged;

    // ---- what he consists of

    public CharacterStateMachine StateMachine { get; private set; } = null!;
    public BuffController BuffController { get; private set; } = null!;
    public PausableBehaviour PausableBehaviour { get; private set; } = null!;
    public ShaderEffectCentral ShaderEffectCentral { get; private set; } = null!;
    public DazeReceiver? DazeReceiver { get; private set; }
    public ColliderContainer SceneColliderContainer { get; private set; } = null!;
    public ColliderContainer CombatColliderContainer { get; private set; } = null!;
    public Body Body { get; private set; } = null!;
    /// <summary>Pathfinding.</summary>
    public NavAgent? NavigationAgent { get; set; }

    public Animator? CharacterAnimator
    {
        get => mAnimator;
        set
        {
            mAnimator = value;
            OnAnimatorSet();
        }
    }

    public CharacterConfiguration CharacterConfiguration => mCharacterConfiguration ??= CreateCharacterConfiguration();
    public void SetCharacterConfiguration(CharacterConfiguration configuration) => mCharacterConfiguration = configuration;

    // ---- what each kind of character decides

    /// <summary>The classes of all states of the state machine.</summary>
    protected abstract IReadOnlyList<Type> GetCharacterStates();
    /// <summary>The state in which the state machine starts when the character is spawned.</summary>
    public abstract Type GetInitialState();
    public abstract Type GetStateToTransitionToOnDied();
    protected abstract CharacterConfiguration CreateCharacterConfiguration();

    /// <summary>Called each frame in which the character can act: updates the state machine.</summary>
    protected abstract void InternalUpdate();
    /// <summary>Called instead during a hit pause.</summary>
    protected virtual void InternalUpdateWhileHitPaused() { }
    protected virtual void InternalFixedUpdate() { }
    protected virtual void InternalLateUpdate() { }
    protected virtual void InternalOnStateChanged(CharacterStateMachine stateMachine, AbstractCharacterStateDataPack? dataPack) { }
    protected virtual void OnStateMachineInitialized() { }
    protected virtual void OnAnimatorSet() { }
    protected virtual void OnDirectionChanged_Overridable(Direction direction) { }

    // ---- his life in the scene

    protected override void OnCreated()
    {
        mStartingDirection = _currentDirection;
        mYPosition = Object.Position.Y;
        FindParts();
        Object.Add<BushInteractor>();
        InitializeStateMachine();
    }

    private void FindParts()
    {
        BuffController = Find<BuffController>() ?? Object.Add<BuffController>();
        PausableBehaviour = Find<PausableBehaviour>() ?? Object.Add<PausableBehaviour>();
        PausableBehaviour.PauseStateChanged += OnPauseStateChanged;
        Body = Find<Body>() ?? RigidbodyFabric.Create(Object);
        DazeReceiver = FindBelow<DazeReceiver>();
        SceneColliderContainer = FindContainer(SCENE_COLLIDER_CONTAINER);
        CombatColliderContainer = FindContainer(COMBAT_COLLIDER_CONTAINER);
        CharacterAnimator = FindBelow<Animator>();
        ShaderEffectCentral = this.GetComponentInAllLevels<ShaderEffectCentral>() ?? Object.Add<ShaderEffectCentral>();
        Object.FindAllBelow(mBaseCharactersPiece, inactiveToo: true);
    }

    private ColliderContainer FindContainer(string child) => Object.Descendant(child)?.Find<ColliderContainer>()
        ?? throw new InvalidOperationException($"the character \"{Name}\" needs a child \"{child}\" with a collider and a ColliderContainer: add it to his template");

    private void InitializeStateMachine()
    {
        StateMachine = new(_stateMachineLogging);
        foreach (var state in GetCharacterStates()) StateMachine.AddState(state, this);
        StateMachine.OnStateDidChange += InternalOnStateChanged;
        OnStateMachineInitialized();
    }

    protected override void OnFirstFrame() => OnDirectionChanged(_currentDirection);

    protected override void OnFrame()
    {
        if (!CanUpdateInternally) return;
        if (CanMove) InternalUpdate();
        else if (CanUpdateWhileHitPaused) InternalUpdateWhileHitPaused();
    }

    protected sealed override void OnLateFrame()
    {
        if (CanMove && CanUpdateInternally) InternalLateUpdate();
    }

    protected override void OnDestroyed()
    {
        if (StateMachine is not null)
        {
            StateMachine.OnStateDidChange -= InternalOnStateChanged;
            StateMachine.CustomOnDestroy();
        }
        LifeChanged = null;
        BehaviourWasDestroyed?.Invoke();
    }

    /// <summary>False during a pause of the game, a hit pause and death.</summary>
    public virtual bool CanMove => !PausableBehaviour.IsPaused && !IsDead && !IsHitPaused;

    private bool CanUpdateWhileHitPaused => !PausableBehaviour.IsPaused && !IsDead && IsHitPaused;

    /// <summary>False during death, stun, knockback and hook travel: the state machine isn't updated.</summary>
    public virtual bool CanUpdateInternally => !IsDead && !mIsInStun && !IsTravellingWithHook && DazeReceiver.Alive() is not { IsTaking: true };

    protected virtual void OnPauseStateChanged(PausableBehaviour pausableBehaviour)
    {
        Timers.SetPaused(pausableBehaviour.IsPaused);
        StateMachine?.CurrentState?.SetTimersPaused(pausableBehaviour.IsPaused);
    }

    // ---- timers

    protected OwnedTimers Timers => field ??= new(this);

    /// <summary>Once, unless the character is destroyed or its room goes to sleep before. It waits while the character is paused.</summary>
    public SchedulePayload After(float seconds, Action action) => Timers.After(seconds, action);

    /// <summary>Until the character is destroyed or its room goes to sleep.</summary>
    public SchedulePayload Every(float seconds, Action action) => Timers.Every(seconds, action);

    // ---- where he looks

    public Direction CurrentLookingDirection
    {
        get => _currentDirection;
        set
        {
            if (_currentDirection == value) return;
            _currentDirection = value;
            OnDirectionChanged(value);
        }
    }

    public void ResetToStartingDirection() => CurrentLookingDirection = mStartingDirection;

    private void OnDirectionChanged(Direction direction)
    {
        foreach (var piece in mBaseCharactersPiece) piece.CurrentDirection = direction;
        OnDirectionChanged_Overridable(direction);
    }

    // ---- where he is

    /// <summary>In the world; setting it puts him there at once.</summary>
    public virtual Vector3 Position
    {
        get => Object.Position;
        set => Object.Position = value;
    }

    public SceneObject? Parent
    {
        get => Object.Parent;
        set
        {
            if (Object.Parent == value) return;
            Object.SetParent(value);
            ParentChanged?.Invoke(this, value);
        }
    }

    /// <summary>Of the feet's collider.</summary>
    public Bounds Bounds => SceneColliderContainer.Collider.Bounds;

    /// <summary>For tests against the camera's view: the feet's bounds with height turned into depth.</summary>
    public Bounds CameraBounds => Bounds.ConvertYToZ(Object.Position.Z);

    public bool DetectCollisions
    {
        get;
        set
        {
            field = value;
            SetCollidersActivation(value);
        }
    } = true;

    /// <summary>Without a change of <see cref="DetectCollisions"/>.</summary>
    public void SetCollidersActivation(bool value)
    {
        SceneColliderContainer.Collider.Enabled = value;
        CombatColliderContainer.Collider.Enabled = value;
    }
}
