/// <summary>A fight behind gates: they fall when the hero steps in, and rise when it is won.</summary>
public class Puzzle_ChallengeRoom : AbstractPuzzleSummon, IWarnableElement
{
    [Content("each of them needs this fight")] private List<Puzzle_Gate> _gates = [];
    [Content("while it is met, the fight counts as won")] private QuestPoint? _questPoint;

    [Content("the camera shows it falling, and then the first wave comes")] public Puzzle_Gate? GateBlockedFocus { get; private set; }
    [Content("the camera shows it rising")] public Puzzle_Gate? GateSolvedFocus { get; private set; }

    public IReadOnlyList<Puzzle_Gate> Gates => _gates;
    public Puzzle_ChallengeRoom_GatesParent? GatesParent => FindBelow<Puzzle_ChallengeRoom_GatesParent>();
    public eGateOpeningMode GateOpeningMode => eGateOpeningMode.ChallengeRoom;

    protected override void OnCreated()
    {
        if (_questPoint is not null && !IsSolved && _questPoint.HasMetConditions(checkIfPassCondition: false)) ObjectProgression.CompleteProgress();
        base.OnCreated();
    }

    protected override void OnFirstFrame()
    {
        if (IsSolved) ActivateGateCameraAnimation(null);
        base.OnFirstFrame();
    }

    /// <summary>Of its gates, the camera shows this one only.</summary>
    public void ActivateGateCameraAnimation(Puzzle_Gate? focus)
    {
        foreach (var gate in _gates) gate.SetHasCameraAnimation(gate == focus);
    }

    public void ResetGateCamerasMoveEvent()
    {
        foreach (var gate in _gates) gate.ResetCameraMoveEvent();
    }

    protected override void OnTriggerEnterWhenPuzzleNotSolved()
    {
        Fight.BeginIn(Object);
        AudioManager.Play(AudioID.Puzzle_ChallengeRoom_Start);
        LockIn(withoutShowcase: StartChallengeRoom);
    }

    protected void LockIn(Action withoutShowcase)
    {
        IsTriggerArmed = false;
        ActivateGateCameraAnimation(GateBlockedFocus);
        bool isShown = GateBlockedFocus && GateBlockedFocus.IsOpen;
        if (isShown) GateBlockedFocus!.GateCameraMovementFinished += StartChallengeRoom;
        Warner.ChangeClearState(false);
        if (!isShown) withoutShowcase();
    }

    public override void StartChallengeRoom()
    {
        ResetGateCamerasMoveEvent();
        if (!IsSolved || !TryArmForBounty()) base.StartChallengeRoom();
    }

    protected override void StartWave(int wave)
    {
        StartAggressiveEnemies = true;
        base.StartWave(wave);
    }

    /// <summary>Or the next level would keep this one in memory.</summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Fight.EndIn(Object);
    }

    protected override void HandleWarnableClearStateChanged(bool statusClear)
    {
        if (statusClear) Fight.EndIn(Object);
        if (statusClear && !IsSolved) ActivateGateCameraAnimation(GateSolvedFocus);
        base.HandleWarnableClearStateChanged(statusClear);
    }

    // ---- the daily hunt

    private bool HasBounty => BountyController.Instance && BountyController.Instance.HasBountyEnemy(this);

    private bool TryArmForBounty() => IsTriggerArmed = HasBounty;

    protected override void OnTriggerEnterWhenCompleted()
    {
        IsTriggerArmed = false;
        if (!HasBounty) return;                                  // its time has run out on the way
        Fight.BeginIn(Object);
        foreach (var gate in _gates) gate.ForceClose();
        BountyController.Instance!.SpawnBountyEnemies(this);
    }

    public void OpenGates()
    {
        Fight.EndIn(Object);
        foreach (var gate in _gates) gate.ForceAnimatedOpen();
    }

    /// <summary>A leader who has not been beaten comes again.</summary>
    public void EndHunt()
    {
        OpenGates();
        RestoreMusic();
        TryArmForBounty();
    }

    // ---- content

    protected override void OnPlaced(Action<string> complain)
    {
        base.OnPlaced(complain);
        var parent = AddChild<Puzzle_ChallengeRoom_GatesParent>(Object, "gates");
        foreach (var gate in _gates) gate.Alive()?.Object.SetParent(parent);
        if (!ObjectProgression.HasOwnId) Object.Add<ChallengeRoomWithoutBountyMark>();
        if (GateBlockedFocus) GateBlockedFocus.InitiallyOpened = true;
        foreach (var focus in new[] { GateBlockedFocus, GateSolvedFocus })
            if (focus && !_gates.Contains(focus)) complain($"{focus.Name} is not one of its gates");
        if (_gates.Count == 0 || GateBlockedFocus || Find<Puzzle_ChallengeRoom_ICanHaveSpecialEnemyWithoutCameraAnim>()) return;
        var special = new List<ISpecialEnemy>();
        Object.FindAllBelow(special, inactiveToo: true);
        if (special.Exists(enemy => enemy.HasCinematicAnimation)) complain("an enemy makes an entrance here while the gates fall unseen: name the one that the camera \"shows\" first");
    }
}

/// <summary>Marks what holds the gates of a fight.</summary>
public sealed class Puzzle_ChallengeRoom_GatesParent : Behaviour;

/// <summary>Marks a fight whose gates may fall unseen although an enemy makes an entrance in it.</summary>
public sealed class Puzzle_ChallengeRoom_ICanHaveSpecialEnemyWithoutCameraAnim : Behaviour;

/// <summary>Marks a fight that the daily hunt never chooses.</summary>
public sealed class ChallengeRoomWithoutBountyMark : Behaviour;

/// <summary>Puts so many bombs into the hero's hand when the gates fall, if he owns that lure.</summary>
public sealed class Puzzle_ChallengeRoom_LureBombReplenisher : Puzzle_ChallengeRoom
{
    [Content] private int _lureBombAmount;

    protected override void OnTriggerEnterWhenPuzzleNotSolved()
    {
        base.OnTriggerEnterWhenPuzzleNotSolved();
        if (InventoryManager.PlayerInventory?.Find(entry => entry.Item is Lure_Bomb) is not { Item: Lure_Bomb bomb }) return;
        InventoryManager.SetItemOnInventory(new(bomb, _lureBombAmount));
        var own = InventoryManager.SelectedLure;
        if (own != bomb) Puzzle_ChallengePortalManager.Instance.Alive()?.AtEnd(() => InventoryManager.EquipItem(own));
        InventoryManager.EquipItem(bomb);
    }
}

/// <summary>Stepping in is a task of the tutorial, whose script brings the enemy.</summary>
public sealed class Puzzle_ChallengeRoom_Tutorial : Puzzle_ChallengeRoom
{
    [Content("stepping in does its first task")] private QuestData _quest = null!;

    public event Action? HeroLockedIn;

    public TaskData TaskToComplete => _quest.Tasks[0];

    protected override void OnTriggerEnterWhenPuzzleNotSolved() => LockIn(withoutShowcase: StartTutorial);

    public void StartTutorial()
    {
        HeroLockedIn?.Invoke();
        if (QuestSystemManager.IsQuestAlreadyRunning(_quest, out var progress)) QuestSystemManager.IncrementTask(progress, TaskToComplete);
    }
}
