/// <summary>Somebody with a shop.</summary>
public abstract class AbstractNPC_Merchant : Behaviour
{
    public enum StoreTypes { Weapon, Item, Armor, Enchantment, TradeTokens, Transmute }

    public abstract StoreTypes StoreType { get; }
}
