using vorel.Corvane.Characters;
using vorel.Corvane.Props;

/// <summary>Gives everything in a level that helps to find the way its icon, and marks the places where quests can go on.</summary>
public sealed class MiniMap_Icons_Controller : IDisposable
{
    private const int MAX_ICON_QUEST_SHOW = 5;           // of each quest

    private readonly MiniMap mMap;
    private readonly MiniMapImage mImage;
    private readonly GameState mGame;
    private readonly MiniMap_Icon_Hero mHero;
    private readonly List<MiniMap_Icon> mIcons = [];
    private readonly List<MiniMap_Icon_SceneTransition> mExits = [];
    private readonly List<MiniMap_Icon_Quest> mMiniMapQuestIcons = [];
    private readonly Dictionary<QuestData, List<MiniMap_Icon_Quest>> mIconsByQuest = [];
    private readonly List<AbstractEnemy> mEnemies = All<AbstractEnemy>();
    private readonly List<AbstractPuzzleSummon> mIncompletedPuzzlesSummon = All<AbstractPuzzleSummon>().FindAll(fight => !fight.IsSolved);

    public MiniMap_Icons_Controller(MiniMap map, MiniMapImage image, GameState game)
    {
        (mMap, mImage, mGame) = (map, image, game);
        SetMiniMapOthersIcons();
        SetMiniMapShoalIcons();
        SetMiniMapBountyIcon();
        mHero = new(image, MainCharacter.Instance!);
        foreach (var fight in mIncompletedPuzzlesSummon) fight.OnChallengeRoomStarted += HandleChallengeRoomStarted;
        QuestSystemManager.EvtAnyQuestUpdated += OnQuestUpdated;
        QuestSystemManager.EvtTaskDidUpdate += OnQuestUpdated;
        SetMiniMapQuestIcons();
    }

    public void Dispose()
    {
        QuestSystemManager.EvtAnyQuestUpdated -= OnQuestUpdated;
        QuestSystemManager.EvtTaskDidUpdate -= OnQuestUpdated;
        if (!mImage) return;                             // the program ends
        foreach (var icon in AllIcons) icon.Remove();
    }

    internal IReadOnlyList<MiniMap_Icon_Quest> QuestIcons => mMiniMapQuestIcons;

    private IEnumerable<MiniMap_Icon> AllIcons => [.. mIcons, .. mMiniMapQuestIcons, mHero];

    /// <summary>For play scripts: minimap.icons[NAME OF THE OBJECT].mark</summary>
    internal object Describe() => AllIcons.Where(icon => icon.IsShown).Select(icon => new { icon.Target.Name, Mark = Path.GetFileName(icon.Picture.Sprite!.Name) }).ToArray();

    /// <summary>Inactive ones too: people come and go with the story, and enemies wait for their wave.</summary>
    internal static List<T> All<T>() where T : class
    {
        var found = new List<T>();
        foreach (var root in World.Current.Roots)
            if (root.Find<RoomPlan>()) root.FindAllBelow(found, inactiveToo: true);
        return found;
    }

    public void Show(in MiniMapCamera.View view, MapViewsMode mode)
    {
        RefreshNearestQuestIcons();
        foreach (var icon in mIcons) icon.Show(view, mode);
        foreach (var icon in mMiniMapQuestIcons) icon.Show(view, mode);
        mHero.Show(view, mode);
    }

    public void Reveal()
    {
        foreach (var icon in mIcons) icon.Reveal(mMap.MiniMapMesh);
    }

    // ---- things of the level

    private void SetMiniMapOthersIcons()
    {
        foreach (var platform in All<MovingPlatform>()) mIcons.Add(new MiniMap_Icon_MovingPlatform(mImage, platform, mGame));
        foreach (var hatch in All<HatchRegular>())
            if (!hatch.FindAbove<MovingPlatform>()) mIcons.Add(new MiniMap_Icon_Hatch(mImage, hatch));
        foreach (var exit in All<TriggerSceneTransition>()) mExits.Add(Add(new MiniMap_Icon_SceneTransition(mImage, exit, mGame)));
        foreach (var checkpoint in All<CheckpointInteractable>())
            if (!checkpoint.IsInvisible) FollowCheckpoints(Add(new MiniMap_Icon_Checkpoint(mImage, checkpoint)).HandleCheckpointStateRefreshed);
        if (All<WaypointInteractable>() is [var waypoint, ..]) FollowCheckpoints(Add(new MiniMap_Icon_Waypoint(mImage, waypoint)).HandleWaypointStateRefreshed);
    }

    private void SetMiniMapShoalIcons()
    {
        foreach (var shoal in All<Puzzle_Shoal>()) mIcons.Add(new MiniMap_Icon_Shoal(mImage, shoal));
    }

    private void SetMiniMapBountyIcon()
    {
        if (BountyController.Instance.Alive() is { } hunt && All<Puzzle_ChallengeRoom>().Find(hunt.HasBountyEnemy) is { } room) mIcons.Add(new MiniMap_Icon_Bounty(mImage, room, hunt));
    }

    private T Add<T>(T icon) where T : MiniMap_Icon
    {
        mIcons.Add(icon);
        return icon;
    }

    private static void FollowCheckpoints(Action refresh)
    {
        refresh();
        SubAreaManager.Instance!.CheckpointActivated += refresh;
        SubAreaManager.Instance.CheckpointDestroyed += refresh;
    }

    // ---- quests

    private void OnQuestUpdated(QuestProgress progress) => SetMiniMapQuestIcons();

    private void HandleChallengeRoomStarted(AbstractPuzzleSummon fight)
    {
        if (mIncompletedPuzzlesSummon.Remove(fight)) SetMiniMapQuestIcons();
    }

    public void SetMiniMapQuestIcons()
    {
        ClearQuestIcons();
        var givers = All<AbstractQuestGiver>();
        foreach (var quest in GameConfigurations.Instance.AllQuests)
        {
            var state = quest.GetQuestState();
            if (state == QuestStates.Available && givers.Find(giver => giver.GetType() == quest.QuestGiver?.Type && giver.Object.ActiveInHierarchy) is { } first) CreateQuestIcon(first.Object, quest);
            if (state != QuestStates.Running) continue;
            foreach (var task in quest.Tasks)
                if (task.GetTaskState() == QuestStates.Running)
                    foreach (var place in PlacesOf(task)) CreateQuestIcon(place.Object, quest);
        }
        foreach (var exit in mExits)
            if (exit.HasQuestIcon) SetQuestIcons(exit);
        RefreshNearestQuestIcons();
    }

    private void ClearQuestIcons()
    {
        foreach (var icon in mMiniMapQuestIcons) icon.Remove();
        mMiniMapQuestIcons.Clear();
        mIconsByQuest.Clear();
    }

    /// <summary>Marks an exit for each task in the area behind it, done or not.</summary>
    private void SetQuestIcons(MiniMap_Icon_SceneTransition exit)
    {
        foreach (var progress in mGame.ActiveQuestProgresses)
            foreach (var task in progress.Data.Tasks)
                if (Array.IndexOf(task.RawAreas, exit.Area) >= 0) CreateQuestIcon(exit.Target, progress.Data);
    }

    /// <summary>Enemies and props that only derive from the class that the task names aren't marked.</summary>
    private IEnumerable<Component> PlacesOf(TaskData task) => task switch
    {
        TaskInteractData talk => All<AbstractTaskReceiver>().FindAll(receiver => receiver.IsTargetOf(talk)),
        TaskCollectData { ItemToCollect.Item: var item } =>
        [
            .. EnemiesAndFights(enemy => DropItemManager.Instance.FindOwnTable(enemy.GetType())?.ContainsItem(item) == true),
            .. All<Chest>().FindAll(chest => chest.ChestItems.Any(entry => entry.Item == item)),
        ],
        TaskKillData kill => EnemiesAndFights(enemy => kill.Contains(enemy.GetType())),
        TaskDestroyPropData { TargetProp: { } target } => All<BaseGroundProp>().FindAll(prop => prop.GetType() == target && !prop.GetIsDestroyed()),
        TaskTriggerData => All<TaskTriggerBehaviour>().FindAll(trigger => trigger.Task == task),
        TaskChallengeData => All<ChallengePortal>().FindAll(portal => portal.IsPortalQuestRunning),
        _ => [],
    };

    /// <summary>A fight that has not begun stands for its enemies.</summary>
    private List<Component> EnemiesAndFights(Func<AbstractEnemy, bool> counts)
    {
        var places = new List<Component>();
        foreach (var enemy in mEnemies)
        {
            if (!enemy || enemy.IsDead || !counts(enemy)) continue;
            Component place = enemy.FindAbove<AbstractPuzzleSummon>() is { } fight && mIncompletedPuzzlesSummon.Contains(fight) ? fight : enemy;
            if (!places.Contains(place)) places.Add(place);
        }
        return places;
    }

    private void CreateQuestIcon(SceneObject place, QuestData quest)
    {
        var icon = mMiniMapQuestIcons.Find(icon => ReferenceEquals(icon.Target, place));
        if (icon is null) mMiniMapQuestIcons.Add(icon = new(mImage, place));
        if (!mIconsByQuest.TryGetValue(quest, out var icons)) mIconsByQuest[quest] = icons = [];
        if (!icons.Contains(icon)) icons.Add(icon);
        icon.Refresh(quest);
    }

    private void RefreshNearestQuestIcons()
    {
        foreach (var icon in mMiniMapQuestIcons) icon.IsNearest = false;
        foreach (var icons in mIconsByQuest.Values)
            for (int i = 0; i < icons.Count; i++)
                icons[i].IsNearest |= icons[i].IsPresent && (icons.Count <= MAX_ICON_QUEST_SHOW || CountNearer(icons, i) < MAX_ICON_QUEST_SHOW);
    }

    /// <summary>Of two at the same distance, the earlier one counts as nearer.</summary>
    private int CountNearer(List<MiniMap_Icon_Quest> icons, int than)
    {
        var (count, distance) = (0, SquaredDistanceOf(icons[than]));
        for (int i = 0; i < icons.Count; i++)
            if (icons[i].IsPresent && SquaredDistanceOf(icons[i]) is var other && (other < distance || other == distance && i < than)) count++;
        return count;
    }

    private float SquaredDistanceOf(MiniMap_Icon icon) => mHero.Target && icon.Target ? (icon.Target.Position - mHero.Place).RemoveY().LengthSquared() : 0;
}
