/// <summary>A list beside the world map, with a side tab for each region that the player knows of: the quest log and the waypoints.</summary>
public abstract class RegionListModule : ScrollMenuModule
{
    [Content("holds a tab for every region, in the order of their codes")] private SceneObject _tabsParent = null!;

    private readonly List<SideTabElement_Region> mAllTabs = [];

    /// <summary>The tabs that are shown.</summary>
    public List<SideTabElement_Region> ActiveTabsList { get; } = [];
    public SideTabElement_Region SelectedTab { get; private set; } = null!;

    /// <summary>The cursor is on the side tabs, not in the list.</summary>
    public bool IsSelectingSideTabs { get; private set; }

    public MapModule Map => Menu.GetModule<MapModule>();

    public abstract bool HasEntries { get; }

    protected static GameState Game => GameStateManager.ActiveGameState!;

    /// <summary>Wherever a task of a running quest is, in the order of quests and tasks.</summary>
    protected static List<AreaData> TaskAreas
    {
        get
        {
            var areas = new List<AreaData>();
            foreach (var quest in Game.ActiveQuestProgresses)
                foreach (var task in quest.Data.Tasks) areas.AddRange(task.TaskAreas);
            return areas;
        }
    }

    public abstract void SelectFirst();
    public void SelectNextElementPossible() => StepInList(1);
    public void SelectPreviousElementPossible() => StepInList(-1);

    /// <param name="by">1 for the next entry, -1 for the one before.</param>
    protected abstract void StepInList(int by);

    /// <summary>For the region of the selected tab.</summary>
    protected abstract void CreateElements();
    protected abstract void RemoveElements();
    protected abstract void Deselect();

    protected override void OnCreated() => _tabsParent.FindAllBelow(mAllTabs, inactiveToo: true);

    /// <summary>Shows the tabs of the regions that these areas lie in, and the list of one region. The cursor is on its tab.</summary>
    protected void ShowRegions(List<AreaData> areas, RegionData? selected)
    {
        ActiveTabsList.Clear();
        foreach (var tab in mAllTabs)
        {
            tab.Object.Active = tab.Region == selected || areas.Exists(area => area.Region == tab.Region);
            if (!tab.Object.Active) continue;
            ActiveTabsList.Add(tab);
            RegisterButton(tab.Object, () => SetNewRegionTab(tab));
        }
        Show(ActiveTabsList.Find(tab => tab.Region == selected) ?? throw new ContentException($"\"{Name}\" has no side tab for the region {selected}: add one"));
        ShowTabs(isCursorOnTabs: true, instant: true);
    }

    private void Show(SideTabElement_Region tab)
    {
        RemoveElements();
        SelectedTab = tab;
        Map.SetMapToRegion(tab.Region);
        CreateElements();
        ScrollToTop();
    }

    public override void CloseModule()
    {
        base.CloseModule();
        RemoveElements();
        foreach (var tab in ActiveTabsList) UnregisterButton(tab.Object);
        ActiveTabsList.Clear();
    }

    public void SelectNextSideTab() => StepTab(1);
    public void SelectPreviousSideTab() => StepTab(-1);

    private void StepTab(int by)
    {
        if (MenuSounds.StepIn(ActiveTabsList, SelectedTab, by) is { } tab) SetNewRegionTab(tab);
    }

    /// <summary>Puts the cursor on a tab. With only one there is nothing to choose, and it stays in the list.</summary>
    public virtual void SetNewRegionTab(SideTabElement_Region tab)
    {
        if (ActiveTabsList.Count == 1) return;
        Deselect();
        if (tab != SelectedTab) Show(tab);
        ShowTabs(isCursorOnTabs: true);
    }

    protected void MoveCursorTo(UiRect entry)
    {
        ShowTabs(isCursorOnTabs: false);
        Menu.PointAt(entry);
        RefreshScroll(entry);
    }

    private void ShowTabs(bool isCursorOnTabs, bool instant = false)
    {
        IsSelectingSideTabs = isCursorOnTabs;
        SideTabElement_Abstract.ShowAll(ActiveTabsList, SelectedTab, isCursorOnTabs, instant);
    }
}

/// <summary>Leads through region tabs and their list.</summary>
public abstract class InputReceiverRegionList<TModule> : InputReceiver where TModule : RegionListModule
{
    private readonly MenuHint[] mOnTabs = [MenuHint.Choose, MenuHint.BackOrClose], mOnlyBack = [MenuHint.BackOrClose];

    protected TModule Module { get; private set; } = null!;

    public override MenuHint[] Hints => Module.IsSelectingSideTabs && Module.HasEntries ? mOnTabs : mOnlyBack;

    protected virtual bool IsNamesCommand => IsReleased(Commands.SETTINGS_COMMAND);

    public override void ActivateInputReceiver() => Module = Menu.GetModule<TModule>();

    public override void TestGenericInput()
    {
        if (Module.Locked) return;
        if (IsNamesCommand) Module.Map.ToggleAreaNames(animated: true);
        else if (Module.IsSelectingSideTabs) TestOnTabs();
        else TestInList();
    }

    private void TestOnTabs()
    {
        int step = PressedStep;
        if (step > 0) Module.SelectNextSideTab();
        else if (step < 0) Module.SelectPreviousSideTab();
        else if (IsPressed(Commands.RIGHT_COMMAND) || IsPressed(Commands.TALK))
        {
            if (MenuSounds.Step(Module.HasEntries)) Module.SelectFirst();
        }
        else if (IsReleased(Commands.BACK_COMMAND)) CloseMenu();
    }

    protected virtual void TestInList()
    {
        int step = PressedStep;
        if (step > 0) Module.SelectNextElementPossible();
        else if (step < 0) Module.SelectPreviousElementPossible();
        else if (IsPressed(Commands.LEFT_COMMAND))
        {
            AudioManager.Play(AudioID.Interface_UI_Navigate);
            Module.SetNewRegionTab(Module.SelectedTab);
        }
        else if (IsReleased(Commands.BACK_COMMAND))
        {
            if (Module.ActiveTabsList.Count > 1) Module.SetNewRegionTab(Module.SelectedTab);
            else CloseMenu();
        }
    }
}
