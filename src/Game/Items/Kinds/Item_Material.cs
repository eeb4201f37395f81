/// <summary>Merchants take it back.</summary>
public interface ISellableItem
{
    int SellPrice { get; }
    int SellSpecialCoinPrice { get; }
}

/// <summary>Something to craft with, or to sell.</summary>
public class Item_Material : AbstractItem, ISellableItem
{
    private const float SOLD_FOR = 0.25f;           // share of what it costs

    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_MATERIAL";
    public override int MaxAmount => 99;
    public int SellPrice => (int)MathF.Ceiling(BuyPrice * SOLD_FOR);
    public int SellSpecialCoinPrice => (int)MathF.Ceiling(SpecialBuyPrice * SOLD_FOR);
}

public class Item_Fish : Item_Material
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_FISH";
}

/// <summary>A fish of the tournament, with its grade.</summary>
public sealed class Item_FishTournament : Item_Fish
{
    private static readonly string[] sGrades = ["", "D-", "D", "D+", "C-", "C", "C+", "B-", "B", "B+", "A-", "A", "A+", "S", "SS", "SSS"];

    [Content] public FishGraduation FishGraduation { get; private set; }

    public override string ItemName => $"{base.ItemName} {GetGraduationFormattedString()}";
    public override string ItemDescription => $"{base.ItemDescription}\n{GetGraduationFormattedString()}";

    public string GetGraduationFormattedString() => GetGraduationFormattedString(FishGraduation);

    public static string GetGraduationFormattedString(FishGraduation grade) => grade is >= 0 and <= FishGraduation.SSS ? sGrades[(int)grade] : "";
}

/// <summary>A pot that turns what is put into it into something else.</summary>
public sealed class Item_Transmutation : Item_Fish
{
    [Content("each a set of things that the pot takes")] public TransmutationMaterial[] TransmutationVariations { get; private set; } = [];
    [Content("what comes out")] public ItemAmount ItemToReceive { get; private set; } = null!;

    public override bool IsStoreInfinite => true;

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (TransmutationVariations.Length == 0) complain("nothing can be put into it: give it transmutationVariations");
        foreach (var variation in TransmutationVariations) ComplainOfAmounts("transmutationVariations", variation.TransmutationMaterials, complain);
    }
}

[ContentData]
public sealed class TransmutationMaterial
{
    [Content("all of these together")] private ItemAmount[] _materials = [];

    public ItemAmount[] TransmutationMaterials => _materials;
}

public enum ChumType { Abundance, Quality, Dummy }

public enum ChumUsage { Normal, Tournament }

/// <summary>Thrown into a shoal, it changes which fish come, or how many.</summary>
public sealed class Item_Chum : Item_Material
{
    [Content] public ChumType ChumType { get; private set; }
    [Content("at which shoals")] public ChumUsage ChumUsage { get; private set; }

    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_CHUM";
    public override bool IsStoreInfinite => true;
}

/// <summary>The prize of a tournament.</summary>
public sealed class Item_Token : Item_Material
{
    [Content("special coins that it is exchanged for")] public int SpecialCoinValue { get; private set; }
    [Content("the stage whose winner gets it, 1 to 4")] public int TournamentStage { get; private set; }

    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_TOKEN";
    public override int MaxAmount => 9999;
    public override bool IsStoreInfinite => true;

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (TournamentStage is < 1 or > 4) complain($"there is no tournamentStage {TournamentStage}, only 1 to 4");
    }
}
