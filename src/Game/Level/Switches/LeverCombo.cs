/// <summary>A combo throws a lever over once: its second blow would throw it back.</summary>
public struct LeverCombo
{
    private const double PAUSE = 0.7;                            // seconds, of the game: a gate's film may run between two blows

    private double mOverAt;

    /// <summary>Asked at each blow.</summary>
    public bool TryBegin()
    {
        bool isNew = Clock.Now >= mOverAt;
        mOverAt = Clock.Now + PAUSE;
        return isNew;
    }
}
