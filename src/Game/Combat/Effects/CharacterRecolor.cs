/// <summary>Which material gives way to which.</summary>
[ContentData]
public sealed class MaterialSwapElement
{
    [Content("left out: that of all who wear none")] public Material Source { get; set; } = Material.Plain;
    [Content] public Material Swapped { get; set; } = null!;
}

/// <summary>
/// Gives a character colours of its own. They come back after every effect, since the character's own material is swapped again
/// whenever it is put back.
/// </summary>
public class CharacterRecolor : Behaviour
{
    private const float SHORTEST_COLOR = 1e-10f;                  // of the squared sum; what is below means none

    [Content] public MaterialSwapElement[] MaterialSwapList { get; set; } = [];
    [Content("the sprite colour counts")] public bool OverrideBaseColor { get; set; }
    [Content("multiplied with all colours")] public Color SpriteColor { get; set; } = Color.White;
    [Content("what its greens turn into")] public Color GreenChannel { get; set; }
    [Content("what its blues turn into")] public Color BlueChannel { get; set; }
    [Content] public bool OverrideBrightness { get; set; }
    [Content("0 is neutral")] public float Brightness { get; set; }
    [Content] public bool OverrideContrast { get; set; }
    [Content("1 is neutral")] public float Contrast { get; set; } = 1;

    private readonly Dictionary<SpriteRenderer, Color> mOwnColors = [];             // of each part in the drawing: far limbs are darker
    private ShaderEffectCentral? mCentral;

    protected override void OnFirstFrame() => ApplyColors();

    protected void ApplyColors()
    {
        mCentral = this.GetComponentInAllLevels<ShaderEffectCentral>() ?? Object.Add<ShaderEffectCentral>();
        mCentral.EventMaterialAssigned += SwapMaterial;
        foreach (var renderer in mCentral.Renderers) SwapMaterial(renderer, renderer.Material);
    }

    /// <summary>As it was drawn. An effect that shows just now stays.</summary>
    public void ReturnToOriginal()
    {
        mCentral.Alive()?.EventMaterialAssigned -= SwapMaterial;
        foreach (var (renderer, own) in mOwnColors)
        {
            if (!renderer) continue;
            if (Array.Find(MaterialSwapList, element => element.Swapped == renderer.Material) is { } swap) renderer.Material = swap.Source;
            (renderer.Color, renderer.Values) = (own.WithAlpha(renderer.Color.A), default);
        }
        mOwnColors.Clear();
    }

    public virtual void SwapMaterial(SpriteRenderer renderer, Material material)
    {
        foreach (var element in MaterialSwapList)
        {
            if (element.Source != material) continue;
            Recolor(renderer, element.Swapped);
            return;
        }
    }

    private void Recolor(SpriteRenderer renderer, Material material)
    {
        renderer.Material = material;
        if (!mOwnColors.TryGetValue(renderer, out var own)) mOwnColors[renderer] = own = renderer.Color;
        renderer.Color = (OverrideBaseColor ? own * SpriteColor : own).WithAlpha(renderer.Color.A);         // which clips may fade
        renderer.Values = new()
        {
            Green = OrNone(GreenChannel),
            Blue = OrNone(BlueChannel),
            Brightness = OverrideBrightness ? Brightness : null,
            Contrast = OverrideContrast ? Contrast : null,
        };
    }

    private static Color? OrNone(Color color) => new Vector4(color.Rgb, color.A).LengthSquared() < SHORTEST_COLOR ? null : color;
}
