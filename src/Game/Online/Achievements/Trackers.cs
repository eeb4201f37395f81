/*
 * Binds each achievement to what advances it: a quest, a kill, a collected item or a place.
 * Quests, bosses and items only hand their id and target to a shared base class, while the two
 * trackers of places derive from AchAbstract and listen to an event themselves. AchievementManager
 * unsubscribes the old set before it initializes a new one. The achievements page also creates
 * trackers, merely to read their ids and totals, so listening must begin in InitializeOverridable
 * and not in a constructor.
 */
using vorel.Corvane.Props;
using static Achievements;

// The trackers of all achievements. Their names and descriptions are ACHIEVEMENT_00_… in texts/UI.csv.

// ---- quests, which data/game.json names

public sealed class AchArcadeFTUX() : AchQuest(Achievement00, GameConfigurations.Instance.AchArcadeFTUXQuest);
public sealed class Ach02() : AchQuest(Achievement02, GameConfigurations.Instance.Ach02Quest);
public sealed class Ach03() : AchQuest(Achievement03, GameConfigurations.Instance.Ach03Quest);
public sealed class Ach04() : AchQuest(Achievement04, GameConfigurations.Instance.Ach04Quest);
public sealed class Ach08() : AchQuest(Achievement08, GameConfigurations.Instance.Ach08Quest);
public sealed class Ach19() : AchQuest(Achievement19, GameConfigurations.Instance.Ach19Quest);
public sealed class Ach20() : AchQuest(Achievement20, GameConfigurations.Instance.Ach20Quest);
public sealed class Ach21() : AchQuest(Achievement21, GameConfigurations.Instance.Ach21Quest);
public sealed class Ach22() : AchQuest(Achievement22, GameConfigurations.Instance.Ach22Quest);

// ---- bosses

public sealed class Ach11() : AchKillEnemy(Achievement11, typeof(Boss_Shaman));
public sealed class Ach12() : AchKillEnemy(Achievement12, typeof(Boss_Crab));
public sealed class Ach13() : AchKillEnemy(Achievement13, typeof(Enemy_Parasite_Regular_BossDarkHook));
public sealed class Ach14() : AchKillEnemy(Achievement14, typeof(Boss_Diver));
/// <summary>
/// The same boss as for Ach14; only the added difficulty type sets the two apart.
/// </summary>
public sealed class Ach23() : AchKillEnemy(Achievement23, typeof(Boss_Diver), typeof(Difficulty_Hard));

// ---- items

public sealed class Ach01() : AchCollect(Achievement01, typeof(Lure_Hook));
public sealed class Ach05() : AchCollect(Achievement05, typeof(Weapon_Polearm));
public sealed class Ach06() : AchCollect(Achievement06, typeof(Weapon_Hammer));
public sealed class Ach07() : AchCollect(Achievement07, typeof(Item_Armor));
public sealed class Ach15() : AchCollect(Achievement15, typeof(Item_Upgrade_Life), total: 5);
public sealed class Ach16() : AchCollect(Achievement16, typeof(Item_Upgrade_Energy), total: 3);

/// <summary>All armours but the one that a game begins with.</summary>
public sealed class Ach17() : AchCollect(Achievement17, typeof(Item_Armor), CountArmors(GameConfigurations.Instance))
{
    /// <summary>
    /// Static, because it runs for the base constructor's argument, before there is an instance.
    /// With six armours in AllItems, the starting one among them, the total is 5.
    /// </summary>
    private static int CountArmors(GameConfigurations game) => game.AllItems.Count(item => item is Item_Armor && item != game.StartingInventory.SelectedArmor);
}

/// <summary>All weapons that count.</summary>
public sealed class Ach18() : AchCollect(Achievement18, typeof(AbstractWeapon), CountWeapons(GameConfigurations.Instance))
{
    /// <summary>
    /// The total follows the game's data: a weapon added to AllItems raises it, unless it is also
    /// put on the list of exceptions.
    /// </summary>
    private static int CountWeapons(GameConfigurations game) =>
        game.AllItems.Count(item => item is AbstractWeapon weapon && !game.WeaponsNotCountedInAllWeaponsAchievement.Contains(weapon));
}

// ---- places

/// <summary>Reach a city.</summary>
public sealed class Ach09 : AchAbstract
{
    public override Achievements GameID => Achievement09;
    public override int TotalProgress => 1;

    protected override void InitializeOverridable() => LoadingManager.OnLevelDidLoad += OnLevelLoaded;
    /// <summary>
    /// The event belongs to the class and outlives this tracker, which would go on counting if it
    /// stayed subscribed.
    /// </summary>
    protected override void UnsubscribeOverridable() => LoadingManager.OnLevelDidLoad -= OnLevelLoaded;

    private void OnLevelLoaded(string sceneName)
    {
        // A scene for which no area is found fails the pattern as well, and counts nothing.
        if (AreaData.FindAreaBySceneName(sceneName) is { AreaType: AreaTypes.City }) IncProgress();
    }
}

/// <summary>Break many checkpoints; each counts once.</summary>
public sealed class Ach10 : AchAbstract
{
    public override Achievements GameID => Achievement10;
    public override int TotalProgress => 10;

    /// <summary>
    /// The ids already counted, in the order of breaking.
    /// AchievementSerializableWithData.UpdateProgress reads them from here to complete its record.
    /// </summary>
    public List<string> BrokenCheckpointIDs { get; } = [];

    protected override void InitializeOverridable() => AchievementManager.CheckpointBroken += OnCheckpointBroken;
    protected override void UnsubscribeOverridable() => AchievementManager.CheckpointBroken -= OnCheckpointBroken;

    protected override void LoadProgressOverridable(AchievementSerializable? record)
    {
        // A missing record, a plain one or one without ids leaves the list empty.
        if (record is AchievementSerializableWithData { CheckpointIDs: { } ids }) BrokenCheckpointIDs.AddRange(ids);
    }

    private void OnCheckpointBroken(CheckpointInteractable checkpoint)
    {
        string id = CheckpointSerializable.GetId(checkpoint);
        // Breaking the same checkpoint again, even after loading, ends here.
        if (BrokenCheckpointIDs.Contains(id)) return;
        // Added before the count goes up, so that whatever IncProgress sets off already finds the
        // id in the list.
        BrokenCheckpointIDs.Add(id);
        IncProgress();
    }

    /// <summary>
    /// The record copies the ids; those broken later reach it through UpdateProgress.
    /// </summary>
    public override AchievementSerializable GenerateSerializable() => new AchievementSerializableWithData(GameID, Progress, BrokenCheckpointIDs);
}
