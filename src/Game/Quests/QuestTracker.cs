/// <summary>Reminds the player of one quest: its name, and what is still to be done for it.</summary>
public sealed class QuestTracker : Behaviour
{
    private const float SLIDE_TIME = 0.3f, HIDDEN_X = -440;              // seconds; units
    private const float HEIGHT = 204, MORE_HEIGHT = 64;                  // units: with two tasks, and for each further one
    private static readonly Color sDone = new(0.7f, 0.7f, 0.7f, 0.7f);

    [Content("slides in from the left")] private UiRect _container = null!;
    [Content] private UiText _questTitleText = null!;
    [Content("a line each; in it \"box\" and \"text\"")] private SceneObject[] _tasks = [];

    private QuestProgress? mQuest;
    private int mDone = -1;
    private LanguageCode mLanguage;

    static QuestTracker() => ProcessState.OnReset(() => Instance = null!);

    public static QuestTracker Instance { get; private set; } = null!;

    protected override void OnCreated()
    {
        Instance = this;
        _container.AnchoredPosition = _container.AnchoredPosition with { X = HIDDEN_X };
    }

    protected override void OnFrame()
    {
        var quest = FindQuest();
        int done = 0;
        foreach (int progress in quest?.ProgressPerTask ?? []) done += progress;
        if (quest == mQuest && done == mDone && mLanguage == GameTexts.Language) return;
        if (quest is null != mQuest is null || mDone < 0) Slide(quest is not null);
        (mQuest, mDone, mLanguage) = (quest, done, GameTexts.Language);
        if (quest is not null) Write(quest);
    }

    /// <summary>The one that the player has chosen, else the first that runs.</summary>
    private static QuestProgress? FindQuest()
    {
        if (GameStateManager.ActiveGameState is not { } game || game.ActiveQuestProgresses.Count == 0) return null;
        foreach (var progress in game.ActiveQuestProgresses)
            if (progress.Data == game.TrackedQuest) return progress;
        return game.ActiveQuestProgresses[0];
    }

    private void Write(QuestProgress quest)
    {
        _questTitleText.Text = GameTexts.GetTextFormatted(quest.Data.NameLocalizationID, LocalizationSheets.Quest);
        int count = Math.Min(quest.Data.Tasks.Length, _tasks.Length);
        for (int i = 0; i < _tasks.Length; i++)
        {
            _tasks[i].Active = i < count;
            if (i < count) Write(_tasks[i], quest, i);
        }
        _container.Height = HEIGHT + MORE_HEIGHT * Math.Max(0, count - 2);
    }

    private static void Write(SceneObject line, QuestProgress quest, int index)
    {
        var task = quest.Data.Tasks[index];
        bool isDone = quest.IsCurrentTaskComplete(index);
        int progress = index < quest.ProgressPerTask.Length ? quest.ProgressPerTask[index] : 0;
        string text = task.ShowCounter ? $"{task.EffectiveText}\n{progress}/{task.GetAmount()}" : task.EffectiveText;
        line.Child("box")!.Find<UiImage>()!.Sprite = World.Current.Content.Sprite(isDone ? "ui-frame/check-yes" : "ui-frame/check-no");
        var label = line.Child("text")!.Find<UiText>()!;
        label.Text = isDone ? $"<s>{text}</s>" : text;
        label.Color = isDone ? sDone : Color.White;
    }

    private void Slide(bool isShown)
    {
        World.Tweens.Cancel(_container.Object);
        World.Tweens.Slide(_container, _container.AnchoredPosition with { X = isShown ? 0 : HIDDEN_X }, SLIDE_TIME).Eased(isShown ? Ease.OutBack : Ease.InExpo).Unscaled();
    }
}
