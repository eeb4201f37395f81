using vorel.Utils.Animations;

/// <summary>Shows on the picture of a weapon or armour which gem it has, or would take over from what it is made of: a badge, an outline and a shine.</summary>
public sealed class EnchantedItemDetails : Behaviour
{
    private const float SHINE_OPACITY = 0.5f;
    private const float RAINBOW_PERIOD = 4;                      // seconds

    private static readonly Color[] sRainbow = [new(1, 0, 0), new(0.5f, 0, 1), new(0, 1, 1), new(0.5f, 1, 0)];

    [Content("the item's own picture, which gets the outline")] private UiImage _image = null!;
    [Content("holds stone and level")] private SceneObject _enchantStoneBackground = null!;
    [Content] private UiImage _enchantStone = null!;
    [Content] private UiText _enchantStoneLevel = null!;
    [Content("lies behind the picture and takes the gem's colour")] private UiImage? _gradient;
    [Content("the item's description; what the gem does is added to it")] private UiText? _description;
    [Content] private bool _useOutline = true;
    [Content("the same outline for all gems")] private bool _useRainbowOutline;
    [Content("the shine runs through all colours")] private bool _useRainbowGradient;

    private EnchantmentVisualData Looks => World.Content.Assets<EnchantmentVisualData>()[0];

    public void OnConfigureItem(AbstractItem? item)
    {
        if (item is null || EnchantmentManager.Instance.GetEnchantmentToShow(item) is not { enchantmentType: not EnchantmentType.Random } gem)
        {
            DisableStoneBackground();
            DisableOutline();
            DisableGradient();
            return;
        }
        var (stone, outline, colorName) = LookOf(gem.enchantmentType);
        (_enchantStoneBackground.Active, _enchantStone.Sprite) = (true, stone);
        _enchantStoneLevel.Write(gem.level);
        _image.Material = !_useOutline ? Material.Plain : _useRainbowOutline ? Looks.RainbowMaterial : outline;
        if (_gradient) (_gradient.Enabled, _gradient.Color) = (true, outline.Color.WithAlpha(SHINE_OPACITY));
        if (_description)
            _description.Text = $"{item.ItemDescription}\n+\n{GameTexts.GetText($"ENCHANTMENT_{colorName}_{(item is Item_Armor ? "ARMOR" : "WEAPON")}_DESC", LocalizationSheets.Items)}";
    }

    private (Sprite Stone, Material Outline, string ColorName) LookOf(EnchantmentType gem) => gem switch
    {
        EnchantmentType.Ruby => (Looks.RubyStone, Looks.RedMaterial, "RED"),
        EnchantmentType.Sapphire => (Looks.SapphireStone, Looks.BlueMaterial, "BLUE"),
        EnchantmentType.Emerald => (Looks.EmeraldStone, Looks.GreenMaterial, "GREEN"),
        _ => (Looks.TopazStone, Looks.YellowMaterial, "YELLOW"),
    };

    protected override void OnFrame()
    {
        if (!_useRainbowGradient || !_gradient) return;
        float place = (float)(Clock.UnscaledNow / RAINBOW_PERIOD % 1) * sRainbow.Length;
        _gradient.Color = KeyValue.Mix(sRainbow[(int)place % sRainbow.Length], sRainbow[((int)place + 1) % sRainbow.Length], place % 1).WithAlpha(SHINE_OPACITY);
    }

    public void DisableStoneBackground() => _enchantStoneBackground.Active = false;
    public void DisableOutline() => _image.Material = Material.Plain;

    public void DisableGradient()
    {
        if (_gradient) _gradient.Enabled = false;
    }
}
