namespace vorel.sprites2d.TouchEffects;

/// <summary>For all pictures and texts on its object and below, as they are when the scene begins.</summary>
public abstract class Sprite2dAbstractColorEffect : AbstractColorEffect
{
    protected override IColorContainer[] GetSpriteContainers() => ColorContainers.OfSprites(Object, inactiveToo: false);
    protected override IColorContainer[] GetTextContainers() => ColorContainers.OfTexts(Object, inactiveToo: false);
}

public sealed class Sprite2dCustomColorEffect : Sprite2dAbstractColorEffect
{
    [Content("of texts, while pressed")] public Color TextColor { get; set; } = Color.White;
    [Content("of pictures, while pressed")] public Color SpriteColor { get; set; } = Color.White;

    protected override Color GetFinalTextColor(Color initialColor) => TextColor;
    protected override Color GetFinalSpriteColor(Color initialColor) => SpriteColor;
}

public sealed class Sprite2dDarkeningEffect : Sprite2dAbstractColorEffect
{
    protected override Color GetFinalTextColor(Color initialColor) => Darkened(initialColor);
    protected override Color GetFinalSpriteColor(Color initialColor) => Darkened(initialColor);

    private static Color Darkened(Color color) => new(color.R - DARKENING, color.G - DARKENING, color.B - DARKENING);
}

/// <summary>Writes the texts on and below its object with another pen while pressed: the game has one alphabet.</summary>
public sealed class Sprite2dChangeFontEffect : ITouchableEffects
{
    [Content("width of the pen, in hundredths of the size")] private float _unselectedFont = 18;
    [Content("width of the pen while pressed, in hundredths of the size")] private float _selectedFont = 24;

    private readonly List<UiText> mTextMeshes = [];

    protected override void OnFirstFrame() => Object.FindAllBelow(mTextMeshes);

    public override void OnTouchBegan() => ApplyFont(true);
    public override void OnTouchEnded() => ApplyFont(false);
    public override bool GetMouseOverSensitive() => true;

    public void ApplyFont(bool isSelected)
    {
        foreach (var text in mTextMeshes) text.Weight = isSelected ? _selectedFont : _unselectedFont;
    }
}

public sealed class Sprite2dChangeSpriteEffect : ITouchableEffects
{
    [Content] private UiImage _sprite = null!;
    [Content] private Sprite _deselectedSprite = null!;
    [Content("while pressed")] private Sprite _selectedSprite = null!;

    public override void OnTouchBegan() => _sprite.Sprite = _selectedSprite;
    public override void OnTouchEnded() => _sprite.Sprite = _deselectedSprite;
    public override bool GetMouseOverSensitive() => true;
}
