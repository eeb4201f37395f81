using vorel.Corvane.Characters;

namespace vorel.Corvane.Props;

[ContentData]
public sealed class QuestPointLine
{
    [Content("always, unless set")] public QuestPoint? LineCondition { get; init; }
    [Content("of the sheet Quest")] public DialogProperties[] Lines { get; init; } = [];
}

/// <summary>Keeps the hero out until quests have come far enough: somebody says why, and he walks back by himself. Nothing of it is solid.</summary>
public sealed class InvisibleWall : Behaviour
{
    public enum BoolOps { And, Or }

    /// <summary>Of any wall. During the walk back no wall stops the hero anyway.</summary>
    private static bool sIsDialogShowing;

    [Content("open the wall")] private List<QuestPoint> _passConditions = [];
    [Content("whether all of them must be met, or one")] private BoolOps _operation;
    [Content("the last one whose condition is met is said")] private List<QuestPointLine> _wallLines = [];

    // What most walls need, in short.
    [Content("open when this quest is completed")] private QuestData? _until;
    [Content("open when this quest has begun")] private QuestData? _begun;
    [Content("key of the one line that is said; sheet Quest")] private string? _says;
    [Content("who says it")] private ClassReference? _speaker;
    [Content("not there until a lesson switches it on")] private bool _isAsleep;

    private InvisibleWall_Volume? mTriggeredWall;

    public IReadOnlyList<QuestPointLine> WallLines => _wallLines;

    public bool LetsPass => _operation == BoolOps.And ? _passConditions.TrueForAll(IsMet) : _passConditions.Exists(IsMet);

    private static bool IsMet(QuestPoint? point) => point?.HasMetConditions(false) ?? true;

    protected override void OnCreated()
    {
        sIsDialogShowing = false;                        // a scene may have ended in the middle of one
        foreach (var volume in Volumes()) volume.EventEnteredTrigger += OnSomethingEnteredTrigger;
    }

    protected override void OnDestroyed() => DialogView.EventDialogViewDidClose -= MovePlayerOnDialogViewClosed;

    private List<InvisibleWall_Volume> Volumes()
    {
        var volumes = new List<InvisibleWall_Volume>();
        Object.FindAllBelow(volumes, inactiveToo: true);
        return volumes;
    }

    private void OnSomethingEnteredTrigger(InvisibleWall_Volume volume, Collider other)
    {
        if (other.Hero() is not { } hero || hero.StateMachine.CurrentState is VudOverState_AutoWalking || LetsPass) return;
        mTriggeredWall = volume;
        if (sIsDialogShowing) return;
        if (_wallLines.FindLast(line => line.Lines.Length > 0 && IsMet(line.LineCondition)) is not { } said)
        {
            WalkBack();
            return;
        }
        sIsDialogShowing = true;
        DialogManager.StartDialog(said.Lines, LocalizationSheets.Quest, pauseGame: true);
        DialogView.EventDialogViewDidClose += MovePlayerOnDialogViewClosed;
    }

    private void MovePlayerOnDialogViewClosed(DialogView view)
    {
        DialogView.EventDialogViewDidClose -= MovePlayerOnDialogViewClosed;
        sIsDialogShowing = false;
        WalkBack();
    }

    private void WalkBack()
    {
        if (!mTriggeredWall || !mTriggeredWall.Target || MainCharacter.Instance.Alive() is not { } hero) return;
        hero.StateMachine.InterpretMessage(eStateMachineMessage.StartAutoWalk, new StateDataPack_VudOver_AutoWalk(mTriggeredWall.Target.Position.RemoveY()));
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (_until is not null) _passConditions.Add(new(QuestStates.Completed, _until));
        if (_begun is not null) (_passConditions, _operation) = ([.. _passConditions, new(QuestStates.Running, _begun), new(QuestStates.Completed, _begun)], BoolOps.Or);
        if (_says is not null) _wallLines.Insert(0, new() { Lines = [DialogProperties.Of(_says, _speaker)] });
        if (_isAsleep) Object.Active = false;
        if (Volumes().Count == 0) complain("a wall needs a trigger with an InvisibleWall_Volume");
        if (_passConditions.Count == 0 && _operation == BoolOps.And) complain("it lets everybody pass: say \"until\" or \"begun\"");
    }
}

/// <summary>One trigger of an <see cref="InvisibleWall"/>.</summary>
public sealed class InvisibleWall_Volume : Behaviour
{
    public event Action<InvisibleWall_Volume, Collider>? EventEnteredTrigger;

    [Content("where the hero walks back to")] public SceneObject? Target { get; private set; }

    public Vector3 Size => Find<BoxCollider>()!.Size;

    protected override void OnTriggerEntered(Touch touch) => EventEnteredTrigger?.Invoke(this, touch.Other);

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<BoxCollider>() is not { IsTrigger: true }) complain("InvisibleWall_Volume needs a BoxCollider beside it that is a trigger");
    }
}
