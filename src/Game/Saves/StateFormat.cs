using System.Reflection;
using System.Text.Json;

/// <summary>What of a class is saved, under which keys, and in which order. Files of players depend on it.</summary>
internal sealed class StateFormat
{
    // "key" or "key=Member". An entry of a list that lacks a member marked ! (an item that no longer exists) is left out.
    private static readonly Dictionary<Type, StateFormat> sFormats = Index(
        new(typeof(GameState), ignoresUnknownKeys: true, """
            Money SpecialCoin PlayerInventory SelectedArmor SelectedWeapon SelectedLure LastSpawnArea _serializableSpawnLetter=LastSpawnLetter
            Checkpoints ActiveQuestProgresses CompletedQuests FailedQuests TrackedQuest ObjectsProgression KnownWaypoints VisitedAreas LootedItems
            ArmorStore NewArmorStoreItems ItemStore NewItemStoreItems WeaponStore NewWeaponStoreItems EnchantmentStore NewEnchantmentStoreItems
            TransmuteStore NewTransmuteStoreItems TradeTokenStore NewTradeTokenStoreItems MiniMapsInfo MovingPlatformsRevealed SeenTutorials
            CurrentEnergyBarValueFilled CurrentLifeValue AchievementsInProgress deathsOnTheSameCheckpoint deathSpawnArea deathSpawnLetter
            _currentMapViewMode _metOphelia enchantedItems needToSeeFishTutorial metDante tournamentStage _tournamentEndDate=tournamentEndDate
            lastTournamentStage _lastTournamentDate=lastTournamentDate needToCheckForTournamentPrize tournamentPrizeData tournamentPrizeItems
            tournamentPrizeSpecialCoins localShoals tournamentShoals davedLocation rareFishLocation _localShoalDate=localShoalDate
            tournamentUsedShoalsAmount lastSelectedWeapons hasKilledDaved bountyInfos _bountyDate=bountyDate hasDoneReview
            SaveSlot saveCreationDateTime _serializedStateVersion
            """, () => new GameState(1)),
        new(typeof(GameState_Config), ignoresUnknownKeys: true, """
            DifficultyLevel _settingsMiniMapVisibility _settingsMiniMapOpacity _settingsTrackerVisibility _settingsTrackerAutoUpdate
            SaveSlot saveCreationDateTime _serializedStateVersion
            """, () => new GameState_Config(1, 0)),
        new(typeof(GameState_Time), ignoresUnknownKeys: true,
            "_serializableTimestamp PlayTimeInSeconds SaveSlot saveCreationDateTime _serializedStateVersion", () => new GameState_Time(1)),
        new(typeof(ItemAmount), ignoresUnknownKeys: true, "_item! _amount"),
        new(typeof(CheckpointSerializable), false, "State mId=Id mAreaData=AreaData! mPointLetter=PointLetter mIsInvisible=IsInvisible"),
        new(typeof(QuestProgress), false, "_questData=Data! ProgressPerTask", () => new QuestProgress(GameConfigurations.Instance.AllQuests[0])),
        new(typeof(ObjectProgressionSerializable), false, "mProgressionID=ProgressionID mIsCompleted=IsCompleted"),
        new(typeof(MiniMapSerializable), false, "mAreaData=AreaData! mTextureBytesCompressed=TextureBytesCompressed"),
        new(typeof(AchievementSerializableWithData), false, "CheckpointIDs GameID Progress"),
        new(typeof(AchievementSerializable), false, "GameID Progress"),
        new(typeof(EnchantedItem), false, "enchantmentType equipable! level"),
        new(typeof(TournamentRankData), false, "rank name score date tournamentStage totalPlayers prize"),
        new(typeof(ShoalData), false, "shoalType fishesAmount normalFishAmount specialFishAmount specialShoalFishesList chums fishData isUsed hasDaved"),
        new(typeof(SimplerFishData), false, "isRare fishGraduation"),
        new(typeof(BountyInfos), false, "mapRegion sceneName challengeRoomProgressionId leaderEnemyData minionEnemyDatas leaderEnemyName specialCoinReward"),
        new(typeof(EnemyBountyIndexes), false, "mapRegionIndex areaIndex enemyIndex"));

    /// <param name="IsList">A list or a map that the game expects to be there: null is no value for it.</param>
    public readonly record struct Member(string Key, JsonEncodedText EncodedKey, Type Type, Func<object, object?> Get, Action<object, object?> Set, bool IsNeeded, bool IsList);

    private StateFormat(Type type, bool ignoresUnknownKeys, string members, Func<object>? create = null)
    {
        Type = type;
        IgnoresUnknownKeys = ignoresUnknownKeys;
        Create = create ?? (() => Activator.CreateInstance(type)!);
        Members = Array.ConvertAll(members.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries), word => MemberOf(type, word));
    }

    public Type Type { get; }
    public Member[] Members { get; }
    /// <summary>Otherwise a key that the class doesn't know makes the whole file unreadable.</summary>
    public bool IgnoresUnknownKeys { get; }
    /// <summary>What a document is laid over: members that it lacks keep these values.</summary>
    public Func<object> Create { get; }

    public static StateFormat Of(Type type) => Find(type) ?? throw new NotSupportedException($"{type.Name} can't be saved: StateFormat says nothing about it");
    public static StateFormat? Find(Type type) => sFormats.GetValueOrDefault(type);

    private static Dictionary<Type, StateFormat> Index(params StateFormat[] formats) => formats.ToDictionary(format => format.Type);

    private static Member MemberOf(Type type, string word)
    {
        const BindingFlags ANY = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        string[] names = word.TrimEnd('!').Split('=');
        var nulls = new NullabilityInfoContext();
        if (type.GetField(names[^1], ANY) is { } field) return NewMember(field.FieldType, field.GetValue, field.SetValue, nulls.Create(field));
        if (type.GetProperty(names[^1], ANY) is { } property) return NewMember(property.PropertyType, property.GetValue, property.SetValue, nulls.Create(property));
        throw new MissingMemberException(type.Name, names[^1]);

        Member NewMember(Type valueType, Func<object, object?> get, Action<object, object?> set, NullabilityInfo info)
        {
            return new(names[0], JsonEncodedText.Encode(names[0]), valueType, get, set, word.EndsWith('!'),
                IsList: info.ReadState == NullabilityState.NotNull && valueType.IsAssignableTo(typeof(System.Collections.ICollection)));
        }
    }
}
