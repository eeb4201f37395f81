/// <summary>
/// Puts the box of a raised, upright picture down onto the ground, where it is seen to stand: physics takes place there. Its own box is only the
/// model for that.
/// </summary>
public class ColliderProjector : Behaviour
{
    private const string PROJECTED_COLLIDER = "ProjectedCollider";
    private const float LYING_DOWN = 90;                         // degrees
    private const float SMALLEST_CHANGE = 1e-10f;                // squared units

    private BoxCollider mReferenceCollider = null!;
    private SceneObject mProjectedTransform = null!;
    private Vector3 mIncrement;
    private int mMoveCount = -1;

    public BoxCollider CreatedCollider { get; private set; } = null!;

    private bool IsUpright => Object.EulerAngles.X == 0;

    protected override void OnCreated()
    {
        mReferenceCollider = Find<BoxCollider>() ?? throw new InvalidOperationException($"the ColliderProjector on \"{Name}\" needs a BoxCollider beside it: add one");
        mProjectedTransform = CreateProjection();
        CreatedCollider = mProjectedTransform.Add<BoxCollider>(box => box.IsTrigger = mReferenceCollider.IsTrigger);
        AddRelay(mProjectedTransform);
        Place();
        CopyDimensions();
        mReferenceCollider.Enabled = false;
    }

    /// <summary>What the projection hangs on.</summary>
    protected virtual SceneObject Holder => Object;

    /// <summary>An attack hears of what its projection touches.</summary>
    protected virtual void AddRelay(SceneObject projection)
    {
        if (FindAbove<AbstractAttack>() is not null) projection.Add<AttackCollider_Main>();
    }

    private SceneObject CreateProjection()
    {
        var projection = World.NewObject(PROJECTED_COLLIDER, Holder);
        projection.Layer = Holder.Layer;
        projection.Rotation = Object.Rotation;
        if (IsUpright) projection.LocalEulerAngles += new Vector3(LYING_DOWN, 0, 0);
        return projection;
    }

    /// <summary>Heights are seen as depth.</summary>
    private void Place()
    {
        var position = Object.Position;
        mProjectedTransform.Position = new Vector3(position.X, 0, position.Z + position.Y) + mIncrement;
    }

    protected virtual void CopyDimensions()
    {
        if (Vector3.DistanceSquared(CreatedCollider.Size, mReferenceCollider.Size) >= SMALLEST_CHANGE) CreatedCollider.Size = mReferenceCollider.Size;
        if (Vector3.DistanceSquared(CreatedCollider.Center, mReferenceCollider.Center) >= SMALLEST_CHANGE) CreatedCollider.Center = mReferenceCollider.Center;
        if (IsUpright) mIncrement = new(0, 0, -2 * mReferenceCollider.Bounds.Extents.Z);
    }

    protected override void OnFrame()
    {
        if (Object.MoveCount == mMoveCount) return;
        OnMoved();
        mMoveCount = Object.MoveCount;
    }

    protected virtual void OnMoved()
    {
        Place();
        CopyDimensions();
    }

    public void RefreshLayer(int layer) => mProjectedTransform.Layer = layer;
}
