namespace Corvane.Engine;

// Where the object is. X points east, Y up, Z north; units are canvas pixels at the reference size; angles are degrees.
public sealed partial class SceneObject
{
    private Vector3 mLocalPosition, mLocalScale = Vector3.One;
    private Quaternion mLocalRotation = Quaternion.Identity;
    private Affine mPlacement = Affine.Identity;
    private bool mIsStale = true;               // then all descendants are stale too
    private int mMoveCount;
    private IMoveListener[]? mMoveListeners;

    public Vector3 LocalPosition
    {
        get => mLocalPosition;
        set
        {
            if (mLocalPosition == value) return;
            NoteStep();
            mLocalPosition = value;
            Moved();
        }
    }

    public Quaternion LocalRotation
    {
        get => mLocalRotation;
        set
        {
            if (mLocalRotation == value) return;
            mLocalRotation = value;
            Moved();
        }
    }

    public Vector3 LocalScale
    {
        get => mLocalScale;
        set
        {
            if (mLocalScale == value) return;
            mLocalScale = value;
            Moved();
        }
    }

    public Vector3 LocalEulerAngles
    {
        get => Angles.ToDegrees(mLocalRotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    /// <summary>In the world; readable at once after every change, also of a parent.</summary>
    public Vector3 Position
    {
        get => Placement.Place;
        set => LocalPosition = Parent is null ? value : Parent.Placement.LocalPoint(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? mLocalRotation : Parent.Rotation * mLocalRotation;
        set => LocalRotation = Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    public Vector3 EulerAngles
    {
        get => Angles.ToDegrees(Rotation);
        set => Rotation = Angles.ToRotation(value);
    }

    /// <summary>The scale along the object's own axes, all parents included; below mirrored ones, which turn it the other way, only its signs are a guess.</summary>
    public Vector3 WorldScale
    {
        get
        {
            if (Parent is null) return mLocalScale;
            var back = Quaternion.Inverse(Rotation);
            ref readonly var here = ref Placement;
            return new(
                MathF.CopySign(here.Right.Length(), Vector3.Transform(here.Right, back).X),
                MathF.CopySign(here.Up.Length(), Vector3.Transform(here.Up, back).Y),
                MathF.CopySign(here.Forward.Length(), Vector3.Transform(here.Forward, back).Z));
        }
    }

    public ref readonly Affine Placement
    {
        get
        {
            if (!mIsStale) return ref mPlacement;
            var own = Affine.Of(mLocalPosition, mLocalRotation, mLocalScale);
            mPlacement = Parent is null ? own : Parent.Placement.Of(own);
            mIsStale = false;
            return ref mPlacement;
        }
    }

    /// <summary>Changes whenever the object's place in the world may have changed since the last look at it.</summary>
    public int MoveCount
    {
        get
        {
            _ = Placement;
            return mMoveCount;
        }
    }

    private void Moved()
    {
        if (mIsStale) return;
        mIsStale = true;
        mMoveCount++;
        NotifyMoved();
        foreach (var child in Children) child.Moved();
    }

    private void NotifyMoved()
    {
        if (mMoveListeners is null) return;
        foreach (var listener in mMoveListeners) listener.ObjectMoved();
    }

    internal void AddMoveListener(IMoveListener listener) => mMoveListeners = [.. mMoveListeners ?? [], listener];

    internal void RemoveMoveListener(IMoveListener listener) =>
        mMoveListeners = mMoveListeners?.Where(other => !ReferenceEquals(other, listener)).ToArray() is { Length: > 0 } rest ? rest : null;
}

/// <summary>
/// Told when its object may have moved, changed its layer, or was switched on or off. Of several moves only the first is told,
/// until somebody has looked at the new place.
/// </summary>
internal interface IMoveListener
{
    void ObjectMoved();
}
