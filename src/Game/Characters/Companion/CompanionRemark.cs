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

/// <summary>Beside a fight: what the companion says once it is won, as soon as the hero stands still.</summary>
public sealed class VictoryRemark : Behaviour
{
    private const float CHECK_INTERVAL = 0.5f;                   // seconds

    [Content("of the sheet Other")] private DialogProperties _line = null!;

    private SchedulePayload? mCheck;

    protected override void OnCreated()
    {
        if (!Find<AbstractPuzzleSummon>()!.IsSolved) Find<Warner>()!.ClearStateChanged += OnFightReported;
    }

    private void OnFightReported(Warner fight, bool isClear)
    {
        if (!isClear || !Find<AbstractPuzzleSummon>()!.IsSolved) return;
        fight.ClearStateChanged -= OnFightReported;
        mCheck = this.Every(CHECK_INTERVAL, TrySay);
    }

    private void TrySay()
    {
        if (MainCharacter.Instance.Alive() is not { IsFreeForNews: true }) return;
        mCheck!.Stop();
        CompanionRemark.Say(_line);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<AbstractPuzzleSummon>() is null || _line is null) complain("needs a fight beside it, and a line");
    }
}
