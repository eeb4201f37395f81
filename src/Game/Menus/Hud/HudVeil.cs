/// <summary>
/// Lets a part of the HUD make room for what the player must see below it, as <see cref="MustBeSeen"/> says. What it has just told can be read all the same, but
/// not before a fight is over. It fades the group on its object.
/// </summary>
public sealed class HudVeil : Behaviour
{
    private const float FADE_TIME = 0.12f, RETURN_TIME = 0.5f;   // seconds; whoever attacks must be seen at once
    private const double STAYS_FADED = 1.2, STAYS_FADED_IN_FIGHT = 3;      // seconds after something has gone from below the part, which would flicker otherwise
    private const float READING_TIME = 4;                        // seconds
    private const float OVER_LARGE_MAP = 0.12f;                  // opacity
    private const float WRITING = 0.9f, PAPER_LESS = 0.25f;       // opacity, while one looks through the paper, and how much less than that of other parts the paper keeps

    [Content("all that is drawn of the part, unless it fills its own rectangle")] private UiRect[] _areas = [];

    [Content("opacity that is left in peace, since it must be found: only the large map lets it fade further")] private float _least;
    [Content("the same in a fight, and while the part says that it is needed; as in peace without it")] private float? _leastInFight;
    [Content("the sheets below what is written: they go first, and then it can be read together with what lies below")] private UiImage[] _paper = [];

    private float mOpacity = 1;                                  // for what lies below
    private double mLastBelow = double.NegativeInfinity;
    private float mToRead;                                       // seconds
    private SubArea? mRoom;
    private float[] mPaperAlphas = [];                           // as they were made
    private float mPaper = 1;

    /// <summary>The player shall press it now, whatever lies below it.</summary>
    public bool IsWanted { get; set; }

    /// <summary>It tells what the player must know now.</summary>
    public bool IsNeeded { get; set; }

    /// <summary>The part says something new: a number, a tick or a notice. The time to read it only runs while it is on the screen, and not in a fight.</summary>
    public void ShowNews() => mToRead = READING_TIME;

    protected override void OnCreated()
    {
        if (_areas.Length == 0) _areas = [Find<UiRect>()!];
        mPaperAlphas = Array.ConvertAll(_paper, static sheet => sheet.Color.A);
    }

    protected override void OnLateFrame()
    {
        var room = SubAreaManager.Instance.Alive()?.CurrentSubArea;
        if (mRoom != room) (mRoom, mLastBelow) = (room, double.NegativeInfinity);            // what was below it stays behind
        float opacity = 1;
        bool liesOverMap = false, liesOverHero = false;
        foreach (var area in _areas)
        {
            if (!area.Object.ActiveInHierarchy) continue;
            var below = MustBeSeen.Below(area);
            opacity = MathF.Min(opacity, below.Opacity);
            liesOverMap |= below.IsLargeMap;
            liesOverHero |= below.IsHero;
        }
        bool isFight = Fight.IsOnOrJustOver;
        if (_paper.Length > 0 && !isFight && !liesOverHero) opacity = MathF.Max(opacity, MustBeSeen.LEGIBLE);
        bool returns = Clock.Now - mLastBelow >= (isFight ? STAYS_FADED_IN_FIGHT : STAYS_FADED) || MustBeSeen.IsNothing;
        if (opacity <= mOpacity || returns) (mOpacity, mLastBelow) = (opacity, Clock.Now);
        bool isRead = mToRead > 0 && !isFight;
        if (isRead) mToRead -= Clock.Delta;
        float least = isFight || IsNeeded ? _leastInFight ?? _least : _least;
        if (isRead) least = MathF.Max(least, MustBeSeen.LEGIBLE);
        float shown = IsWanted ? 1 : liesOverMap ? OVER_LARGE_MAP : MathF.Max(mOpacity, least);
        bool isSeenThrough = _paper.Length > 0 && shown is >= MustBeSeen.LEGIBLE and < 1;
        var group = Find<CanvasGroup>()!;
        group.Alpha = Faded(group.Alpha, isSeenThrough ? WRITING : shown);
        ShowPaper(Faded(mPaper, isSeenThrough ? shown - PAPER_LESS : 1));
    }

    private static float Faded(float from, float to) => Math.Clamp(to, from - Clock.UnscaledDelta / FADE_TIME, from + Clock.UnscaledDelta / RETURN_TIME);

    private void ShowPaper(float share)
    {
        if (share == mPaper) return;
        mPaper = share;
        for (int i = 0; i < _paper.Length; i++) _paper[i].Color = _paper[i].Color.WithAlpha(mPaperAlphas[i] * share);
    }

    /// <summary>Solid, until somebody switches it on again.</summary>
    protected override void OnDisabled()
    {
        mOpacity = Find<CanvasGroup>()!.Alpha = 1;
        ShowPaper(1);
    }
}
