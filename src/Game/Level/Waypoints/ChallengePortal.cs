using vorel.Corvane.Characters;
using static PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

/// <summary>Takes the hero into a challenge scene, and stands in that scene for the way back. It is shut once its challenge is won.</summary>
public sealed class ChallengePortal : AbstractTravelProp, IInteractable
{
    private static readonly string[] sDialog = ["DIALOG_CHALLENGE_PORTAL_1", "DIALOG_CHALLENGE_PORTAL_2"];

    private Balloon? mBalloon;

    /// <summary>The hero has come out of it, and can move.</summary>
    public event Action? PlayerArrived;

    [Content("where it leads")] public AreaData Area { get; private set; } = null!;
    [Content("of the place where the hero comes out")] public char SpawnLetter { get; private set; } = 'A';

    public bool IsPortalQuestRunning => QuestState == QuestStates.Running;

    protected override bool ShouldAnimatorStartEnabled => true;
    protected override CustomCameraShake.Properties Shake => CustomCameraShake.Properties.CHALLENGE_PORTAL_SHAKE;

    private bool IsPortalQuestCompleted => QuestState == QuestStates.Completed;
    private QuestStates? QuestState => GameStateManager.HasGameAssigned ? Area?.ChallengeQuest?.GetQuestState() : null;

    protected override Snapshot InternalAwake()
    {
        mBalloon = FindBelow<Balloon>(inactiveToo: true);
        if (IsPortalQuestCompleted) InteractableObject.RemoveInteraction();
        QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;
        return base.InternalAwake();
    }

    protected override void OnFirstFrame() => UpdateBalloon();

    protected override void OnDestroyed()
    {
        QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;
        base.OnDestroyed();
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = IsPortalQuestCompleted ? Deactivated : Activated;
        return
        [
            DestroyedState(Deactivated),
            ActivatedState()
                .On(EnteredRange, PlayerOn),
            PlayerOnState("Activated")
                .On(LeftRange, Activated),
            GoingState().OnExit(Leave),
            LoopingState(),
            ArrivingState().OnExit(() => PlayerArrived?.Invoke()),
        ];
    }

    // ---- travel

    public void StartTravel()
    {
        var hero = MainCharacter.Instance!;
        hero.OnSceneChangeTeleport(Object.Position.RemoveY());
        InteractableObject.RemoveInteraction();
        hero.RemoveAllElementInInteractableList();
        StateMachine.InterpretMessage(EnteredRange);     // a hero who was sent here from farther away
        StateMachine.InterpretMessage(Travel);
    }

    public override void ForceArrive()
    {
        if (!IsPortalQuestCompleted)
        {
            base.ForceArrive();
            return;
        }
        PlayerArrived?.Invoke();
        TellHero(eStateMachineMessage.InitializationFinished);
    }

    /// <summary>On the other side nothing is written, so what the hero found on his way here is saved before.</summary>
    private void Leave()
    {
        TransitionLevelManager.ChangeScene(Area, SpawnLetter);
        GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);
    }

    // ---- interaction

    public int GetPriority() => 1;

    public bool TryPlayerInteracted()
    {
        if (MainCharacter.Instance!.StateMachine.CurrentState!.IsPauseBlocked) return false;
        if (SubAreaManager.Instance!.IsAChallengeArea)
        {
            Puzzle_ChallengePortalManager.Instance.Alive()?.OpenViewQuitOrRestart();
            return true;
        }
        DialogManager.StartDialog(DialogProperties.GetPropertiesFromLines(null, sDialog), LocalizationSheets.UI, callback: AskToEnter);
        return true;
    }

    private void AskToEnter()
    {
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        ConfirmationView.Instance.OpenView(GameTexts.GetText("HEADER_CHALLENGE_PORTAL", LocalizationSheets.Challenges), GameTexts.UI("PROMPT_ACCEPT_CHALLENGE_PORTAL"),
            GameTexts.UI("BUTTON_NO"), null, GameTexts.UI("BUTTON_YES"), StartTravel, price: 0, returnCallFirstButtonAction: true, specialPrice: 0);
    }

    public bool ObjectFocusIn()
    {
        StateMachine.InterpretMessage(EnteredRange);
        if (IsPortalQuestRunning && mBalloon) mBalloon.PlayerFocusedIn();
        return IsPortalQuestRunning;
    }

    public bool ObjectFocusOut()
    {
        StateMachine.InterpretMessage(LeftRange);
        if (IsPortalQuestRunning && mBalloon) mBalloon.PlayerFocusedOut();
        return IsPortalQuestRunning;
    }

    private void HandleAnyQuestUpdated(QuestProgress progress) => UpdateBalloon();

    public void UpdateBalloon()
    {
        if (mBalloon) mBalloon.SetState(BalloonStatesData.StateNames.GiveQuest, IsPortalQuestRunning);
    }
}
