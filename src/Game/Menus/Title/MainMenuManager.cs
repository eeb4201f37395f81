/// <summary>The root of the title: knows its menus, and hands each frame's input to the one that is open.</summary>
public sealed class MainMenuManager : Behaviour
{
    public const string AUTOSAVE_NOTICE_SEEN = "SeenAutosaveWarning";        // a stored setting

    private const string TITLE_SCENE = "MainMenu";
    private const float LOGO_COMES = 0.65f, LOGO_GOES = 0.25f;               // seconds
    private const float ACCESS_POINT_CHECK = 0.3f;                           // seconds

    private static MainMenuManager? sInstance;

    static MainMenuManager() => ProcessState.OnReset(() => sInstance = null);

    public static MainMenuManager Instance => sInstance ? sInstance : throw new InvalidOperationException("this scene has no title menu");

    [Content("its clips are Entering, when menus come, and Begin, when a game starts")] public Animator BgAnimator { get; private set; } = null!;
    [Content] public CanvasGroup? LogoGroup { get; private set; }

    /// <summary>A game is starting; the title is over.</summary>
    public bool isChangingScene;

    public BaseMainMenu[] AllMenus { get; private set; } = [];
    public BaseMainMenu? CurrentMenu { get; private set; }

    protected override void OnCreated() => sInstance = this;

    protected override void OnFirstFrame()
    {
        World.Sound.SetMix("Default");
        OnScreenController.HideStacked();
        World.SceneLoaded += ShowHudOnLevelLoaded;
        PostStart();
    }

    private void PostStart()
    {
        World.State.Add("title", () => new { menu = CurrentMenu ? CurrentMenu.GetType().Name : "", slots = GetMenu<ChooseFileMenu>()?.Slots.Select(slot => slot.FileState.ToString()).ToArray() });

        var menus = new List<BaseMainMenu>();
        Object.FindAllBelow(menus, inactiveToo: true);
        AllMenus = [.. menus];
        bool hasSeenNotice = World.Settings.Has(AUTOSAVE_NOTICE_SEEN), withGamepad = LastInputOrigin.IsGamepad();
        foreach (var menu in AllMenus)
        {
            menu.Object.Active = true;
            menu.EventControlSchemeActivated += OnControlSchemeActivated;
            if (menu is FirstMenu && hasSeenNotice) ShowFirst(menu, withGamepad, new BeginWithFirstDatapack());
            else if (menu is AutosaveMenu && !hasSeenNotice) ShowFirst(menu, withGamepad, null);
            else menu.Hide();
        }
        CloudSaveManager.Authenticate(null);
        this.Every(ACCESS_POINT_CHECK, KeepAccessPointShown);
        InAppReviewManager.AskAfterEnding();
        if (!hasSeenNotice) return;
        BgAnimator.Play("Entering");
        ShowLogo();
    }

    private void KeepAccessPointShown()
    {
        if (isChangingScene || !World.Settings.Has(AUTOSAVE_NOTICE_SEEN) || GameCenterAccessPoint.IsShowingButton()) return;
        GameCenterAccessPoint.ShowAccessPoint();
        GameCenterAccessPoint.ShowHighlights(false);
    }

    private static void ShowFirst(BaseMainMenu menu, bool withGamepad, AbstractMainMenuDatapack? datapack)
    {
        menu.EnableMenu(withGamepad, datapack);
        menu.AnimateIn();
    }

    /// <summary>Exactly of that class.</summary>
    public T? GetMenu<T>() where T : BaseMainMenu => (T?)GetMenu(typeof(T));
    public BaseMainMenu? GetMenu(Type menuType) => AllMenus.First(menu => menu.GetType() == menuType);

    public void OnControlSchemeActivated(BaseMainMenu menu) => CurrentMenu = menu;

    /// <summary>Texts that the player is asked above the title keep the menus from hearing anything.</summary>
    public static bool IsQuestionOnTop => LayerManager.Instance.LayerCount > 0;

    protected override void OnFrame()
    {
        if (CurrentMenu && !isChangingScene && !IsQuestionOnTop) CurrentMenu.ProcessInput();
    }

    public void ShowLogo() => FadeLogo(1, LOGO_COMES, Ease.InOutSine);
    public void HideLogo() => FadeLogo(0, LOGO_GOES, Ease.OutExpo);

    private void FadeLogo(float alpha, float seconds, Ease ease)
    {
        if (!LogoGroup) return;
        World.Tweens.Cancel(LogoGroup);
        World.Tweens.Fade(LogoGroup, alpha, seconds).Eased(ease);
    }

    /// <summary>The title took the HUD away; the first level gets it back.</summary>
    private void ShowHudOnLevelLoaded(string levelName)
    {
        if (levelName == TITLE_SCENE) return;
        World.Current.SceneLoaded -= ShowHudOnLevelLoaded;
        OnScreenController.ShowStacked();
    }
}

/// <summary>Writes down which build this is.</summary>
public sealed class BuildVerstionText : Behaviour
{
    [Content] private UiText _versionText = null!;

    protected override void OnFirstFrame() => _versionText.Text = "v" + AbstractGameState.CurrentStateVersion;
}
