namespace vorel.Corvane.Characters;

// What the hero learns when he starts in a level: what he has lost to the rival, and how yesterday's tournament went.
public sealed partial class MainCharacter
{
    private const float CHECK_IF_FREE = 0.5f;                    // seconds

    private static bool sHasDiedToDaved;

    /// <summary>The hero is idle and the HUD is shown: a dialog or a box may open.</summary>
    public bool IsFreeForNews => StateMachine.CurrentState is VudOverState_Idle && OnScreenController.IsShowing;

    /// <summary>Dropped if he leaves the scene before.</summary>
    public void WhenFreeForNews(Action tell)
    {
        SchedulePayload? check = null;
        check = Every(CHECK_IF_FREE, () =>
        {
            if (!IsFreeForNews) return;
            check!.Stop();
            tell();
        });
    }

    // ---- the rival takes a chum and the best fish

    public void CheckIfDiedToDaved()
    {
        if (!sHasDiedToDaved) return;
        sHasDiedToDaved = false;
        WhenFreeForNews(LoseToDaved);
    }

    private static void LoseToDaved()
    {
        var chum = (InventoryManager.PlayerInventory ?? []).Find(entry => entry is { Item: Item_Chum, Amount: > 0 })?.Item;
        var fish = TournamentManager.GetCatch().First()?.Item;
        if (chum is not null) InventoryManager.LoseItem(chum, 1);
        if (fish is not null) InventoryManager.LoseItem(fish, 1);
        if (chum is null && fish is null) return;
        string loss = chum is null ? "FISH" : fish is null ? "CHUM" : "FISH_CHUM";
        DialogManager.StartDialog([new($"COMPANION_DEAD_BY_DAVED_{loss}", typeof(NPC_Companion))], LocalizationSheets.Other);
    }

    /// <inheritdoc cref="TournamentManager.CheckPrize"/>
    public void CheckTournamentPrize() => TournamentManager.CheckPrize(this);
}
