using System.Globalization;
using static TabHolderModule;

/// <summary>A cell of a store's grid.</summary>
[PoolElementDescriptor("Prefabs/Views/PlayerMenuView/StoreItemElement_Grid", 40)]
public class StoreItemElement : BaseItemElement
{
    [Content("instead of the count, for goods that never run out")] private SceneObject _countInfinite = null!;
    [Content("the gem that it has, or would take over")] private EnchantedItemDetails _enchantment = null!;

    public override void ConfigureNode(AbstractItem item, int count, bool isNew)
    {
        base.ConfigureNode(item, count, isNew);
        bool isOnOffer = MenuView.Instance.GetModule<TabHolderModule>().CurrentTab is TabTypes.StoreBuy or TabTypes.Enchant or TabTypes.Transmute;
        _countInfinite.Active = item.IsStoreInfinite && isOnOffer;
        TextCount!.Object.Active = !_countInfinite.Active;
        NewItemToken!.Active = isNew;
        _enchantment.OnConfigureItem(item);
    }
}

[PoolElementDescriptor("Prefabs/Views/PlayerMenuView/StoreEnchantmentElement", 40)]
public sealed class StoreEnchantmentElement : StoreItemElement
{
    [Content] private UiText _levelText = null!;

    public override void ConfigureNode(AbstractItem item, int count, bool isNew)
    {
        base.ConfigureNode(item, count, isNew);
        _levelText.Write(((Item_Enchantment)item).Level);
    }
}

[PoolElementDescriptor("Prefabs/Views/PlayerMenuView/StoreTransmuteElement", 20)]
public sealed class StoreTransmuteElement : StoreItemElement
{
    [Content("the first thing that goes in: it tells the cells of one pot apart")] private UiImage _ingredient = null!;

    /// <summary>Which of the pot's variations it stands for.</summary>
    public int TransmuteMaterialVariantIndex
    {
        get;
        set
        {
            field = value;
            _ingredient.Sprite = Materials is [var first, ..] ? first.Item.MenuIcon : null;
        }
    }

    public ItemAmount[] Materials => ((Item_Transmutation)Item).TransmutationVariations[TransmuteMaterialVariantIndex].TransmutationMaterials;
}

/// <summary>One material that something takes, with how many the hero has and how many are needed.</summary>
public sealed class StoreCraftNode : Behaviour
{
    public static readonly Color DISABLED_COLOR = new(163 / 255f, 24 / 255f, 24 / 255f), ENABLED_COLOR = new(47 / 255f, 158 / 255f, 188 / 255f);

    [Content] private UiImage _icon = null!;
    [Content] private UiText _count = null!;
    [Content] private UiImage _borderImage = null!;
    [Content] private MenuContainerSpritesData _sprites = null!;

    public AbstractItem Item { get; private set; } = null!;

    public void SetContent(ItemAmount needed)
    {
        int owned = InventoryManager.AmountOfItem(needed.Item);
        (Item, _icon.Sprite, _icon.Material) = (needed.Item, needed.Item.MenuIcon, EnchantmentVisualData.OutlineOf(needed.Item));
        _count.Text = string.Create(CultureInfo.InvariantCulture, $"{owned:D2}/{needed.Amount:D2}");
        _count.Color = owned < needed.Amount ? DISABLED_COLOR : ENABLED_COLOR;
        Object.Active = true;
        DeselectNode();
    }

    public void Clear() => Object.Active = false;

    public void SelectNode()
    {
        _borderImage.Sprite = _sprites.SelectedBg;
        MenuView.Instance.PointAt(_borderImage.Rect);
    }

    public void DeselectNode() => _borderImage.Sprite = _sprites.DeselectedBg;
}

/// <summary>A price in coins and special coins, for so many of one thing. What the hero can't pay is red.</summary>
public sealed class StorePriceTag : Behaviour
{
    private const int DIGITS = 4;

    [Content("is hidden with its parent")] private UiText _coins = null!;
    [Content("is hidden with its parent")] private UiText _specialCoins = null!;

    /// <summary>What the hero has to pay. A kind of coins that one of it doesn't cost isn't shown.</summary>
    public void Ask(int coins, int specialCoins, int amount = 1)
    {
        Write(_coins, coins > 0, coins * amount, InventoryManager.CoinAmount);
        Write(_specialCoins, specialCoins > 0, specialCoins * amount, InventoryManager.SpecialCoinAmount);
    }

    /// <summary>What the merchant pays, in one kind of coins.</summary>
    public void Offer(int coins, int specialCoins, int amount)
    {
        Write(_coins, specialCoins == 0, coins * amount, int.MaxValue);
        Write(_specialCoins, specialCoins > 0, specialCoins * amount, int.MaxValue);
    }

    private static void Write(UiText text, bool isShown, int price, int purse)
    {
        (text.Object.Parent!.Active, text.Color) = (isShown, price <= purse ? Color.White : StoreColors.Lacking);
        text.Write(price, DIGITS);
    }
}

/// <summary>The hero's money, below the grid.</summary>
public sealed class StorePurse : Behaviour
{
    private const int COIN_DIGITS = 5;

    [Content] private UiText _coins = null!;
    [Content] private UiText _specialCoins = null!;

    protected override void OnLateFrame()
    {
        _coins.Write(InventoryManager.CoinAmount, COIN_DIGITS);
        _specialCoins.Write(InventoryManager.SpecialCoinAmount);
    }
}

/// <summary>Of numbers on the stores' paper.</summary>
public static class StoreColors
{
    public static Color Lacking => Colors.GetCustomColor("red");
    public static Color Enough => Colors.GetCustomColor("blue");
    public static Color Number => Colors.GetColor(TextColorsData.ColorID.DarkGray);
    public static Color Note => Colors.GetColor(TextColorsData.ColorID.MediumGray);

    private static TextColorsData Colors => GameConfigurations.Instance.TextColors;
}
