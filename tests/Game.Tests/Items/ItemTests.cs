namespace Corvane.Game.Tests.Items;

public sealed class ItemTests : IDisposable
{
    private readonly SmallContent mContent = new("""
        {
          "is": "Item_Material",
          "ten": { "is": "Item_Coin", "coinValue": 10 },
          "fifty": { "is": "Item_Coin", "coinValue": 50 },
          "one": { "is": "Item_Coin" },
          "pearl": { "is": "Item_SpecialCoin" },
          "key": { "is": "Item_Key" },
          "rope": { "costs": { "ten": 1 } },
          "seed": { "costs": { "one": 4 } },
          "leaf": { "costs": { "one": 1 } },
          "air": {},
          "net": { "costs": { "ten": 3, "fifty": 1, "rope": 2, "pearl": 5 } },
        }
        """);

    public void Dispose() => mContent.Dispose();

    [Theory]
    [InlineData("net", 80, 5, 20)]
    [InlineData("rope", 10, 0, 3)]
    [InlineData("seed", 4, 0, 1)]
    [InlineData("leaf", 1, 0, 1)]
    [InlineData("air", 0, 0, 0)]
    public void Coins_among_the_costs_are_the_price_and_merchants_pay_a_quarter(string name, int coins, int specialCoins, int sold)
    {
        var item = mContent.Get<Item_Material>(name);
        Assert.Equal((coins, specialCoins, sold), (item.BuyPrice, item.SpecialBuyPrice, item.SellPrice));
    }

    [Fact]
    public void Amounts_stay_within_what_the_hero_can_carry_once_they_change()
    {
        AbstractItem rope = mContent.Get<AbstractItem>("rope"), key = mContent.Get<AbstractItem>("key");
        var amount = new ItemAmount(rope, 150);
        Assert.Equal(150, amount.Copy().Amount);
        amount.Amount = 150;
        Assert.Equal(99, amount.Amount);
        amount.Amount = -5;
        Assert.Equal(0, amount.Amount);
        Assert.Equal(new ItemAmount(rope, 7), amount);
        Assert.NotEqual(new ItemAmount(key, 0), amount);
    }
}
