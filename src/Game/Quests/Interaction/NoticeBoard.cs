/// <summary>A board, a poster or a letter: one text to read.</summary>
public sealed class NoticeBoard : Behaviour, IInteractable
{
    private const float PAUSE_AFTER_READING = 1.2f;              // seconds: whoever presses on doesn't want the same text again

    private double mOpensFrom;

    [Content("key in the sheet Default")] public string Text { get; private set; } = null!;

    /// <summary>What a quest wants here goes first.</summary>
    public int GetPriority() => AbstractNPC_Interactable.PRIORITY_TO_INTERACTABLE;

    public bool TryPlayerInteracted()
    {
        if (Clock.Now < mOpensFrom) return false;
        DialogManager.StartDialog([new(Text, null)], LocalizationSheets.Default, pauseGame: true, () => mOpensFrom = Clock.Now + PAUSE_AFTER_READING);
        return true;
    }
}
