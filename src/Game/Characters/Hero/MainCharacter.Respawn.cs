namespace vorel.Corvane.Characters;

// What he loses by dying to his rival: a bait and his best fish. The level that he comes back to takes them.
public sealed partial class MainCharacter
{
    private const float CHECK_IF_FREE = 0.5f;                    // seconds

    private static bool sHasDiedToDaved;

    private SchedulePayload? mPositionCheckScheduleDaved;

    public void CheckIfDiedToDaved()
    {
        if (!sHasDiedToDaved) return;
        sHasDiedToDaved = false;
        mPositionCheckScheduleDaved = Every(CHECK_IF_FREE, LoseToDaved);
    }

    private void LoseToDaved()
    {
        if (StateMachine.CurrentStateType != typeof(VudOverState_Idle) || !OnScreenController.IsShowing) return;
        mPositionCheckScheduleDaved!.Stop();
        var chum = (InventoryManager.PlayerInventory ?? []).Find(entry => entry is { Item: Item_Chum, Amount: > 0 })?.Item;
        var fish = FindBestFish();
        if (chum is not null) InventoryManager.LoseItem(chum, 1);
        if (fish is not null) InventoryManager.LoseItem(fish, 1);
        if (chum is null && fish is null) return;
        string loss = chum is null ? "FISH" : fish is null ? "CHUM" : "FISH_CHUM";
        DialogManager.StartDialog([new($"COMPANION_DEAD_BY_DAVED_{loss}", typeof(NPC_Companion))], LocalizationSheets.Other);
    }

    private static Item_FishTournament? FindBestFish()
    {
        Item_FishTournament? best = null;
        foreach (var entry in InventoryManager.PlayerInventory ?? [])
            if (entry is { Item: Item_FishTournament fish, Amount: > 0 } && (best is null || fish.FishGraduation > best.FishGraduation)) best = fish;
        return best;
    }
}
