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
        Say(_lines[mSaid++ % _lines.Length]);
        return true;
    }

    public static void Say(DialogProperties line)
    {
        MainCharacter.Instance!.StopRunner();
        DialogManager.StartDialog([line], LocalizationSheets.Other, pauseGame: true);
    }
}
