/// <summary>An area on the world map, with its name and the ways that lead to it.</summary>
public sealed class MapAreaElement : Behaviour
{
    [Content] private UiImage _icon = null!;
    [Content] private MapAreaElementVisualData _visualData = null!;

    private UiImage[] mConnections = [];

    public AreaData Area { get; private set; } = null!;
    public LocationName Label { get; private set; } = null!;

    /// <summary>While quests run that begin here.</summary>
    public QuestToken? Token { get; set; }

    public UiRect RectTransform => Find<UiRect>()!;

    private Color RestingColor => GameStateManager.ActiveGameState!.VisitedAreas.Contains(Area) ? _visualData.AreaEnabled : _visualData.AreaDisabled;

    public void Initialize(AreaData area, LocationName label, UiImage[] connections)
    {
        (Area, Label, mConnections, Object.Name) = (area, label, connections, area.SceneName);
        SetShown(false);
    }

    public void Show()
    {
        SetShown(true);
        bool hasWaypoint = GameStateManager.ActiveGameState!.KnownWaypoints.Contains(Area);
        _icon.Sprite = Area.IsSceneADungeon() ? _visualData.DungeonSprite : hasWaypoint ? _visualData.WaypointSprite : _visualData.AreaSprite;
        SetSelected(false);
        foreach (var way in mConnections) way.Color = RestingColor;
        Label.Refresh(Area);
    }

    public void SetSelected(bool isSelected) => _icon.Color = isSelected ? _visualData.AreaSelected : RestingColor;

    public void Hide()
    {
        Token.Alive()?.Find<PoolElement>()!.OnPoolElementActionFinished();
        Token = null;
        SetShown(false);
    }

    private void SetShown(bool isShown)
    {
        Object.Active = Label.Object.Active = isShown;
        foreach (var way in mConnections) way.Object.Active = isShown;
    }
}

/// <summary>The name of an area on the world map. It is kept back until the hero has been there, or a quest sends him.</summary>
public sealed class LocationName : Behaviour
{
    private const string UNKNOWN_LOCATION = "???", UNKNOWN_LOCATION_AR = "؟؟؟";

    public void Refresh(AreaData area)
    {
        var game = GameStateManager.ActiveGameState!;
        bool isKnown = game.VisitedAreas.Contains(area) || game.ActiveQuestProgresses.Exists(quest => quest.Data.Tasks.Any(task => task.TaskAreas.Contains(area)));
        Find<UiText>()!.Text = isKnown ? area.Name : GameTexts.Language == LanguageCode.AR ? UNKNOWN_LOCATION_AR : UNKNOWN_LOCATION;
    }
}

/// <summary>Says how the names on the map are shown or hidden, with the key of the device in hand.</summary>
public sealed class ShowLocationButton : Behaviour
{
    private const float FADE_TIME = 0.18f;                               // seconds, each way

    [Content] private UiText _label = null!;
    [Content("a magnifier")] private UiImage _zoomIcon = null!;
    [Content] private Sprite _spriteZoomIn = null!;
    [Content] private Sprite _spriteZoomOut = null!;

    private LastInputOrigin mOrigin = null!;
    private bool mAreNamesShown;

    protected override void OnCreated() => (mOrigin = LastInputOrigin.Instance).OnInputChange += UpdateInput;
    protected override void OnDestroyed() => mOrigin.OnInputChange -= UpdateInput;

    private void UpdateInput() => SetText(mAreNamesShown, animated: IsRunning);

    public void SetText(bool areNamesShown, bool animated)
    {
        mAreNamesShown = areNamesShown;
        var group = Find<CanvasGroup>()!;
        World.Tweens.Cancel(Object);
        if (!animated)
        {
            group.Alpha = 1;
            Write();
            return;
        }
        World.Tweens.Fade(group, 0, FADE_TIME).Eased(Ease.OutExpo).Then(() =>
        {
            Write();
            World.Tweens.Fade(group, 1, FADE_TIME).Eased(Ease.InExpo);
        });
    }

    private void Write()
    {
        _zoomIcon.Sprite = mAreNamesShown ? _spriteZoomOut : _spriteZoomIn;
        _label.Text = $"{CommandHint.Of(Commands.SETTINGS_COMMAND)} {GameTexts.UI(mAreNamesShown ? "LABEL_HIDEAREANAMES" : "LABEL_SHOWAREANAMES")}".TrimStart();
    }
}

/// <summary>Counts the running quests that begin in an area of the world map. That of the selected quest hops.</summary>
[PoolElementDescriptor("Prefabs/UI/Quest Token", 20)]
public sealed class QuestToken : Behaviour
{
    [Content("a figure with a part \"token\"")] private Animator _token = null!;
    [Content("on a badge, which is its parent")] private UiText _mainCount = null!;
    [Content("likewise")] private UiText _sideCount = null!;
    [Content] private Sprite _mainDefault = null!;
    [Content] private Sprite _mainSelected = null!;
    [Content] private Sprite _sideDefault = null!;
    [Content] private Sprite _sideSelected = null!;

    public int MainQuests { get; private set; }
    public int SideQuests { get; private set; }

    /// <summary>It looks like a main quest as soon as there is one.</summary>
    public void Show(int mainQuests, int sideQuests)
    {
        (MainQuests, SideQuests) = (mainQuests, sideQuests);
        Write(_mainCount, mainQuests);
        Write(_sideCount, sideQuests);
        Deselect();
    }

    private static void Write(UiText label, int count)
    {
        label.Object.Parent!.Active = count > 0;
        label.Write(count);
    }

    public void Select() => Look("QuestSelected", MainQuests > 0 ? _mainSelected : _sideSelected);
    public void Deselect() => Look("QuestStop", MainQuests > 0 ? _mainDefault : _sideDefault);

    private void Look(string clip, Sprite sprite)
    {
        _token.Play(clip);
        _token.Find<FigureTree>()!.Part("token")!.Find<SpriteRenderer>()!.Sprite = sprite;
    }
}
