namespace Corvane.Engine.Window;

/// <summary>
/// llvmpipe draws a picture tile by tile, and each tile in the slow way if any quad in it needs that: see <see cref="Gpu.DrawsInSoftware"/>.
/// So a large area of quads that go fast, like the ground or haze over everything, gets a pass of its own.
/// </summary>
internal sealed class SoftwarePasses
{
    private const float WORTH_A_PASS = 0.15f;            // of the picture; all cores wait for each other after a pass

    private Vector2 mHalf;
    private bool mIsSlow;
    private float mFastArea;                             // shares of the picture

    public void BeginPicture() => (mIsSlow, mFastArea) = (false, 0);

    public void BeginCamera(in View view) => mHalf = new(view.HalfWidth, view.HalfHeight);

    /// <summary>Whether what was drawn before this quad is to be finished first.</summary>
    public bool BeginsWith(in Quad quad, bool isPlain)
    {
        bool isFast = isPlain && quad.IsUpright;
        float area = isFast ? AreaOf(quad) : 0;
        bool begins = mIsSlow ? area > WORTH_A_PASS : !isFast && mFastArea > WORTH_A_PASS;
        if (begins) mFastArea = 0;
        mIsSlow = !isFast || mIsSlow && !begins;
        mFastArea += area;
        return begins;
    }

    private float AreaOf(in Quad quad)
    {
        var size = Vector2.Max(Vector2.Min(quad.High, mHalf) - Vector2.Max(quad.Low, -mHalf), Vector2.Zero) / (2 * mHalf);
        return size.X * size.Y;
    }
}
