/// <summary>A species that can be hunted.</summary>
/// <param name="MinionWeight">What one of them costs of the budget for minions.</param>
/// <param name="MinimumScale">Of a leader that is enlarged.</param>
public sealed record EnemyBountyData(Type EnemyType, float MinionWeight, float MinimumScale, float MaximumScale, bool IsBig);

// Where hunts are held, and against whom. Draws and saved games go by the places in these tables: their order must stay.
public sealed partial class BountyManager
{
    private const float BIG_MINION_WEIGHT = 2;

    /// <summary>For each region its scenes, with the ids that their challenge rooms are saved under.</summary>
    public static readonly (string Scene, string[] RoomIds)[][] CHALLENGE_ROOMS_IDS_PER_AREA_PER_REGION =
    [
        [   // Tropical
            ("1_1", ["0fd1ed31-6cf4-451a-81cf-bde95ee380ef", "33ad2569-69d6-46b4-ac3e-c62ba17eb834", "4bb7e8d9-0c32-45f3-9c1c-b020e08586f6"]),
            ("1_2", ["6aa06580-a537-4156-8c81-25e6a124988e", "9d0c8f55-06c9-44d6-80bb-1a6602733728", "9c5ca9d6-723b-49a5-9734-9ed1c2e9b0dc"]),
            ("1_3", ["fc0d0d23-4a90-479e-9471-892f6019e7ce", "5ad1ea38-15bb-41e8-a387-7a9e87cb3e48", "39c9d404-09e1-4654-a94b-5f8e3b2be4b4",
                "ba174d08-67f6-4d56-bdb9-7c43ea54c8cb", "1404d41c-4e05-45f8-afb6-8eb1748b19c2"]),
            ("1_4", ["58663ac6-3828-45f7-981b-2f8d047ea704", "5ede532e-a0f1-426c-b673-0b6ba943fd47", "15780ae6-265a-49de-ab3c-e5da21d79292"]),
            ("1_4_2", ["6f37523a-503f-409d-bef5-212c2646f7a6"]),
            ("1_5", ["c821f736-efc0-4134-98be-d55190fe6c80", "ac5afc29-e352-4cdb-95b3-3d0b5c15b056", "cdab11f9-633c-45b7-b57d-1470f1cecf18",
                "fe06024a-8c61-4728-bd1c-a579137824aa"]),
        ],
        [   // Swamp
            ("2_1", ["5f185ed3-348a-4b0f-8bf6-2532f0c49470", "316bb963-ae47-46ef-b538-0f8db4f3e72e"]),
            ("2_2", ["a49cd964-b191-4a49-b379-6da7ddcc5ef8", "6e5f4986-1bc6-4f6a-ac2d-3dc4f910dbf6"]),
            ("2_3", ["b60ab7a4-2d15-4c9a-a572-98c5bc055f4f", "a93b7e5b-0d99-4a12-a93f-863105d51e0a", "9c57375b-a90d-43bf-bf72-4840db48719f",
                "a4c84d72-86ec-4cad-a96f-f592f1cae65a", "f073b7a1-f408-40c5-806a-8749fba25503", "ff991331-97ff-4632-a7c1-182456c6bdb6",
                "c37651d2-f1d7-4e6b-9d2d-dc4269706837", "5011b2b1-31fe-45f9-a1ca-930cd4646dfb"]),
        ],
        [   // DarkForest
            ("3_1", ["e6617fcf-be14-4644-acd2-e3a9b6c21782"]),
            ("3_2", ["e0cea68d-fe8f-4e21-9c02-0a148fe35d55", "214891b7-c011-4121-b50c-0d7e74b8baae", "6c4bd080-03c6-4a7a-8dfd-07cf343344dd",
                "fe1279a3-f1c8-44bf-a1bf-20581142aaef"]),
            ("3_3", ["745e8034-3a4a-4f9d-92aa-dd1dd0391cda", "f29477f3-d5c3-4959-a12b-fd93b15437f7"]),
            ("3_3_1", ["ec26b789-bdb3-477a-ad69-41a13d1f59bc"]),
            ("3_5", ["ea3df151-f567-433b-8043-6102863cf1b4", "07992af2-addf-4c84-85e6-e7a15d57b282", "87cffc46-1d82-4f63-9941-4e5f6fff22b6"]),
        ],
        [   // Desert
            ("4_2", ["46ab9de4-ac42-416b-bfd2-1cfbd1e5d497", "24c14b86-a010-49b3-a95d-0dfcd7a8fb1c", "134065d4-26b9-440f-8b8e-971ad165ca3c",
                "f6b37f78-3578-471b-925c-7bc2485b756d"]),
            ("4_3", ["8a808041-895e-491a-b1b4-c2cea56e3957"]),
            ("4_4", ["6a93b7fb-90e3-4b1b-b158-c6269b6844df", "79313fe4-3d27-403c-a0b2-dbc09209ea4b", "755beba5-41ab-43df-b711-bf7628658a24"]),
        ],
    ];

    /// <summary>For each region the species of its open areas, then those of its dungeons.</summary>
    public static readonly EnemyBountyData[][][] BOUNTY_ENEMIES =
    [
        [   // Tropical
            [Small<Enemy_VovOza_Melee_Small>(), Growing<Enemy_VovOza_Ranged_Regular>(), Big<Enemy_VovOza_Melee_Big>(),
                Growing<Enemy_VovOza_Shaman_Summon>(), Growing<Enemy_VovOza_Shaman_Shield>()],
            [Small<Enemy_Zombie_Melee_Small>(), Big<Enemy_Zombie_Melee_Big>(), Growing<Enemy_Bat_Regular>()],
        ],
        [   // Swamp
            [Small<Enemy_Crab_Small>(), Growing<Enemy_VovOza_Ranged_Triple>(), Big<Enemy_Crab_Big>()],
            [Growing<Enemy_Zombie_Ranged_Regular>()],
        ],
        [   // DarkForest
            [Growing<Enemy_Eel_Melee_Regular>(), Growing<Enemy_Eel_Melee_Charge>(), Growing<Enemy_Eel_Ranged>(),
                Big<Enemy_Shark_Cannon>(), Big<Enemy_Shark_Anchor>()],
            [Growing<Enemy_Zombie_Ranged_Poison>(), Big<Enemy_Zombie_Ranged_BombFlower>(), Growing<Enemy_Bat_Blind>()],
        ],
        [   // Desert
            [Small<Enemy_Lobster_Melee_Assassin>(), Small<Enemy_Lobster_Spellcaster_Ilusionist>(), Big<Enemy_Lobster_Melee_Leap>()],
        ],
    ];

    /// <summary>The leader, then his minions. None at all if the save names one that isn't in the table.</summary>
    public static EnemyBountyData[] EnemiesOf(BountyInfos hunt)
    {
        EnemyBountyData?[] enemies = [EnemyAt(hunt.leaderEnemyData), .. hunt.minionEnemyDatas.ConvertAll(EnemyAt)];
        if (enemies.Contains(null)) return [];
        return enemies!;
    }

    private static EnemyBountyData? EnemyAt(EnemyBountyIndexes place) =>
        EntryAt(EntryAt(EntryAt(BOUNTY_ENEMIES, place.mapRegionIndex), place.areaIndex), place.enemyIndex);

    private static T? EntryAt<T>(T[]? list, int index) where T : class => index >= 0 && index < list?.Length ? list[index] : null;

    private static EnemyBountyData Small<T>() where T : AbstractEnemy => new(typeof(T), 1, 1, 1, IsBig: false);
    private static EnemyBountyData Growing<T>() where T : AbstractEnemy => new(typeof(T), 1, 1.3f, 1.6f, IsBig: false);
    private static EnemyBountyData Big<T>() where T : AbstractEnemy => new(typeof(T), BIG_MINION_WEIGHT, 1, 1, IsBig: true);
}
