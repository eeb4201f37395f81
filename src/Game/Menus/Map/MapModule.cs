/// <summary>
/// The world map beside the quest log and the waypoints, one region at a time: which areas were visited, where quests wait, where the hero is,
/// and where he is about to travel. A click shows or hides the names.
/// </summary>
public sealed class MapModule : BaseMenuModule
{
    private const float TOKEN_ABOVE = 18, PLAYER_ABOVE = 16.5f, PLAYER_ABOVE_TOKEN = 70;       // units above the place
    private const float SELECTOR_TIME = 0.21f, NAMES_TIME = 0.5f;                              // seconds

    [Content] private UiText _regionName = null!;
    [Content("the drawing; its children hold what lies on it")] private UiImage _picture = null!;
    [Content] private SceneObject _ways = null!;
    [Content] private SceneObject _places = null!;
    [Content] private CanvasGroup _names = null!;
    [Content("marks the destination; plays Pulse")] private Animator _selector = null!;
    [Content] private ShowLocationButton _showLocation = null!;
    [Content] private Template _placeTemplate = null!;
    [Content] private Template _wayTemplate = null!;
    [Content] private Template _nameTemplate = null!;

    private readonly Dictionary<AreaData, MapAreaElement> mElementPerArea = [];                // of all regions
    private QuestProgress? mSelectedQuest;

    [Content("marks where the hero is")] public UiRect PlayerToken { get; private set; } = null!;

    public UiRect Selector => _selector.Find<UiRect>()!;
    public RegionData? SelectedRegion { get; private set; }
    /// <summary>The one that was shown when the map closed.</summary>
    public RegionData? LastSelectedRegion { get; private set; }
    public bool AreAreaNamesEnabled { get; private set; }

    private RegionMapData CurrentMap => World.Content.Assets<RegionMapData>().First(map => map.Region == SelectedRegion)!;

    /// <summary>Null for an area that isn't on the map that is shown.</summary>
    public MapAreaElement? ElementOf(AreaData? area) => area is not null && area.Region == SelectedRegion ? mElementPerArea.GetValueOrDefault(area) : null;

    // ---- all places, once

    protected override void OnCreated()
    {
        foreach (var map in World.Content.Assets<RegionMapData>())
            foreach (var place in map.Places) AddPlace(map, place);
        GameStateManager.EvtNewSaveAssigned += () => LastSelectedRegion = null;      // another game may not know of it
    }

    private void AddPlace(RegionMapData map, MapPlace place)
    {
        var element = Add(_placeTemplate, _places, SpotOf(place.At)).Find<MapAreaElement>()!;
        var label = Add(_nameTemplate, _names.Object, SpotOf(place.At) + place.NameAt).Find<LocationName>()!;
        if (place.NameBegins) (label.Find<UiRect>()!.Pivot, label.Find<UiText>()!.Align) = (new(0, 0.5f), TextAlign.Left);
        if (place.NameEnds) (label.Find<UiRect>()!.Pivot, label.Find<UiText>()!.Align) = (new(1, 0.5f), TextAlign.Right);
        element.Initialize(place.Area, label, Array.ConvertAll(place.From, from => AddWay(SpotOf(map.PlaceOf(from)!.At), SpotOf(place.At))));
        mElementPerArea[place.Area] = element;
    }

    private UiImage AddWay(Vector2 from, Vector2 to)
    {
        var way = Add(_wayTemplate, _ways, (from + to) / 2);
        way.Width = Vector2.Distance(from, to);
        way.Object.LocalEulerAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(to.Y - from.Y, to.X - from.X)));
        return way.Find<UiImage>()!;
    }

    private static UiRect Add(Template template, SceneObject parent, Vector2 spot)
    {
        var rect = template.Copy(parent: parent).Find<UiRect>()!;
        rect.AnchoredPosition = spot;
        return rect;
    }

    /// <summary>From the middle of the drawing.</summary>
    private Vector2 SpotOf(Vector2 at) => (at - _picture.Rect!.Size / 2) * new Vector2(1, -1);

    // ---- opening and closing

    public override void OpenModule()
    {
        base.OpenModule();
        RegisterButton(Object, () => ToggleAreaNames(animated: true));
    }

    public override void CloseModule()
    {
        base.CloseModule();
        (LastSelectedRegion, SelectedRegion, mSelectedQuest) = (SelectedRegion, null, null);
        ClearElements();
        UnregisterButton(Object);
    }

    private void ClearElements()
    {
        foreach (var element in mElementPerArea.Values) element.Hide();
        _selector.Object.Active = false;
    }

    // ---- what is shown

    public void SetMapToRegion(RegionData? region)
    {
        if (region is null || region == SelectedRegion) return;
        ClearElements();
        SelectedRegion = region;
        _regionName.Text = region.Name;
        var map = CurrentMap;
        _picture.Sprite = map.Picture;
        foreach (var place in map.Places) Show(mElementPerArea[place.Area]);
        PlacePlayerToken();
        EnableAreaNames(false, animated: false);
    }

    private static void Show(MapAreaElement element)
    {
        element.Show();
        var quests = GameStateManager.ActiveGameState!.ActiveQuestProgresses.FindAll(quest => quest.Data.FirstArea == element.Area);
        if (quests.Count == 0) return;
        int side = quests.FindAll(quest => quest.Data.SideQuest).Count;
        element.Token = ScrollMenuModule.AddEntry<QuestToken>(element.Object);
        element.Token.Object.LocalPosition = new(0, TOKEN_ABOVE, 0);
        element.Token.Show(quests.Count - side, side);
    }

    private void PlacePlayerToken()
    {
        var here = ElementOf(AreaData.CurrentArea());
        PlayerToken.Object.Active = here;
        if (here) PlayerToken.AnchoredPosition = here.RectTransform.AnchoredPosition + new Vector2(0, here.Token ? PLAYER_ABOVE_TOKEN : PLAYER_ABOVE);
    }

    /// <summary>Shows the quest's region, and lets its token hop.</summary>
    public void SetMapToQuest(QuestProgress? quest)
    {
        _selector.Object.Active = false;
        if (quest is null) return;
        mSelectedQuest = quest;
        var area = quest.Data.FirstArea;
        SetMapToRegion(area?.Region);
        foreach (var element in mElementPerArea.Values)
            if (element.Area == area) element.Token.Alive()?.Select();
            else element.Token.Alive()?.Deselect();
    }

    /// <summary>Forgets the selected quest, and takes the token away from its place.</summary>
    public void RemoveQuestTokens()
    {
        if (ElementOf(mSelectedQuest?.Data.FirstArea) is { } place)
        {
            place.SetSelected(false);
            if (place.Token) place.Token.Object.Active = false;
        }
        mSelectedQuest = null;
    }

    /// <summary>Marks a destination. The hub is listed under every region, and doesn't change the one that is shown.</summary>
    public void SetMapToWaypoint(AreaData area)
    {
        if (area.AreaType is not (AreaTypes.Camp or AreaTypes.City)) SetMapToRegion(area.Region);
        foreach (var element in mElementPerArea.Values) element.SetSelected(element.Area == area);
        World.Tweens.Cancel(_selector.Object);
        _selector.Object.Active = ElementOf(area);
        if (ElementOf(area) is { } place)
            World.Tweens.MoveLocal(_selector.Object, new(place.RectTransform.AnchoredPosition, 0), SELECTOR_TIME).Eased(Ease.OutExpo).Then(() => _selector.Play("Pulse"));
    }

    public override void SetLock(bool lockState)
    {
        base.SetLock(lockState);
        _showLocation.Object.Active = !lockState;                // a lesson's words may lie there, and it does nothing now
    }

    // ---- names

    public void ToggleAreaNames(bool animated)
    {
        if (!Locked && SelectedRegion is not null) EnableAreaNames(!AreAreaNamesEnabled, animated);
    }

    public void EnableAreaNames(bool state, bool animated)
    {
        AreAreaNamesEnabled = state;
        World.Tweens.Cancel(_names.Object);
        if (animated) World.Tweens.Fade(_names, state ? 1 : 0, NAMES_TIME).Eased(Ease.OutCirc);
        else _names.Alpha = state ? 1 : 0;
        _showLocation.SetText(state, animated);
    }
}
