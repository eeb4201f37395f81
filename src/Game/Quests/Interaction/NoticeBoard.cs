/// <summary>A board, a poster or a letter: one text to read.</summary>
public sealed class NoticeBoard : Behaviour, IInteractable
{
    [Content("key in the sheet Default")] public string Text { get; private set; } = null!;

    /// <summary>What a quest wants here goes first.</summary>
    public int GetPriority() => AbstractNPC_Interactable.PRIORITY_TO_INTERACTABLE;

    public bool TryPlayerInteracted()
    {
        DialogManager.StartDialog([new(Text, null)], LocalizationSheets.Default, pauseGame: true);
        return true;
    }
}
