/// <summary>The page of all achievements, over the settings. What is unlocked belongs to the account, a count to the game that is played.</summary>
public sealed class AchievementsView : IInputReceivable
{
    private const string TEMPLATE = "Prefabs/Views/AchievementsView";
    private const int ROWS_IN_A_COLUMN = 8;
    private static readonly Vector2 sFirstRow = new(-582, 350), sRowStep = new(582, -100);       // canvas units

    [Content] private Template _row = null!;
    [Content] private SceneObject _rows = null!;
    [Content("how many are unlocked")] private UiText _total = null!;
    [Content] private UiText _hints = null!;

    private bool mIsClosing;

    /// <param name="records">By the ids of the games service.</param>
    public static void Open(IReadOnlyDictionary<string, AchievementRecord> records)
    {
        // The records come a moment after the click: there may have been two, or the player has gone on.
        if (World.Current.Find<AchievementsView>() || World.Current.Find<SettingsMenu>() is not { IsRunning: true } || LoadingManager.IsBusy) return;
        var view = World.Current.Content.Template(TEMPLATE).Copy().Find<AchievementsView>()!;
        view.Fill(records);
        LayerManager.Instance.AddLayerOnTop(view.Object, inputShallNotPass: true);
    }

    private void Fill(IReadOnlyDictionary<string, AchievementRecord> records)
    {
        var all = AchievementManager.CreateTrackers();
        int unlocked = 0;
        for (int i = 0; i < all.Length; i++)
        {
            var record = records.GetValueOrDefault(all[i].GameID.GetID());
            if (record.UnlockedAt is not null) unlocked++;
            var row = _row.Copy();
            row.SetParent(_rows, keepPlace: false);
            row.Find<UiRect>()!.AnchoredPosition = sFirstRow + sRowStep * new Vector2(i / ROWS_IN_A_COLUMN, i % ROWS_IN_A_COLUMN);
            row.Find<AchievementRow>()!.Show(all[i], record);
        }
        _total.Text = $"{unlocked} / {all.Length}";
        _hints.Text = LastInputOrigin.IsTouch() ? GameTexts.UI("HINT_TAP_BACK") : MenuHint.Line([MenuHint.Back]);
    }

    public override void OnStart() { }

    public override bool OnTestGenericInput()
    {
        if (ControllerManager.TestCommandDown(Commands.BACK_COMMAND) || ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND)) Close();
        return true;
    }

    public void Close()
    {
        if (mIsClosing) return;
        mIsClosing = true;
        AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);
        // Not in this frame, in which the settings below would hear the same key.
        NextFrameScheduler.Schedule(() =>
        {
            if (this) LayerManager.Instance.RemoveLayer(Object, destroy: true);
        });
    }
}

/// <summary>One achievement on the page: a board while it is to do, paper when it is done.</summary>
public sealed class AchievementRow : Behaviour
{
    [Content] private SceneObject _open = null!;
    [Content] private SceneObject _done = null!;
    [Content] private UiImage[] _badges = [];
    [Content] private UiText[] _names = [];
    [Content] private UiText[] _descriptions = [];
    [Content("only for those of several steps")] private UiText _count = null!;

    public void Show(AchAbstract achievement, AchievementRecord record)
    {
        var id = achievement.GameID;
        (_open.Active, _done.Active) = (record.UnlockedAt is null, record.UnlockedAt is not null);
        foreach (var badge in _badges) badge.Sprite = id.Badge();
        foreach (var name in _names) name.Text = id.Name();
        foreach (var description in _descriptions) description.Text = id.Description();
        // The account adds up the steps of all slots, so it may have more than any game has.
        int steps = GameStateManager.HasGameAssigned ? GameStateManager.ActiveGameState!.GetAchievementProgress(id)?.Progress ?? 0 : record.Steps;
        _count.Text = achievement.TotalProgress > 1 ? $"{Math.Min(steps, achievement.TotalProgress - 1)}/{achievement.TotalProgress}" : "";
    }
}

/// <summary>Comes down over everything else for each achievement that is unlocked, one after the other. It takes no input.</summary>
public sealed class AchievementSign : Behaviour
{
    private const string TEMPLATE = "Prefabs/Views/AchievementSign", SHOW = "Show";

    [Content] private UiImage _badge = null!;
    [Content] private UiText _name = null!;
    [Content] private Animator _animator = null!;
    [Content] private Camera _camera = null!;

    private readonly Queue<Achievements> mWaiting = [];

    public static void Announce(Achievements achievement)
    {
        var sign = World.Current.Find<AchievementSign>() ?? World.Current.Content.Template(TEMPLATE).Copy().Find<AchievementSign>()!;
        sign.mWaiting.Enqueue(achievement);
        sign.Enabled = true;
    }

    protected override void OnFrame()
    {
        _animator.Enabled = true;                                // a pause that begins meanwhile stops all animators
        if (!_animator.IsPlaying) ShowNext();
        // Screens that open meanwhile, like the window of the item that it is for, put themselves on top.
        float top = LayerManager.Instance.GetCurrentMaxDepth();
        if (_camera.Enabled && top > _camera.Depth) _camera.Depth = top + 1;
    }

    private void ShowNext()
    {
        (_camera.Enabled, _camera.Depth) = (false, 0);
        if (mWaiting.Count == 0) Enabled = false;
        if (LoadingManager.IsBusy || !mWaiting.TryDequeue(out var achievement)) return;
        _badge.Sprite = achievement.Badge();
        _name.Text = achievement.Name();
        _camera.Enabled = true;
        _animator.Play(SHOW);
        AudioManager.Play(AudioID.Interface_Quest_Complete);
    }
}
