namespace vorel.Utils.Text;

/// <summary>Fills a text with translated lines, in the room of the text that was there before.</summary>
public abstract class ILocalizedTextMesh : Behaviour
{
    [Content("sheet of texts")] private string _session = "";
    [Content("one line for each")] private string[] _keys = [];
    [Content("break and shrink it to the room of the text that was there")] private bool _fit = true;
    [Content("capitals only")] private bool _toUpper;

    protected abstract ITextMesh GetTargetTextMesh();

    protected override void OnFirstFrame()
    {
        var target = GetTargetTextMesh();
        string text = LocalizationManager.GetConcatenatedTexts(_session, _keys);
        if (_toUpper) text = text.ToUpperInvariant();
        if (_fit) TextMeshFormatter.FormatTextMeshFollowingTemplate(target, text);
        else target.Text = text;
    }
}
