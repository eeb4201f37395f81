namespace vorel.Utils.Text;

/// <summary>Fills a text with translated lines, in the room of the text that was there before.</summary>
public abstract class ILocalizedTextMesh : Behaviour
{
    [Content("sheet of texts")] private string _session = "";
    [Content("one line for each")] private string[] _keys = [];
    [Content("break and shrink it to the room of the text that was there")] private bool _fit = true;
    [Content("capitals only")] private bool _toUpper;

    static ILocalizedTextMesh() => ProcessState.OnReset(() => FindText = (_, _) => "");

    /// <summary>The text of a sheet and a key; the start-up says where texts come from.</summary>
    public static Func<string, string, string> FindText { get; set; } = (_, _) => "";

    protected abstract ITextMesh GetTargetTextMesh();

    protected override void OnFirstFrame()
    {
        var target = GetTargetTextMesh();
        string text = _keys.Select(key => FindText(_session, key)).ConcatenateWithLineBreaks();
        if (_toUpper) text = text.ToUpperInvariant();
        if (_fit) TextMeshFormatter.FormatTextMeshFollowingTemplate(target, text);
        else target.Text = text;
    }
}
