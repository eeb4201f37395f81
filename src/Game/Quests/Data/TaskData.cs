/// <summary>One thing to do for a quest. Its progress is a number that grows up to its amount.</summary>
public abstract class TaskData : Asset
{
    [Content("where; unless set, in the city, or in the camp as long as the hero has seen no city")] private AreaData[] _areas = [];
    [Content("key in the sheet Quest of what the tracker says; made up from what is to be done unless set")] private string? _text;

    private readonly List<AreaData> mTaskAreas = [];

    [Content("the tracker counts along")] public bool ShowCounter { get; private set; }
    [Content("what fills the gap in its text")] public ReplaceRules ReplaceRule { get; private set; }
    [Content("for the gap")] public AbstractItem? ReplaceItem { get; private set; }

    public QuestData OwnerQuest { get; internal set; } = null!;
    public virtual AreaData[] RawAreas => _areas;
    public bool OverrideText => _text is not null;
    public string TextLocalizationID => _text ?? "";

    public abstract string DefaultText { get; }
    public abstract int GetAmount();
    public virtual int IncrementProgressByAmount(int currentProgress, int amount) => Math.Min(currentProgress + amount, GetAmount());

    /// <summary>What counts already as its quest begins; null for what can only be done after that.</summary>
    public virtual int? CountDoneBefore() => null;

    public virtual AreaData GetAreaWhenNoAreaWasSet() =>
        GameStateManager.ActiveGameState?.VisitedAreas.First(area => area.AreaType == AreaTypes.City)
        ?? GameConfigurations.Instance.MapAreas.First(area => area.AreaType == AreaTypes.Camp)!;

    /// <summary>A challenge room counts as the area that leads to it. Always the same list, filled anew.</summary>
    public List<AreaData> TaskAreas
    {
        get
        {
            mTaskAreas.Clear();
            foreach (var area in RawAreas) mTaskAreas.Add(area.IsSceneAChallenge() ? area.AreaDataToChallenge! : area);
            if (mTaskAreas.Count == 0) mTaskAreas.Add(GetAreaWhenNoAreaWasSet());
            return mTaskAreas;
        }
    }

    public QuestStates GetTaskState()
    {
        if (GameStateManager.ActiveGameState!.CompletedQuests.Contains(OwnerQuest)) return QuestStates.Completed;
        if (!QuestSystemManager.IsQuestAlreadyRunning(OwnerQuest, out var progress)) return QuestStates.Blocked;
        return progress.IsCurrentTaskComplete(this) ? QuestStates.Completed : QuestStates.Running;
    }

    // ---- texts

    public string EffectiveText => OverrideText ? CustomText : DefaultText;
    public string CustomText => Fill(TextLocalizationID, ReplaceRule, ReplaceItem, this);
    public bool IsReplaceRuleItem() => ReplaceRule == ReplaceRules.ItemName;

    /// <summary>A text of the sheet Quest with the name of an item, or of the area that leads to the challenge of a task, in its gap.</summary>
    internal static string Fill(string key, ReplaceRules rule, AbstractItem? item, TaskData? task) => rule switch
    {
        ReplaceRules.ItemName when item is not null => GameTexts.GetTextFormatted(key, LocalizationSheets.Quest, item.ItemName),
        ReplaceRules.AreaName when task?._areas is [{ AreaType: AreaTypes.Challenge }, ..] => GameTexts.GetTextFormatted(key, LocalizationSheets.Quest, task.TaskAreas[0].Name),
        _ => GameTexts.GetTextFormatted(key, LocalizationSheets.Quest),
    };

    /// <summary>A text of the sheet Default with an amount and a name in its gaps. Arabic adds the name behind.</summary>
    private protected static string MakeText(string key, string? name, params ReadOnlySpan<string> values)
    {
        string text = GameTexts.GetText(key, LocalizationSheets.Default);
        if (GameTexts.Language == LanguageCode.AR) return $"{text} ({name ?? "؟"})";
        for (int i = 0; i < values.Length; i++) text = text.Replace($"{{{i}}}", values[i]);
        return text;
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (GetAmount() < 1) complain($"wants {GetAmount()}; write an amount of 1 or more");
        if (ReplaceRule == ReplaceRules.ItemName && ReplaceItem is null) complain("replaceRule ItemName needs a replaceItem");
    }
}
