namespace Corvane.Engine;

// There are 50 fixed steps a second and 60 pictures: what moves in steps is drawn on its way from one to the next, or it would stutter.
public sealed partial class SceneObject
{
    private const float LONGEST_GLIDE = 150;    // units in a step; what goes further has jumped

    private Vector3 mPlaceBeforeStep;
    private int mMovedInStep;

    /// <summary>Where it is to be seen now. What is drawn up to it, such as a line, ends here.</summary>
    public Vector3 ShownPosition => Position + ShownAside;

    /// <summary>From its place to where it is to be seen.</summary>
    internal Vector3 ShownAside
    {
        get
        {
            Vector3 aside = default;
            for (var at = this; at is not null; at = at.Parent)
            {
                if (at.mMovedInStep != Clock.Step) continue;
                var back = at.mPlaceBeforeStep - at.mLocalPosition;
                if (back.LengthSquared() < LONGEST_GLIDE * LONGEST_GLIDE) aside += at.Parent is null ? back : at.Parent.Placement.Direction(back);
            }
            return aside * (1 - Clock.StepProgress);
        }
    }

    /// <summary>Before its place changes. Whoever places it between steps wants to see it there at once.</summary>
    private void NoteStep()
    {
        if (!Clock.IsStepping) mMovedInStep = 0;
        else if (mMovedInStep != Clock.Step) (mPlaceBeforeStep, mMovedInStep) = (mLocalPosition, Clock.Step);
    }
}
