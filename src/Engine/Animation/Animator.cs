namespace Corvane.Engine;

/// <summary>
/// Moves the figure on or below its object. A state plays the clip of its name. Switched off, it keeps pose and time. The events of a
/// clip call methods by name on the components of the animator's own object.
/// </summary>
public sealed class Animator : Behaviour
{
    private const float LENGTH_OF_MISSING_CLIPS = 1;               // seconds
    private const float ROUNDING = 1e-3f;                          // frames; a frame of 1/60 s must reach the next frame of the clip

    private const int MOST_ROUNDS = 100;                           // of a loop in one frame, whatever speed somebody has worked out

    [Content("state that plays whenever the object is switched on; empty for none")] private string _start = "";
    [Content("states that differ from the clip of their name")] private AnimatorState[] _states = [];
    [Content("number that scales the speed of all states")] private string _speedNumber = "SpeedMultiplier";

    private FigureTree? mTree;
    private Dictionary<string, float>? mNumbers;
    private AnimatorState? mState;
    private ClipPlan? mPlan;                                       // null while a clip plays that the drawing lacks
    private double mTime, mEventsDoneTo;                           // frames, and going on through the rounds of a loop
    private bool mAwaitsFirstEvents, mHasEnded;
    private int mPlays, mPlayedInFrame;

    private PartPose[]? mPoses, mLeftPoses;
    private float mFade, mFadeSeconds;

    internal int Slot = -1;

    [Content("1 is normal, negative plays backwards")] public float Speed { get; set; } = 1;
    [Content("goes on while the game's time stands still")] public bool Unscaled { get; set; }

    /// <summary>After each new pose: for whoever changes pictures that clips have chosen.</summary>
    public event Action? Posed;

    public string CurrentState { get; private set; } = "";

    /// <summary>The clip that plays now; empty for none.</summary>
    public string CurrentClip => mState is { Clip.Length: > 0 } state ? state.Clip : CurrentState;

    /// <summary>1 is the end of the clip; loops go on counting.</summary>
    public float NormalizedTime => CurrentState.Length == 0 ? 0 : (float)(mTime / Length);

    /// <summary>A state is on its way: not after the end of a clip that doesn't loop.</summary>
    public bool IsPlaying => CurrentState.Length > 0 && !mHasEnded;

    private float Length => mPlan?.Clip.Length ?? LENGTH_OF_MISSING_CLIPS * SampleRate;
    private float SampleRate => mPlan?.Clip.SampleRate ?? Clock.FRAMES_PER_SECOND;
    private FigureTree? Tree => mTree.Alive() ?? (mTree = Object.FindBelow<FigureTree>(inactiveToo: true));

    // ---- playing

    /// <summary>At once, and from the beginning if it plays already.</summary>
    /// <param name="normalizedTime">0 for the beginning, 1 for the end.</param>
    public void Play(string state, float normalizedTime = 0)
    {
        Enter(state);
        Begin(normalizedTime * Length);
    }

    /// <summary>The new state begins at once; the limbs get there over a fixed time.</summary>
    /// <param name="startAt">Seconds into the new clip.</param>
    public void CrossFade(string state, float seconds, float startAt = 0)
    {
        if (seconds > 0 && mPoses is not null)
        {
            mLeftPoses ??= new PartPose[mPoses.Length];
            mPoses.CopyTo(mLeftPoses, 0);
        }
        Enter(state);
        mFadeSeconds = mPoses is null ? 0 : seconds;
        Begin(startAt * SampleRate);
    }

    /// <summary>Enters the state that the trigger leads to: the one that names it, or the one called like it.</summary>
    public void Trigger(string name)
    {
        foreach (var state in _states)
        {
            if (state.Trigger != name) continue;
            Play(state.Name);
            return;
        }
        Play(name);
    }

    private void Enter(string state)
    {
        mPlays++;
        CurrentState = state;
        mState = StateOf(state);
        mPlan = FindPlan(CurrentClip);
        if (mPlan is null) ReportMissing(CurrentClip);
        mFade = mFadeSeconds = 0;
        if (mPlan is null) return;
        foreach (var part in mPlan.Parts) Tree!.Rest(part.Part, part.Resting);
    }

    private void Begin(double time)
    {
        mTime = mEventsDoneTo = time;
        mAwaitsFirstEvents = true;
        mHasEnded = false;
        mPlayedInFrame = Clock.Frame;
        ShowPose();
    }

    /// <summary>Drops the running state and takes all that clips have changed back to the drawing; works on inactive objects too.</summary>
    public void Rebind()
    {
        Drop();
        mNumbers?.Clear();
        WriteDefaults();
    }

    /// <summary>Puts all parts at rest that clips move; a running state goes on from there.</summary>
    public void WriteDefaults()
    {
        if (Tree is not { } tree) return;
        foreach (var part in tree.Figure.Plan.Parts) tree.Rest(part.Part, part.Resting);
        tree.PutShadowBelow();
    }

    private void Drop()
    {
        mPlays++;
        mState = null;
        mPlan = null;
        CurrentState = "";
    }

    // ---- what it knows

    /// <summary>In seconds, whatever plays. A clip that the drawing lacks counts as one second.</summary>
    public float ClipLength(string name)
    {
        if (FindPlan(name) is { } plan) return plan.Clip.Seconds;
        if (StateOf(name) is { Clip: { Length: > 0 } clip } && FindPlan(clip) is { } other) return other.Clip.Seconds;
        ReportMissing(name);
        return LENGTH_OF_MISSING_CLIPS;
    }

    public bool HasClip(string name) => FindPlan(name) is not null;

    public Clip? FindClip(string name) => FindPlan(name)?.Clip;

    public void SetNumber(string name, float value) => (mNumbers ??= [])[name] = value;

    /// <summary>Whether the number means something here, or was set.</summary>
    public bool HasNumber(string name) =>
        name == _speedNumber || mNumbers is not null && mNumbers.ContainsKey(name) || Array.Exists(_states, state => state.SpeedNumber == name);

    private ClipPlan? FindPlan(string clip) => Tree is { } tree ? tree.Figure.Plan.Find(clip) : null;

    private AnimatorState? StateOf(string name)
    {
        foreach (var state in _states)
            if (state.Name == name) return state;
        return null;
    }

    private void ReportMissing(string clip) => MissingClips.Report(Tree is { } tree ? tree.Figure.Name : "", clip, Name);

    protected internal override void OnAuthored(Action<string> complain)
    {
        if (Tree is not { } tree) return;
        foreach (var state in _states)
        {
            string clip = state.Clip.Length > 0 ? state.Clip : state.Name;
            if (!HasClip(clip)) complain($"the state \"{state.Name}\" plays \"{clip}\", which the drawing \"{tree.Figure.Name}\" hasn't");
        }
        if (_start.Length > 0 && StateOf(_start) is null && !HasClip(_start)) complain($"it starts with \"{_start}\", which the drawing \"{tree.Figure.Name}\" hasn't");
    }

    // ---- time

    protected internal override void OnEnabled()
    {
        World.Animators.Add(this);
        if (CurrentState.Length == 0 && _start.Length > 0) Play(_start);
    }

    protected internal override void OnDisabled()
    {
        World.Animators.Remove(this);
        if (!Object.ActiveInHierarchy && _start.Length > 0) Drop();           // pooled objects begin anew; a pause only holds the time
    }

    internal void Step()
    {
        if (CurrentState.Length == 0)
        {
            if (_start.Length == 0) return;
            Play(_start);
        }
        if (mPlayedInFrame != Clock.Frame) Advance(Unscaled ? Clock.UnscaledDelta : Clock.Delta);
        int plays = mPlays;
        CallEvents();
        if (mPlays == plays && mHasEnded && mState is { Next.Length: > 0 } state) Play(state.Next);
    }

    private void Advance(float seconds)
    {
        if (seconds == 0 || mHasEnded && mFade >= mFadeSeconds) return;
        mFade += seconds;
        if (!mHasEnded) Move(seconds * SampleRate * Speed * StateSpeed);
        ShowPose();
    }

    private void Move(double frames)
    {
        if (double.IsNaN(frames)) return;
        mTime += Math.Clamp(frames, -MOST_ROUNDS * Length, MOST_ROUNDS * Length);
        if (mPlan is { Clip.Loops: true }) return;
        mHasEnded = frames > 0 ? mTime >= Length - ROUNDING : frames < 0 && mTime <= ROUNDING;
        mTime = Math.Clamp(mTime, 0, Length);
    }

    private float StateSpeed
    {
        get
        {
            string number = mState is { SpeedNumber.Length: > 0 } state ? state.SpeedNumber : _speedNumber;
            float own = mState?.Speed ?? 1;
            return mNumbers is not null && mNumbers.TryGetValue(number, out float scale) ? own * scale : own;
        }
    }

    // ---- events

    /// <summary>All that the clip passed since the last time, in their order; none any more when one of them leads to another state.</summary>
    private void CallEvents()
    {
        double from = mEventsDoneTo, to = mTime;
        bool first = mAwaitsFirstEvents;
        mEventsDoneTo = to;
        mAwaitsFirstEvents = false;
        if (mPlan is not { Clip.Events.Length: > 0 } plan || from == to && !first) return;

        var clip = plan.Clip;
        int plays = mPlays, way = to < from ? -1 : 1;
        int round = clip.Loops ? (int)Math.Floor(Math.Min(from, to) / clip.Length) - 1 : 0, last = clip.Loops ? (int)Math.Floor(Math.Max(from, to) / clip.Length) : 0;
        if (way < 0) (round, last) = (last, round);
        for (; round * way <= last * way; round += way)
        {
            for (int i = 0; i < clip.Events.Length; i++)
            {
                var e = clip.Events[way > 0 ? i : clip.Events.Length - 1 - i];
                double past = (e.Frame + round * (double)clip.Length - from) * way, ahead = (to - from) * way;
                if (past > ahead + ROUNDING || past < -ROUNDING || !first && past <= ROUNDING) continue;
                Object.CallByName(e.Method, e.Argument);         // a mere drawing hears nothing; the content check names calls that nobody hears
                if (mPlays != plays || !Object.ActiveInHierarchy) return;
            }
        }
    }

    // ---- the pose

    private void ShowPose()
    {
        if (mPlan is not { } plan || Tree is not { } tree) return;
        var clip = plan.Clip;
        float frame = (float)(clip.Loops ? mTime - Math.Floor(mTime / clip.Length) * clip.Length : Math.Clamp(mTime, 0, clip.Length));
        mPoses ??= new PartPose[plan.Parts.Length];
        for (int i = 0; i < plan.Parts.Length; i++)
        {
            ref readonly var part = ref plan.Parts[i];
            mPoses[i] = part.Poses.Length > 0 ? part.Poses.At(clip, frame) : PartPose.Rest;
            if (mFade < mFadeSeconds) mPoses[i] = FadedIn(mLeftPoses![i], mPoses[i], Ease.InOutSine.At(mFade / mFadeSeconds));
            if (part.Poses.Length > 0 || mFadeSeconds > 0 && (part.Resting & PartSides.Pose) != 0) tree.Pose(part.Part, mPoses[i]);
            if (part.Sprites.Length > 0) tree.Picture(part.Part, part.Sprites.At(frame));
            if (part.Alphas.Length > 0) tree.Fade(part.Part, part.Alphas.At(clip, frame));
            if (part.Orders.Length > 0) tree.Order(part.Part, part.Orders.StepAt(frame));
        }
        tree.PutShadowBelow();
        Posed?.Invoke();
    }

    /// <summary>The short way round, and mirrored at once: a limb that turned by 360 degrees is back, and nobody is ever paper-thin.</summary>
    private static PartPose FadedIn(PartPose old, in PartPose next, float share)
    {
        old = old with { Turn = next.Turn + MathF.IEEERemainder(old.Turn - next.Turn, 360) };
        if (old.ScaleX * next.ScaleX < 0) old = old with { ScaleX = next.ScaleX };
        if (old.ScaleY * next.ScaleY < 0) old = old with { ScaleY = next.ScaleY };
        return ClipReading.Between(old, next, share);
    }
}
