using Corvane.Content.Levels;

namespace Corvane.Content;

/// <summary>Whatever data and levels name must exist: texts, items, quests, speakers, places.</summary>
internal sealed class NameRules
{
    private static readonly string[] sQuests = ["since", "after", "opens", "quest", "task"];
    private static readonly string[] sItems = ["key", "item"];

    private readonly ContentLibrary mLibrary;
    private readonly Dictionary<LocalizationSheets, HashSet<string>> mTexts;

    private NameRules(ContentLibrary library, string output)
    {
        mLibrary = library;
        mTexts = Enum.GetValues<LocalizationSheets>().ToDictionary(sheet => sheet, sheet => KeysOf(Path.Combine(output, "texts", $"{sheet}.csv")));
    }

    /// <param name="output">What the content build has written.</param>
    public static void Check(ContentLibrary library, IEnumerable<SceneBuilder> scenes, string output)
    {
        var rules = new NameRules(library, output);
        rules.CheckTexts();
        rules.CheckSpeakers();
        foreach (var level in scenes.Where(scene => scene.File.HasRooms).Select(scene => new Level(scene))) rules.Check(level);
    }

    // ---- texts

    private void CheckTexts()
    {
        foreach (var item in mLibrary.Assets<AbstractItem>())
        {
            Ask(item, LocalizationSheets.Items, item.ItemNameLocalizationID, item.ItemDescriptionLocalizationID);
            if (item.ItemCategoryLocalizationID != "") Ask(item, LocalizationSheets.Items, item.ItemCategoryLocalizationID);
            if (item is AbstractWeapon weapon) Ask(item, LocalizationSheets.Items, weapon.ItemSummaryLocalizationID);
            if (item is Item_Armor armor) Ask(item, LocalizationSheets.Items, armor.ItemSummaryLocalizationID);
            if (item is Item_Enchantment gem) Ask(item, LocalizationSheets.Items, gem.ItemDescriptionLocalizationID_Armor);
        }
        foreach (var area in mLibrary.Assets<AreaData>()) Ask(area, LocalizationSheets.UI, area.AreaNameID);
        foreach (var region in mLibrary.Assets<RegionData>()) Ask(region, LocalizationSheets.UI, region.RegionNameLocalizationID);
        foreach (var owner in mLibrary.Assets<StoreOwner>()) Ask(owner, LocalizationSheets.NPCs, owner.NameLocalizationID, owner.StoreLocalizationID);
        foreach (var speaker in mLibrary.Assets<Speaker>())
            Ask(speaker, LocalizationSheets.NPCs, [speaker.NameLocalizationID, .. speaker.LinesLocalizationID, .. speaker.QuestNpcLines.Select(line => line.LineID)]);
        foreach (var quest in mLibrary.Assets<QuestData>())
        {
            var tasks = quest.Tasks.OfType<TaskData>().ToList();
            var lines = quest.Dialog.Concat(quest.ConversationsPerNPC.SelectMany(who => who.Conversation)).Concat(tasks.OfType<TaskInteractData>().SelectMany(task => task.TaskDialog));
            Ask(quest, LocalizationSheets.Quest, [quest.NameLocalizationID, quest.DescriptionLocalizationID, .. lines.Select(line => line.LocalizationID)]);
            Ask(quest, LocalizationSheets.Quest, [.. tasks.Where(task => task.OverrideText).Select(task => task.TextLocalizationID)]);
        }
    }

    private void Ask(Asset asset, LocalizationSheets sheet, params string[] keys)
    {
        foreach (string key in keys)
            if (!mTexts[sheet].Contains(key)) mLibrary.AllAssets.Complain(asset, $"texts/{sheet}.csv has no \"{key}\"{Spelling.Suggest(key, mTexts[sheet])}");
    }

    /// <summary>The first column of a sheet; cells in quotes may have several lines.</summary>
    private static HashSet<string> KeysOf(string file)
    {
        var keys = new HashSet<string>();
        if (!File.Exists(file)) return keys;
        string text = File.ReadAllText(file);
        bool isQuoted = false;
        for (int at = 0, lineStart = 0; at < text.Length; at++)
        {
            if (text[at] == '"') isQuoted = !isQuoted;
            else if (text[at] == '\n' && !isQuoted) lineStart = at + 1;
            else if (text[at] == ',' && lineStart >= 0)
            {
                keys.Add(text[lineStart..at]);
                lineStart = -1;
            }
        }
        return keys;
    }

    // ---- people, items and quests

    private void CheckSpeakers()
    {
        var toCome = mLibrary.AllAssets.Fields.ClassesToCome;
        foreach (var speaker in mLibrary.Assets<Speaker>())
            if (mLibrary.FindClass(speaker.ToString()) is null && !toCome.Contains(speaker.ToString()))
                mLibrary.AllAssets.Complain(speaker, $"a speaker is called like his class, and there is none of this name{Spelling.Suggest(speaker.ToString(), toCome)}");
    }

    private void Check(Level level)
    {
        if (mLibrary.FindAsset<AreaData>(level.Name) is null) level.Complain(level.Map, $"data/areas.json has no \"{level.Name}\"");
        foreach (var thing in level.Objects)
        {
            foreach (string item in thing.Gifts.Concat(sItems.Select(thing.Text)).Where(name => name != "")) Ask<AbstractItem>(level, thing, item);
            foreach (string quest in sQuests.Select(thing.Text).Where(name => name != "")) Ask<QuestData>(level, thing, quest);
        }
    }

    private void Ask<T>(Level level, Thing thing, string name) where T : Asset
    {
        if (mLibrary.FindAsset<T>(name) is null) level.Complain(thing, mLibrary.AllAssets.WhyNot(name, typeof(T)));
    }
}
