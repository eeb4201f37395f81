/// <summary>The colours that the leader of a hunt may wear, by species.</summary>
public sealed class BountyEnemyColors : Asset
{
    [Content] private List<EnemyAndColorProperties> _enemiesAndColors = [];

    public static BountyEnemyColors Instance => World.Current.Content.Asset<BountyEnemyColors>(nameof(BountyEnemyColors));

    [Content("what a leader wears in place of his own materials")] public MaterialSwapElement[] MaterialSwapList { get; private set; } = [];

    /// <summary>Empty for a species that keeps its own.</summary>
    public IReadOnlyList<BountyEnemyColorProperties> ColorsOf(Type enemyType) => EntryOf(enemyType)?.ColorProperties ?? [];

    public void AddColorProperties(Type enemyType, BountyEnemyColorProperties properties)
    {
        if (EntryOf(enemyType) is { } entry) entry.ColorProperties.Add(properties);
        else _enemiesAndColors.Add(new() { EnemyType = new(enemyType), ColorProperties = [properties] });
    }

    private EnemyAndColorProperties? EntryOf(Type enemyType) => _enemiesAndColors.Find(entry => entry.EnemyType.Type == enemyType);
}

[ContentData]
public sealed class EnemyAndColorProperties
{
    [Content] public ClassReference EnemyType { get; set; } = null!;
    [Content] public List<BountyEnemyColorProperties> ColorProperties { get; set; } = [];
}

/// <summary>One colouring of a leader. What is left out stays as it was drawn.</summary>
public sealed class BountyEnemyColorProperties : Asset
{
    [Content("multiplied with all colours")] public Color? SpriteColor { get; private set; }
    [Content("what its greens turn into")] public Color GreenChannel { get; private set; }
    [Content("what its blues turn into")] public Color BlueChannel { get; private set; }
    [Content("0 is neutral")] public float? Brightness { get; private set; }
    [Content("1 is neutral")] public float? Contrast { get; private set; }
}

/// <summary>Colours an enemy for as long as it leads a hunt: its next life from the pool is an ordinary one.</summary>
public sealed class CharacterRecolorBounty : CharacterRecolor
{
    protected override void OnFirstFrame() { }

    public void ChangeColor(BountyEnemyColorProperties colors)
    {
        ReturnToOriginal();
        MaterialSwapList = BountyEnemyColors.Instance.MaterialSwapList;
        (GreenChannel, BlueChannel) = (colors.GreenChannel, colors.BlueChannel);
        (OverrideBaseColor, SpriteColor) = (colors.SpriteColor is not null, colors.SpriteColor ?? Color.White);
        (OverrideBrightness, Brightness) = (colors.Brightness is not null, colors.Brightness ?? 0);
        (OverrideContrast, Contrast) = (colors.Contrast is not null, colors.Contrast ?? 0);
        ApplyColors();
    }

    public override void SwapMaterial(SpriteRenderer renderer, Material material)
    {
        if (!renderer.Find<WontBePainted>()) base.SwapMaterial(renderer, material);
    }
}

/// <summary>Paints the marked parts of an enemy in one colour.</summary>
public sealed class EnemyBountyColor : Behaviour
{
    public void SetColor(Color color)
    {
        var parts = new List<SpriteRenderer>();
        FindBelow<PartsThatWillBePainted>()?.Object.FindAllBelow(parts);
        foreach (var part in parts)
            if (!part.Find<WontBePainted>()) part.Color = color;
    }
}
