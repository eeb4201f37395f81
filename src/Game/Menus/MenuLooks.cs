// Pictures and colours of menus. Each kind is read by the one view that it is named after.

public sealed class EnchantmentVisualData : Asset
{
    [Content] public Sprite RubyStone { get; private set; } = null!;
    [Content] public Sprite SapphireStone { get; private set; } = null!;
    [Content] public Sprite EmeraldStone { get; private set; } = null!;
    [Content] public Sprite TopazStone { get; private set; } = null!;
    [Content("around items with a ruby")] public Material RedMaterial { get; private set; } = null!;
    [Content] public Material BlueMaterial { get; private set; } = null!;
    [Content] public Material GreenMaterial { get; private set; } = null!;
    [Content] public Material YellowMaterial { get; private set; } = null!;
    [Content("around items with any gem")] public Material RainbowMaterial { get; private set; } = null!;

    /// <summary>For the picture of an item: the outline of the gem that is set in it, or none.</summary>
    public static Material OutlineOf(AbstractItem? item)
    {
        if (item is not AbstractItem_Equipable equipable || EnchantmentManager.Instance.GetEnchantedItemFromList(equipable) is not { } gem) return Material.Plain;
        var looks = World.Current.Content.Assets<EnchantmentVisualData>()[0];
        return gem.enchantmentType switch
        {
            EnchantmentType.Ruby => looks.RedMaterial,
            EnchantmentType.Sapphire => looks.BlueMaterial,
            EnchantmentType.Emerald => looks.GreenMaterial,
            EnchantmentType.Topaz => looks.YellowMaterial,
            _ => looks.RainbowMaterial,
        };
    }
}

public sealed class MapAreaElementVisualData : Asset
{
    [Content("of places that the hero has not seen")] public Color AreaDisabled { get; private set; } = Color.White;
    [Content] public Color AreaEnabled { get; private set; } = Color.White;
    [Content] public Color AreaSelected { get; private set; } = Color.White;
    [Content] public Sprite AreaSprite { get; private set; } = null!;
    [Content] public Sprite DungeonSprite { get; private set; } = null!;
    [Content] public Sprite WaypointSprite { get; private set; } = null!;
}

public sealed class MenuContainerSpritesData : Asset
{
    [Content] public Sprite DeselectedBg { get; private set; } = null!;
    [Content] public Sprite SelectedBg { get; private set; } = null!;
    [Content] public Sprite HoverBg { get; private set; } = null!;
    [Content] public Sprite DeselectedArrow { get; private set; } = null!;
    [Content] public Sprite SelectedArrow { get; private set; } = null!;
    [Content] public Sprite DeselectedMenuBt { get; private set; } = null!;
    [Content] public Sprite SelectedMenuBt { get; private set; } = null!;
    [Content] public Sprite DeselectSliderHandle { get; private set; } = null!;
    [Content] public Sprite SelectSliderHandle { get; private set; } = null!;
}

public sealed class WaypointListElementVisualData : Asset
{
    [Content] public Sprite EnabledSprite { get; private set; } = null!;
    [Content] public Color EnabledBGColor { get; private set; } = Color.White;
    [Content] public Color EnabledFontColor { get; private set; } = Color.White;
    [Content] public Sprite SelectedSprite { get; private set; } = null!;
    [Content] public Color SelectedBGColor { get; private set; } = Color.White;
    [Content] public Color SelectedFontColor { get; private set; } = Color.White;
    [Content] public Sprite DisabledSprite { get; private set; } = null!;
    [Content] public Color DisabledBGColor { get; private set; } = Color.White;
    [Content] public Color DisabledFontColor { get; private set; } = Color.White;
}
