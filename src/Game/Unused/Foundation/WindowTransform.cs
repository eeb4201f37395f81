namespace vorel.Utils;

/// <summary>Puts an object where a point of the window is, in canvas units from its upper left corner.</summary>
public sealed class WindowTransform : Behaviour
{
    [Content("from the upper left corner; canvas pixels")] private Vector2 _windowPosition;
    [Content("empty for the game's")] private Camera? _camera;

    private Vector2 mScreen;

    public Camera? CurrentCamera => _camera ? _camera : World.Cameras.Main;

    public Vector3 WindowPosition
    {
        get => new(_windowPosition, 0);
        set
        {
            _windowPosition = new(value.X, value.Y);
            SetCorrectPosition();
        }
    }

    protected override void OnCreated() => SetCorrectPosition();

    protected override void OnLateFrame()
    {
        if (mScreen != Screen.Size) SetCorrectPosition();
    }

    public void SetCorrectPosition()
    {
        mScreen = Screen.Size;
        var camera = CurrentCamera;
        if (!camera) return;
        var place = camera.RayThrough(AdjustWindowPositionToCommonOrigin(_windowPosition)).From;
        Object.Position = place with { Z = Object.Position.Z };
    }

    /// <summary>Takes the object's present place as its place in the window.</summary>
    public void CalculateCurrentWindowPosition()
    {
        var camera = CurrentCamera;
        if (camera) _windowPosition = AdjustWindowPositionToCommonOrigin(camera.ToScreen(Object.Position));
    }

    /// <summary>From the upper left corner to the lower left one, and back.</summary>
    public static Vector2 AdjustWindowPositionToCommonOrigin(Vector2 windowPosition) => new(windowPosition.X, Screen.Size.Y - windowPosition.Y);
}
