namespace vorel.Corvane.Characters;

// Interaction: of all interactable objects in range, the hero uses the nearest.
public sealed partial class MainCharacter
{
    private const float CHECK_INTERVAL = 0.01f;                  // seconds

    private readonly List<InteractableGameObject> mInteractableGameObjects = [];
    private InteractableGameObject? mNearestInteractableObject;
    private SchedulePayload? mCheckingNearInteractableObjectPayload;

    public void Interact()
    {
        if (StateMachine.CurrentState is VudOverState_Idle && mNearestInteractableObject) Begin(mNearestInteractableObject);
    }

    private void Begin(InteractableGameObject interactable)
    {
        float angle = Position.AngleBetweenInRadians(interactable.Position);
        if (!interactable.TryBeginInteraction()) return;
        LookingAngleInRadians = angle;                           // the hero faces the object until the interaction ends, wherever the mouse is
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

    /// <summary>Searches the nearest interactable object anew, and gives it the focus again.</summary>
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
        var nearest = FindNearestInteractable();
        if (nearest != mNearestInteractableObject)
        {
            if (mNearestInteractableObject) mNearestInteractableObject.FocusOut();
            ControllerHUD.Instance.Subtitles.HideMessage(instantly: false);
            mNearestInteractableObject = nearest;
            if (nearest) FocusOn(nearest);
        }
        if (mInteractableGameObjects.Count == 0) mCheckingNearInteractableObjectPayload?.Stop();
    }

    private void FocusOn(InteractableGameObject interactable)
    {
        interactable.FocusIn();
        if (interactable.ShowMessage()) ControllerHUD.Instance.Subtitles.ShowMessage(interactable);
        if (interactable.ForceInteraction) Begin(interactable);
    }

    /// <summary>Of two in the same distance, the one that came into reach last.</summary>
    private InteractableGameObject? FindNearestInteractable()
    {
        InteractableGameObject? nearest = null;
        float shortest = float.PositiveInfinity;
        foreach (var interactable in mInteractableGameObjects)
        {
            if (!interactable || interactable.GetSquaredDistanceFromMainCharacter() is var distance && distance > shortest) continue;
            (nearest, shortest) = (interactable, distance);
        }
        return nearest;
    }

    private void OnDialogStarted() => StateMachine.InterpretMessage(eStateMachineMessage.InputInteract);

    private void OnDialogClosed(DialogView view) => StateMachine.InterpretMessage(eStateMachineMessage.InteractionFinished);
}
