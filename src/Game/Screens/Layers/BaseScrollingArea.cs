namespace vorel.Utils.LayerSystem;

/// <summary>
/// Content of a layer that is dragged about behind a window. It runs on when it is let go, gives a little at its ends, and springs back.
/// A press on a button in it becomes a scroll once the finger has clearly moved.
/// </summary>
public abstract class BaseScrollingArea : Behaviour
{
    private const float ATENUATOR_BEGINNING_VALUE = 0.8f, ATENUATOR_MIN_VALUE = 0.4f, OVERFLOW_DIVISOR = 2;
    private const float MAX_OVERFLOW = ATENUATOR_BEGINNING_VALUE * ATENUATOR_MIN_VALUE;  // units beyond an end
    private const float KEEP_HISTORY_TIME = 0.15f, UPDATE_ARRAY_TIME = 1;                // seconds
    private const float MIN_MOVEMENT = 15;                                               // units that turn a press into a scroll
    private const float DECELERATION_BEYOND_END = 5000;                                  // pixels a second, each second
    private const float NOTHING = 0.001f;

    /// <summary>How the content runs on along an axis. Speeds are in pixels of the screen a second.</summary>
    private struct Run
    {
        public float Speed, Deceleration;
        public bool IsBraked, HasTurnedBack;
    }

    [Content("its place is the lower left corner of the window")] public SceneObject ScrollAreaBottomLeft { get; set; } = null!;
    [Content("its place is the upper right corner of the window")] public SceneObject ScrollAreaTopRight { get; set; } = null!;
    [Content] public bool HorizontalScrollEnabled { get; set; } = true;
    [Content] public bool VerticalScrollEnabled { get; set; } = true;
    [Content("gives a little at its ends")] public bool SpringEffectEnabled { get; set; } = true;
    [Content("pixels a second, each second")] public float AbsoluteDeceleration { get; set; } = 600;

    private readonly List<(float Time, Vector3 Position)> mTimePositionArray = [];       // of the present touch
    private readonly Run[] mRuns = new Run[2];
    private Vector3 mMaxPosition, mMinPosition, mTouchBeganPosition, mTransfLocalPositionOnTouchBegan;
    private float mElapsed, mAuxiliarElapsed;                                            // seconds of the present touch, and since old samples were dropped
    private bool mMovementBegan, mIsTouching, mIsInitialized;

    /// <summary>The content, as seen from its own place.</summary>
    public Bounds Bounds { get; private set; }
    /// <summary>The window, as seen from the parent.</summary>
    public Bounds ViewBounds { get; private set; }

    /// <summary>The content's corners, seen from its own place.</summary>
    protected abstract Vector3 GetTopRightAreaBorder();
    protected abstract Vector3 GetBottomLeftAreaBorder();

    private bool IsScrolled(int axis) => axis == 0 ? HorizontalScrollEnabled : VerticalScrollEnabled;

    /// <summary>Units for a pixel of the screen.</summary>
    private static float Normalizer(int axis) => axis == 0 ? LayerManager.ScreenWidthNormalizer : LayerManager.ScreenHeightNormalizer;

    protected override void OnFirstFrame() => Initialize();

    public void Initialize()
    {
        if (mIsInitialized) return;
        mIsInitialized = true;
        Vector3 topRight = GetTopRightAreaBorder(), bottomLeft = GetBottomLeftAreaBorder();
        var content = new Vector3(topRight.X - bottomLeft.X, topRight.Y - bottomLeft.Y, 0);
        var window = Vector3.Abs(ScrollAreaTopRight.LocalPosition - ScrollAreaBottomLeft.LocalPosition) with { Z = 0 };
        mMinPosition = ScrollAreaTopRight.LocalPosition - topRight;
        mMaxPosition = mMinPosition + Vector3.Max(content - window, Vector3.Zero);
        Bounds = Bounds.Around(topRight with { Z = 0 } - content / 2, content);
        ViewBounds = Bounds.Around(window / 2 + ScrollAreaBottomLeft.LocalPosition with { Z = 0 }, window);
        Object.Add<BoxCollider>(box => (box.Size, box.Center, box.IsTrigger) = (content with { Z = 1 }, Bounds.Center, true));
    }

    // ---- the finger

    /// <param name="isAnyButtonPressed">Then the content waits until it is clear that no click is meant.</param>
    public void OnTouchBegan(Vector3 position, Vector3 hitPosition, bool isAnyButtonPressed)
    {
        mTouchBeganPosition = position;
        mTransfLocalPositionOnTouchBegan = Object.LocalPosition;
        Array.Fill(mRuns, new() { Deceleration = AbsoluteDeceleration, HasTurnedBack = true });
        (mIsTouching, mMovementBegan) = (true, !isAnyButtonPressed);
        mElapsed = mAuxiliarElapsed = 0;
        mTimePositionArray.Clear();
        mTimePositionArray.Add((0, position));
    }

    /// <summary>True when this move has turned the touch into a scroll.</summary>
    public bool OnTouchMoved(Vector3 position)
    {
        var way = (position - mTouchBeganPosition) * new Vector3(Normalizer(0), Normalizer(1), 0);
        if (!mMovementBegan && HasClearlyMoved(way))
        {
            mMovementBegan = true;
            MoveAxes((axis, place) => Math.Clamp(place + way[axis], mMinPosition[axis], mMaxPosition[axis]));
            return true;
        }
        if (mMovementBegan) MoveAxes((axis, _) => WithOverflow(axis, mTransfLocalPositionOnTouchBegan[axis] + way[axis]));
        if (IsNewSample(position)) mTimePositionArray.Add((mElapsed, position));
        return false;
    }

    private bool HasClearlyMoved(Vector3 way) =>
        HorizontalScrollEnabled && MathF.Abs(way.X) >= MIN_MOVEMENT || VerticalScrollEnabled && MathF.Abs(way.Y) >= MIN_MOVEMENT;

    private bool IsNewSample(Vector3 position)
    {
        if (mTimePositionArray.Count == 0) return true;          // the finger has rested so long that all were dropped
        var step = Vector3.Abs(position - mTimePositionArray[^1].Position);
        return HorizontalScrollEnabled && step.X > NOTHING || VerticalScrollEnabled && step.Y > NOTHING;
    }

    /// <summary>The farther beyond its end, the less it follows.</summary>
    private float WithOverflow(int axis, float target)
    {
        float end = Math.Clamp(target, mMinPosition[axis], mMaxPosition[axis]), over = target - end;
        if (MathF.Abs(over) <= NOTHING) return target;
        if (!SpringEffectEnabled) return end;
        float share = ATENUATOR_BEGINNING_VALUE - MathF.Abs(over) / OVERFLOW_DIVISOR;
        return end + (share > ATENUATOR_MIN_VALUE ? over * share : MathF.CopySign(MAX_OVERFLOW, over));
    }

    public void OnTouchEnded(Vector3 position)
    {
        (mIsTouching, mMovementBegan) = (false, false);
        DropOldSamples();
        for (int axis = 0; axis < mRuns.Length; axis++)
        {
            ref var run = ref mRuns[axis];
            if (!IsScrolled(axis)) continue;
            float over = Overflow(axis);
            run.Speed = over != 0 ? SpeedBack(axis, over) : GetSpeedOfFinger(axis);
            run.HasTurnedBack = false;
        }
        mTimePositionArray.Clear();
    }

    private float GetSpeedOfFinger(int axis)
    {
        if (mTimePositionArray.Count < 2) return 0;
        var (first, last) = (mTimePositionArray[0], mTimePositionArray[^1]);
        float seconds = mElapsed - first.Time;
        return seconds > 0 ? (last.Position[axis] - first.Position[axis]) / seconds : 0;
    }

    /// <summary>Only the last moment of the way counts, from where the finger last turned.</summary>
    private void DropOldSamples()
    {
        if (mTimePositionArray.Count < 2) return;
        mTimePositionArray.RemoveRange(0, mTimePositionArray.FindLastIndex(sample => mElapsed - sample.Time >= KEEP_HISTORY_TIME) + 1);
        if (mTimePositionArray.Count < 2) return;
        bool goesUp = GoesUp(mTimePositionArray.Count - 2);
        for (int i = mTimePositionArray.Count - 3; i >= 0; i--)
        {
            if (GoesUp(i) == goesUp) continue;
            mTimePositionArray.RemoveRange(0, i + 1);
            return;
        }
    }

    private bool GoesUp(int sample) => mTimePositionArray[sample + 1].Position.Y >= mTimePositionArray[sample].Position.Y;

    // ---- running on

    public void StopScroll() => mRuns[0].Speed = mRuns[1].Speed = 0;

    protected override void OnFrame()
    {
        if (mIsTouching) CountTime();
        if (mMovementBegan || !mIsInitialized) return;
        for (int axis = 0; axis < mRuns.Length; axis++)
        {
            if (IsScrolled(axis) && MathF.Abs(mRuns[axis].Speed) > NOTHING) RunOn(axis, ref mRuns[axis]);
            else if (!mRuns[axis].HasTurnedBack) TurnBack(axis, ref mRuns[axis]);
        }
    }

    private void CountTime()
    {
        mElapsed += Clock.Delta;
        mAuxiliarElapsed += Clock.Delta;
        if (mAuxiliarElapsed < UPDATE_ARRAY_TIME) return;
        mAuxiliarElapsed -= UPDATE_ARRAY_TIME;
        DropOldSamples();
    }

    private void RunOn(int axis, ref Run run)
    {
        float place = Object.LocalPosition[axis] + run.Speed * Clock.Delta * Normalizer(axis);
        Place(axis, SpringEffectEnabled ? place : Math.Clamp(place, mMinPosition[axis], mMaxPosition[axis]));
        float over = Overflow(axis);
        if (over * run.Speed > 0 && !run.IsBraked)
        {
            float wayLeft = Math.Max(NOTHING, MathF.Abs(MathF.CopySign(MAX_OVERFLOW, over) - over) / Normalizer(axis));
            run.Deceleration = Math.Max(Math.Max(run.Deceleration, run.Speed * run.Speed / (2 * wayLeft)), DECELERATION_BEYOND_END);
            run.IsBraked = true;
        }
        float slower = MathF.Abs(run.Speed) - run.Deceleration * Clock.Delta;
        run.Speed = slower > 0 ? MathF.CopySign(slower, run.Speed) : 0;
    }

    private void TurnBack(int axis, ref Run run)
    {
        run.HasTurnedBack = true;
        float over = Overflow(axis);
        if (over == 0) return;
        run.Deceleration = AbsoluteDeceleration;
        run.Speed = SpeedBack(axis, over);
    }

    /// <summary>The speed that runs out exactly at the end of the content.</summary>
    private float SpeedBack(int axis, float over) =>
        -MathF.CopySign(MathF.Sqrt(MathF.Abs(over) / Normalizer(axis) * 2 * mRuns[axis].Deceleration), over);

    /// <summary>How far it is beyond its end; 0 within.</summary>
    private float Overflow(int axis)
    {
        float place = Object.LocalPosition[axis], over = place - Math.Clamp(place, mMinPosition[axis], mMaxPosition[axis]);
        return MathF.Abs(over) <= NOTHING ? 0 : over;
    }

    private void MoveAxes(Func<int, float, float> move)
    {
        for (int axis = 0; axis < mRuns.Length; axis++)
            if (IsScrolled(axis)) Place(axis, move(axis, Object.LocalPosition[axis]));
    }

    private void Place(int axis, float place)
    {
        var position = Object.LocalPosition;
        position[axis] = place;
        Object.LocalPosition = position;
    }

    /// <summary>Brings a place of the content into the middle of the window, as far as its ends allow.</summary>
    public void ScrollTo(Vector2 internPosition)
    {
        for (int axis = 0; axis < mRuns.Length; axis++)
        {
            float window = ViewBounds.Extents[axis], place = internPosition[axis];
            place = Math.Min(place, Bounds.Max[axis] - window);
            if (place - window < Bounds.Min[axis]) place = Bounds.Min[axis] + window;
            if (IsScrolled(axis)) Place(axis, -place);
        }
    }
}

/// <summary>Its content is all that can be seen on and below its object.</summary>
public sealed class ScrollingArea : BaseScrollingArea
{
    protected override Vector3 GetTopRightAreaBorder() => GetBorder(Vector3.Max, box => box.Max);
    protected override Vector3 GetBottomLeftAreaBorder() => GetBorder(Vector3.Min, box => box.Min);

    private Vector3 GetBorder(Func<Vector3, Vector3, Vector3> farther, Func<Bounds, Vector3> corner)
    {
        var renderers = new List<Renderer>();
        Object.FindAllBelow(renderers);
        Vector3? border = null;
        foreach (var renderer in renderers)
        {
            var place = Object.Placement.LocalPoint(corner(renderer.Bounds));
            border = border is { } other ? farther(other, place) : place;
        }
        return (border ?? default) with { Z = Object.LocalPosition.Z };
    }
}
