using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Views;
using static TabHolderModule;

/// <summary>
/// The menu of the running game: one layer that lives from start-up to the end and holds the physics pause while it is open. A page is a set of
/// modules, placed at the anchors, and an input receiver that turns commands into calls on them. <see cref="ControllerHUD"/> opens it.
/// </summary>
public sealed partial class MenuView : SelectableItemContainerView
{
    /// <summary>TrueMiddle has no object of its own: it is the middle of the screen, at the height of Middle.</summary>
    public enum Anchors { Top, Left, Middle, Right, TrueMiddle }

    private const float APPEAR_TIME = 0.16f, APPEAR_SCALE = 0.96f;       // seconds

    [Content("Top, Left, Middle and Right; the middle of a module is put there")] private SceneObject[] _anchorTransforms = [];
    [Content("behind every page but the settings")] private SceneObject _background = null!;
    [Content("all that is to be seen")] private CanvasGroup _content = null!;
    [Content("says what to press")] private UiText _hints = null!;
    [Content("points at the chosen entry of a list")] private SelectionHook _cursor = null!;

    private readonly List<BaseMenuModule> mAllModules = [], mOpenModulesList = [];
    private readonly InputReceiver[] mInputReceivers =           // by InputReceiverModules
        [new InputReceiverPlayerItem(), new InputReceiverQuest(), new InputReceiverSettings(), new InputReceiverWaypoint(), new InputReceiverStore(), new InputReceiverTabHolder()];
    private InputReceiver? mInputReceiverModule, mInputReceiverTabHolder;
    private (MenuHint[]? Hints, LanguageCode Language)? mShownHints;     // null when the player has taken up another device

    static MenuView() => ProcessState.OnReset(() => Instance = null!);

    public static MenuView Instance { get; private set; } = null!;

    /// <summary>The layer begins to leave.</summary>
    public event Action<MenuView>? Closed;
    /// <summary>The layer has gone.</summary>
    public event Action<MenuView>? RemovedTotally;

    [Content("for lessons")] public Focus_MenuView TutorialOverlay { get; private set; } = null!;

    public bool IsOpen { get; private set; }

    /// <inheritdoc cref="TabHolderModule.IsPlayerRow"/>
    public bool IsOwnMenuOpen => IsOpen && Tabs.IsPlayerRow;

    /// <summary>Set by the settings: closing the menu offers to load the area anew.</summary>
    public bool HasDifficultyChanges { get; set; }
    public bool HasGraphicSettingsChanges { get; set; }

    public IReadOnlyList<BaseMenuModule> OpenModules => mOpenModulesList;

    /// <summary>A lesson explains what is open, and says by itself what to press.</summary>
    public bool IsLocked => mOpenModulesList.Exists(static module => module.Locked);

    internal MenuCommands Heard { get; } = new();

    private TabHolderModule Tabs => GetModule<TabHolderModule>();

    protected override void OnCreated()
    {
        base.OnCreated();
        Instance = this;
        Object.KeptAcrossScenes = true;
        Object.FindAllBelow(mAllModules, inactiveToo: true);
        LastInputOrigin.Instance.OnInputChange += () => mShownHints = null;
        World.State.Add("menu", () => new { IsOpen, Page = IsOpen ? Tabs.CurrentTab.ToString() : "", Cursor = NameAtCursor });
    }

    /// <summary>For play scripts.</summary>
    private string NameAtCursor =>
        (_cursor.Target ? _cursor.Target.FindAbove<MenuButton>().Alive()?.Name : SelectableAbstract.Selected.Alive()?.Name)?.Trim() ?? "";

    public override void OnStart()
    {
        // It may have been opened in the very first frame.
        foreach (var module in mAllModules) module.Object.Active = mOpenModulesList.Contains(module);
        _content.Object.Active = IsOpen;
    }

    /// <summary>The first that is a T or derives from it: a base class must stand before its heirs in the template.</summary>
    public T GetModule<T>() where T : BaseMenuModule
    {
        foreach (var module in mAllModules)
            if (module is T found) return found;
        throw new ContentException($"the template of the menu has no {typeof(T).Name}: add one below \"{Name}\"");
    }

    /// <summary>Lets the hook point at an entry or a tab; null puts it away.</summary>
    public void PointAt(UiRect? target) => _cursor.Target = target;

    // ---- pages

    public void SetPageToInventory()
    {
        BeginPage(AudioID.Interface_UI_ConfirmOrOpen).OpenModule_Player(TabTypes.Inventory);
        Open<PlayerItemModule>(Anchors.Left);
        Open<SelectedItemModule>(Anchors.Middle);
        Open<PlayerLookModule>(Anchors.Right);
        EndPage(InputReceiver.InputReceiverModules.PlayerItem);
    }

    public void SetPageToQuest()
    {
        BeginPage(AudioID.Interface_Map_Open).OpenModule_Player(TabTypes.Quest);
        Open<MapModule>(Anchors.Middle, Anchors.Right);                  // first: the list tells it what to show
        Open<QuestModule>(Anchors.Left);
        EndPage(InputReceiver.InputReceiverModules.Quest);
    }

    public void SetPageToSettings()
    {
        BeginPage(AudioID.Interface_UI_ConfirmOrOpen, hasBackground: false).OpenModule_Player(TabTypes.Settings);
        Open<SettingsModule>(Anchors.TrueMiddle);
        EndPage(InputReceiver.InputReceiverModules.Settings);
    }

    public void SetPageToWaypoint(WaypointInteractable? waypoint)
    {
        BeginPage(AudioID.Interface_Map_Open).OpenModule_Waypoint();
        Open<MapModule>(Anchors.Middle, Anchors.Right);
        GetModule<WaypointModule>().SetWaypoint(waypoint);
        Open<WaypointModule>(Anchors.Left);
        EndPage(InputReceiver.InputReceiverModules.Waypoint);
    }

    /// <summary>Clears the menu. The page sets up the tab holder next: lists copy its tab when they open.</summary>
    private TabHolderModule BeginPage(AudioID? sound = null, bool hasBackground = true)
    {
        if (sound is { } id) AudioManager.Play(id);
        CloseAllModules();
        _background.Active = hasBackground;
        Tabs.Object.Active = true;
        SetModulePosition(Tabs, Anchors.Top);
        return Tabs;
    }

    private T Open<T>(params ReadOnlySpan<Anchors> anchors) where T : BaseMenuModule
    {
        var module = GetModule<T>();
        module.Object.Active = true;
        module.OpenModule();
        SetModulePosition(module, anchors);
        return module;
    }

    private void EndPage(InputReceiver.InputReceiverModules receiver)
    {
        SetInputReceiverModule(receiver);
        ControllerHUD.Instance.SetLastOpenedTab(Tabs.CurrentTab);
        ShowHints();
    }

    /// <summary>Puts a module in the middle between the anchors, and counts it as open.</summary>
    public void SetModulePosition(BaseMenuModule module, params ReadOnlySpan<Anchors> anchors)
    {
        var sum = Vector3.Zero;
        foreach (var anchor in anchors) sum += PositionOf(anchor);
        module.Object.Position = sum / anchors.Length;
        if (!mOpenModulesList.Contains(module)) mOpenModulesList.Add(module);
    }

    private Vector3 PositionOf(Anchors anchor) =>
        anchor == Anchors.TrueMiddle ? PositionOf(Anchors.Middle) with { X = Object.Position.X } : _anchorTransforms[(int)anchor].Position;

    public void CloseAllModules()
    {
        foreach (var module in mOpenModulesList) Close(module);
        mOpenModulesList.Clear();
        PointAt(null);
        TutorialOverlay.Object.Active = false;
    }

    public void CloseAllModulesExceptFor(IReadOnlyList<BaseMenuModule> kept)
    {
        for (int i = mOpenModulesList.Count - 1; i >= 0; i--)
        {
            if (kept.Contains(mOpenModulesList[i])) continue;
            Close(mOpenModulesList[i]);
            mOpenModulesList.RemoveAt(i);
        }
        TutorialOverlay.Object.Active = false;
    }

    private static void Close(BaseMenuModule module)
    {
        module.CloseModule();
        module.Object.Active = false;
    }

    // ---- commands

    public void SetInputReceiverModule(InputReceiver.InputReceiverModules kind)
    {
        mInputReceiverModule?.DeactivateInputReceiver();
        mInputReceiverModule = mInputReceivers[(int)kind];
        mInputReceiverModule.ActivateInputReceiver();
        mInputReceiverTabHolder = mInputReceivers[(int)InputReceiver.InputReceiverModules.TabHolder];
        mInputReceiverTabHolder.ActivateInputReceiver();
    }

    public override bool OnTestGenericInput()
    {
        Heard.Listen();
        if (ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND))
        {
            if (IsLocked) return false;
            CloseMenu(checkDifficultyOrGraphicsChanges: true);
            return true;
        }
        mInputReceiverModule?.TestGenericInput();
        mInputReceiverTabHolder?.TestGenericInput();
        return true;
    }

    protected override void OnLateFrame()
    {
        if (!IsOpen) return;
        _content.Interactable = LayerManager.Instance.GetCurrentTopLayer() == Object;
        ShowHints();
    }

    private void ShowHints()
    {
        var wanted = (Hints: IsLocked ? null : mInputReceiverModule?.Hints, GameTexts.Language);
        if (wanted == mShownHints) return;
        mShownHints = wanted;
        _hints.Text = MenuHint.Line(wanted.Hints ?? []);
    }

    // ---- coming and going

    protected internal override Holds Holds => Holds.All;

    public override void OnLayerEffectStarted(bool removing)
    {
        if (removing)
        {
            GiveBack(Holds.All);
            Closed?.Invoke(this);
            return;
        }
        IsOpen = true;
        Appear();
    }

    private void Appear()
    {
        World.Tweens.Cancel(_content.Object);
        _content.Object.Active = true;
        _content.Alpha = 0;
        _content.Object.LocalScale = new(APPEAR_SCALE);
        World.Tweens.Fade(_content, 1, APPEAR_TIME).Eased(Ease.OutCirc).Unscaled();
        World.Tweens.Scale(_content.Object, 1, APPEAR_TIME).Eased(Ease.OutBack).Unscaled();
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (removing) RemovedTotally?.Invoke(this);
    }

    public void CloseMenu(bool checkDifficultyOrGraphicsChanges)
    {
        if (!IsOpen) return;
        AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);
        PutAway();
        if (checkDifficultyOrGraphicsChanges) CheckDifficultyAndGraphicsChanges();
        LayerManager.Instance.RemoveLayer(Object, destroy: false);
        MainCharacter.Instance.Alive()?.StateMachine.InterpretMessage(eStateMachineMessage.InteractionFinished);
    }

    // The next scene applies what was changed by itself.
    public override void OnHiddenBySceneChange()
    {
        PutAway();
        HasDifficultyChanges = HasGraphicSettingsChanges = false;
    }

    private void PutAway()
    {
        CloseAllModules();
        mInputReceiverModule?.DeactivateInputReceiver();
        mInputReceiverModule = mInputReceiverTabHolder = null;
        IsOpen = _content.Object.Active = false;
    }

    private void CheckDifficultyAndGraphicsChanges()
    {
        if (HasDifficultyChanges) OfferToReload("DIFFICULTY_CHANGES_POPUP_TITLE", "DIFFICULTY_CHANGES_POPUP_MESSAGE");
        else if (HasGraphicSettingsChanges) OfferToReload("GRAPHIC_CHANGES_POPUP_TITLE", "GRAPHIC_CHANGES_POPUP_MESSAGE");
        HasDifficultyChanges = HasGraphicSettingsChanges = false;
    }

    private static void OfferToReload(string titleKey, string messageKey) =>
        ConfirmationView.Instance.OpenView(GameTexts.UI(titleKey), GameTexts.UI(messageKey), GameTexts.UI("BUTTON_NO"), null, GameTexts.UI("BUTTON_YES"), Reload,
            price: 0, returnCallFirstButtonAction: true, specialPrice: 0);

    private static void Reload()
    {
        MainCharacter.Instance.Alive()?.RemovePlayerControl();
        TransitionLevelManager.ChangeSceneToLastSpawn(GameStateManager.ActiveGameState!);
    }
}
