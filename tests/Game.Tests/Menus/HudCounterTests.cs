namespace Corvane.Game.Tests.Menus;

public sealed class HudCounterTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery screens");
    private readonly GameState mState;

    public HudCounterTests()
    {
        GameStateManager.AssignGameState(GameStateManager.NewGame(GameStateManager.NO_SLOT));
        mState = GameStateManager.ActiveGameState!;
        InventoryManager.CoinAmount = 100;
        mGame.Run(0.6f);
    }

    public void Dispose() => mGame.Dispose();

    private string Coins => mGame.Find<MoneyHUD>().Find<UiText>()!.Text;

    private string Changes
    {
        get
        {
            var texts = new List<CoinChangedValueText>();
            mGame.World.FindAll(texts);
            return string.Join(" ", texts.Select(text => text.Find<UiText>()!.Text));
        }
    }

    private static void Earn(int coins)
    {
        if (coins > 0) InventoryManager.ReceiveCoin(coins);
        else InventoryManager.LoseCoin(-coins);
    }

    [Theory]
    [InlineData(10, 5, "+15")]
    [InlineData(10, -30, "-20")]
    [InlineData(10, -10, "+0")]
    [InlineData(10, -500, "-490")]                                        // more than he has
    public void Coins_run_to_their_number_and_what_came_and_went_is_added_up(int first, int second, string sum)
    {
        Earn(first);
        mGame.Run(0.2f);
        Assert.InRange(int.Parse(Coins), 101, 109);
        mGame.Run(0.5f);
        Earn(second);
        mGame.Run(0.5f);
        Assert.Equal(($"{Math.Max(0, 100 + first + second):00000}", sum), (Coins, Changes));
        mGame.Run(2.2f);
        Assert.Equal("", Changes);
    }

    [Fact]
    public void What_changes_while_nobody_looks_is_shown_at_once()
    {
        OnScreenController.HideStacked();
        Earn(50);
        mGame.Run(0.2f);
        OnScreenController.ShowStacked();
        Assert.Equal(("00150", ""), (Coins, Changes));
    }

    [Fact]
    public void The_next_lure_is_one_that_is_left()
    {
        AbstractLure Lure(string name) => mGame.World.Content.Assets<AbstractLure>().First(lure => lure.GetType().Name == name)!;
        mState.PlayerInventory.AddRange([new(Lure("Lure_Hook"), 1), new(Lure("Lure_Bomb"), 0), new(Lure("Lure_Saw"), 3)]);
        InventoryManager.EquipItem(Lure("Lure_Hook"));
        mGame.Step();
        SwapLureButton.Instance.TryToggleLure();
        Assert.Equal(Lure("Lure_Saw"), InventoryManager.SelectedLure);

        mState.PlayerInventory[^1].Amount = 0;                           // thrown
        SwapLureButton.Instance.UsedLure();
        mGame.Run(0.8f);
        Assert.Equal(Lure("Lure_Hook"), InventoryManager.SelectedLure);
    }

    [Fact]
    public void A_lure_that_the_player_takes_when_another_is_used_up_stays_on_the_line()
    {
        AbstractLure Lure(string name) => mGame.World.Content.Assets<AbstractLure>().First(lure => lure.GetType().Name == name)!;
        mState.PlayerInventory.AddRange([new(Lure("Lure_Hook"), 1), new(Lure("Lure_Bomb"), 1), new(Lure("Lure_Saw"), 3)]);
        InventoryManager.EquipItem(Lure("Lure_Bomb"));
        mState.PlayerInventory[^2].Amount = 0;                           // thrown
        SwapLureButton.Instance.UsedLure();
        mGame.Run(0.2f);
        InventoryManager.EquipItem(Lure("Lure_Hook"));
        mGame.Run(0.8f);
        Assert.Equal(Lure("Lure_Hook"), InventoryManager.SelectedLure);
    }
}
