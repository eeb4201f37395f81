using vorel.Corvane.Characters;

/// <summary>One thing that the hero can do with an object. It stands beside an <see cref="InteractableGameObject"/>, which asks it.</summary>
public interface IInteractable
{
    /// <summary>Lower numbers are asked first.</summary>
    int GetPriority() => 0;

    /// <summary>True when it took the interaction: nobody after it is asked.</summary>
    bool TryPlayerInteracted();

    void UpdateBalloon() { }

    /// <summary>The object has become the nearest. True when nobody after it needs to know.</summary>
    bool ObjectFocusIn() => false;
    bool ObjectFocusOut() => false;

    /// <summary>Whether the HUD shows its prompt.</summary>
    bool ShowMessage() => true;
}

/// <summary>Something that the hero can use or talk to. It registers with the hero while in range, and hands interactions to its components.</summary>
public sealed class InteractableGameObject : BehaviourWithLifetime, IHasInteractSubtitle
{
    public const float INTERACTABLE_RANGE_VALUE = 200;           // units
    private const float CHECK_RANGE = 800;                       // units; beyond it, the range is tested less often
    private const float FAR_CHECKS_PER_SECOND = 6;               // right beyond it

    [Content("key of the prompt in the sheet UI")] private string _interactSubtitleID = "";
    [Content("units; 200 unless set")] private float? _interactableRange;
    [Content("its dialogs pause the game")] private bool _hasDialogPause;
    [Content("begins by itself when the hero comes near, while one of the quest points is met")] private bool _hasForceInteraction;
    [Content] private QuestPoint[] _questPoint = [];

    private readonly List<IInteractable> mInteractableList = [];
    private float mSecondsUntilDistanceCheck = -1;
    private bool mIsInteractable = true, mIsInsideInteractableRange;

    public InteractableHighlighter? InteractableHighlighter { get; set; }
    public bool HasDialogPause => _hasDialogPause;
    public bool HasForceInteraction => _hasForceInteraction;
    public QuestPoint[] QuestPoint => _questPoint;

    /// <summary>The next time it becomes the nearest, its interaction begins without a key.</summary>
    public bool ForceInteraction { get; set; }

    public Vector3 Position { get => Object.Position; set => Object.Position = value; }
    public float InteractableRange => _interactableRange ?? INTERACTABLE_RANGE_VALUE;
    public float SquaredInteractableRange => InteractableRange * InteractableRange;
    public float SquaredCheckRange => CHECK_RANGE * CHECK_RANGE;

    public string InteractSubtitleID => _interactSubtitleID == "" ? "INTERACT_DEFAULT" : _interactSubtitleID;
    public string InteractSubtitle => GameTexts.GetText(InteractSubtitleID, LocalizationSheets.UI);

    protected override Snapshot InternalAwake()
    {
        Anchor.ArrivedAtAnchor += OnArrivedAtAnchor;
        QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;
        foreach (var component in Object.Components)
            if (component is IInteractable one) mInteractableList.Insert(mInteractableList.FindLastIndex(other => other.GetPriority() <= one.GetPriority()) + 1, one);
        InteractableHighlighter = FindBelow<InteractableHighlighter>();
        return base.InternalAwake();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        RefreshDistanceCheck();
        RefreshForceInteraction();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        RefreshIsInsideInteractableRange();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Anchor.ArrivedAtAnchor -= OnArrivedAtAnchor;
        QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;
    }

    protected override void OnActivate()
    {
        foreach (var interactable in mInteractableList) interactable.UpdateBalloon();
    }

    protected override void OnSleep() => RefreshIsInsideInteractableRange();

    // ---- range

    public bool IsInsideInteractableRange
    {
        get => mIsInsideInteractableRange;
        set
        {
            if (value == mIsInsideInteractableRange) return;
            mIsInsideInteractableRange = value;
            if (MainCharacter.Instance.Alive() is not { } hero) return;
            if (!value) hero.RemoveElementInInteractableList(this);
            else if (mIsInteractable) hero.AddElementInInteractableList(this);
        }
    }

    protected override void InternalUpdate()
    {
        if (mSecondsUntilDistanceCheck >= 0)
        {
            mSecondsUntilDistanceCheck -= Clock.Delta;
            return;
        }
        if (!MainCharacter.Instance) return;
        float squared = GetSquaredDistanceFromMainCharacter();
        if (squared > SquaredCheckRange) mSecondsUntilDistanceCheck = MathF.Round(squared / SquaredCheckRange) / FAR_CHECKS_PER_SECOND;
        IsInsideInteractableRange = squared <= SquaredInteractableRange;
    }

    // Far objects test their range only now and then: too rarely for a hero who travels by hook.
    private void OnArrivedAtAnchor(Anchor anchor, Character character) => RefreshDistanceCheck();

    public void RefreshDistanceCheck() => mSecondsUntilDistanceCheck = -1;

    /// <summary>The next test registers it with the hero anew.</summary>
    public void RefreshIsInsideInteractableRange() => IsInsideInteractableRange = false;

    /// <summary>On the ground, from the object to the hero.</summary>
    public Vector3 GetDifferenceVectorFromMainCharacter() => (MainCharacter.Instance!.Position - Object.Position).RemoveY();

    public float GetSquaredDistanceFromMainCharacter() => MainCharacter.Instance ? GetDifferenceVectorFromMainCharacter().LengthSquared() : float.PositiveInfinity;

    // ---- focus

    public void FocusIn()
    {
        if (InteractableHighlighter) InteractableHighlighter.Apply();
        foreach (var interactable in mInteractableList)
            if (interactable.ObjectFocusIn()) return;
    }

    public void FocusOut()
    {
        if (InteractableHighlighter) InteractableHighlighter.Restore();
        foreach (var interactable in mInteractableList)
            if (interactable.ObjectFocusOut()) return;
    }

    public bool ShowMessage() => mInteractableList.Exists(static interactable => interactable.ShowMessage());

    // ---- interaction

    /// <summary>False if no component has anything to do now.</summary>
    public bool TryBeginInteraction()
    {
        foreach (var interactable in mInteractableList)
        {
            if (!mIsInteractable || !interactable.TryPlayerInteracted()) continue;
            ForceInteraction = false;
            return true;
        }
        return false;
    }

    /// <summary>After a quest step: the next task or quest of this object follows at once, but no small talk.</summary>
    public void BeginInteractionWithoutRegularInteractable()
    {
        foreach (var interactable in mInteractableList)
            if (mIsInteractable && interactable is not (AbstractNPC_Interactable or NoticeBoard or BountyBoard)) interactable.TryPlayerInteracted();
    }

    public void RemoveInteraction()
    {
        if (mIsInteractable) ControllerHUD.Instance.Subtitles.HideMessageOf(this);
        if (InteractableHighlighter && InteractableHighlighter.IsApplied) InteractableHighlighter.Restore();
        (InteractableHighlighter, mIsInteractable) = (null, false);
        RefreshIsInsideInteractableRange();
    }

    public void RestoreInteraction()
    {
        (InteractableHighlighter, mIsInteractable) = (FindBelow<InteractableHighlighter>(), true);
        RefreshIsInsideInteractableRange();
    }

    private void HandleAnyQuestUpdated(QuestProgress progress) => RefreshForceInteraction();

    private void RefreshForceInteraction() =>
        ForceInteraction = _hasForceInteraction && GameStateManager.HasGameAssigned && _questPoint.Any(static point => point.HasMetConditions(false));
}
