using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Traps;

/// <summary>An objective of a challenge: a goal that must be reached, or a rule that changes the attempt and may fail it.</summary>
public interface IChallengePortal
{
    /// <summary>A goal: the challenge is won when all goals have reported success.</summary>
    bool HasChallengeSuccessMessage { get; }

    event Action<bool, IChallengePortal>? SetChallengeResult;

    /// <summary>The player has read the rules.</summary>
    void OnChallengeStarted();
    /// <summary>Given up, or begun anew.</summary>
    void HandleOnChallengeQuit();
    /// <summary>The reward has been picked up.</summary>
    void OnChallengeComplete();
    void HandleOnChallengeFail();
}

/// <summary>Objectives hold in all rooms of their scene: they never sleep.</summary>
public abstract class AbstractChallenge : Behaviour, IChallengePortal
{
    public event Action<bool, IChallengePortal>? SetChallengeResult;

    public virtual bool HasChallengeSuccessMessage => false;

    protected static Puzzle_ChallengePortalManager Manager => Puzzle_ChallengePortalManager.Instance!;

    public virtual void OnChallengeStarted() { }
    public virtual void HandleOnChallengeQuit() { }
    public virtual void OnChallengeComplete() { }
    public virtual void HandleOnChallengeFail() { }

    protected void Report(bool success) => SetChallengeResult?.Invoke(success, this);
}

/// <summary>Won when the hero enters a room, or the trigger beside it.</summary>
public sealed class Challenge_ArriveDestination : AbstractChallenge
{
    [Content("of the room, in the order of the scene's file; without it, the trigger counts")] private int? _subAreaIndex;

    public override bool HasChallengeSuccessMessage => true;

    protected override void OnFirstFrame()
    {
        if (_subAreaIndex is not { } index) return;
        SubAreaManager.Instance!.EventSubAreaDidChange += (rooms, _) =>
        {
            if (rooms.CurrentSubArea == rooms.SubAreas[index].ThisSubArea) Report(true);
        };
    }

    protected override void OnTriggerEntered(Touch touch)
    {
        if (_subAreaIndex is not null || touch.Other.Hero() is null) return;
        touch.Own.Enabled = false;
        Report(true);
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (_subAreaIndex is null && Find<Collider>() is not { IsTrigger: true }) complain("nobody can arrive: give it a trigger, or the index of a room");
    }
}

/// <summary>Won when all props of a kind are down at once: what has grown again must fall again.</summary>
public sealed class Challenge_PropCut : AbstractChallenge
{
    [Content("all of this class that the scene places", Kind = typeof(BaseGroundProp))] private Type _kind = null!;

    private readonly List<BaseGroundProp> mProps = [];

    public override bool HasChallengeSuccessMessage => true;

    protected override void OnCreated()
    {
        World.FindAll(mProps);
        mProps.RemoveAll(prop => !_kind.IsInstanceOfType(prop) || prop.Find<PoolElement>() is { IsAPoolElement: true });
        foreach (var prop in mProps) prop.PropDidDestroyed += HandlePropDidDestroyed;
    }

    private void HandlePropDidDestroyed(BaseGroundProp prop)
    {
        if (mProps.TrueForAll(one => one.GetIsDestroyed())) Report(true);
    }
}

/// <summary>Shares the result of another goal, and fails when the clock runs out before.</summary>
public class Challenge_Timer : AbstractChallenge
{
    [Content("seconds")] private int _timeToComplete = 60;
    [Content("the first goal beside it, unless said otherwise")] private AbstractChallenge? _objectiveToCompleteWithinTime;

    public override bool HasChallengeSuccessMessage => true;

    protected virtual int TimeToComplete => _timeToComplete;

    protected override void OnCreated() => _objectiveToCompleteWithinTime!.SetChallengeResult += (success, _) =>
    {
        StopTimer();
        Report(success);
    };

    public override void OnChallengeStarted()
    {
        Manager.AtEnd(StopTimer);
        ControllerHUD.Instance.TimerScreen.StartTimer(new(TimeToComplete, () => Report(false)));
    }

    public override void HandleOnChallengeFail() => StopTimer();

    private static void StopTimer() => ControllerHUD.Instance.TimerScreen.Alive()?.StopTimer();

    protected override void OnPlaced(Action<string> complain)
    {
        if (!_objectiveToCompleteWithinTime) _objectiveToCompleteWithinTime = Find<AbstractChallenge>();
        if (_objectiveToCompleteWithinTime == this) complain("the clock needs a goal to time");
        if (_timeToComplete <= 0) complain("the clock needs some seconds");
    }
}

public sealed class Challenge_Timer_DestroyBubbles : Challenge_Timer
{
    protected override int TimeToComplete => DifficultyManager.INSTANCE.GetChallenge_DestroyBubbles_TargetTime();
}

/// <summary>Starts a raft when the hero is aboard, and is won at the end of its route. The raft needs this as its element.</summary>
public sealed class Challenge_CompletePlatformRoute : AbstractChallenge, IWarnableElement
{
    [Content] private AbstractMovingElement _movingPlatform = null!;
    [Content("on his line for the ride")] private AbstractLure? _forceLureToRoute;

    private AbstractLure? mOwnLure;

    public override bool HasChallengeSuccessMessage => true;

    protected override void OnCreated()
    {
        _movingPlatform.OnRouteCompleted += HandleRouteCompleted;
        Anchor.ArrivedAtAnchor += HandleArrivedAtAnchor;
    }

    protected override void OnDestroyed() => Anchor.ArrivedAtAnchor -= HandleArrivedAtAnchor;

    private void HandleArrivedAtAnchor(Anchor anchor, Character character)
    {
        if (character is not MainCharacter || anchor.FindAbove<AbstractMovingElement>() != _movingPlatform) return;
        Anchor.ArrivedAtAnchor -= HandleArrivedAtAnchor;
        mOwnLure = InventoryManager.SelectedLure;
        Manager.AtEnd(() => InventoryManager.EquipItem(mOwnLure));
        Force(_forceLureToRoute);
        Warner.Of(Object).ChangeClearState(true);
    }

    private void HandleRouteCompleted()
    {
        _movingPlatform.OnRouteCompleted -= HandleRouteCompleted;
        Report(true);
        Warner.Of(Object).ChangeClearState(false);
        Force(mOwnLure);
    }

    private static void Force(AbstractLure? lure)
    {
        if (lure is null) return;
        InventoryManager.IsEquipItemBlocked = false;                     // if one was forced before, that has blocked it
        InventoryManager.EquipItem(lure);
        ControllerHUD.Instance.ItemPopup.AddToPopupQueue(new(lure, 1));
        AudioManager.Play(AudioID.Interface_Inventory_Lure_Equip);
        Manager.Change(static isBlocked => InventoryManager.IsEquipItemBlocked = isBlocked, true, before: false);
    }
}
