namespace Corvane.Game.Tests;

/// <summary>What the tests by chance share. CI runs a short share of them; CORVANE_TIMES makes it so many times longer, CORVANE_SEED another one.</summary>
internal static class Ordeal
{
    public const string WAY_BACK = "try COMMIT COMMIT BACK PAUSE TALK RIGHT ROLL ATTACK until control == player 90";

    public static int Seed { get; } = Setting("CORVANE_SEED");
    public static int Times { get; } = Setting("CORVANE_TIMES");

    private static int Setting(string name) => int.TryParse(Environment.GetEnvironmentVariable(name), out int value) ? value : 1;

    /// <summary>One of everything that can be carried, and money for more.</summary>
    public static void FillInventory()
    {
        foreach (var item in GameConfigurations.Instance.AllItems)
            if (InventoryManager.AmountOfItem(item) == 0) InventoryManager.SetItemOnInventory(new(item, item is AbstractLure ? 5 : 1));
        (InventoryManager.CoinAmount, InventoryManager.SpecialCoinAmount) = (50_000, 500);
    }

    /// <summary>Fails with what went wrong, logged errors included.</summary>
    public static void Play(this HeadlessGame game, string name, string script)
    {
        var run = new PlayRun(new(name, script), game.World, game.World.Data.Path);
        while (run.Advance()) game.Step();
        game.TakeErrors();                       // the run has judged them
        Assert.True(run.Failure is null, run.Failure);
    }
}
