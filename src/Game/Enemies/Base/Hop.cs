/// <summary>The arc of a jump. It lifts an enemy's "figure", whatever its clip does inside; feet and shadow stay on the ground.</summary>
public sealed class Hop
{
    private const float GRAVITY = -3000;                         // units a second, each second

    private readonly SceneObject mJumper;
    private readonly FigureTree? mFigure;
    private readonly SimulatedMovement_MUVinY mArc;
    private readonly float mRestHeight;

    public Hop(SceneObject jumper, float seconds)
    {
        (mJumper, mFigure, mRestHeight) = (jumper, jumper.FindAbove<FigureTree>(), jumper.Position.Y);
        mArc = new(jumper, mRestHeight, GRAVITY, seconds);
    }

    /// <summary>Once a frame.</summary>
    public void Advance()
    {
        mArc.CustomUpdate(Clock.Delta);
        KeepShadowDown();
    }

    /// <summary>At once.</summary>
    public void Land()
    {
        mArc.FinishSimulation();
        KeepShadowDown();
    }

    private void KeepShadowDown()
    {
        if (mFigure) mFigure.Lift = mJumper.Position.Y - mRestHeight;
    }
}
