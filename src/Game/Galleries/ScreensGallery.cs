/*
 * Fills a column with buttons, each of which opens one screen, cover, popup or scene change with
 * fixed sample content. OnFirstFrame first makes sure that a game is assigned, then registers the
 * state "gallery" and adds the buttons, whose actions run only when clicked. The helpers below get
 * their views from ViewLoader, PoolManager or the view classes themselves. Callbacks made by Hear,
 * and the handlers in Announce, write to the shared list mHeard, so the state shows which answers
 * and endings have come back, in order.
 */
using vorel.Corvane.Views.LayerSystemViews;

/// <summary>Opens every box, cover and announcement of the game, one button for each.</summary>
public sealed class ScreensGallery : Behaviour
{
    private const string BUTTON = "gallery screens button";
    private const float LOADING_TIME = 3;                                // seconds

    [Content("a column for the buttons")] private SceneObject _column = null!;

    private readonly List<string> mHeard = [];

    protected override void OnFirstFrame()
    {
        // A game already under way is kept. BeginQuest relies on there being one, since it reads
        // ActiveGameState without a null check.
        if (!GameStateManager.HasGameAssigned) GameStateManager.BeginUnsavedGame();
        World.State.Add("gallery", () => new { Heard = string.Join(", ", mHeard), PhysicsPauseManager.Instance.NumberOfLocks });

        AddButton("One button", () => ConfirmationView.Instance.OpenView(Text("CHECKPOINT"), Text("PROMPT_RESTORECHECKPOINT"), Text("BUTTON_OK"), Hear("ok"), true));
        // The text carries the placeholder {0}, which is filled in here before the view gets it.
        AddButton("A price", () => ConfirmationView.Instance.OpenView(Text("BUTTON_CRAFT"), Text("STORE_CONFIRMATION_CRAFT").Replace("{0}", "Swordfish"),
            Text("BUTTON_CANCEL"), Hear("cancel"), Text("BUTTON_CRAFT"), Hear("craft"), 100, true, 3));
        AddButton("Three buttons", () => ConfirmationView.Instance.OpenView(GameTexts.GetText("HEADER_CHALLENGE_PORTAL", LocalizationSheets.Challenges), Text("PROMPT_QUIT_CHALLENGE_PORTAL"),
            Text("BUTTON_EXIT"), Hear("leave"), Text("BUTTON_RESTART"), Hear("restart"), Text("BUTTON_RESUME"), Hear("go on"), false));
        AddButton("An error", ErrorMessageManager.ShowErrorMessage);
        AddButton("A place", () => Announce("1_1"));
        AddButton("A challenge", () => Announce("1_2_C1"));
        AddButton("A foe", () => Present(false, "ENEMY_SHARKMELEE", ""));
        AddButton("A boss", () => Present(true, "BOSS_CRAB", "BOSS_CRAB_SUBTITLE"));
        AddButton("Black", () => Cover<BlackFadeView>());
        AddButton("White", () => Cover<WhiteFadeView>());
        AddButton("Loading", Load);
        // Reads IsOn at each click, so the same button dims and clears in turn. The cast gives
        // both methods one delegate type, and the last brackets call the chosen one.
        AddButton("Dimmed", () => (FadeSimple.IsOn ? (Action)FadeSimple.Instance.Off : FadeSimple.Instance.On)());
        AddButton("A hammer", () => HoldUp("Weapon_Hammer_Tier2_5", 1));
        AddButton("Some rope", () => HoldUp("Material_Rope", 5));
        AddButton("A heart", () => HoldUp("Item_Upgrade_Life", 1));
        AddButton("A quest", BeginQuest);
        AddButton("Another place", () => TransitionLevelManager.ChangeScene(AreaData.FindAreaBySceneName("1_1")));
        AddButton("A broken buoy", OpenOldBox);
        AddButton("Patience", () => Open(ViewsNames.PleaseWaitView));
    }

    private void Announce(string area)
    {
        var view = ViewLoader.LoadView(ViewsNames.LevelIntroView).Find<LevelIntroView>()!;
        // Both handlers are attached before the view becomes a layer, so that nothing it raises
        // while being added is missed.
        view.Closed += _ => mHeard.Add("closed");
        view.ClosedAnimationEnded += _ => mHeard.Add("gone");
        LayerManager.Instance.AddLayerOnTop(view.Object, inputShallNotPass: true, new LevelIntroDatapack(AreaData.FindAreaBySceneName(area)));
    }

    private void Present(bool isBoss, string title, string subtitle)
    {
        var view = PoolManager.Instance.PopWithoutPoolElement<SpecialEnemyNameView>()!;
        view.Initialize(isBoss);
        // An empty subtitle goes through as it is, since GetText would take it for a key.
        view.ShowAndHideText(GameTexts.GetText(title), subtitle == "" ? "" : GameTexts.GetText(subtitle), 0.3f, 1.5f, 0.5f, Hear("named"));
    }

    private static SceneObject Open(ViewsNames view) => LayerManager.Instance.AddLayerOnTop(ViewLoader.LoadView(view), inputShallNotPass: true);

    private void OpenOldBox() => Open(ViewsNames.CheckpointView).Find<CheckpointView>()!.InitializeView(new Buoy(Hear("mended")));

    /// <summary>
    /// Gives the checkpoint view something to repair: Repair changes nothing in the game and only
    /// calls the action, which notes "mended".
    /// </summary>
    private sealed record Buoy(Action Mended) : IRepairableCheckpoint
    {
        public int DropCoinValue => 20;
        public void Repair() => Mended();
    }

    /// <summary>And some money, too.</summary>
    private void BeginQuest()
    {
        var game = GameStateManager.ActiveGameState!;
        InventoryManager.ReceiveCoin(25);
        // Adds the quest only while none is in progress. Further clicks therefore bring another 25
        // coins each, but not the same quest again.
        if (game.ActiveQuestProgresses.Count == 0) game.AddQuest(new(World.Content.Asset<QuestData>("B2a_Pointed"), [3, 1]));
        QuestTracker.Instance.SetTrackerOnLoad();
    }

    private void HoldUp(string item, int amount) => ControllerHUD.Instance.ItemPopup.ShowNewItemWindow(World.Content.Asset<AbstractItem>(item), amount);

    /// <summary>
    /// Runs two fades of the same type in a row: the end of the fade-in starts the fade-out, and
    /// only the end of that one notes "seen again".
    /// </summary>
    private void Cover<T>() where T : AbstractFadeView =>
        AbstractFadeView.CreateAndShow<T>(AbstractFadeView.Mode.FadeIn, false)!.FadeEnded += () =>
            AbstractFadeView.CreateAndShow<T>(AbstractFadeView.Mode.FadeOut, false)!.FadeEnded += Hear("seen again");

    private void Load()
    {
        var view = PoolManager.Instance.PopWithoutPoolElement<LoadingView>()!;
        view.Show();
        // The call is bound to this very view, so it closes the one shown above after three
        // seconds.
        World.Tweens.Call(this, LOADING_TIME, view.Close);
    }

    private static string Text(string key) => GameTexts.GetText(key, LocalizationSheets.UI);

    /// <summary>
    /// Returns an action and notes nothing yet; the word enters mHeard each time the action is
    /// called.
    /// </summary>
    private Action Hear(string what) => () => mHeard.Add(what);

    private void AddButton(string label, Action open)
    {
        var button = World.Content.Template(BUTTON).Copy(parent: _column).Find<SelectableButton>()!;
        button.Object.Name = button.TextMesh!.Text = label;
        button.OnClick.Happened += open;
    }
}
