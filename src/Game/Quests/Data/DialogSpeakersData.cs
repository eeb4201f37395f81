using System.Diagnostics.CodeAnalysis;

/// <summary>In the order of the "throats" in content/sounds/effects.json.</summary>
public enum Throat { Man, OldMan, Giant, Woman, Child, Fish, Wood }

/// <summary>Somebody who speaks: called like his class.</summary>
public sealed class Speaker : Asset
{
    [Content("key of his name in the sheet NPCs")] private string _text = "";
    [Content("other classes that are the same person")] private ClassReference[] _also = [];
    [Content("said in turn; keys in the sheet NPCs")] private string[] _lines = [];
    [Content("said instead as the story goes on; the last that fits counts")] private QuestNpcLine[] _afterQuests = [];

    [Content("whose voice he has")] public Throat Throat { get; private set; }

    private ClassReference? mType;
    private List<DialogProperties>? mNpcDialogs;

    [Content("beside what he says")] private Sprite? _portrait;

    public Sprite? Portrait => Array.FindLast(_afterQuests, static line => line.Portrait is not null && line.QuestPoint.HasMetConditions(false))?.Portrait ?? _portrait;

    public Type? NPCType => (mType ??= new(base.Name)).Type;
    public string NameLocalizationID => _text;
    public string[] LinesLocalizationID => _lines;
    public int LinesCount => _lines.Length;
    public QuestNpcLine[] QuestNpcLines => _afterQuests;

    /// <summary>As players read it.</summary>
    public new string Name => GameTexts.GetText(_text, LocalizationSheets.NPCs);

    /// <summary>What he says in turn. Who has no portrait speaks without a name.</summary>
    public List<DialogProperties> NpcDialogs => mNpcDialogs ??= DialogProperties.GetPropertiesFromLines(Portrait is null ? null : NPCType, _lines);

    public bool Is(Type type) => NPCType == type || _also.Any(other => other.Type == type);

    protected override void OnAuthored(Action<string> complain)
    {
        if (_text == "") complain("has no text");
    }
}

/// <summary>A line that somebody says while a quest point is met.</summary>
[ContentData]
public sealed class QuestNpcLine
{
    [Content("its key")] private string _line = "";
    [Content("short for a quest point: from the end of this quest on")] private QuestData? _after;
    [Content] private QuestPoint? _questPoint;

    [Content("his face from then on, if it changes")] public Sprite? Portrait { get; private set; }
    [Content("where its key stands")] public LocalizationSheets Sheet { get; private set; } = LocalizationSheets.NPCs;

    public string LineID => _line;
    public QuestPoint QuestPoint => _questPoint ??= _after is null ? new() : new(QuestStates.Completed, _after);
}

/// <summary>Who says what.</summary>
public sealed class DialogSpeakersData
{
    private readonly Dictionary<Type, Speaker?> mByType = [];

    public IReadOnlyList<Speaker> SpeakerList { get; } = World.Current.Content.Assets<Speaker>();

    public bool TryGetSpeaker(Type? type, [NotNullWhen(true)] out Speaker? speaker)
    {
        speaker = null;
        if (type is null) return false;
        if (!mByType.TryGetValue(type, out speaker)) mByType[type] = speaker = SpeakerList.First(candidate => candidate.Is(type));
        return speaker is not null;
    }

    /// <summary>What somebody says when there is nothing else to say.</summary>
    public bool TryGetLines(Type? type, [NotNullWhen(true)] out List<DialogProperties>? lines)
    {
        lines = TryGetSpeaker(type, out var speaker) && speaker.LinesCount > 0 ? speaker.NpcDialogs : null;
        return lines is not null;
    }

    /// <summary>What somebody says about the quests that are done.</summary>
    public bool TryGetQuestLine(Type? type, [NotNullWhen(true)] out DialogProperties? line, out LocalizationSheets sheet)
    {
        (line, sheet) = (null, LocalizationSheets.Default);
        if (!TryGetSpeaker(type, out var speaker)) return false;
        for (int i = speaker.QuestNpcLines.Length - 1; i >= 0; i--)
        {
            var candidate = speaker.QuestNpcLines[i];
            if (!candidate.QuestPoint.HasMetConditions(false)) continue;
            (line, sheet) = (new(candidate.LineID, type), candidate.Sheet);
            return true;
        }
        return false;
    }

    /// <summary>Whether both are the same person.</summary>
    public bool IsSpeakerTypeRelated(Type? sourceType, Type? targetType)
    {
        if (sourceType is null || targetType is null) return false;
        return sourceType == targetType || TryGetSpeaker(sourceType, out var source) && TryGetSpeaker(targetType, out var target) && source == target;
    }
}
