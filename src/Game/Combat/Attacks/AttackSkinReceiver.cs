/// <summary>Gives a slash or a wave the pictures and colours of whoever strikes. Its clip says when the next picture is due.</summary>
public sealed class AttackSkinReceiver : Behaviour
{
    /// <summary>The pictures of a clip, for attacks that bring none.</summary>
    [ContentData]
    public sealed class DefaultSkin
    {
        [Content] public string Clip { get; set; } = "";
        [Content] public Sprite[] Sprites { get; set; } = [];
        [Content("of its height, for rings that are drawn flatter than the camera sees a circle")] public float Stretch { get; set; } = 1;
    }

    [Content("shows the pictures")] private SpriteRenderer _renderer = null!;
    [Content("for attacks that bring no pictures")] private DefaultSkin[] _defaultSkins = [];
    [Content("each picture is scaled to this width, so that its edge is where it hurts; units. 0: as it is drawn")] private float _width;

    private Sprite? mCurrentSlashSprite;
    private float mStretch = 1;

    public SpriteRenderer Renderer => _renderer;
    public IReadOnlyList<Sprite>? Sprites { get; private set; }

    public void SetAppearance(AttackDataPack pack, string clip)
    {
        var skin = pack.SpriteList is { Count: > 0 } ? null : DefaultSkinOf(clip);
        SetAppearance(skin?.Sprites ?? pack.SpriteList, pack.SpriteColor, pack.GreenChannel, pack.BlueChannel);
        mStretch = skin?.Stretch ?? 1;
    }

    /// <summary>A colour that is all zero leaves the picture's own.</summary>
    public void SetAppearance(IReadOnlyList<Sprite>? sprites, Color spriteColor, Color greenChannel, Color blueChannel)
    {
        (Sprites, mStretch) = (sprites, 1);
        _renderer.Sprite = mCurrentSlashSprite = null;
        _renderer.Color = UnlessZero(spriteColor) ?? Color.White;
        _renderer.Values = new() { Green = UnlessZero(greenChannel), Blue = UnlessZero(blueChannel) };
    }

    private static Color? UnlessZero(Color color) => color == default ? null : color;

    private DefaultSkin? DefaultSkinOf(string clip)
    {
        foreach (var skin in _defaultSkins)
            if (skin.Clip == clip) return skin;
        return null;
    }

    /// <param name="index">From 1. Beyond the end of the list, the last picture stays.</param>
    public void SetSlashIndex(int index)
    {
        mCurrentSlashSprite = Sprites is not null && index >= 1 && index <= Sprites.Count ? Sprites[index - 1] : null;
        RefreshAppearance();
    }

    public void RefreshAppearance()
    {
        if (mCurrentSlashSprite is null) return;
        _renderer.Sprite = mCurrentSlashSprite;
        if (_width > 0) _renderer.Object.LocalScale = new Vector3(1, mStretch, 1) * (_width / mCurrentSlashSprite.Size.X);
    }
}

/// <summary>Stands beside the animator of a slash or wave, whose clips call it.</summary>
public sealed class AttackSlashAnimationBridge : Behaviour
{
    private AttackSkinReceiver mSkinReceiver = null!;

    protected override void OnCreated() => mSkinReceiver = FindAbove<AttackSkinReceiver>()!;

    public void ApplySlashSprite(int index) => mSkinReceiver.SetSlashIndex(index);
}
