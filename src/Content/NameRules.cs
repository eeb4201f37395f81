using Corvane.Content.Levels;

namespace Corvane.Content;

/// <summary>What content names by mere texts must exist: lines, speakers, places, effects. Names of assets are checked where they are read.</summary>
internal sealed class NameRules
{
    private readonly ContentLibrary mLibrary;

    private NameRules(ContentLibrary library) => mLibrary = library;

    public static void Check(ContentLibrary library, IEnumerable<SceneBuilder> scenes)
    {
        var rules = new NameRules(library);
        rules.CheckTexts();
        foreach (var template in library.AllTemplates.Nodes) rules.CheckLines(template, library.AllTemplates.Complain);
        foreach (var scene in scenes) rules.CheckLines(scene.File.Map, scene.File.Complain);
        rules.CheckSpeakers();
        rules.CheckEffects();
        foreach (var level in scenes.Where(scene => scene.File.HasRooms).Select(scene => new Level(scene))) rules.Check(level);
    }

    // ---- texts

    private void CheckTexts()
    {
        foreach (var template in mLibrary.AllTemplates.All)
        {
            void Complain(string text) => mLibrary.AllTemplates.Complain(template, text);
            var labels = new List<LocalizedUIText>();
            template.Root.FindAllBelow(labels, inactiveToo: true);
            foreach (var label in labels.Where(label => !label.IsStringNullOrEmpty())) Ask(label.Sheet, label.LocalizationKey, Complain);
            if (template.Root.Find<InteractableGameObject>() is { } usable) Ask(LocalizationSheets.UI, usable.InteractSubtitleID, Complain);
        }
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
        {
            Ask(speaker, LocalizationSheets.NPCs, [speaker.NameLocalizationID, .. speaker.LinesLocalizationID]);
            foreach (var line in speaker.QuestNpcLines) Ask(speaker, line.Sheet, line.LineID);
        }
        foreach (var quest in mLibrary.Assets<QuestData>())
        {
            var tasks = quest.Tasks.OfType<TaskData>().ToList();
            var lines = quest.Dialog.Concat(quest.ConversationsPerNPC.SelectMany(who => who.Conversation)).Concat(tasks.OfType<TaskInteractData>().SelectMany(task => task.TaskDialog));
            Ask(quest, LocalizationSheets.Quest, [quest.NameLocalizationID, quest.DescriptionLocalizationID, .. lines.Select(line => line.LocalizationID)]);
            Ask(quest, LocalizationSheets.Quest, [.. tasks.Where(task => task.OverrideText).Select(task => task.TextLocalizationID)]);
            foreach (var enemy in tasks.OfType<TaskKillData>().Where(task => !task.OverrideText).SelectMany(task => task.EnemyType)) AskName(quest, enemy);
        }
    }

    /// <summary>A task without a text of its own lists its enemies by name.</summary>
    private void AskName(QuestData quest, ClassReference enemy)
    {
        if (GameTexts.Enemies.KeyOf(enemy) is { } key) Ask(quest, LocalizationSheets.Default, key);
        else mLibrary.AllAssets.Complain(quest, $"calls {enemy} \"???\": give it a key in GameTexts.Enemies and a name in texts/Default.csv, or the task a \"text\"");
    }

    private void Ask(Asset asset, LocalizationSheets sheet, params string[] keys)
    {
        foreach (string key in keys) Ask(sheet, key, text => mLibrary.AllAssets.Complain(asset, text));
    }

    private void Ask(LocalizationSheets sheet, string key, Action<string> complain)
    {
        if (mLibrary.Sheets.GetValueOrDefault(sheet.ToString()) is not { } texts) complain($"there is no texts/{sheet}.csv, which should have \"{key}\"");
        else if (!texts.Has(key)) complain($"texts/{sheet}.csv has no \"{key}\"{Spelling.Suggest(key, texts.Keys)}");
    }

    /// <summary>Lines like { "Q_A_0_0_VINES": "NPC_Companion" }, wherever they stand.</summary>
    private void CheckLines(ContentNode node, Action<ContentNode, string> complain)
    {
        foreach (var member in node.Members)
        {
            CheckLines(member.Value, complain);
            if (member.Name is [>= 'A' and <= 'Z', ..] && mLibrary.FindAsset<Speaker>(member.Value.Text) is not null && !mLibrary.Sheets.Values.Any(sheet => sheet.Has(member.Name)))
                complain(node.KeyOf(member), $"no sheet has the text \"{member.Name}\"{Spelling.Suggest(member.Name, mLibrary.Sheets.Values.SelectMany(sheet => sheet.Keys))}");
        }
        foreach (var item in node.Items) CheckLines(item, complain);
    }

    // ---- people, effects and places

    private void CheckSpeakers()
    {
        foreach (var speaker in mLibrary.Assets<Speaker>())
            if (mLibrary.FindClass(speaker.ToString()) is null)
                mLibrary.AllAssets.Complain(speaker, "a speaker is called like his class, and there is none of this name");
    }

    /// <summary>Code takes effects by their names, and each name has its template.</summary>
    private void CheckEffects()
    {
        const string FOLDER = "Particles/";
        var templates = mLibrary.AllTemplates;
        string[] names = [.. Enum.GetNames<ParticleAlias>().Where(name => name != nameof(ParticleAlias.None)), .. Enum.GetNames<TrailAlias>()];
        foreach (var template in templates.All.Where(template => template.Name.StartsWith(FOLDER, StringComparison.Ordinal)))
        {
            string name = template.Name[FOLDER.Length..];
            if (!names.Contains(name)) templates.Complain(template, $"the game knows no effect of this name{Spelling.Suggest(name, names)}");
        }
        if (templates.Find(FOLDER + ParticleAlias.DefaultParticle) is not { } standIn) return;
        foreach (string name in names.Where(name => templates.Find(FOLDER + name) is null)) templates.Complain(standIn, $"must stand in for {name}, which has no template");
    }

    private void Check(Level level)
    {
        foreach (var goal in level.Objects.Where(thing => thing.Map["aim"] is not null))
            foreach (string key in goal.Texts("lines").Append(goal.Text("title")).Append(goal.Text("aim"))) Ask(LocalizationSheets.Challenges, key, text => level.Complain(goal, text));
        bool isForDevelopers = level.Name.StartsWith("gallery ", StringComparison.Ordinal);
        if (!isForDevelopers && mLibrary.FindAsset<AreaData>(level.Name) is null) level.Complain(level.Map, $"data/areas.json has no \"{level.Name}\"");
        foreach (var thing in level.Objects)
        {
            if (thing.Template == "board") Ask(LocalizationSheets.Default, thing.Text("shows"), text => level.Complain(thing, text));
            if (thing.Template == "npc hermit-on-tour") Ask(LocalizationSheets.NPCs, thing.Text("says"), text => level.Complain(thing, text));
            if (thing.Template == "wall" && thing.Map["says"] is { } line) Ask(LocalizationSheets.Quest, line.Text, text => level.Complain(thing, text));
        }
    }
}
