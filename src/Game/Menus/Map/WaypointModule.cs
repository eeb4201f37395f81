using vorel.Corvane.Characters;
using vorel.Corvane.Props;

/// <summary>Where a waypoint can take the hero: the hub, which is the city or else the camp, and the waypoints that he knows in one region.</summary>
public sealed class WaypointModule : RegionListModule
{
    private const int REGION_OF_THE_CITY = 2;

    [Content("the entries hang below it")] private SceneObject _container = null!;

    private WaypointInteractable? mWaypointInteractable;

    [Content] public UIButtonFeedback TravelButton { get; private set; } = null!;

    /// <summary>The hub first.</summary>
    public List<WaypointListElement> ListOfLocations { get; } = [];
    public WaypointListElement? SelectedElement { get; private set; }

    /// <summary>Set with the lock of the page; a lesson lifts it alone.</summary>
    public bool TravelLock { get; set; }

    public override bool HasEntries => ListOfLocations.Count > 0;

    /// <summary>Before it opens: the one that the hero stands at.</summary>
    public void SetWaypoint(WaypointInteractable? waypoint) => mWaypointInteractable = waypoint;

    public override void OpenModule()
    {
        base.OpenModule();
        ShowRegions([.. Game.KnownWaypoints, .. TaskAreas], RegionToShow(AreaData.CurrentArea()));
        Menu.RegisterPhasedButtonAction(TravelButton.Name, _ => Travel(), InputManager.TouchPhases.Ended);      // also on a locked page
        TravelButton.Object.Active = false;
        if (ActiveTabsList.Count == 1) SelectFirst();
    }

    /// <summary>Whoever comes to a hub usually wants to go back to the region that he has looked at last.</summary>
    private RegionData? RegionToShow(AreaData here)
    {
        var last = Map.LastSelectedRegion;
        bool isHub = here.AreaType == AreaTypes.City || here.AreaType == AreaTypes.Camp && last?.RegionCode == REGION_OF_THE_CITY;
        return isHub ? last ?? here.Region : here.Region;
    }

    public override void CloseModule()
    {
        base.CloseModule();
        UnregisterButton(TravelButton.Object);
    }

    public override void SetLock(bool lockState)
    {
        base.SetLock(lockState);
        TravelLock = lockState;
    }

    // ---- the list

    protected override void CreateElements()
    {
        var known = Game.KnownWaypoints;
        var hub = WaypointInteractable.Hub;
        var areas = known.FindAll(area => area != hub && area.Region == SelectedTab.Region);
        areas.Sort(BySceneName);
        if (hub is not null) areas.Insert(0, hub);
        foreach (var area in areas)
        {
            var entry = AddEntry<WaypointListElement>(_container);
            entry.Object.Name = $"Waypoint List Element ({known.IndexOf(area)})";
            entry.ConfigureWaypointItem(area);
            RegisterButton(entry.Object, () => Choose(entry));
            ListOfLocations.Add(entry);
        }
    }

    /// <summary>Scenes with names come before those with numbers.</summary>
    private static int BySceneName(AreaData a, AreaData b)
    {
        int byKind = char.IsDigit(a.SceneName[0]).CompareTo(char.IsDigit(b.SceneName[0]));
        return byKind != 0 ? byKind : string.Compare(a.SceneName, b.SceneName, StringComparison.InvariantCulture);
    }

    protected override void RemoveElements()
    {
        foreach (var entry in ListOfLocations)
        {
            UnregisterButton(entry.Object);
            entry.Find<PoolElement>()!.OnPoolElementActionFinished();
        }
        ListOfLocations.Clear();
        SelectedElement = null;
    }

    public override void SelectFirst()
    {
        if (HasEntries) SelectElement(ListOfLocations[0]);
    }

    protected override void StepInList(int by)
    {
        if (!Locked && MenuSounds.StepIn(ListOfLocations, SelectedElement, by) is { } entry) SelectElement(entry);
    }

    private void Choose(WaypointListElement entry)
    {
        AudioManager.Play(AudioID.Interface_UI_Navigate);
        SelectElement(entry);
    }

    public void SelectElement(WaypointListElement entry)
    {
        Mark(entry);
        MoveCursorTo(entry.RectTrans);
    }

    protected override void Deselect()
    {
        Mark(null);
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
    }

    private void Mark(WaypointListElement? entry)
    {
        SelectedElement.Alive()?.SetSelected(false);
        SelectedElement = entry;
        TravelButton.Object.Active = entry;
        if (!entry) return;
        entry.SetSelected(true);
        Map.SetMapToWaypoint(entry.DstArea);
    }

    // ---- travelling

    public void Travel()
    {
        if (TravelLock || !SelectedElement) return;
        if (SelectedElement.DstArea == AreaData.CurrentArea())
        {
            AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);
            ConfirmationView.Instance.OpenView(GameTexts.UI("HEADER_WARNING"), GameTexts.UI("PROMPT_WAYPOINTHERE"), GameTexts.UI("BUTTON_CLOSE"), null, returnCallFirstButtonAction: true);
            return;
        }
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        StartTravel(SelectedElement.DstArea);
    }

    private void StartTravel(AreaData destination)
    {
        var waypoint = mWaypointInteractable;
        mWaypointInteractable = null;
        Menu.CloseMenu(checkDifficultyOrGraphicsChanges: true);
        if (!waypoint)                                                   // a gallery has opened the page
        {
            OnGoingAnimationFinished(destination);
            return;
        }
        MainCharacter.Instance!.OnSceneChangeTeleport(waypoint.Object.Position with { Y = 0 });
        waypoint.Find<InteractableGameObject>()!.Enabled = false;
        waypoint.AnimateGoing(() => OnGoingAnimationFinished(destination));
    }

    private static void OnGoingAnimationFinished(AreaData destination)
    {
        MainCharacter.Instance!.RemoveAllElementInInteractableList();
        TransitionLevelManager.ChangeSceneThroughWaypoint(destination);
    }
}

/// <summary>A destination in the list of waypoints.</summary>
[PoolElementDescriptor("Prefabs/Views/PlayerMenuView/WaypointList Element", 8)]
public sealed class WaypointListElement : Behaviour
{
    [Content] private UiImage _bg = null!;
    [Content] private SceneObject _glow = null!;
    [Content] private UiText _areaName = null!;
    [Content] private WaypointListElementVisualData _visualData = null!;

    [Content("the hero is in this area")] public SceneObject Marker_IsHere { get; private set; } = null!;
    [Content("a task waits in this area")] public SceneObject Marker_HasQuest { get; private set; } = null!;

    public AreaData DstArea { get; private set; } = null!;

    public UiRect RectTrans => Find<UiRect>()!;

    public void ConfigureWaypointItem(AreaData area)
    {
        (DstArea, _areaName.Text) = (area, area.Name);
        Marker_IsHere.Active = area == AreaData.CurrentArea();
        Marker_HasQuest.Active = GameStateManager.ActiveGameState!.ActiveQuestProgresses.Exists(HasOpenTaskHere);
        SetSelected(false);
    }

    // A quest belongs to the region of its first task, and marks nothing outside of it.
    private bool HasOpenTaskHere(QuestProgress quest) => quest.Data.GetRegion() == DstArea.Region
        && quest.Data.Tasks.Any(task => task.GetTaskState() != QuestStates.Completed && task.TaskAreas.Contains(DstArea));

    public void SetSelected(bool isSelected)
    {
        _glow.Active = isSelected;
        (_bg.Sprite, _bg.Color, _areaName.Color) = isSelected
            ? (_visualData.SelectedSprite, _visualData.SelectedBGColor, _visualData.SelectedFontColor)
            : (_visualData.EnabledSprite, _visualData.EnabledBGColor, _visualData.EnabledFontColor);
    }

    public void SetAppearanceToDisabled() => (_bg.Sprite, _bg.Color, _areaName.Color) = (_visualData.DisabledSprite, _visualData.DisabledBGColor, _visualData.DisabledFontColor);
}

public sealed class InputReceiverWaypoint : InputReceiverRegionList<WaypointModule>
{
    private static readonly MenuHint[] sInList = [new(Commands.TALK, "BUTTON_TRAVEL"), MenuHint.BackOrClose];

    private bool mPressed;

    public override MenuHint[] Hints => Module.IsSelectingSideTabs ? base.Hints : sInList;

    protected override bool IsNamesCommand => Module.IsSelectingSideTabs ? IsPressed(Commands.SETTINGS_COMMAND) : base.IsNamesCommand;

    public override void DeactivateInputReceiver() => SetPressed(false);

    public override void TestGenericInput()
    {
        if (mPressed && Module.IsSelectingSideTabs) SetPressed(false);   // the pointer took the cursor away in the middle of a press
        base.TestGenericInput();
    }

    protected override void TestInList()
    {
        if (IsPressed(Commands.TALK)) SetPressed(true);
        else if (mPressed && IsReleased(Commands.TALK))
        {
            SetPressed(false);
            Module.Travel();
        }
        else if (!mPressed || PressedStep == 0) base.TestInList();
    }

    private void SetPressed(bool isPressed)
    {
        mPressed = isPressed;
        Module.TravelButton.ShowPressed(isPressed);
    }
}
