using vorel.Corvane.Props;
using static PropStateMachine.eStateMachineMessage;

// Things of the story. Quests name their targets by class, so most add nothing to their base.

public sealed class TaskReceiver_MasterCrystallized : AbstractTaskReceiver_Shine;
public sealed class TaskReceiver_VudOverCrystallized : AbstractTaskReceiver_Shine;
public abstract class TaskReceiver_BaseVudOverTrail : AbstractTaskReceiver_Shine;
public sealed class TaskReceiver_VudOverTrail1 : TaskReceiver_BaseVudOverTrail;
public sealed class TaskReceiver_VudOverTrail2 : TaskReceiver_BaseVudOverTrail;
public sealed class TaskReceiver_VudOverTrail3 : TaskReceiver_BaseVudOverTrail;
public sealed class TaskReceiver_VudOverTrail4 : TaskReceiver_BaseVudOverTrail;
public sealed class TaskReceiver_TornMasterCloth : TaskReceiver_BaseVudOverTrail;

public sealed class TaskReceiver_GateKeyCraftSword : AbstractTaskReceiver;
public sealed class TaskReceiver_GateKeyDungeonArtifact : AbstractTaskReceiver;
public sealed class TaskReceiver_GateKeyMagicRocks : AbstractTaskReceiver;
public sealed class TaskReceiver_GateKeyTombOfTheGods : AbstractTaskReceiver;
public sealed class TaskReceiver_GateKeyTwinTerritory : AbstractTaskReceiver;

public sealed class QuestGiver_KeyWorld1 : AbstractQuestGiver_Collectable;

/// <summary>The rod at the end of the jetty. Who takes its hook comes up while it is told, and sinks again after the line is cut.</summary>
public sealed class TaskReceiver_BrokenMasterSword : AbstractTaskReceiver_Shine
{
    [Content("play Rise and Sink")] private Animator[] _sleeper = [];

    public override bool TryPlayerInteracted()
    {
        if (!base.TryPlayerInteracted()) return false;
        AudioManager.Play(AudioID.MinigameFishing_SplashOut);
        MoveSleeper("Rise");
        return true;
    }

    protected override void RemoveShine()
    {
        base.RemoveShine();
        FindBelow<FigureTree>()!.Part("line")!.Active = false;
    }

    protected override void InternalDialogViewDidClose()
    {
        base.InternalDialogViewDidClose();
        MoveSleeper("Sink");
    }

    private void MoveSleeper(string state)
    {
        foreach (var animator in _sleeper) animator.Play(state);
    }
}

/// <summary>A note that glitters until its quest has begun. The box beside it goes with him.</summary>
public sealed class QuestGiver_ItemMerchantNote : AbstractQuestGiver_Interactable
{
    [Content("the glitter")] private SceneObject _orb = null!;
    [Content] private QuestData _questData = null!;

    public override void UpdateBalloon() => Balloon.Alive()?.SetState(BalloonStatesData.StateNames.GiveQuest, HasQuestToGive(out _));

    protected override void OnFirstFrame()
    {
        if (_questData.GetQuestState() is QuestStates.Running or QuestStates.Completed) RemoveShine();
    }

    protected override void ActionPosDialogQuestInitiate() => RemoveShine();

    private void RemoveShine()
    {
        _orb.Active = false;
        FindBelow<FigureTree>()!.Show("whole", false);
        InteractableObject.RemoveInteraction();
    }
}

/// <summary>A rude sign: it talks until a blade cuts it down.</summary>
public abstract class AbstractBaseProp_CaronteSign : BaseGroundProp
{
    private readonly PropStateKey mIdle = new("IDLE"), mHit = new("HIT"), mDestroying = new("DESTROYING"), mDestroyed = new("DESTROYED");

    public override bool ShouldStopProjectiles => true;
    protected override Interactors DamagedBy => Interactors.CutPropInteractor;
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.SignBroken;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Wood_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.Totem_Break;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle)
                .On(PropStateMachine.eStateMachineMessage.ReceiveDamage, mHit)
                .On(Destroyed, mDestroying),
            State(mHit, "Hit")
                .On(WaitTimeFinished, mIdle)
                .On(PropStateMachine.eStateMachineMessage.ReceiveDamage, mHit)
                .On(Destroyed, mDestroying),
            State(mDestroying, "Break").OnEnter(Silence)
                .On(WaitTimeFinished, mDestroyed),
            DestroyedState(mDestroyed),
        ];
    }

    protected override void InternalCompleteObjectProgression()
    {
        base.InternalCompleteObjectProgression();
        Silence();
        QuestSystemManager.ValidateProp(this);           // a saved game may have counted the signs together
    }

    private void Silence() => Find<InteractableGameObject>()?.RemoveInteraction();
}

public sealed class Prop_CaronteSign1 : AbstractBaseProp_CaronteSign;
public sealed class Prop_CaronteSign2 : AbstractBaseProp_CaronteSign;
public sealed class Prop_CaronteSign3 : AbstractBaseProp_CaronteSign;

/// <summary>The salt oven: blades ring on it, a bomb breaks it.</summary>
public sealed class Prop_Forge : BaseGroundProp
{
    private readonly PropStateKey mIdle = new("IDLE"), mDestroying = new("DESTROYING"), mDestroyed = new("DESTROYED");

    public override bool ShouldStopProjectiles => true;
    protected override Interactors DamagedBy => Interactors.BombInteractor;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Metal_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.Forge_Break;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle, "Idle").Looping()
                .On(Destroyed, mDestroying),
            State(mDestroying, "Break")
                .On(WaitTimeFinished, mDestroyed),
            DestroyedState(mDestroyed),
        ];
    }
}

/// <summary>Changes the scene when its quest point comes to be met. One that is met from the beginning does nothing.</summary>
public sealed class ResetScene_DarkHookDefeated : Behaviour
{
    [Content] private QuestPoint _questPoint = null!;
    [Content] private AreaData _areaDestiny = null!;
    [Content] private char _letterDestiny = 'A';

    protected override void OnFirstFrame()
    {
        if (!_questPoint.HasMetConditions(false)) QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;
    }

    protected override void OnDestroyed() => QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;

    private void HandleAnyQuestUpdated(QuestProgress progress)
    {
        if (!_questPoint.HasMetConditions(false)) return;
        QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;
        TransitionLevelManager.ChangeScene(_areaDestiny, _letterDestiny);
    }
}
