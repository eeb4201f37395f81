/// <summary>Measures how long the player had left the program, so that it doesn't count as played.</summary>
public sealed class TimeManager : Singleton<TimeManager>
{
    private double mTimeOnPause;

    /// <summary>Seconds since the last reset.</summary>
    public float pausedTime;

    public void ResetTimes()
    {
        pausedTime = 0;
        mTimeOnPause = 0;
    }

    protected override void OnPaused() => mTimeOnPause = Clock.UnscaledNow;

    protected override void OnResumed()
    {
        pausedTime += (float)(Clock.UnscaledNow - mTimeOnPause);
        // A button that was held down when the window went away would wait for ever to be let go.
        var widgets = new List<SelectableAbstract>();
        World.FindAll(widgets);
        foreach (var widget in widgets)
            if (widget.Alive() is not SelectableButton { KeepSelection: true }) widget.Reset();              // the open page keeps its mark
    }
}
