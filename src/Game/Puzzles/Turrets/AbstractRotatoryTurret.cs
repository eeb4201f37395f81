using static PropStateMachine.eStateMachineMessage;

public enum Facing { North, Northeast, East, Southeast, South, Southwest, West, Northwest }

/// <summary>A prop that fires by the clock, from the moment its room wakes.</summary>
public abstract class AbstractTimedTrap : Trap
{
    private readonly PropStateKey mIdle = new("IDLE"), mShot = new("SHOT");
    private float mElapsedTime;                                  // seconds since the last volley

    [Content("seconds before the first volley")] public float TimeToBegin { get; protected set; }
    [Content("seconds from volley to volley")] public float FireInterval { get; protected set; } = 2;

    public override bool ShouldResetStatus() => true;

    protected abstract void FireTrap();

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle).Looping().Lasting(TimeToBegin).OnEnter(() => mElapsedTime = 0).On(WaitTimeFinished, mShot),
            State(mShot).Endless().OnEnter(FireTrap).OnUpdate(CountDown).On(Shot, mShot),
        ];
    }

    private void CountDown()
    {
        mElapsedTime += Clock.Delta;
        if (mElapsedTime < FireInterval) return;
        mElapsedTime -= FireInterval;
        StateMachine.InterpretMessage(Shot);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (FireInterval <= 0) complain("the time from volley to volley must be above 0");
    }
}

/// <summary>A turret with an exit to each of the eight sides. A volley comes from a pattern of them, which may turn after each.</summary>
public abstract class AbstractRotatoryTurret : AbstractTimedTrap
{
    private const int EXITS = 8;

    [Content("the exit that begins the first volley")] private Facing _initialBlowpipe = Facing.South;
    [Content("exits in a volley, 1 to 8")] private int _blowpipesActivated = 1;
    [Content("steps clockwise from each exit of a volley to the next; empty for opposite sides, a cross, or neighbours")] private int[] _intervalBetweenProjectileExit = [];

    private readonly List<AbstractProjectileExit> mVolley = [];
    private int mCurrentInitialProjectileExit;

    [Content("steps clockwise by which the pattern turns after each volley")] public int RotateInterval { get; protected set; }

    public AttackInfo_Trap AttackInfo => field ??= CreateAttackInfoTrap();

    /// <summary>Clockwise from the south.</summary>
    protected AbstractProjectileExit[] Exits { get; private set; } = [];

    public override bool ShouldStopProjectiles => true;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.BigRock_Hit;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;

    protected abstract AttackInfo_Trap CreateAttackInfoTrap();

    private static int IndexOf(Facing facing) => Wrapped(facing - Facing.South);
    private static int Wrapped(int index) => (index % EXITS + EXITS) % EXITS;

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (_blowpipesActivated is < 1 or > EXITS) complain($"a volley has 1 to {EXITS} pipes, not {_blowpipesActivated}");
        if (_intervalBetweenProjectileExit.Length > 0 && _intervalBetweenProjectileExit.Length != _blowpipesActivated - 1) complain("intervalBetweenProjectileExit needs one step less than there are pipes");
        var exits = AllBelow<AbstractProjectileExit>();
        if (exits.Length != EXITS || Array.Exists(exits, exit => exits[IndexOf(exit.Facing)] != exit)) complain("a turret needs eight exits among its children, clockwise from the south");
    }

    protected override Snapshot InternalAwake()
    {
        Exits = AllBelow<AbstractProjectileExit>();
        var snapshot = base.InternalAwake();
        snapshot.AddModules(new ActionModule(ResetTrapTurret));
        return snapshot;
    }

    public void ResetTrapTurret()
    {
        EnableAnimators(true);
        Animators[0].Play("Idle");
        mCurrentInitialProjectileExit = IndexOf(_initialBlowpipe);
        foreach (var exit in Exits) exit.ResetExit(isUsed: false);
        for (int turn = 0; turn < EXITS; turn++)
            foreach (var exit in VolleyFrom(mCurrentInitialProjectileExit + turn * RotateInterval)) exit.ResetExit(isUsed: true);
    }

    private List<AbstractProjectileExit> VolleyFrom(int index)
    {
        mVolley.Clear();
        for (int i = 0; i < _blowpipesActivated; i++)
        {
            if (!mVolley.Contains(Exits[Wrapped(index)])) mVolley.Add(Exits[Wrapped(index)]);
            index += i < _intervalBetweenProjectileExit.Length ? _intervalBetweenProjectileExit[i] : _blowpipesActivated switch { 2 => 4, 4 => 2, _ => 1 };
        }
        return mVolley;
    }

    protected sealed override void FireTrap()
    {
        var volley = VolleyFrom(mCurrentInitialProjectileExit);
        for (int i = 0; i < volley.Count; i++) volley[i].OnFireTrap(playAudioShot: i == 0);
        mCurrentInitialProjectileExit = Wrapped(mCurrentInitialProjectileExit + RotateInterval);
    }

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        foreach (var exit in Exits) exit.UpdateExit();
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        foreach (var exit in Exits) exit.OnSleep();
    }
}

/// <summary>One mouth of a turret. Its object stands where the shot begins.</summary>
public abstract class AbstractProjectileExit : Behaviour
{
    [Content] public Facing Facing { get; private set; }

    public Vector3 GlobalExitPoint => Object.Position;
    public AbstractRotatoryTurret RotatoryTurret => FindAbove<AbstractRotatoryTurret>()!;

    /// <summary>Clockwise from the north.</summary>
    protected float Degrees => (int)Facing * 45;
    protected Vector3 Direction => float.DegreesToRadians(90 - Degrees).Build3DDirection();

    /// <param name="playAudioShot">Only for the first exit of a volley.</param>
    public abstract void OnFireTrap(bool playAudioShot);

    /// <param name="isUsed">Some volley will come from it.</param>
    public virtual void ResetExit(bool isUsed) { }
    public virtual void UpdateExit() { }
    public virtual void OnSleep() { }
}
