using vorel.Corvane.Characters;

/// <summary>What the companion says about a thing that has no other use: one line each time, in turn.</summary>
public sealed class CompanionRemark : Behaviour, IInteractable
{
    [Content("of the sheet Other")] private DialogProperties[] _lines = [];

    private int mSaid;

    /// <summary>Quests come first.</summary>
    public int GetPriority() => 2;
    public bool WaitsForPeace => true;

    public bool TryPlayerInteracted()
    {
        MainCharacter.Instance!.StopRunner();
        DialogManager.StartDialog([_lines[mSaid++ % _lines.Length]], LocalizationSheets.Other, pauseGame: true);
        return true;
    }
}
