/// <summary>One line of a dialog.</summary>
[ContentData]
public sealed class DialogProperties
{
    [Content("key of what is said")] private string _line = "";
    [Content("who says it; null for nobody")] private ClassReference? _speaker;

    public DialogProperties() { }

    /// <param name="stringToReplace">Put into the gap of the text.</param>
    public DialogProperties(string localizationID, Type? speaker, bool formatText = true, string stringToReplace = "")
    {
        _line = localizationID;
        _speaker = speaker is null ? null : new(speaker);
        FormatText = formatText;
        StringToReplace = stringToReplace;
    }

    /// <summary>For content that is still being read: the speaker's class is looked up later.</summary>
    public static DialogProperties Of(string localizationID, ClassReference? speaker) => new() { _line = localizationID, _speaker = speaker };

    public string LocalizationID => _line;
    public Type? SpeakerType => _speaker?.Type;
    /// <summary>The line is a key, not the text itself.</summary>
    public bool FormatText { get; private set; } = true;
    public string StringToReplace { get; private set; } = "";

    /// <summary>What players read.</summary>
    public string TextIn(LocalizationSheets sheet) => FormatText || StringToReplace != "" ? GameTexts.GetTextFormatted(_line, sheet, StringToReplace) : _line;

    public void SetFormatText(bool formatText) => FormatText = formatText;
    public void SetStringToReplace(string text) => StringToReplace = text;

    public static DialogProperties SaidBy(ClassReference speaker, string key) => new() { _line = key, _speaker = speaker };

    public static List<DialogProperties> GetPropertiesFromLines(Type? speaker, IEnumerable<string> keys) => [.. keys.Select(key => new DialogProperties(key, speaker))];
}

/// <summary>What somebody says while a quest runs.</summary>
[ContentData]
public sealed class DialogRunningProperties
{
    [Content] private ClassReference _who = null!;
    [Content] private DialogProperties[] _says = [];

    /// <summary>For a giver who was given nothing to say.</summary>
    public static DialogRunningProperties Blank(ClassReference giver) => new() { _who = giver, _says = [DialogProperties.SaidBy(giver, "noline")] };

    public ClassReference Who => _who;
    public Type? NPC => _who.Type;
    public DialogProperties[] Conversation => _says;
}
