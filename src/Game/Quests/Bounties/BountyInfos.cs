/// <summary>The hunt of the day: who hides where. Saved under these names.</summary>
public sealed class BountyInfos
{
    public MapRegion mapRegion;
    public string sceneName = "";
    /// <summary>The challenge room, by what its progress is saved under.</summary>
    public string challengeRoomProgressionId = "";
    public EnemyBountyIndexes leaderEnemyData = new();
    public List<EnemyBountyIndexes> minionEnemyDatas = [];
    /// <summary>As it is shown, in the language of the day.</summary>
    public string leaderEnemyName = "";
    public int specialCoinReward;

    /// <summary>Fills the gaps of a text with the name of the leader and that of the area.</summary>
    public string PutInto(string text) => text.Replace("{0}", leaderEnemyName).Replace("{1}", AreaData.FindAreaBySceneName(sceneName)?.Name);
}

/// <summary>Where an enemy stands in the table of those that are hunted.</summary>
public sealed class EnemyBountyIndexes
{
    public int mapRegionIndex;
    public int areaIndex;
    public int enemyIndex;
}

/// <summary>Defeat the leader of the hunt.</summary>
public sealed class TaskBountyKillData : TaskData
{
    [Content] private int _amount = 1;

    public override int GetAmount() => _amount;

    /// <summary>Where the hunted enemy hides, or the map would send the hunter to the city.</summary>
    public override AreaData[] RawAreas =>
        GameStateManager.ActiveGameState?.bountyInfos is { } hunt && AreaData.FindAreaBySceneName(hunt.sceneName) is { } area ? [area] : base.RawAreas;

    public override string DefaultText
    {
        get
        {
            string text = GameTexts.GetText("Q_C_9_0_BOUNTY_DESC_TASK", LocalizationSheets.Quest);
            return GameStateManager.ActiveGameState?.bountyInfos?.PutInto(text) ?? text;
        }
    }
}
