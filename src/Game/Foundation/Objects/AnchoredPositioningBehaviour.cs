namespace vorel.Utils;

public enum ExternalXAnchor { Free, Left, Right }
public enum ExternalYAnchor { Free, Bottom, Top }
public enum InternalXAnchor { Right, Center, Left }
public enum InternalYAnchor { Top, Middle, Bottom }

/// <summary>Keeps an object at an edge of what its camera shows. The middle of the view is where its parent stands.</summary>
public sealed class AnchoredPositioningBehaviour : Behaviour
{
    [Content("edge of the view it sticks to; Free leaves X alone")] public ExternalXAnchor ReferenceAnchorForX { get; set; }
    [Content("edge of the view it sticks to; Free leaves Y alone")] public ExternalYAnchor ReferenceAnchorForY { get; set; }
    [Content("side of the object that lies on the edge")] public InternalXAnchor InternalAnchorForX { get; set; } = InternalXAnchor.Center;
    [Content("side of the object that lies on the edge")] public InternalYAnchor InternalAnchorForY { get; set; } = InternalYAnchor.Middle;
    [Content("added at the end; units")] public Vector2 Offset { get; set; }
    [Content("empty for the nearest above, or the game's")] public Camera? Camera { get; set; }

    private Vector2 mScreen;

    public Camera? CurrentCamera { get; private set; }

    protected override void OnCreated() => Commit();

    protected override void OnLateFrame()
    {
        if (mScreen != Screen.Size) Commit();
    }

    public void RefreshCamera() => CurrentCamera = Camera ? Camera : Object.GetParentCamera(includeInactive: true);

    /// <summary>Takes its place anew: after the view or its own size has changed.</summary>
    public void Commit()
    {
        mScreen = Screen.Size;
        RefreshCamera();
        Object.LocalPosition = new(GetNewPosition(), Object.LocalPosition.Z);
    }

    public Vector2 GetNewPosition()
    {
        Vector3 view = CurrentCamera.GetCameraDrawingSize(), own = Object.GetSize(recursive: true, includeInactive: true), place = Object.LocalPosition;
        return new(
            ReferenceAnchorForX == ExternalXAnchor.Free ? place.X
                : Anchored(ReferenceAnchorForX == ExternalXAnchor.Right, view.X, (int)InternalAnchorForX, own.X) + Offset.X,
            ReferenceAnchorForY == ExternalYAnchor.Free ? place.Y
                : Anchored(ReferenceAnchorForY == ExternalYAnchor.Top, view.Y, (int)InternalAnchorForY, own.Y) + Offset.Y);
    }

    /// <param name="side">0 for the right or upper side of the object, 1 for its middle, 2 for the left or lower side.</param>
    private static float Anchored(bool isRightOrTop, float viewSize, int side, float ownSize) =>
        (isRightOrTop ? viewSize : -viewSize) / 2 + (side - 1) * ownSize / 2;
}
