/// <summary>Lets gems do their work as long as what they are set in is worn.</summary>
public sealed class EnchantmentManager : Singleton<EnchantmentManager>
{
    public void Initialize() { }

    /// <summary>The gem that is set in it, if any.</summary>
    public EnchantedItem? GetEnchantedItemFromList(AbstractItem_Equipable item) => GameStateManager.ActiveGameState?.enchantedItems.Find(enchanted => enchanted.equipable == item);
}
