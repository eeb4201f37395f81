namespace vorel.Corvane.Characters;

// What he can use or talk to: of all that is in reach, what the player most likely means.
public sealed partial class MainCharacter
{
    private const float CHECK_INTERVAL = 0.01f;                  // seconds
    private const float PAUSE_AFTER_DIALOG = 0.5f;               // seconds, for the player who presses once too often
    private const float PAUSE_BEFORE_SAME = 0.8f;                // seconds, and as long after each press: whoever presses on doesn't want to hear it all again
    private const float LONGEST_PAUSE = 2.5f;                    // seconds, however long he does

    // Units. Of two that are equally far, the person is meant, also when he faces the other.
    private const float NEARER_AHEAD = 40, NEARER_IF_PERSON = 100;

    private readonly List<InteractableGameObject> mInteractableGameObjects = [];
    private InteractableGameObject? mNearestInteractableObject, mLastUsed, mUsesNext;
    private bool mIsPromptHeldBack;
    private double mPressedOnAt = double.NegativeInfinity;
    private SchedulePayload? mCheckingNearInteractableObjectPayload;

    /// <summary>With whom a press would begin a talk, or does already.</summary>
    public InteractableGameObject? PersonBeside => mNearestInteractableObject.Alive() is { IsPerson: true } person ? person : null;

    public void Interact()
    {
        if (!mNearestInteractableObject) return;
        if (StateMachine.CurrentState is AbstractVudOverState_Attacking or AbstractVudOverState_Buffering) mUsesNext = mNearestInteractableObject;
        if (StateMachine.CurrentState is not VudOverState_Idle) return;
        if (HasJustUsed(mNearestInteractableObject)) mPressedOnAt = Clock.Now;
        else Begin(mNearestInteractableObject);
    }

    /// <summary>What he was asked to use in a blow or a roll comes right after, unless something else was asked for since.</summary>
    private void UseNext()
    {
        if (!mUsesNext) return;
        bool isBusy = StateMachine.CurrentState is (AbstractVudOverState_Attacking or AbstractVudOverState_Buffering) and AbstractVudOverState { Awaited: null };
        if (isBusy && mUsesNext == mNearestInteractableObject) return;
        bool isMeant = mUsesNext == mNearestInteractableObject && StateMachine.CurrentState is VudOverState_Idle && !IsWithoutControl && !FishingRod.IsAiming;
        mUsesNext = null;
        if (isMeant) Interact();
    }

    private void Begin(InteractableGameObject interactable)
    {
        float angle = Position.AngleBetweenInRadians(interactable.Position);
        if (!interactable.TryBeginInteraction()) return;
        mLastUsed = interactable;
        LookingAngleInRadians = angle;                           // until it is over: the mouse was left anywhere
        RefreshCurrentLookingDirection();
        ResetChargeSpecialAttack();
        StopRunner();
    }

    public void AddElementInInteractableList(InteractableGameObject interactable)
    {
        mInteractableGameObjects.Add(interactable);
        if (mCheckingNearInteractableObjectPayload is null or { NeedsToRemove: true }) StartCheckingInteractables();
    }

    public void RemoveElementInInteractableList(InteractableGameObject interactable) => mInteractableGameObjects.Remove(interactable);

    public void RemoveAllElementInInteractableList() => mInteractableGameObjects.Clear();

    /// <summary>The nearest gets to know again that it is.</summary>
    public void ResetAndCheckInteractables()
    {
        mNearestInteractableObject = null;
        StartCheckingInteractables();
    }

    private void StartCheckingInteractables()
    {
        mCheckingNearInteractableObjectPayload?.Stop();
        mCheckingNearInteractableObjectPayload = Every(CHECK_INTERVAL, CheckNearestInteractable);
    }

    private void CheckNearestInteractable()
    {
        var nearest = FindMeantInteractable();
        if (nearest != mNearestInteractableObject)
        {
            if (mNearestInteractableObject) mNearestInteractableObject.FocusOut();
            ControllerHUD.Instance.Subtitles.HideMessage(instantly: false);
            mNearestInteractableObject = nearest;
            if (nearest) FocusOn(nearest);
        }
        else if (nearest && mIsPromptHeldBack != CannotUse(nearest)) ShowPrompt(nearest);
        UseNext();
        if (mInteractableGameObjects.Count == 0) mCheckingNearInteractableObjectPayload?.Stop();
    }

    private void FocusOn(InteractableGameObject interactable)
    {
        interactable.FocusIn();
        ShowPrompt(interactable);
        if (interactable.ForceInteraction) Begin(interactable);
    }

    /// <summary>Only when a press would do it.</summary>
    private void ShowPrompt(InteractableGameObject interactable)
    {
        mIsPromptHeldBack = CannotUse(interactable);
        if (mIsPromptHeldBack) ControllerHUD.Instance.Subtitles.HideMessage(instantly: false);
        else if (interactable.ShowMessage()) ControllerHUD.Instance.Subtitles.ShowMessage(interactable);
    }

    /// <summary>The nearest, but people count as much nearer, and what he last walked towards a little. Of two that are even, the one that came into reach last.</summary>
    private InteractableGameObject? FindMeantInteractable()
    {
        InteractableGameObject? meant = null;
        float shortest = float.PositiveInfinity;
        foreach (var interactable in mInteractableGameObjects)
        {
            if (!interactable || !interactable.IsOffered || SeemingDistanceTo(interactable) is var distance && distance > shortest) continue;
            (meant, shortest) = (interactable, distance);
        }
        return meant;
    }

    private float SeemingDistanceTo(InteractableGameObject interactable)
    {
        var way = -interactable.GetDifferenceVectorFromMainCharacter();
        float distance = way.Length(), isAhead = distance > 0 ? Vector3.Dot(way, LastWalkNormalizedDirection) / distance : 0;
        return distance - isAhead * NEARER_AHEAD - (interactable.IsPerson ? NEARER_IF_PERSON : 0);
    }

    private void OnDialogStarted() => StateMachine.InterpretMessage(eStateMachineMessage.InputInteract);

    private void OnDialogClosed(DialogView view) => StateMachine.InterpretMessage(eStateMachineMessage.InteractionFinished);

    private bool CannotUse(InteractableGameObject interactable) => IsImmobilized || HasJustUsed(interactable);

    private bool HasJustUsed(InteractableGameObject interactable)
    {
        double since = Clock.Now - Interruption.ReadAt;
        if (interactable != mLastUsed) return since < PAUSE_AFTER_DIALOG;
        return since < PAUSE_BEFORE_SAME || since < LONGEST_PAUSE && Clock.Now - mPressedOnAt < PAUSE_BEFORE_SAME;
    }
}
