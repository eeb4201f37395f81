using Corvane.Content.Levels;
using vorel.Utils.LayerSystem;

namespace Corvane.Content;

/// <summary>Proves on the data that every quest can be begun and finished, and keeps the rules that lessons and views rely on.</summary>
internal sealed class QuestRules
{
    /// <summary>Something in a level, with the names of all classes that it counts as.</summary>
    private sealed record Stand(Level Level, Thing Thing, HashSet<string> Classes);

    private readonly ContentLibrary mLibrary;
    private readonly IReadOnlyList<QuestData> mQuests;
    private readonly List<Stand> mStands = [];

    private QuestRules(ContentLibrary library, IEnumerable<SceneBuilder> scenes)
    {
        (mLibrary, mQuests) = (library, library.Assets<QuestData>());
        foreach (var level in scenes.Where(scene => scene.File.HasRooms).Select(scene => new Level(scene)).Where(level => library.FindAsset<AreaData>(level.Name) is not null))
            mStands.AddRange(level.Things.Select(thing => new Stand(level, thing, ClassesOf(thing))));
    }

    public static void Check(ContentLibrary library, IEnumerable<SceneBuilder> scenes)
    {
        var rules = new QuestRules(library, scenes);
        foreach (var quest in rules.mQuests)
            foreach (string fault in rules.FaultsOf(quest)) library.AllAssets.Complain(quest, fault);
        rules.CheckLessons();
        rules.CheckViews();
        rules.CheckHunts();
    }

    private HashSet<string> ClassesOf(Thing thing)
    {
        var types = thing.Map.Members.Where(member => member.Name is [>= 'A' and <= 'Z', ..]).Select(member => mLibrary.FindClass(member.Name)).ToList();
        foreach (var component in mLibrary.FindTemplate(thing.Template)!.Root.Components) types.Add(component.GetType());
        HashSet<string> names = [thing.Text("class")];
        foreach (var own in types)
            for (var type = own; type is not null; type = type.BaseType) names.Add(type.Name);
        return names;
    }

    // ---- one quest

    private IEnumerable<string> FaultsOf(QuestData quest)
    {
        var before = Before(quest);
        if (before.Contains(quest)) yield return "can never begin: it waits for a quest that comes after it";
        if (quest.QuestGiver is { } giver && !IsScripted(quest) && !ThereFor(quest, before, hasBegun: false).Any(stand => stand.Classes.Contains(giver.Name)))
            yield return $"can never begin: no {giver} stands in a scene when it is due. For a quest that a script starts, name a class that is no quest giver";
        var there = ThereFor(quest, before, hasBegun: true).ToList();
        for (int i = 0; i < quest.Tasks.Length; i++)
            if (quest.Tasks[i] is { } task && WhatLacks(quest, task, there) is { } lack) yield return $"task {i + 1} can never be done: {lack}";
        foreach (var props in quest.Tasks.OfType<TaskDestroyPropData>())
            if (there.Find(stand => stand.Classes.Contains(props.Target.Name) && !stand.Classes.Contains(nameof(ObjectProgressionConfiguration)) && stand.Thing.Text("until") != quest.Name) is { } whole)
                yield return $"{whole.Thing.Name} in {whole.Level.Name} stands there again after the quest that has it destroyed: give it \"until\": \"{quest.Name}\"";
    }

    /// <summary>Its giver is no class that offers quests, so only code can start it.</summary>
    private bool IsScripted(QuestData quest) => quest.QuestGiver is { } giver && mLibrary.FindClass(giver.Name)?.IsAssignableTo(typeof(AbstractQuestGiver)) != true;

    /// <summary>All that must be completed before it can begin.</summary>
    private static HashSet<QuestData> Before(QuestData quest)
    {
        var found = new HashSet<QuestData>();
        var open = new Stack<QuestData>([quest]);
        while (open.TryPop(out var next))
            foreach (var earlier in next.PreRequisites.Where(point => point.DesiredState == QuestStates.Completed).SelectMany(point => point.Quests))
                if (earlier is not null && found.Add(earlier)) open.Push(earlier);
        return found;
    }

    /// <summary>What has not gone for good by then, and doesn't wait for this very quest.</summary>
    private IEnumerable<Stand> ThereFor(QuestData quest, HashSet<QuestData> before, bool hasBegun)
    {
        var later = mQuests.Where(other => Before(other).Contains(quest)).Select(other => other.Name).ToHashSet();
        var done = before.Select(other => other.Name).ToHashSet();
        return mStands.Where(stand =>
        {
            string since = stand.Thing.Text("since"), after = stand.Thing.Text("after");
            return !done.Contains(stand.Thing.Text("until")) && after != quest.Name && !later.Contains(after) && !later.Contains(since) && (hasBegun || since != quest.Name);
        });
    }

    private string? WhatLacks(QuestData quest, TaskData task, List<Stand> everywhere)
    {
        var there = task.RawAreas.Length == 0 ? everywhere : everywhere.FindAll(stand => task.RawAreas.Any(area => area?.SceneName == stand.Level.Name));
        return task switch
        {
            TaskInteractData { Target: { } target } when !there.Any(stand => stand.Classes.IsSupersetOf([target.Name, nameof(AbstractTaskReceiver)])) =>
                $"no {target} with a task receiver stands in its areas",
            TaskInteractData { Target: null } when !IsScripted(quest) => "it has no target, and no script counts for it",
            TaskInteractData delivery when delivery.CollectTasks.FirstOrDefault(take => !CanBeHad(take.ItemToCollect.Item, quest, everywhere)) is { } lacking =>
                $"{lacking.ItemToCollect.Item} is not to be had",
            TaskTriggerData when !IsScripted(quest) && !there.Any(stand => stand.Thing.Text("task") == quest.Name) => "no object of the template \"task\" in its areas names this quest",
            TaskKillData kill when !kill.EnemyType.Any(enemy => there.Any(stand => stand.Classes.Contains(enemy.Name))) =>
                "none of its enemies stands in its areas. Where one is summoned, name it as the \"class\" of that place",
            TaskDestroyPropData props when there.Count(stand => stand.Classes.Contains(props.Target.Name)) < props.Amount => $"fewer than {props.Amount} of {props.Target} stand in its areas",
            TaskCollectData collect when !CanBeHad(collect.ItemToCollect.Item, quest, everywhere) => $"{collect.ItemToCollect.Item} lies nowhere, and is not dropped, sold or given",
            TaskChallengeData when !everywhere.Any(stand => stand.Thing.Template == "portal" && task.RawAreas.Any(area => area.SceneName == stand.Thing.Text("to"))) => "no portal leads to its area",
            TaskFishData when !there.Any(stand => stand.Thing.Template.StartsWith("shoal", StringComparison.Ordinal)) => "no shoal is in its areas",
            _ => null,
        };
    }

    private bool CanBeHad(AbstractItem item, QuestData quest, List<Stand> there) =>
        there.Any(stand => stand.Thing.Gifts.Contains(item.Name) || stand.Thing.Text("item") == item.Name)
        || quest.ItemsGivenWhenQuestStarts.Any(gift => gift.Item == item)
        || mQuests.Any(other => other != quest && !Before(other).Contains(quest) && Offers(other).Any(offer => offer.Item == item))
        || mLibrary.Assets<DropItemManager>().SelectMany(drops => drops.Drop_OwnerSpecified).Any(table =>
            table.ContainsItem(item) && table.DropOwnerTypes.Any(owner => there.Any(stand => stand.Classes.Contains(owner.Name))));

    private static IEnumerable<ItemAmount> Offers(QuestData quest) =>
        [.. quest.Rewards, .. quest.ItemsGivenWhenQuestStarts, .. Enum.GetValues<AbstractNPC_Merchant.StoreTypes>().SelectMany(quest.AddToStore)];

    // ---- lessons and views

    private void CheckLessons()
    {
        var lessons = mQuests.Where(quest => IsScripted(quest) && quest.Tasks.Any(task => task.RawAreas.Any(area => area?.SceneName == "Tutorial"))).ToList();
        for (int i = 0; i < lessons.Count; i++)
        {
            if (!Before(lessons[i]).IsSubsetOf(lessons[..i])) mLibrary.AllAssets.Complain(lessons[i], "the tutorial starts its quests in turn: this one may wait only for those above it");
            if (lessons[i].Tasks.Length > 1 && i < lessons.Count - 1) mLibrary.AllAssets.Complain(lessons[i], "the tutorial counts for one task only: no quest but its last may have more");
        }
        // The lesson in the camp switches between its quest and one that begins with it.
        if (mStands.Find(stand => stand.Level.Name == "Camp")?.Level is not { } camp || camp.Map[nameof(Level_Camp)]?["firstTrail"] is not { } name || mLibrary.FindAsset<QuestData>(name.Text) is not { } taught) return;
        if (!mQuests.Any(other => other is { QuestGiver: null, Dialog: [], PreRequisites: [{ DesiredState: QuestStates.Running, Quests: [var begun] }] } && begun == taught))
            camp.Complain(name, $"the lesson needs two active quests, but no automatic one begins as soon as {taught} runs");
    }

    private void CheckHunts()
    {
        if (mLibrary.Assets<BountyData>() is not [var hunt, ..]) return;
        foreach (var (scene, ids) in BountyManager.CHALLENGE_ROOMS_IDS_PER_AREA_PER_REGION.SelectMany(region => region))
            foreach (string id in ids.Where(id => !mStands.Any(stand => stand.Level.Name == scene && stand.Thing.Text("id") == id && stand.Classes.Contains(nameof(Puzzle_ChallengeRoom)))))
                mLibrary.AllAssets.Complain(hunt, $"hunts are drawn for the fight with the id {id}, but {scene} has none: saved games know it by that id");
        foreach (var kind in BountyManager.BOUNTY_ENEMIES.SelectMany(region => region).SelectMany(area => area))
            if (vorel.Utils.PoolDatabase.ReferenceForAlias(kind.EnemyType.Name) is null) mLibrary.AllAssets.Complain(hunt, $"hunts need a pool of {kind.EnemyType.Name}: give the class a PoolElementDescriptor");
    }

    private void CheckViews()
    {
        foreach (var view in mLibrary.AllTemplates.All.Where(template => template.Name.StartsWith("Prefabs/Views/", StringComparison.Ordinal) && template.Root.Find<IInputReceivable>() is not null))
            foreach (var child in view.Root.Children)
                if (child.Find<LayerSlice>() is null) mLibrary.AllTemplates.Complain(view, $"every direct child of a view needs a LayerSlice, and \"{child.Name}\" has none");
    }
}
