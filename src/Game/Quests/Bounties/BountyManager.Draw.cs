using BountyRoom = (string Scene, string Id);

// The draw of a hunt. All of it follows from the date, so players with the same cleared rooms get the same hunt; each seed is part of that.
public sealed partial class BountyManager
{
    public const int MINIMUM_MINIONS_AMOUNT = 3, MAXIMUM_MINIONS_AMOUNT = 6;        // the budget, in minion weights
    private const int MAXIMUM_PRIZE = 10;                        // pearls
    private const int ENEMY_NAMES_AMOUNT = 99;
    private const int FIRST_SCENES = 3;                          // hold the hunts until a region is unlocked

    private enum MinionMode { LeadersKind, OneOtherKind, Mixed }

    /// <summary>The date as a number, 20240719, from which most seeds are made.</summary>
    public static int SeedOf(DateTime date) => date.Year * 10000 + date.Month * 100 + date.Day;

    public static BountyInfos SortAllBountyData(DateTime endDate)
    {
        var (scene, roomId) = FirstOfShuffled(GetCandidateRooms(), SeedOf(endDate) + 719);
        int region = scene[0] - '1', area = scene.Split('_').Length == 3 ? 1 : 0;
        var kinds = BOUNTY_ENEMIES[region][area];
        int leader = FirstOfShuffled(Indices(kinds, _ => true), endDate.Year + endDate.Day * 10000 + endDate.Month * 1000000 + 547);
        var random = new SeededRandom(SeedOf(endDate) + 199);
        int budget = random.Next(MINIMUM_MINIONS_AMOUNT, MAXIMUM_MINIONS_AMOUNT + 1);
        var mode = (MinionMode)random.Next(0, 3);
        int name = random.Next(1, ENEMY_NAMES_AMOUNT + 1);
        return new()
        {
            mapRegion = (MapRegion)region,
            sceneName = scene,
            challengeRoomProgressionId = roomId,
            leaderEnemyData = At(leader),
            minionEnemyDatas = DrawMinions(kinds, leader, budget, mode, endDate).ConvertAll(At),
            leaderEnemyName = GameTexts.GetText($"SPECIAL_ENEMY_{name:000}", LocalizationSheets.EnemyNames),
            specialCoinReward = MAXIMUM_PRIZE,
        };

        EnemyBountyIndexes At(int index) => new() { mapRegionIndex = region, areaIndex = area, enemyIndex = index };
    }

    private static List<int> DrawMinions(EnemyBountyData[] kinds, int leader, int budget, MinionMode mode, DateTime date)
    {
        int seed = date.Day * 1000000 + date.Month * 10000 + date.Year;
        if (mode == MinionMode.Mixed && kinds.Length > 1) return DrawMixedMinions(kinds, budget, seed + 1001);
        int kind = mode == MinionMode.LeadersKind || kinds.Length == 1 ? leader : FirstOfShuffled(Indices(kinds, index => index != leader), seed + 1);
        return [.. IEnumerableExtensions.Repeat(kind, (int)(budget / kinds[kind].MinionWeight))];
    }

    private static List<int> DrawMixedMinions(EnemyBountyData[] kinds, float budget, int seed)
    {
        var minions = new List<int>();
        while (Indices(kinds, index => kinds[index].MinionWeight <= budget) is [_, ..] fitting)
        {
            minions.Add(FirstOfShuffled(fitting, seed + minions.Count));
            budget -= kinds[minions[^1]].MinionWeight;
        }
        if (budget > 0) Log.Info($"No minion fits the last {budget} of the hunt's budget");
        return minions;
    }

    private static List<int> Indices(EnemyBountyData[] kinds, Predicate<int> counts) => [.. IEnumerableExtensions.Range(0, kinds.Length).Where(counts)];

    private static T FirstOfShuffled<T>(List<T> list, int seed)
    {
        list.Shuffle(seed);
        return list[0];
    }

    // ---- rooms

    private static List<BountyRoom> GetCandidateRooms()
    {
        var game = GameStateManager.ActiveGameState!;
        var cleared = RoomsOf(CHALLENGE_ROOMS_IDS_PER_AREA_PER_REGION).FindAll(room => game.GetObjectProgressionSerializable(room.Id) is { IsCompleted: true });
        return cleared.Count > 0 ? cleared : GetChallengeRoomsIfObjectProgressionIsEmpty();
    }

    /// <summary>Those of the regions that are unlocked without a gap.</summary>
    public static List<BountyRoom> GetChallengeRoomsIfObjectProgressionIsEmpty()
    {
        var all = CHALLENGE_ROOMS_IDS_PER_AREA_PER_REGION;
        int regions = 0;
        while (regions < all.Length && IsUnlocked(BountyMapRegionUnlock.Tropical + regions)) regions++;
        return RoomsOf(regions > 0 ? all[..regions] : [all[0][..FIRST_SCENES]]);
    }

    private static List<BountyRoom> RoomsOf((string Scene, string[] RoomIds)[][] regions)
    {
        var rooms = new List<BountyRoom>();
        foreach (var region in regions)
            foreach (var (scene, ids) in region) rooms.AddRange(ids.Select(id => (scene, id)));
        return rooms;
    }
}
