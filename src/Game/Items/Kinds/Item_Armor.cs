/// <summary>What the hero wears.</summary>
public sealed class Item_Armor : AbstractItem_Equipable
{
    private static readonly string[] sSpriteNames =
    [
        "BodyBackward", "BodyIdle", "BodyReverse", "BodyRoll", "BodyRun", "BodyWalk", "CapeIdleBack", "CapeIdleFront", "CapeReverseBack",
        "CapeReverseFront", "CapeRunBack", "CapeRunFront", "CapeWalkBack", "CapeWalkFront", "FootBack", "FootFront", "Hand01", "Hand02", "Hand03",
        "Hand04", "Hand05Back", "Hand05Front", "HeadBack", "HeadFront", "Hood", "Leg",
        "FaceAngry", "FaceFear", "FaceHappy", "FaceNormalBlink", "FaceNormalFace", "FacePleased", "FaceRage", "FaceSad", "FaceSurprised", "FaceTired", "FaceTriumph",
        "BodySkeleton", "FootSkeleton", "HandSkeleton", "HeadSkeleton", "LegSkeleton",
    ];

    private static readonly string[] sMenuPictures = ["Menu_Body", "Menu_Leg", "Menu_Foot", "Menu_Arm", "Menu_Cape", "Menu_Hands", "Menu_Head", "Menu_Hood", "Menu_Face"];

    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_ARMOR";
    public string ItemSummaryLocalizationID => $"{ItemNameLocalizationID}_SUMMARY";
    public string ItemSummary => GameTexts.GetText(ItemSummaryLocalizationID, LocalizationSheets.Items);

    protected override IEnumerable<string> SpriteNames => sSpriteNames;
    public override IReadOnlyList<string> InventorySpritesNames => Array.ConvertAll(sMenuPictures, picture => $"menu-{Figure.Name}/{picture}");
}
