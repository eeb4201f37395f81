using vorel.Corvane.Characters;

/// <summary>The hero with what he wears, and his hearts. It changes as soon as something is about to be equipped.</summary>
public sealed class PlayerLookModule : BaseMenuModule
{
    [Content] private HeroDoll _doll = null!;
    [Content("weapon, lure, armour")] private UiImage[] _wornThings = [];
    [Content("its children are the hearts, in order")] private SceneObject _hearts = null!;
    [Content("a heart with none, one and so on up to all of its pieces")] private Sprite[] _heartPictures = [];

    private AbstractWeapon? mWeapon;
    private AbstractLure? mLure;
    private Item_Armor? mArmor;

    public override void OpenModule()
    {
        base.OpenModule();
        Draw(InventoryManager.SelectedWeapon, InventoryManager.SelectedLure, InventoryManager.SelectedArmor);
        DrawHearts();
        InventoryManager.EventWillEquipWeapon += DrawWeapon;
        InventoryManager.EventWillEquipArmor += DrawArmor;
        InventoryManager.EventWillEquipLure += DrawLure;
    }

    public override void CloseModule()
    {
        base.CloseModule();
        InventoryManager.EventWillEquipWeapon -= DrawWeapon;
        InventoryManager.EventWillEquipArmor -= DrawArmor;
        InventoryManager.EventWillEquipLure -= DrawLure;
    }

    public void DrawWeapon(AbstractWeapon? weapon) => Draw(weapon, mLure, mArmor);
    public void DrawLure(AbstractLure? lure) => Draw(mWeapon, lure, mArmor);
    public void DrawArmor(Item_Armor? armor) => Draw(mWeapon, mLure, armor);

    private void Draw(AbstractWeapon? weapon, AbstractLure? lure, Item_Armor? armor)
    {
        (mWeapon, mLure, mArmor) = (weapon, lure, armor);
        _doll.Dress(armor, weapon, lure);
        AbstractItem?[] worn = [weapon, lure, armor];
        for (int i = 0; i < _wornThings.Length; i++)
        {
            _wornThings[i].Enabled = worn[i] is not null;
            _wornThings[i].Sprite = worn[i]?.MenuIcon;
        }
    }

    private void DrawHearts()
    {
        var life = MainCharacter.Instance.Alive()?.LifeHeartController;
        int pieces = _heartPictures.Length - 1, hearts = life ? life.CurrentHearts : 0;
        int piecesLeft = life ? (int)MathF.Ceiling((float)life.CurrentLife * hearts * pieces / life.CurrentMaximumLife) : 0;
        for (int i = 0; i < _hearts.ChildCount; i++)
        {
            _hearts.Children[i].Active = i < hearts;
            _hearts.Children[i].Find<UiImage>()!.Sprite = _heartPictures[Math.Clamp(piecesLeft - i * pieces, 0, pieces)];
        }
    }
}
