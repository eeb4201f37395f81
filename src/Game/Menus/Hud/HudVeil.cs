using vorel.Corvane.Characters;

/// <summary>Turns a part of the HUD half transparent while the hero or an enemy is below it. It fades the group on its object.</summary>
public sealed class HudVeil : Behaviour
{
    private const float OVER_CHARACTER = 0.5f;                   // opacity
    private const float FADE_TIME = 0.25f;                       // seconds

    // The same for all parts; in this frame.
    private static readonly List<ScreenBox> sCharacters = [];
    private static int sMeasuredInFrame = -1;

    [Content("all that is drawn of the part, unless it fills its own rectangle")] private UiRect[] _areas = [];

    static HudVeil() => ProcessState.OnReset(() => sMeasuredInFrame = -1);

    protected override void OnCreated()
    {
        if (_areas.Length == 0) _areas = [Find<UiRect>()!];
    }

    protected override void OnLateFrame()
    {
        var group = Find<CanvasGroup>()!;
        float step = Clock.UnscaledDelta / FADE_TIME;
        group.Alpha = Math.Clamp(LiesOverSomebody && !IsExplained ? OVER_CHARACTER : 1, group.Alpha - step, group.Alpha + step);
    }

    // A lesson frames parts of the HUD: they must be read then.
    private static bool IsExplained => ControllerHUD.Instance.Focus.Object.Active;

    private bool LiesOverSomebody
    {
        get
        {
            MeasureCharacters();
            foreach (var area in _areas)
            {
                if (sCharacters.Count == 0 || !area.Object.ActiveInHierarchy) continue;
                var place = ScreenBox.Of(area);
                foreach (var character in sCharacters)
                    if (place.Overlaps(character)) return true;
            }
            return false;
        }
    }

    private static void MeasureCharacters()
    {
        if (sMeasuredInFrame == Clock.Frame) return;
        sMeasuredInFrame = Clock.Frame;
        sCharacters.Clear();
        if (GameCamera.Instance.Alive() is not { } camera) return;
        if (MainCharacter.Instance.Alive() is { } hero) sCharacters.Add(BoxOf(hero, camera));
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies) sCharacters.Add(BoxOf(enemy, camera));
    }

    private static ScreenBox BoxOf(Character character, GameCamera camera)
    {
        var size = character.FindBelow<FigureTree>()!.WorldSize;
        var side = new Vector3(size.X / 2, 0, 0);
        return new(camera.WorldToScreenPoint(character.Position - side), camera.WorldToScreenPoint(character.Position + side + new Vector3(0, size.Y, 0)));
    }

    protected override void OnDisabled() => Find<CanvasGroup>()!.Alpha = 1;
}

/// <summary>A rectangle of the screen.</summary>
public readonly record struct ScreenBox(Vector2 LowerLeft, Vector2 UpperRight)
{
    /// <summary>Where a part of the HUD is drawn.</summary>
    public static ScreenBox Of(UiRect part)
    {
        var screen = part.FindAbove<Canvas>()!.Find<UiRect>()!;
        Vector4 corner = screen.Edges, edges = part.EdgesIn(screen);
        return new(new(edges.X - corner.X, edges.Y - corner.Y), new(edges.Z - corner.X, edges.W - corner.Y));
    }

    public bool Overlaps(ScreenBox other) =>
        LowerLeft.X < other.UpperRight.X && UpperRight.X > other.LowerLeft.X && LowerLeft.Y < other.UpperRight.Y && UpperRight.Y > other.LowerLeft.Y;
}
