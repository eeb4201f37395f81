namespace vorel.Utils.LayerSystem;

/// <summary>Another material while pressed.</summary>
public sealed class UIChangeMaterialEffect : ITouchableEffects
{
    [Content] public UiImage BtSprite { get; set; } = null!;
    [Content("while pressed")] public Material NewMaterial { get; set; } = null!;

    private Material mOriginalMaterial = Material.Plain;

    protected override void OnCreated() => mOriginalMaterial = BtSprite.Material;
    public override void OnTouchBegan() => BtSprite.Material = NewMaterial;
    public override void OnTouchEnded() => BtSprite.Material = mOriginalMaterial;
    public override bool GetMouseOverSensitive() => true;
}

/// <summary>Another material for whatever is seen of the button, while it is pressed.</summary>
public sealed class ChangeMaterialEffect : ITouchableEffects
{
    [Content("while pressed")] private Material _newMaterial = null!;
    [Content("also for all that hangs below")] private bool _applyInChildrens;

    private readonly Dictionary<Renderer, Material> mOriginalMaterial = [];

    protected override void OnCreated()
    {
        var renderers = new List<Renderer>();
        if (_applyInChildrens) Object.FindAllBelow(renderers);
        else if (Find<Renderer>() is { } own) renderers.Add(own);
        foreach (var renderer in renderers) mOriginalMaterial[renderer] = renderer.Material;
    }

    public override void OnTouchBegan()
    {
        foreach (var renderer in mOriginalMaterial.Keys) renderer.Material = _newMaterial;
    }

    public override void OnTouchEnded()
    {
        foreach (var (renderer, material) in mOriginalMaterial) renderer.Material = material;
    }

    public override bool GetMouseOverSensitive() => true;
}

/// <summary>Smaller while pressed; the place that can be touched stays as large as it was.</summary>
public sealed class ResizingEffect : ITouchableEffects
{
    private const float SCALE = 0.95f;

    [Content("while pressed")] private float _scale = SCALE;

    private Vector3 mInitialSize;

    protected override void OnCreated() => mInitialSize = Object.LocalScale;

    public override void OnTouchBegan() => Resize(mInitialSize * _scale, 1 / _scale);
    public override void OnTouchEnded() => Resize(mInitialSize, _scale);

    private void Resize(Vector3 scale, float colliders)
    {
        if (Object.LocalScale == scale) return;
        Object.LocalScale = scale;
        foreach (var component in Object.Components) Resize(component, colliders);
    }

    private static void Resize(Component component, float factor)
    {
        if (component is BoxCollider box) box.Size *= factor;
        else if (component is SphereCollider sphere) sphere.Radius *= factor;
        else if (component is CapsuleCollider capsule) (capsule.Radius, capsule.Height) = (capsule.Radius * factor, capsule.Height * factor);
    }
}

/// <summary>For all pictures on the object and below it that stand in the world.</summary>
public abstract class EngineAbstractColorEffect : AbstractColorEffect
{
    protected override IColorContainer[] GetSpriteContainers()
    {
        var sprites = new List<SpriteRenderer>();
        Object.FindAllBelow(sprites);
        return [.. sprites.Select(sprite => new SpriteRendererColorContainer(sprite))];
    }

    protected override IColorContainer[] GetTextContainers() => [];
}

/// <summary>Darker while pressed.</summary>
public sealed class EngineDarkeningEffect : EngineAbstractColorEffect
{
    [Content("what each colour loses; 0 to 1")] private float _darkening = DARKENING;

    protected override Color GetFinalTextColor(Color initialColor) => Darkened(initialColor);
    protected override Color GetFinalSpriteColor(Color initialColor) => Darkened(initialColor);
    public override bool GetMouseOverSensitive() => true;

    private Color Darkened(Color color) => new(color.R - _darkening, color.G - _darkening, color.B - _darkening);
}

/// <summary>Sounds when pressed and when released.</summary>
public abstract class AbstractSoundEffect : ITouchableEffects
{
    [Content("name of the sound")] private string _touchBeganEffectAlias = "";
    [Content("name of the sound")] private string _touchEndedEffectAlias = "";

    protected abstract void PlayEffect(string alias);

    public override void OnTouchBegan() => PlayEffect(_touchBeganEffectAlias);
    public override void OnTouchEnded() => PlayEffect(_touchEndedEffectAlias);
}
