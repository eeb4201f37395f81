namespace vorel.Corvane;

public static class CameraExtensions
{
    /// <summary>Width and depth of the ground that the camera shows.</summary>
    public static Vector2 GetImprovedSize(this Camera camera)
    {
        var size = camera.GetCameraDrawingSize();
        return new(size.X, size.Y * VectorExtensions.VIEW_STRETCH);
    }
}
