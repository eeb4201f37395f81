/// <summary>
/// Lets a part of the HUD make room for what the player must see below it, as <see cref="MustBeSeen"/> says. What it has just told stays legible all the same.
/// It fades the group on its object.
/// </summary>
public sealed class HudVeil : Behaviour
{
    private const float FADE_TIME = 0.12f, RETURN_TIME = 0.5f;   // seconds; whoever attacks must be seen at once
    private const double STAYS_FADED = 1.2;                      // seconds after something has gone from below the part, which would flicker otherwise
    private const double READING_TIME = 2.5;                     // seconds

    [Content("all that is drawn of the part, unless it fills its own rectangle")] private UiRect[] _areas = [];

    [Content("opacity that is always left, since it must be found or read in any fight: only the large map lets it fade further")] private float _least;

    private float mOpacity = 1;                                  // for what lies below
    private double mFadedUntil, mReadUntil;
    private SubArea? mRoom;

    /// <summary>The player shall press it now, whatever lies below it.</summary>
    public bool IsWanted { get; set; }

    private float Opacity => IsWanted ? 1 : mOpacity > MustBeSeen.OUTLINE ? MathF.Max(mOpacity, Clock.Now < mReadUntil ? MathF.Max(_least, MustBeSeen.LEGIBLE) : _least) : mOpacity;

    /// <summary>The part says something new: a number, a tick or a notice.</summary>
    public void ShowNews() => mReadUntil = Clock.Now + READING_TIME;

    protected override void OnCreated()
    {
        if (_areas.Length == 0) _areas = [Find<UiRect>()!];
    }

    protected override void OnLateFrame()
    {
        var room = SubAreaManager.Instance.Alive()?.CurrentSubArea;
        if (mRoom != room) (mRoom, mFadedUntil) = (room, 0);     // what was below it stays behind
        float opacity = 1;
        foreach (var area in _areas)
            if (area.Object.ActiveInHierarchy) opacity = MathF.Min(opacity, MustBeSeen.OpacityOf(area));
        if (opacity <= mOpacity || Clock.Now >= mFadedUntil || MustBeSeen.IsNothing) (mOpacity, mFadedUntil) = (opacity, Clock.Now + STAYS_FADED);
        var group = Find<CanvasGroup>()!;
        group.Alpha = Math.Clamp(Opacity, group.Alpha - Clock.UnscaledDelta / FADE_TIME, group.Alpha + Clock.UnscaledDelta / RETURN_TIME);
    }

    /// <summary>Solid, until somebody switches it on again.</summary>
    protected override void OnDisabled() => mOpacity = Find<CanvasGroup>()!.Alpha = 1;
}
