namespace Corvane.Engine.Window;

/// <summary>Draws what the cameras of a world see.</summary>
internal sealed unsafe class Painter : IDisposable
{
    private readonly GpuTextures mTextures = new();
    private readonly PostProcessing mPostProcessing = new();
    private readonly QuadBatch mBatch;
    private readonly LandPicture? mLand;
    private readonly DrawList mList = new();
    private Sheet? mPicture;
    private string? mScene;

    public Painter()
    {
        mBatch = new(mTextures);
        if (Gpu.DrawsInSoftware) mLand = new(mTextures, mBatch);
    }

    /// <param name="isOneOfMany">Others of the same size come before and after it.</param>
    public void Draw(World world, Surface screen, bool isOneOfMany)
    {
        mList.LandKeeper = isOneOfMany ? mLand : null;
        if (mScene != world.SceneName)
        {
            mScene = world.SceneName;
            mLand?.Forget();
            mTextures.Prepare(world);
        }
        mTextures.FetchAhead(world.NextSceneObjects);
        mBatch.BeginPicture();
        if (!IsCovered(world.Cameras.All))
        {
            screen.Use();
            screen.Clear(Color.Black);
        }
        foreach (var camera in world.Cameras.All)
        {
            var part = screen.Part(camera.Viewport);
            mList.PixelSize = new Vector2(part.Width, part.Height) * camera.Resolution;
            world.Cameras.Draw(camera, mList);
            Draw(camera, part);
        }
        Gl.Disable(Gl.SCISSOR_TEST);
        Gl.BindFramebuffer(Gl.FRAMEBUFFER, 0);
    }

    private static bool IsCovered(ReadOnlySpan<Camera> cameras)
    {
        foreach (var camera in cameras)
            if (camera.Clears && camera.Viewport is { Z: 1, W: 1 }) return true;
        return false;
    }

    private void Draw(Camera camera, Surface to)
    {
        bool marks = mList.HasMarks && camera.Clears;
        if (camera.Effects.Count == 0 && camera.Resolution == 1 && !marks)
        {
            if (camera.Clears)
            {
                to.Use();
                to.Clear(camera.Background);
            }
            mBatch.Draw(mList, camera.View, to, false);
            return;
        }
        var picture = PictureOf((int)(to.Width * camera.Resolution), (int)(to.Height * camera.Resolution));
        picture.Surface.Use();
        picture.Surface.Clear(camera.Clears ? camera.Background : Color.Clear, marks ? 0 : null);
        mBatch.Draw(mList, camera.View, picture.Surface, marks);
        mPostProcessing.Draw(picture, to, camera.Effects, camera.Clears);
    }

    private Sheet PictureOf(int width, int height)
    {
        if (mPicture is not null && mPicture.Width == width && mPicture.Height == height) return mPicture;
        mPicture?.Dispose();
        return mPicture = new(width, height);
    }

    public void Dispose()
    {
        mPicture?.Dispose();
        mLand?.Dispose();
        mBatch.Dispose();
        mPostProcessing.Dispose();
        mTextures.Dispose();
    }
}
