/// <summary>
/// Lets somebody, or anything else in a room, come, go and move with the story. What says "since", "after" or "until" in a scene has one:
/// it comes at once, but goes only while its room sleeps, never in the middle of its own dialog.
/// </summary>
public sealed class NPCPresence : Behaviour
{
    [ContentData]
    public sealed class PresenceState
    {
        [Content] public QuestPoint QuestPoint { get; set; } = new();
        [Content("at the quest update itself; otherwise when the room wakes")] public bool InstantlyUpdate { get; set; }
        [Content] public bool DisableObject { get; set; }
        [Content("east and north in its room; units")] public Vector2? Position { get; set; }
        [Content("looks left; as it stands unless set")] public bool? FlipX { get; set; }
        [Content] public bool AllowStore { get; set; } = true;

        [Content("it no longer counts from the end of this quest on")] public QuestData? Until { get; set; }

        internal bool IsMet => QuestPoint.HasMetConditions(false) && Until?.GetQuestState() != QuestStates.Completed;
    }

    private const float UNSEEN_AFTER = 1;                        // seconds, when the hero has left the room

    [Content("the last whose quest point is met counts")] private List<PresenceState> _presenceStates = [];
    [Content("there from the beginning of this quest")] private QuestData? _since;
    [Content("there from the end of this quest")] private QuestData? _after;
    [Content("there up to the end of this quest")] private QuestData? _until;
    [Content("the merchant only talks until the end of this quest")] private QuestData? _storeOpensAfter;

    private BaseObjectLifetimeController? mLifetime;
    private PresenceState[] mStates = [];
    private bool mAllowsStore = true;

    protected override void OnCreated()
    {
        mStates = [.. StatesOfShortSettings(), .. _presenceStates];
        mLifetime = Find<BaseObjectLifetimeController>();
        if (mLifetime)
        {
            mLifetime.RoomWillWake += () => UpdateState(instantly: false);
            mLifetime.OnSleep += () => this.After(UNSEEN_AFTER, Settle);
        }
        QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;          // also heard while the object is off
        this.After(0, Settle);                                                   // a sleeping room has no first frame
    }

    private bool IsAwake => mLifetime && mLifetime.SubAreaAwoken;

    /// <summary>For what belongs to no room, and for the minimap, which marks people in rooms where the hero isn't.</summary>
    private void Settle()
    {
        if (!IsAwake) UpdateState(instantly: false);
    }

    private IEnumerable<PresenceState> StatesOfShortSettings()
    {
        yield return new() { DisableObject = _since is not null || _after is not null };
        if (_since is not null) yield return new() { QuestPoint = new(QuestStates.Running, _since), InstantlyUpdate = true };
        if ((_since ?? _after) is { } opening) yield return new() { QuestPoint = new(QuestStates.Completed, opening), InstantlyUpdate = true, Until = _until };
        if (_until is not null) yield return new() { QuestPoint = new(QuestStates.Completed, _until), DisableObject = true };
    }

    protected override void OnDestroyed() => QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;

    private void HandleAnyQuestUpdated(QuestProgress progress) => UpdateState(instantly: !mLifetime || IsAwake);

    private void UpdateState(bool instantly)
    {
        if (GameStateManager.ActiveGameState is null) return;
        if (Array.FindLast(mStates, candidate => (!instantly || candidate.InstantlyUpdate) && candidate.IsMet) is { } state) Apply(state);
        if (Find<AbstractNPC_Merchant>() is not { } merchant) return;
        merchant.HideStore = !mAllowsStore || _storeOpensAfter is not null && _storeOpensAfter.GetQuestState() != QuestStates.Completed;
        merchant.UpdateBalloon();
    }

    private void Apply(PresenceState state)
    {
        if (mLifetime) mLifetime.SetAbsent(state.DisableObject);
        else Object.Active = !state.DisableObject;
        if (state.DisableObject) return;
        mAllowsStore = state.AllowStore;
        if (state.Position is { } place) Object.LocalPosition = new(place.X, 0, place.Y);
        if (state.FlipX is not { } flips) return;
        Object.LocalScale = Object.LocalScale with { X = MathF.CopySign(Object.LocalScale.X, flips ? -1 : 1) };
        FindBelow<Balloon>(inactiveToo: true)?.KeepUnmirrored();
    }
}

/// <summary>Plays the clip "Idle" if the drawing has one, and "Talk" while the NPC beside it has the word.</summary>
public sealed class NpcAnimator : Behaviour
{
    private Animator mAnimator = null!;

    protected override void OnCreated() => mAnimator = Find<Animator>()!;

    protected override void OnEnabled()
    {
        DialogView.SpeakerChanged += OnSpeakerChanged;
        Play("Idle", RandomSource.Range(0f, 1f));                // a crowd doesn't breathe in step
    }

    protected override void OnDisabled() => DialogView.SpeakerChanged -= OnSpeakerChanged;

    private void OnSpeakerChanged(Type? speaker)
    {
        bool speaks = Find<InteractableGameObject>() is { IsInsideInteractableRange: true }
            && GameConfigurations.Instance.DialogSpeakers.IsSpeakerTypeRelated(speaker, Find<AbstractNPC_Interactable>()?.GetType());
        Play(speaks ? "Talk" : "Idle", 0);
    }

    private void Play(string clip, float normalizedTime)
    {
        if (mAnimator.CurrentState != clip && mAnimator.HasClip(clip)) mAnimator.Play(clip, normalizedTime);
    }
}

/// <summary>Lets people and animals idle, and make a gesture now and then: the first clip of their drawing that isn't one of the usual.</summary>
public sealed class Gestures : Behaviour
{
    private const int IDLE_ROUNDS = 5;                           // from gesture to gesture
    private const float OUT_OF_STEP = 100;                       // units from one to the next who is a round ahead
    private static readonly string[] sUsual = ["Idle", "Fly", "Talk", "Walk"];

    private Animator mAnimator = null!;
    private string? mIdle, mGesture;

    protected override void OnCreated()
    {
        mAnimator = Find<Animator>()!;
        mIdle = sUsual.First(mAnimator.HasClip);
        mGesture = FindBelow<FigureTree>()!.Figure.Clips.Keys.First(clip => !sUsual.Contains(clip));
    }

    protected override void OnEnabled()
    {
        if (mIdle is not null && mAnimator.CurrentState == "") mAnimator.Play(mIdle, Object.Position.Length() / OUT_OF_STEP % IDLE_ROUNDS);
    }

    protected override void OnFrame()
    {
        if (mIdle is null || mGesture is null) return;
        if (mAnimator.CurrentState == mIdle && mAnimator.NormalizedTime >= IDLE_ROUNDS) mAnimator.Play(mGesture);
        else if (mAnimator.CurrentState == mGesture && mAnimator.NormalizedTime >= 1) mAnimator.Play(mIdle);
    }
}
