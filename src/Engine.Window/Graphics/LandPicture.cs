namespace Corvane.Engine.Window;

/// <summary>
/// For drawing in software, where the thousand tiles of a level's land cost half of a picture: the land is kept as a picture a little larger
/// than the screen, over which the camera glides. Only what comes newly into view is drawn. When the camera stands still between two
/// pixels, the picture is drawn anew for that place, a strip with each frame, so that it is as sharp as the tiles themselves.
/// </summary>
internal sealed unsafe class LandPicture(GpuTextures textures, QuadBatch batch) : ILandKeeper, IDisposable
{
    private const int MARGIN = 64;                       // pixels on each side of the screen
    private const int STRIPS = 8;
    private const double STILL = 0.02;                   // pixels

    private readonly record struct Scale(TileMap Map, (GroundLayers?, Color, Color, Look) Look, Vector2 Pixels, float HalfHeight, float Up, float Depth);

    private readonly DrawList mList = new();
    private readonly Texture mTexture = new(1, 1);       // stands for the sheet in quads
    private Sheet? mSheet, mSpare;
    private Scale mScale;
    private (double X, double Y) mCamera, mMiddle, mNextMiddle;      // on the map, in pixels
    private int mStripsDone;                             // of the next picture
    private bool mIsPainted;

    public (Texture Picture, Vector4 Uv)? Keep(TileMap map, in View view, Vector2 pixels)
    {
        var scale = new Scale(map, map.LandLook, pixels, view.HalfHeight, view.Up, view.Depth);
        var before = mCamera;
        mCamera = CameraOn(map, view, pixels);
        if (scale != mScale)                             // while the camera zooms, a picture would serve for one frame
        {
            (mScale, mIsPainted) = (scale, false);
            return null;
        }
        bool isStill = Math.Abs(mCamera.X - before.X) < STILL && Math.Abs(mCamera.Y - before.Y) < STILL;
        Follow(view, isStill);
        return (mTexture, PlaceInSheet());
    }

    private static (double, double) CameraOn(TileMap map, in View view, Vector2 pixels)
    {
        ref readonly var corner = ref map.Object.Placement;
        double up = (view.Y - corner.Y) * view.Up + (view.Z - corner.Z) * view.Depth;
        return ((view.X - corner.X) * pixels.X / (2 * view.HalfWidth), up * pixels.Y / (2 * view.HalfHeight));
    }

    private Vector4 PlaceInSheet()
    {
        double x = mCamera.X - mMiddle.X, y = mMiddle.Y - mCamera.Y;
        if (Math.Abs(x - Math.Round(x)) < STILL && Math.Abs(y - Math.Round(y)) < STILL) (x, y) = (Math.Round(x), Math.Round(y));
        double left = MARGIN + x, top = MARGIN + y;
        return new((float)(left / mSheet!.Width), (float)(top / mSheet.Height), (float)((left + mScale.Pixels.X) / mSheet.Width), (float)((top + mScale.Pixels.Y) / mSheet.Height));
    }

    private void Follow(in View view, bool isStill)
    {
        int width = (int)mScale.Pixels.X + 2 * MARGIN, height = (int)mScale.Pixels.Y + 2 * MARGIN;
        if (mSheet is null || mSheet.Width != width || mSheet.Height != height)
        {
            Free();
            (mSheet, mSpare) = (new(width, height), new(width, height));
        }
        double x = mCamera.X - mMiddle.X, y = mCamera.Y - mMiddle.Y;
        if (!mIsPainted || Math.Abs(x) >= width || Math.Abs(y) >= height)
        {
            (mMiddle, mIsPainted, mStripsDone) = (mCamera, true, 0);
            Paint(view, mSheet, mMiddle, 0, 0, width, height);
        }
        else if (Math.Abs(x) > MARGIN || Math.Abs(y) > MARGIN) Shift(view, (int)Math.Round(x), (int)Math.Round(y));
        else if (!isStill) mStripsDone = 0;
        else if (Math.Abs(x - Math.Round(x)) >= STILL || Math.Abs(y - Math.Round(y)) >= STILL) Sharpen(view);
        textures.Show(mTexture, mSheet.Texture);
    }

    /// <summary>What is still in view keeps its pixels.</summary>
    private void Shift(in View view, int right, int up)
    {
        int width = mSheet!.Width, height = mSheet.Height, keptWidth = width - Math.Abs(right), keptHeight = height - Math.Abs(up);
        int left = Math.Max(0, -right), top = Math.Max(0, up);           // of what is kept, in its new place
        Gl.BindFramebuffer(Gl.FRAMEBUFFER, mSheet.Framebuffer);
        Gl.BindTexture(Gl.TEXTURE_2D, mSpare!.Texture);
        Gl.CopyTexSubImage2D(Gl.TEXTURE_2D, 0, left, top, left + right, top - up, keptWidth, keptHeight);
        (mSheet, mSpare, mMiddle, mStripsDone) = (mSpare, mSheet, (mMiddle.X + right, mMiddle.Y + up), 0);
        if (right != 0) Paint(view, mSheet, mMiddle, right > 0 ? keptWidth : 0, 0, width - keptWidth, height);
        if (up != 0) Paint(view, mSheet, mMiddle, left, up > 0 ? 0 : keptHeight, keptWidth, height - keptHeight);
    }

    private void Sharpen(in View view)
    {
        if (mStripsDone == 0) mNextMiddle = mCamera;
        int from = mSpare!.Height * mStripsDone / STRIPS, to = mSpare.Height * ++mStripsDone / STRIPS;
        Paint(view, mSpare, mNextMiddle, 0, from, mSpare.Width, to - from);
        if (mStripsDone < STRIPS) return;
        (mSheet, mSpare, mMiddle, mStripsDone) = (mSpare, mSheet!, mNextMiddle, 0);
    }

    /// <summary>A part of the sheet, as a camera sees it that looks at just this part.</summary>
    private void Paint(in View view, Sheet sheet, (double X, double Y) middle, int left, int top, int width, int height)
    {
        ref readonly var corner = ref mScale.Map.Object.Placement;
        Vector2 unit = new Vector2(2 * view.HalfWidth, 2 * view.HalfHeight) / mScale.Pixels;
        double x = middle.X + left + (width - sheet.Width) / 2.0, y = middle.Y - top - (height - sheet.Height) / 2.0;
        var part = view with
        {
            X = corner.X + x * unit.X,
            Z = corner.Z + (y * unit.Y - (view.Y - corner.Y) * view.Up) / view.Depth,
            HalfHeight = height * unit.Y / 2,
            Aspect = width * unit.X / (height * unit.Y),
        };
        mList.Clear();
        mScale.Map.DrawLand(part, mList);
        var surface = new Surface(sheet.Framebuffer, left, top, width, height, TopRowFirst: true);
        surface.Use();
        surface.Clear(Color.Clear);
        batch.Draw(mList, part, surface, marks: false);
    }

    /// <summary>Nothing is left of a scene that is gone.</summary>
    public void Forget()
    {
        Free();
        mScale = default;
    }

    private void Free()
    {
        mSheet?.Dispose();
        mSpare?.Dispose();
        (mSheet, mSpare, mIsPainted) = (null, null, false);
        textures.Show(mTexture, 0);
    }

    public void Dispose() => Forget();
}
