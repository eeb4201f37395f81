/// <summary>The fish as things to carry: first the kinds of the local shoals, then the fish of the tournament by their grades.</summary>
public sealed class FishItemsData : Asset
{
    private const int FIRST_GRADED = (int)FishType.Tournament, LAST = FIRST_GRADED + (int)FishGraduation.SSS - 1;
    private const int GRADES_PER_REGION = 3;

    private static readonly int[] sRareByRegion = [17, 20, 23, 25];

    [Content] public Item_Material[] FishItemMaterial { get; private set; } = [];

    public Item_Material ItemOf(FishType kind) => FishItemMaterial[(int)kind];

    /// <summary>The region sets the letter, the fish its minus or plus; a well played catch is one grade better.</summary>
    public Item_Material ItemOf(FishGraduation fishGraduation, bool isRare, MapRegion mapRegion, bool wellPlayed)
    {
        int region = Math.Max(0, (int)mapRegion);
        int step = fishGraduation is >= FishGraduation.DMinus and <= FishGraduation.APlus ? ((int)fishGraduation - 1) % GRADES_PER_REGION : 0;
        int index = isRare ? sRareByRegion[region] : FIRST_GRADED + region * GRADES_PER_REGION + step;
        return FishItemMaterial[Math.Min(index + (wellPlayed ? 1 : 0), LAST)];
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (FishItemMaterial.Length != LAST + 1) complain($"lists {FishItemMaterial.Length} fish: it needs the {FIRST_GRADED} kinds and the {LAST + 1 - FIRST_GRADED} grades");
    }
}
