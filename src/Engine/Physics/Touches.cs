namespace Corvane.Engine;

/// <summary>
/// Who touches whom. Pairs are looked at again only when one of the two has changed, so what stands still costs nothing but its
/// notices. They are collected first, sorted, then told: callbacks may move, switch off or destroy whatever they like.
/// </summary>
internal sealed class Touches(Physics physics)
{
    private const float CLOSE = 0.5f;                    // units; after a push two solids are this close at most, and still in contact

    private readonly Dictionary<ulong, int> mPlaces = new(4096);
    private Pair[] mPairs = new Pair[1024];
    private Notice[] mNotices = new Notice[1024];
    private int mPairCount, mNoticeCount, mStep;

    private struct Pair
    {
        public Collider A, B;
        public int SwitchedOffA, SwitchedOffB, SeenIn;
        public bool IsTrigger, IsNew, IsTold;
        public Vector3 Point;
        public float When;                               // part of the way of a swept collider

        public readonly bool IsCurrent =>
            A.State.IsInGrid && B.State.IsInGrid && SwitchedOffA == A.State.TimesSwitchedOff && SwitchedOffB == B.State.TimesSwitchedOff;
    }

    private enum Change { Ended, Began, Lasts }

    private readonly record struct Notice(Change Change, in Pair Pair);

    /// <summary>Looks at all colliders that have changed, and empties the list.</summary>
    public void Find(List<Collider> changed)
    {
        mStep++;
        mNoticeCount = 0;
        physics.Refresh();
        foreach (var collider in changed)
        {
            collider.State.HasChanged = false;
            collider.State.LookedAtIn = mStep;
        }
        foreach (var collider in changed)
            if (collider.State.IsInGrid) Find(collider);
        changed.Clear();
        ReviewPairs();
    }

    private void Find(Collider collider)
    {
        ref var state = ref collider.State;
        ref readonly var shape = ref collider.MeasuredShape;
        var way = collider.IsSwept && state.HasBefore ? shape.Center - state.Before.Center : default;
        float length = way.Length();
        bool isSwept = length > 1e-3f;
        foreach (var other in physics.Find(Reach(isSwept ? state.Before.Bounds : collider.MeasuredBounds, way), physics.Layers.MaskOf(collider.Object.Layer)))
        {
            if (ReferenceEquals(other, collider) || IsLeftToOther(collider, other) || !physics.Meet(collider, other)) continue;
            bool isTrigger = collider.IsTrigger || other.IsTrigger;
            if (!isTrigger && state.Body is null && other.State.Body is null) continue;
            if (isSwept)
            {
                if (Shape.Sweep(state.Before, way / length, length, other.MeasuredShape, out float at, out _, out var point))
                    Meet(collider, other, isTrigger, point, at / length);
            }
            else if (Shape.Gap(shape, other.MeasuredShape, out _, out _) <= (isTrigger ? 0 : CLOSE))
                Meet(collider, other, isTrigger, isTrigger ? default : Shape.MeetingPoint(shape, other.MeasuredShape), 1);
        }
        state.Before = shape;
        state.HasBefore = true;
    }

    private static Bounds Reach(in Bounds from, Vector3 way) =>
        new(Vector3.Min(from.Min, from.Min + way) - new Vector3(CLOSE), Vector3.Max(from.Max, from.Max + way) + new Vector3(CLOSE));

    /// <summary>When both have changed, one of them looks at the pair: the swept one, or else the younger.</summary>
    private bool IsLeftToOther(Collider collider, Collider other)
    {
        if (other.State.LookedAtIn != mStep) return false;
        return other.IsSwept == collider.IsSwept ? other.Number > collider.Number : other.IsSwept;
    }

    private static ulong KeyOf(Collider a, Collider b) => (ulong)(uint)a.Number << 32 | (uint)b.Number;

    private void Meet(Collider a, Collider b, bool isTrigger, Vector3 point, float when)
    {
        if (a.Number > b.Number) (a, b) = (b, a);
        ulong key = KeyOf(a, b);
        if (mPlaces.TryGetValue(key, out int place))
        {
            ref var known = ref mPairs[place];
            if (known.IsCurrent && known.IsTrigger == isTrigger)
            {
                known.SeenIn = mStep;
                known.Point = point;
                return;
            }
            if (known.IsCurrent || known.IsTrigger && known.IsTold) Add(Change.Ended, known);        // a solid turned trigger, or back; or switched off and on
        }
        else
        {
            place = mPairCount++;
            if (place == mPairs.Length) Array.Resize(ref mPairs, place * 2);
            mPlaces[key] = place;
        }
        mPairs[place] = new()
        {
            A = a,
            B = b,
            SwitchedOffA = a.State.TimesSwitchedOff,
            SwitchedOffB = b.State.TimesSwitchedOff,
            SeenIn = mStep,
            IsTrigger = isTrigger,
            IsNew = true,
            Point = point,
            When = when,
        };
    }

    private void ReviewPairs()
    {
        for (int i = mPairCount - 1; i >= 0; i--)
        {
            ref var pair = ref mPairs[i];
            bool isCurrent = pair.IsCurrent;
            bool hasParted = pair.SeenIn != mStep && (pair.A.State.LookedAtIn == mStep || pair.B.State.LookedAtIn == mStep);
            if (isCurrent && !hasParted)
            {
                Add(pair.IsNew ? Change.Began : Change.Lasts, pair);
                pair.IsNew = false;
                continue;
            }
            if (isCurrent || pair.IsTrigger && pair.IsTold) Add(Change.Ended, pair);
            Forget(i);
        }
    }

    private void Forget(int place)
    {
        mPlaces.Remove(KeyOf(mPairs[place].A, mPairs[place].B));
        if (place != --mPairCount)
        {
            mPairs[place] = mPairs[mPairCount];
            mPlaces[KeyOf(mPairs[place].A, mPairs[place].B)] = place;
        }
        mPairs[mPairCount] = default;
    }

    private void Add(Change change, in Pair pair)
    {
        if (mNoticeCount == mNotices.Length) Array.Resize(ref mNotices, mNoticeCount * 2);
        mNotices[mNoticeCount++] = new(change, pair);
    }

    // ---- telling

    private static readonly Comparison<Notice> sOrder = (x, y) =>
    {
        int order = x.Change - y.Change;
        if (order == 0 && x.Change == Change.Began) order = x.Pair.When.CompareTo(y.Pair.When);
        if (order == 0) order = x.Pair.A.Number - y.Pair.A.Number;
        return order != 0 ? order : x.Pair.B.Number - y.Pair.B.Number;
    };

    public void Deliver()
    {
        mNotices.AsSpan(0, mNoticeCount).Sort(sOrder);
        for (int i = 0; i < mNoticeCount; i++)
        {
            ref readonly var notice = ref mNotices[i];
            var (a, b) = (notice.Pair.A, notice.Pair.B);
            var callback = CallbackFor(notice.Change, notice.Pair.IsTrigger);
            bool isOnA = IsStillOn(a, notice.Pair.SwitchedOffA), isOnB = IsStillOn(b, notice.Pair.SwitchedOffB);
            if (!(isOnA && isOnB) && callback != Callbacks.TriggerLeft) continue;
            if (notice.Change == Change.Began) mPairs[mPlaces[KeyOf(a, b)]].IsTold = true;
            if (isOnA) Tell(callback, new(a, b, notice.Pair.Point));             // whoever stayed hears that the other was switched off
            if (IsStillOn(b, notice.Pair.SwitchedOffB)) Tell(callback, new(b, a, notice.Pair.Point));
        }
        Array.Clear(mNotices, 0, mNoticeCount);                  // holds on to nobody
    }

    private static bool IsStillOn(Collider collider, int switchedOff) => collider.IsOn && collider.State.TimesSwitchedOff == switchedOff;

    private static Callbacks CallbackFor(Change change, bool isTrigger) => change switch
    {
        Change.Began => isTrigger ? Callbacks.TriggerEntered : Callbacks.ContactBegan,
        Change.Lasts => isTrigger ? Callbacks.TriggerInside : Callbacks.ContactHeld,
        _ => isTrigger ? Callbacks.TriggerLeft : Callbacks.ContactEnded,
    };

    /// <summary>Disabled behaviours hear it too.</summary>
    private static void Tell(Callbacks callback, Touch touch)
    {
        var o = touch.Own.Object;
        for (int i = 0; i < o.Components.Length; i++)            // by index: a callback may add components
        {
            var component = o.Components[i];
            if ((component.Callbacks & callback) == 0) continue;
            try { Call(component, callback, touch); }
            catch (Exception e) { World.Failed(component, "On" + callback, e); }
        }
    }

    private static void Call(Component component, Callbacks callback, Touch touch)
    {
        switch (callback)
        {
            case Callbacks.TriggerEntered: component.OnTriggerEntered(touch); break;
            case Callbacks.TriggerInside: component.OnTriggerInside(touch); break;
            case Callbacks.TriggerLeft: component.OnTriggerLeft(touch); break;
            case Callbacks.ContactBegan: component.OnContactBegan(touch); break;
            case Callbacks.ContactHeld: component.OnContactHeld(touch); break;
            case Callbacks.ContactEnded: component.OnContactEnded(touch); break;
        }
    }
}
