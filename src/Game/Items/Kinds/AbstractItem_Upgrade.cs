/// <summary>Makes the hero stronger for good, as soon as he has it.</summary>
public abstract class AbstractItem_Upgrade : AbstractItem
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_UPGRADE";
}

public sealed class Item_Upgrade_Energy : AbstractItem_Upgrade
{
    /// <summary>Energy that the hero can hold in addition.</summary>
    public int UpgradeValue => 500;
    public override int MaxAmount => 3;
}

public sealed class Item_Upgrade_Life : AbstractItem_Upgrade
{
    public override int MaxAmount => 5;
}

/// <summary>Enough of these turn into an upgrade.</summary>
public abstract class AbstractItemUpgradePiece : AbstractItem
{
    [Content("what they turn into")] public AbstractItem_Upgrade ItemUpgraded { get; private set; } = null!;

    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_UPGRADEPIECE";
    public override int MaxAmount => 99;
    public abstract int NumberOfPiecesToUpgrade { get; }
}

public sealed class Item_Upgrade_Piece_Energy : AbstractItemUpgradePiece
{
    public override int NumberOfPiecesToUpgrade => 2;
}

public sealed class Item_Upgrade_Piece_Life : AbstractItemUpgradePiece
{
    public override int NumberOfPiecesToUpgrade => 4;
}
