/// <summary>
/// The quest log: a card for each running quest of one region. The selected card is open, its quest hops on the map, and the map marks only
/// where that one goes on.
/// </summary>
public sealed class QuestModule : RegionListModule
{
    [Content("the cards hang below it")] private SceneObject _nodeContainer = null!;
    [Content("shown instead of an empty list")] private SceneObject _emptyText = null!;

    public List<QuestNode> InstancedNodes { get; } = [];
    public QuestNode? SelectedNode { get; private set; }

    public override bool HasEntries => InstancedNodes.Count > 0;

    public override void OpenModule()
    {
        base.OpenModule();
        var (here, taskAreas) = (AreaData.CurrentArea().Region, TaskAreas);
        bool isBusyElsewhere = taskAreas.Count > 0 && !taskAreas.Exists(area => area.Region == here);
        var followed = Game.ActiveQuestProgresses.Find(static quest => quest.Data == MiniMap_Icon_Quest.FollowedQuest);
        ShowRegions([.. Game.VisitedAreas, .. taskAreas], followed?.Data.GetRegion() ?? (isBusyElsewhere ? taskAreas[0].Region : here));
        if (InstancedNodes.Find(node => node.QProgress == followed) is { } card) SelectNode(card);
        else SelectFirst();
    }

    protected override void CreateEntries()
    {
        foreach (var quest in Game.ActiveQuestProgresses)
        {
            if (quest.Data.GetRegion() != SelectedTab.Region) continue;
            var node = AddEntry<QuestNode>(_nodeContainer);
            InstancedNodes.Add(node);
            node.Object.Name = $"QuestNode {InstancedNodes.Count}";
            node.ConfigureNode(quest);
            RegisterButton(node.Object, () =>
            {
                AudioManager.Play(AudioID.Interface_UI_Navigate);
                SelectNode(node);
                if (CanFollow) Follow();
            });
        }
        _emptyText.Active = !HasEntries;
        // Also of quests that are listed in another region; but one that lasts the whole game can't go on for most of it.
        Map.MarkGoals(Game.ActiveQuestProgresses.FindAll(static quest => !quest.Data.Lasting));
    }

    protected override void RemoveEntries()
    {
        foreach (var node in InstancedNodes)
        {
            UnregisterButton(node.Object);
            node.ReturnToPool();
        }
        InstancedNodes.Clear();
        SelectedNode = null;
    }

    public override void SelectFirst()
    {
        if (HasEntries) SelectNode(InstancedNodes[0]);
    }

    public override void StepInList(int by)
    {
        if (MenuSounds.StepIn(InstancedNodes, SelectedNode, by) is { } node) SelectNode(node);
    }

    public void SelectNode(QuestNode node)
    {
        if (Locked) return;
        Deselect();
        SelectedNode = node;
        node.SetSelected(true);
        Map.SetMapToQuest(node.QProgress);
        MoveCursorTo(node.RectTrans);
    }

    protected override void Deselect() => SelectedNode.Alive()?.SetSelected(false);

    public bool CanFollow => !Locked && QuestTracker.IsSwitchedOn && SelectedNode && SelectedNode.QProgress.Data != MiniMap_Icon_Quest.FollowedQuest;

    /// <summary>The tracker turns to the selected quest.</summary>
    public void Follow()
    {
        AudioManager.Play(AudioID.Interface_Tracker_Next);
        QuestTracker.Instance.TrackQuest(SelectedNode!.QProgress);
        foreach (var node in InstancedNodes) node.WriteName();
    }
}

public sealed class InputReceiverQuest : InputReceiverRegionList<QuestModule>
{
    private readonly MenuHint[] mOnCard = [new(Commands.TALK, "BUTTON_FOLLOW"), MenuHint.BackOrClose];

    private bool CanFollow => !Module.IsSelectingSideTabs && Module.CanFollow;

    public override MenuHint[] Hints => CanFollow ? mOnCard : base.Hints;

    protected override void TestInList()
    {
        if (CanFollow && IsConfirmPressed) Module.Follow();
        else base.TestInList();
    }
}
