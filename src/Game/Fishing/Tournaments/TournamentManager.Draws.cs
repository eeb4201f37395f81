using System.Text;

public enum FishDavedDropTypes { None, Fishx1, Fishx2, Fishx3, RareFish }

// What follows from a tournament's end date. All players must get the same: seeds, tables and the order of the draws are fixed.
public static partial class TournamentManager
{
    public const int TOURNAMENT_NORMAL_FISH_AMOUNT = 3, TOURNAMENT_SPECIAL_FISH_AMOUNT = 3;
    public const int TOURNAMENT_AREAS_ALLOCATED_PER_REGION = 3;
    private const int GRADES_PER_REGION = 3;

    /// <summary>That a fish has the lower or the higher of the two grades of its kind of shoal.</summary>
    public static readonly int[] TOURNAMENT_SIMPLE_PERCENTAGES = [100, 0], TOURNAMENT_SPECIAL_PERCENTAGES = [0, 100];
    /// <summary>The rival and a rare fish; the rival alone; a rare fish alone.</summary>
    public static readonly int[] TOURNAMENT_DAVED_AND_RARE_FISH_PERCENTAGES = [50, 25, 25];
    /// <summary>By <see cref="ChumType"/>, alike in all regions. What is left is no chum.</summary>
    public static readonly int[] CHUM_DAVED_DROP_PERCENTAGE = [33, 33];
    /// <summary>By <see cref="FishDavedDropTypes"/>.</summary>
    public static readonly int[] FISH_DAVED_DROP_PERCENTAGE = [20, 20, 20, 20, 20];

    public static readonly (string Scene, int Spots)[][] TOURNAMENT_SHOAL_AMOUNT_PER_AREA_PER_REGION =
    [
        [("1_1", 2), ("1_2", 2), ("1_3", 2), ("1_4", 2), ("1_5", 2)],
        [("2_1", 3), ("2_2", 3), ("2_3", 3)],
        [("3_1", 3), ("3_2", 2), ("3_3", 2), ("3_4", 2), ("3_5", 2)],
        [("4_1", 2), ("4_2", 2), ("4_3", 2), ("4_4", 2)],
    ];

    private readonly record struct DrawnShoal(string Scene, int Spot, ShoalData Data);

    // ---- shoals

    /// <summary>Of all regions, by their ids.</summary>
    /// <param name="davedLocation">A scene for each region; empty on days without the rival.</param>
    /// <param name="rareFishLocation">The same for the rare fish.</param>
    public static Dictionary<string, ShoalData> GetAllTournamentShoalsData(DateTime tournamentEndDate, out List<string> davedLocation, out List<string> rareFishLocation)
    {
        var (year, month, day) = tournamentEndDate;
        var random = new SeededRandom(year * 1000 + month * 10 + day + 997);
        int? guests = Draw(random, TOURNAMENT_DAVED_AND_RARE_FISH_PERCENTAGES);
        bool hasDaved = guests is 0 or 1, hasRareFish = guests is 0 or 2;
        var table = new Dictionary<string, ShoalData>();
        (davedLocation, rareFishLocation) = ([], []);
        for (int region = 0; region < TOURNAMENT_SHOAL_AMOUNT_PER_AREA_PER_REGION.Length; region++)
        {
            var shoals = DrawShoals(random, region, year + month + day);
            if (hasDaved) davedLocation.Add(PlaceDaved(shoals[random.Next(shoals.Count)]));
            if (hasRareFish) rareFishLocation.Add(PlaceRareFish(shoals[random.Next(shoals.Count)], random));
            foreach (var (scene, spot, data) in shoals) table[$"T_{scene}_{spot}"] = data;
        }
        Log.Info($"tournament until {tournamentEndDate:s}, rival {hasDaved}, rare fish {hasRareFish}:{Describe(table)}");
        return table;
    }

    /// <summary>A normal and a special one in each area that is chosen.</summary>
    private static List<DrawnShoal> DrawShoals(SeededRandom random, int region, int dateSum)
    {
        var areas = TOURNAMENT_SHOAL_AMOUNT_PER_AREA_PER_REGION[region];
        var order = ShuffledIndices(areas.Length, region + dateSum + 67);
        var lowest = LowestGradeOf(region);
        List<DrawnShoal> shoals = [];
        for (int i = 0; i < TOURNAMENT_AREAS_ALLOCATED_PER_REGION; i++)
        {
            var (scene, count) = areas[order[i]];
            var spots = ShuffledIndices(count, i + region * 100 + 21 + dateSum);
            shoals.Add(new(scene, spots[0], DrawShoal(random, ShoalType.TournamentNormal, TOURNAMENT_NORMAL_FISH_AMOUNT, lowest, TOURNAMENT_SIMPLE_PERCENTAGES)));
            shoals.Add(new(scene, spots[1], DrawShoal(random, ShoalType.TournamentSpecial, TOURNAMENT_SPECIAL_FISH_AMOUNT, lowest + 1, TOURNAMENT_SPECIAL_PERCENTAGES)));
        }
        return shoals;
    }

    private static ShoalData DrawShoal(SeededRandom random, ShoalType type, int amount, FishGraduation lower, int[] percentages)
    {
        var shoal = new ShoalData { shoalType = type, fishesAmount = amount, fishData = [] };
        for (int i = 0; i < amount; i++) shoal.fishData.Add(new() { fishGraduation = Draw(random, percentages) == 0 ? lower : lower + 1 });
        return shoal;
    }

    /// <summary>The rival leaves one fish, as good as those of a special shoal.</summary>
    private static string PlaceDaved(DrawnShoal shoal)
    {
        var last = shoal.Data.fishData![^1];
        if (shoal.Data.shoalType == ShoalType.TournamentNormal) last.fishGraduation += 2;
        shoal.Data.hasDaved = true;
        shoal.Data.shoalType = ShoalType.TournamentSpecial;
        shoal.Data.fishData = [last];
        shoal.Data.fishesAmount = 1;
        return shoal.Scene;
    }

    private static string PlaceRareFish(DrawnShoal shoal, SeededRandom random)
    {
        shoal.Data.fishData![random.Next(shoal.Data.fishesAmount)].isRare = true;
        return shoal.Scene;
    }

    // ---- gifts

    public static AbstractItem? DrawChum(DateTime tournamentEndDate, IReadOnlyList<AbstractItem> chums)
    {
        if (chums.Count == 0) return null;
        var (year, month, day) = tournamentEndDate;
        int share = (int)MathF.Ceiling(100f / chums.Count);      // percent
        return chums[new SeededRandom(year * 10000 + month * 100 + day + 66).Next(100) / share];
    }

    public static List<ItemAmount> GetDavedDropList(DateTime tournamentEndDate, MapRegion mapRegion)
    {
        var (year, month, day) = tournamentEndDate;
        var random = new SeededRandom(day * 10000 + month * 1000000 + year + 3717);
        var chumType = (ChumType?)Draw(random, CHUM_DAVED_DROP_PERCENTAGE);
        var fishes = (FishDavedDropTypes)(Draw(random, FISH_DAVED_DROP_PERCENTAGE) ?? 0);
        var lowest = LowestGradeOf((int)mapRegion);
        var (grade, amount) = fishes != FishDavedDropTypes.RareFish ? (lowest, (int)fishes) : (mapRegion == MapRegion.Desert ? FishGraduation.SS : lowest + 5, 1);

        List<ItemAmount> drops = [];
        if (FindItem<Item_Chum>(item => item.ChumType == chumType) is { } chum) drops.Add(new(chum, 1));
        if (amount > 0 && FindItem<Item_FishTournament>(item => item.FishGraduation == grade) is { } fish) drops.Add(new(fish, amount));
        return drops;
    }

    // ---- helpers

    private static FishGraduation LowestGradeOf(int region) => FishGraduation.DMinus + region * GRADES_PER_REGION;

    /// <summary>The index of the entry that is hit; null in what the percentages leave of 100.</summary>
    private static int? Draw(SeededRandom random, int[] percentages)
    {
        int left = random.Next(100);
        for (int i = 0; i < percentages.Length; i++)
            if ((left -= percentages[i]) < 0) return i;
        return null;
    }

    private static List<int> ShuffledIndices(int count, int seed)
    {
        List<int> indices = [];
        for (int i = 0; i < count; i++) indices.Add(i);
        indices.Shuffle(seed);
        return indices;
    }

    /// <summary>For the log: at least two characters, so that grades line up.</summary>
    public static string GetGraduationFormattedString(FishGraduation fishGraduation) =>
        Item_FishTournament.GetGraduationFormattedString(fishGraduation) is { Length: > 0 } text ? text.PadRight(2) : "";

    /// <summary>For the log.</summary>
    public static string Describe(Dictionary<string, ShoalData> table)
    {
        var text = new StringBuilder();
        foreach (var (id, shoal) in table)
        {
            text.Append($"\n{id} {shoal.shoalType}");
            foreach (var fish in shoal.fishData ?? []) text.Append($" {GetGraduationFormattedString(fish.fishGraduation)}{(fish.isRare ? "(rare)" : "")}");
            if (shoal.hasDaved) text.Append(" rival");
        }
        return text.ToString();
    }
}
