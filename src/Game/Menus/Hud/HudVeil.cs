/// <summary>Lets a part of the HUD make room: it is solid, and faint while something that the player must see is below it. It fades the group on its object.</summary>
public sealed class HudVeil : Behaviour
{
    private const float FAINT = 0.2f;                            // opacity
    private const float FADE_TIME = 0.2f;                        // seconds
    private const double STAYS_FAINT = 1.2;                      // seconds after it has gone from below the part, which would flicker otherwise

    [Content("all that is drawn of the part, unless it fills its own rectangle")] private UiRect[] _areas = [];

    private double mFaintUntil;

    public bool IsFaint => Clock.Now < mFaintUntil;

    /// <summary>The mouse points at the part, and the player sees that it does.</summary>
    public bool IsPointedAt
    {
        get
        {
            if (IsFaint) return false;
            foreach (var area in _areas)
                if (area.Object.ActiveInHierarchy && ScreenBox.Of(area).Contains(World.Input.Pointer)) return true;
            return false;
        }
    }

    protected override void OnCreated()
    {
        if (_areas.Length == 0) _areas = [Find<UiRect>()!];
    }

    protected override void OnLateFrame()
    {
        foreach (var area in _areas)
            if (area.Object.ActiveInHierarchy && MustBeSeen.IsBelow(area)) mFaintUntil = Clock.Now + STAYS_FAINT;
        float step = Clock.UnscaledDelta / FADE_TIME;
        var group = Find<CanvasGroup>()!;
        group.Alpha = Math.Clamp(IsFaint ? FAINT : 1, group.Alpha - step, group.Alpha + step);
    }

    /// <summary>Solid, until somebody switches it on again.</summary>
    protected override void OnDisabled()
    {
        mFaintUntil = 0;
        Find<CanvasGroup>()!.Alpha = 1;
    }
}
