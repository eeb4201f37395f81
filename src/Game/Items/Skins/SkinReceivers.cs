using vorel.Corvane.Characters;

/// <summary>Shows one kind of equipment on the hero. The item's drawing is hung on the hero's figure, whose clips then choose among its pictures by name.</summary>
public abstract class BaseSkinReceiver<T> : Behaviour where T : AbstractItem_Equipable
{
    protected FigureTree Tree { get; private set; } = null!;

    /// <summary>The item that is shown.</summary>
    public T? SetEquipped { get; private set; }

    protected abstract T? GetSkin();
    protected abstract void Show(T skin);
    protected abstract void InternalAwake();
    protected abstract void InternalOnDestroy();

    protected override void OnCreated()
    {
        Tree = FindBelow<FigureTree>()!;
        InternalAwake();
        ApplyCorrectSkin();
    }

    protected override void OnDestroyed() => InternalOnDestroy();

    public void ApplyCorrectSkin() => ApplySkin(GetSkin());

    public void ApplySkin(T? skin)
    {
        if (skin is null) return;
        SetEquipped = skin;
        Show(skin);
    }

    /// <summary>Each clip asks when it begins, so a selection that was set without the inventory's events shows too.</summary>
    public void RefreshSprites()
    {
        if (GetSkin() != SetEquipped) ApplyCorrectSkin();
    }
}

public sealed class ArmorSkinReceiver : BaseSkinReceiver<Item_Armor>
{
    protected override Item_Armor? GetSkin() => InventoryManager.SelectedArmor;
    protected override void InternalAwake() => InventoryManager.EventWillEquipArmor += ApplySkin;
    protected override void InternalOnDestroy() => InventoryManager.EventWillEquipArmor -= ApplySkin;
    protected override void Show(Item_Armor skin) => Tree.Wear(skin.Figure);
}

public sealed class WeaponSkinReceiver : BaseSkinReceiver<AbstractWeapon>
{
    private static readonly string[] sParts = ["weapon", "weaponTrail", "weaponCaster"];

    /// <summary>Where the lure hangs on the weapon.</summary>
    public SceneObject LureWeapon => Tree.Part("lure")!;

    protected override AbstractWeapon? GetSkin() => InventoryManager.SelectedWeapon;
    protected override void InternalAwake() => InventoryManager.EventWillEquipWeapon += ApplySkin;
    protected override void InternalOnDestroy() => InventoryManager.EventWillEquipWeapon -= ApplySkin;

    protected override void Show(AbstractWeapon skin)
    {
        foreach (string part in sParts)
        {
            Tree.Hold(part, skin.Figure);
            if (Tree.Part(part)!.Find<SpriteRenderer>() is { } picture) picture.Color = skin.SpriteColor.WithAlpha(picture.Color.A);
        }
        LureWeapon.LocalPosition = new(skin.Eyelet, 0);
    }
}

/// <summary>The lure that dangles from the weapon's tip, straight down however the weapon is held.</summary>
public sealed class LureSkinReceiver : BaseSkinReceiver<AbstractLure>
{
    [Content("on the part \"lure\" of the hero's figure")] private SpriteRenderer _lureSpriteRenderer = null!;

    private SpriteRenderer mWeapon = null!;

    public SpriteRenderer LureSpriteRenderer => _lureSpriteRenderer;

    protected override AbstractLure? GetSkin() => InventoryManager.SelectedLure;
    protected override void InternalOnDestroy() => InventoryManager.EventWillEquipLure -= ApplySkin;
    protected override void Show(AbstractLure skin) { }

    protected override void InternalAwake()
    {
        mWeapon = Tree.Part("weapon")!.Find<SpriteRenderer>()!;
        InventoryManager.EventWillEquipLure += ApplySkin;
    }

    protected override void OnLateFrame()
    {
        RefreshSprites();
        bool isHanging = GetSkin() is not null && mWeapon.Sprite is not null && MainCharacter.Instance.Alive() is not { FishingRod.IsFishing: true };
        _lureSpriteRenderer.Sprite = isHanging ? SetEquipped!.LureSprite : null;
        _lureSpriteRenderer.PartOrder = mWeapon.PartOrder - 1;
        HangDown();
    }

    /// <summary>Worked out from the places of the tip's own axes, since clips and facing mirror the parts above it.</summary>
    private void HangDown()
    {
        var lure = _lureSpriteRenderer.Object;
        var down = lure.Parent!.Placement.LocalPoint(lure.Position - Vector3.UnitY) - lure.LocalPosition;
        lure.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(down.X, -down.Y));
    }
}

/// <summary>Shows other pictures of the same names instead of those that a fish's clips choose.</summary>
public sealed class FishSkinReceiver : Behaviour
{
    [Content("whose pictures are replaced")] private SpriteRenderer[] _spriteRenderers = [];
    [Content("instead of those of the same names, whatever drawing they are from")] private Sprite[] _sprites = [];

    protected override void OnLateFrame()
    {
        foreach (var renderer in _spriteRenderers)
            foreach (var sprite in _sprites)
                if (renderer.Sprite is { } shown && OwnName(shown).SequenceEqual(OwnName(sprite))) renderer.Sprite = sprite;
    }

    private static ReadOnlySpan<char> OwnName(Sprite sprite) => sprite.Name.AsSpan(sprite.Name.IndexOf('/') + 1);
}
