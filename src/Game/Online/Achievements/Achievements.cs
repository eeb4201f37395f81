/*
 * Lists the achievements and turns each into its service id, its texts and its badge. The id comes
 * from an attribute on the enum member, which GetID reads by reflection and FromID searches in
 * reverse. Texts and badges are found by number instead, and NumberOf takes that from the member's
 * place in the enum, so names, order and attributes have to stay in step.
 */
using System.Reflection;
using static AchievementHelper;

/// <summary>Saves know them by these names, the games service by their ids.</summary>
public enum Achievements
{
    /// <summary>
    /// Must stay first: as the value 0 it is what Array.Find returns in FromID when no member
    /// matches.
    /// </summary>
    None,
    /// <summary>
    /// A member put in between would shift the numbers of those after it, and so their texts and
    /// badges.
    /// </summary>
    [AchievementId("achievement_00")] Achievement00,
    [AchievementId("achievement_01")] Achievement01,
    [AchievementId("achievement_02")] Achievement02,
    [AchievementId("achievement_03")] Achievement03,
    [AchievementId("achievement_04")] Achievement04,
    [AchievementId("achievement_05")] Achievement05,
    [AchievementId("achievement_06")] Achievement06,
    [AchievementId("achievement_07")] Achievement07,
    [AchievementId("achievement_08")] Achievement08,
    [AchievementId("achievement_09")] Achievement09,
    [AchievementId("achievement_10")] Achievement10,
    [AchievementId("achievement_11")] Achievement11,
    [AchievementId("achievement_12")] Achievement12,
    [AchievementId("achievement_13")] Achievement13,
    [AchievementId("achievement_14")] Achievement14,
    [AchievementId("achievement_15")] Achievement15,
    [AchievementId("achievement_16")] Achievement16,
    [AchievementId("achievement_17")] Achievement17,
    [AchievementId("achievement_18")] Achievement18,
    [AchievementId("achievement_19")] Achievement19,
    [AchievementId("achievement_20")] Achievement20,
    [AchievementId("achievement_21")] Achievement21,
    [AchievementId("achievement_22")] Achievement22,
    [AchievementId("achievement_23")] Achievement23,
}

public static class AchievementHelper
{
    /// <summary>
    /// Fields only, since enum members are fields, and GetID looks them up as such.
    /// </summary>
    [AttributeUsage(AttributeTargets.Field)]
    public sealed class AchievementIdAttribute(string id) : Attribute
    {
        public string Id => id;
    }

    /// <summary>Empty for none.</summary>
    public static string GetID(this Achievements achievement) =>
        typeof(Achievements).GetField(achievement.ToString())?.GetCustomAttribute<AchievementIdAttribute>()?.Id ?? "";

    /// <summary>None for an id that is not one of the game's.</summary>
    public static Achievements FromID(string id) => Array.Find(Enum.GetValues<Achievements>(), achievement => achievement.GetID() == id);

    public static string Name(this Achievements achievement) => GameTexts.UI($"ACHIEVEMENT_{NumberOf(achievement)}_NAME");
    public static string Description(this Achievements achievement) => GameTexts.UI($"ACHIEVEMENT_{NumberOf(achievement)}_DESCRIPTION");
    public static Sprite Badge(this Achievements achievement) => World.Current.Content.Sprite($"ui-feats/feat-{NumberOf(achievement)}");

    /// <summary>
    /// The distance from Achievement00 in two digits: Achievement07 gives 07, so its name is
    /// ACHIEVEMENT_07_NAME and its badge feat-07.
    /// </summary>
    private static string NumberOf(Achievements achievement) => $"{achievement - Achievements.Achievement00:00}";
}
