using vorel.Corvane.Characters;

/// <summary>The minimap of a level: uncovers it where the hero goes, and keeps its view and icons. <see cref="MiniMapImage"/> shows them on the HUD.</summary>
public sealed class MiniMap : Behaviour
{
    private const float PAINT_EVERY = 0.05f;             // seconds
    private const float START_DELAY = 0.01f;             // seconds: until everything in the level has found its state

    [Content("nothing is hidden")] private bool _miniMapFullyRevealed;
    [Content("the small view shows the whole level instead of following the hero")] private bool _isFullArea;
    [Content("radius of what is uncovered around each of the brush's nine places; units")] private float _mainBrushSize = 330;

    private SubAreaManager mRooms = null!;
    private MiniMap_PaintBrush mBrush = null!;

    static MiniMap() => ProcessState.OnReset(() => Instance = null);

    /// <summary>Null outside of levels, and in their first moment.</summary>
    public static MiniMap? Instance { get; private set; }

    public MiniMapInfo MiniMapInfo { get; private set; } = null!;
    public MiniMapMesh MiniMapMesh { get; private set; } = null!;
    public MiniMapCamera MiniMapCamera { get; private set; } = null!;
    public MiniMap_Icons_Controller MiniMapIconsController { get; private set; } = null!;

    /// <summary>A boss fight or a lesson that hid it has ended with its level.</summary>
    protected override void OnCreated() => ControllerHUD.Instance.MiniMapLock.RemoveLocksOfDestroyed();

    protected override void OnFirstFrame() => this.After(START_DELAY, Begin);

    private void Begin()
    {
        if (GameStateManager.ActiveGameState is not { } game) return;
        mRooms = Find<SubAreaManager>()!;
        MiniMapInfo = new(mRooms.AreaDataFile);
        var mask = MiniMapInfo.Mask;
        if (_miniMapFullyRevealed) (mask = new byte[mask.Length]).AsSpan().Fill(MiniMapInfo.UNCOVERED);
        MiniMapMesh = new(Find<TileMap>()!, mask);
        mBrush = new(MiniMapMesh, _mainBrushSize);
        MiniMapCamera = new(game, MiniMapMesh.Bounds, _isFullArea);
        MiniMapIconsController = new(this, ControllerHUD.Instance.MiniMapImage, game);
        mRooms.EventDidSaveProgress += MiniMapInfo.HandleEvtBeganSave;
        GameStateManager.EvtWillLeave += MiniMapInfo.HandleEvtBeganSave;         // what he has explored since the last buoy is kept like all else
        Instance = this;
        World.State.Add("minimap", () => new { Mode = MiniMapCamera.MapViewMode, Uncovered = mask.Length - mask.AsSpan().Count(MiniMapInfo.HIDDEN), Icons = MiniMapIconsController.Describe() });
        this.Every(PAINT_EVERY, Explore);
    }

    private void Explore()
    {
        if (MainCharacter.Instance.Alive() is { } hero) mBrush.PaintBrush(hero.Position);
        MiniMapIconsController.Reveal();
    }

    protected override void OnDestroyed()
    {
        if (!ReferenceEquals(Instance, this)) return;
        GameStateManager.EvtWillLeave -= MiniMapInfo.HandleEvtBeganSave;
        Instance = null;
        World.State.Add("minimap", static () => null);          // the other one remembers the whole level
        MiniMapIconsController.Dispose();
    }
}

/// <summary>What the minimap shows, and how large: put away, a small window around the hero, or the whole level at the right edge, beside him.</summary>
public sealed class MiniMapCamera
{
    private const float EXPAND_OR_RETRACT_MINIMAP_VELOCITY = 5;              // changes a second
    private const float FOCUS_SIZE = 1200;                                   // half of what the image shows around the hero; units
    private const float MINIMAP_MINIMIZED_SIZE = 0, MINIMAP_RETRACT_SIZE = 350, MINIMAP_EXPAND_SIZE = 700;   // of the image; canvas units
    private const float RETRACT_WINDOW = 232;                                // the part of it that the small frame shows
    private const float MINIMUM_SIZE_ADJUST_MINIMAP = 300;                   // the large frame loses at most this around a narrow level
    public const float ICON_RETRACTED_SIZE = 3, ICON_EXPANDED_SIZE = 5;
    private const float EXTRA_CAMERA_SIZE_FOR_BORDER = 80;                   // for each size of icons
    private const float EXPANDED_MARGIN = 30;                                // right of the large frame; canvas units
    private const float ABOVE_THUMB = 292, BELOW_BAG = 112;                  // what the buttons for fingers take of the right edge, from below and from above

    private const float MINIMAP_MINIMIZED_POS_Y = -45, MINIMAP_RETRACT_POS_Y = -145, MINIMAP_EXPAND_POS_Y = -540;    // of its middle, from the upper edge of the screen

    private static readonly Vector2 sMinimizedPlace = new(-60, MINIMAP_MINIMIZED_POS_Y), sRetractedPlace = new(-152, MINIMAP_RETRACT_POS_Y);

    /// <param name="Center">Of the world, east and north.</param>
    /// <param name="HalfSize">How far it sees from there; units.</param>
    /// <param name="Place">Of the window, from the upper right corner of the screen; like its size and that of the image in canvas units.</param>
    public readonly record struct View(Vector2 Center, float HalfSize, Vector2 Place, Vector2 Window, float ImageSize, float IconSize)
    {
        /// <summary>Canvas units for each unit of the world.</summary>
        public float Scale => ImageSize / (2 * HalfSize);

        public Vector2 ToWindow(Vector3 place) => (new Vector2(place.X, place.Z) - Center) * Scale;

        public static View Lerp(View a, View b, float t) => new(Vector2.Lerp(a.Center, b.Center, t), float.Lerp(a.HalfSize, b.HalfSize, t), Vector2.Lerp(a.Place, b.Place, t),
            Vector2.Lerp(a.Window, b.Window, t), float.Lerp(a.ImageSize, b.ImageSize, t), float.Lerp(a.IconSize, b.IconSize, t));
    }

    private readonly GameState mGame;
    private readonly Vector2 mMapCenter, mMapExtents;
    private readonly bool mIsFullArea;
    private View mBefore;
    private double mChangedAt = double.NegativeInfinity;

    public MiniMapCamera(GameState game, Bounds level, bool isFullArea) =>
        (mGame, mIsFullArea, mMapCenter, mMapExtents) = (game, isFullArea, new(level.Center.X, level.Center.Z),
            new(level.Extents.X + ExtraCameraSizeForIconInBorder / 2, level.Extents.Z + ExtraCameraSizeForIconInBorder));

    public MapViewsMode MapViewMode => mGame._currentMapViewMode;

    /// <summary>North and south of the level, half of it east and west; units.</summary>
    private static float ExtraCameraSizeForIconInBorder => ICON_EXPANDED_SIZE * EXTRA_CAMERA_SIZE_FOR_BORDER;

    public View Current => View.Lerp(mBefore, Goal, (float)Math.Min(1, (Clock.Now - mChangedAt) * EXPAND_OR_RETRACT_MINIMAP_VELOCITY));

    private View Goal => MapViewMode switch
    {
        MapViewsMode.Expanded => new(mMapCenter, WholeSize, ExpandedPlace, ExpandedWindow, MINIMAP_EXPAND_SIZE, ICON_EXPANDED_SIZE),
        MapViewsMode.Rectracted => Retracted,
        _ => Retracted with { Place = sMinimizedPlace, Window = default, ImageSize = MINIMAP_MINIMIZED_SIZE },
    };

    private float WholeSize => MathF.Max(mMapExtents.X, mMapExtents.Y);

    private Vector2 ExpandedWindow => Vector2.Max(mMapExtents / WholeSize * MINIMAP_EXPAND_SIZE, new(MINIMAP_EXPAND_SIZE - MINIMUM_SIZE_ADJUST_MINIMAP));

    private Vector2 ExpandedPlace
    {
        get
        {
            var half = ExpandedWindow / 2;
            float y = MINIMAP_EXPAND_POS_Y;
            if (LastInputOrigin.IsTouch()) y = MathF.Min(MathF.Max(y, ABOVE_THUMB - Screen.Size.Y + half.Y), -BELOW_BAG - half.Y);
            return new(-EXPANDED_MARGIN - half.X, y);
        }
    }

    private View Retracted => !mIsFullArea && MainCharacter.Instance.Alive() is { } hero
        ? new(new(hero.Position.X, hero.Position.Z), FOCUS_SIZE, sRetractedPlace, new(RETRACT_WINDOW), MINIMAP_RETRACT_SIZE, ICON_RETRACTED_SIZE)
        : new(mMapCenter, WholeSize, sRetractedPlace, new(RETRACT_WINDOW), RETRACT_WINDOW, ICON_RETRACTED_SIZE);

    public void ExpandOrRetractOrMinimizeMiniMap()
    {
        var (now, before) = (Current, Goal);
        mGame.SetMapViewMode(MapViewMode switch
        {
            MapViewsMode.Rectracted => MapViewsMode.Expanded,
            MapViewsMode.Expanded => MapViewsMode.Minimized,
            _ => MapViewsMode.Rectracted,
        });
        // In the middle of a change, only the camera goes on from where it is.
        float iconSize = MapViewMode == MapViewsMode.Expanded ? ICON_RETRACTED_SIZE : ICON_EXPANDED_SIZE;
        (mBefore, mChangedAt) = (before with { Center = now.Center, HalfSize = now.HalfSize, IconSize = iconSize }, Clock.Now);
    }
}

/// <summary>The minimap on the HUD. It shows the level's <see cref="MiniMap"/>, if there is one and the player wants it.</summary>
public sealed class MiniMapImage : Behaviour
{
    private const float HINT_BELOW = 18;                 // canvas units

    [Content("all that is hidden without a map")] private SceneObject _image = null!;
    [Content] private UiRect _window = null!;
    [Content] private CanvasGroup _opacity = null!;
    [Content("below the picture")] private UiImage _ground = null!;
    [Content] private UiImage _picture = null!;
    [Content("stays when the window is put away; otherwise it lies unseen over the small window")] private UiImage _button = null!;
    [Content] private UiRect _hint = null!;

    [Content("inside the window")] public SceneObject Icons { get; private set; } = null!;
    [Content("over the icons, with the hero over them")] public SceneObject Labels { get; private set; } = null!;
    [Content("over its frame")] public SceneObject EdgeMarkers { get; private set; } = null!;

    private Vector2 mButtonPlace, mButtonSize;

    protected override void OnCreated() => (mButtonPlace, mButtonSize) = (_button.Rect!.AnchoredPosition, _button.Rect.Size);

    public void ButtonMiniMapPressed()
    {
        if (MiniMap.Instance) MiniMap.Instance.MiniMapCamera.ExpandOrRetractOrMinimizeMiniMap();
    }

    protected override void OnLateFrame()
    {
        RefreshVisibility();
        if (!_image.Active) return;
        RefreshMiniMapOpacity();
        var map = MiniMap.Instance!;
        var (view, mode) = (map.MiniMapCamera.Current, map.MiniMapCamera.MapViewMode);
        PlaceButton(view, mode == MapViewsMode.Rectracted);
        _hint.Object.Active = mode != MapViewsMode.Minimized;
        _image.Find<HudVeil>()!.Enabled = mode != MapViewsMode.Expanded;
        _window.Object.Active = view.ImageSize > 0;
        if (!_window.Object.Active) return;
        (_window.AnchoredPosition, _window.Size) = (view.Place, view.Window);
        _ground.ReceivesPointer = mode == MapViewsMode.Expanded && LastInputOrigin.IsTouch();             // with a mouse, a click there is a blow
        (_picture.Sprite, _picture.Rect!.AnchoredPosition, _picture.Rect.Size) = (map.MiniMapMesh.Picture, view.ToWindow(map.MiniMapMesh.Center), new(map.MiniMapMesh.Side * view.Scale));
        map.MiniMapIconsController.Show(view, mode);
    }

    private void RefreshVisibility() => _image.Active = MiniMap.Instance && GameStateManager.ActiveGameStateConfig is { SettingsMiniMapVisibility: true };
    private void RefreshMiniMapOpacity() => _opacity.Alpha = GameStateManager.ActiveGameStateConfig!.SettingsMiniMapOpacity / 100;

    private void PlaceButton(in MiniMapCamera.View view, bool coversWindow)
    {
        var rect = _button.Rect!;
        (rect.AnchoredPosition, rect.Size) = coversWindow ? (view.Place, view.Window) : (mButtonPlace, mButtonSize);
        _button.Color = Color.White.WithAlpha(coversWindow ? 0 : 1);
        _hint.AnchoredPosition = rect.AnchoredPosition - new Vector2(0, rect.Size.Y / 2 + HINT_BELOW);
    }
}
