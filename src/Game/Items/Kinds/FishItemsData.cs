/// <summary>The fish as things to carry, in the order in which the fishing game counts its kinds.</summary>
public sealed class FishItemsData : Asset
{
    [Content] public Item_Material[] FishItemMaterial { get; private set; } = [];
}
