/// <summary>
/// The quest log: a card for each running quest of one region. The token of the selected card's quest hops on the map.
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
        ShowRegions([.. Game.VisitedAreas, .. taskAreas], isBusyElsewhere ? taskAreas[0].Region : here);
        SelectFirst();
    }

    protected override void CreateElements()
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
            });
        }
        _emptyText.Active = !HasEntries;
    }

    protected override void RemoveElements()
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

    protected override void StepInList(int by)
    {
        if (MenuSounds.StepIn(InstancedNodes, SelectedNode, by) is { } node) SelectNode(node);
    }

    public void SelectNode(QuestNode node)
    {
        if (Locked) return;
        Deselect();
        SelectedNode = node;
        node.TurnToSelected();
        Map.SetMapToQuest(node.QProgress);
        MoveCursorTo(node.RectTrans);
    }

    protected override void Deselect() => SelectedNode.Alive()?.TurnToDeselected();
}

public sealed class InputReceiverQuest : InputReceiverRegionList<QuestModule>;
