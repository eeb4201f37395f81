namespace vorel.Utils;

public static class CameraExtensions
{
    /// <summary>Width and height of what the camera shows, in units on the screen; zero without a camera.</summary>
    public static Vector3 GetCameraDrawingSize(this Camera? camera)
    {
        if (!camera) return default;
        var view = camera.View;
        return new(2 * view.HalfWidth, 2 * view.HalfHeight, 0);
    }

    /// <summary>The <see cref="Camera.HalfHeight"/> at which the camera shows this width on the present screen.</summary>
    public static float GetOrtographicSizeByCameraWidth(this Camera camera, float cameraWidth) => GetOrtographicSizeByCameraHeight(cameraWidth / camera.Aspect);

    /// <summary>The same for a height.</summary>
    public static float GetOrtographicSizeByCameraHeight(float cameraHeight) => cameraHeight / 2 * (Camera.CANVAS_HEIGHT / Screen.Size.Y);
}
