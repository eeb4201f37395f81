using static BalloonStatesData;

/// <summary>Floats above a person or thing and shows the most important of the states that its components have set.</summary>
public sealed class Balloon : Behaviour
{
    private const float ALPHA_DURATION = 0.3f;                   // seconds
    private const float CLEARANCE = 70;                          // units of height between the head and the middle of the balloon
    private const string IDLE_NORMAL = "Balloon_NormalIdle", IDLE_IMPORTANT = "Balloon_ImportantIdle", FOCUSED_IMPORTANT = "Balloon_ImportantFocused";

    [Content("switched off while nothing is shown")] private SceneObject _drawing = null!;
    [Content] private SpriteRenderer _background = null!;
    [Content] private SpriteRenderer _icon = null!;
    [Content] private Animator _animator = null!;

    private readonly List<StateNames> mActiveStates = [];
    private bool mPlayerIsFocusedHere, mIsShown, mHasChanged;

    [Content] public BalloonStatesData StatesData { get; private set; } = null!;

    /// <summary>The state whose icon is to be seen.</summary>
    public StateNames ShownState => mIsShown && _drawing.Active ? TopState()?.StateName ?? StateNames.UNDEFINED : StateNames.UNDEFINED;

    protected override void OnCreated()
    {
        if (Object.LocalPosition == Vector3.Zero) RiseAboveFigure();
        Conceal();
    }

    /// <summary>As high as that is now. A balloon whose template gives it a place doesn't need it.</summary>
    public void RiseAboveFigure()
    {
        var pictures = new List<SpriteRenderer>();
        Object.Parent.Alive()?.Child("figure")?.FindAllBelow(pictures);
        float top = Object.Parent.Alive()?.Position.Y ?? 0;
        foreach (var picture in pictures) top = Math.Max(top, picture.Bounds.Max.Y);
        Object.Position = Object.Position with { Y = top + CLEARANCE };
    }

    // Its room switches it on and off.
    protected override void OnEnabled()
    {
        KeepUnmirrored();
        UpdateState();
    }

    protected override void OnDisabled() => Conceal();
    protected override void OnDestroyed() => DialogView.EventDialogViewDidClose -= OnDialogClosed;

    /// <summary>Whichever way its owner looks, and however large that is drawn.</summary>
    public void KeepUnmirrored() => Object.LocalScale = Vector3.One / (Object.Parent.Alive()?.LocalScale ?? Vector3.One);

    // ---- states

    public void AddState(StateNames state)
    {
        if (mActiveStates.Contains(state)) return;
        mActiveStates.Add(state);
        mHasChanged = true;
        ScheduleUpdate();
    }

    public void RemoveState(StateNames state)
    {
        if (!mActiveStates.Remove(state)) return;
        mHasChanged = true;
        ScheduleUpdate();
    }

    public void SetState(StateNames state, bool isActive)
    {
        if (isActive) AddState(state);
        else RemoveState(state);
    }

    private void ScheduleUpdate()
    {
        DialogView.EventDialogViewDidClose -= OnDialogClosed;
        if (DialogManager.IsDialogHappening) DialogView.EventDialogViewDidClose += OnDialogClosed;
        else UpdateState();
    }

    private void OnDialogClosed(DialogView view) => ScheduleUpdate();

    private BalloonState? TopState()
    {
        BalloonState? top = null;
        foreach (var name in mActiveStates)
            if (StatesData.GetState(name) is { } state && (top is null || state.Priority > top.Priority)) top = state;
        return top;
    }

    private void UpdateState()
    {
        if (!IsRunning) return;
        if (TopState() is not { } state || state.Occult && !mPlayerIsFocusedHere)
        {
            HideBalloon();
            return;
        }
        (_background.Sprite, _icon.Sprite) = (StatesData.BalloonBackground, state.GetSymbol(StatesData));
        _icon.Color = state.Color.WithAlpha(_icon.Color.A);
        if (!mIsShown || mHasChanged) ShowBalloon();
        else Enable();                                           // after a dialog
        mHasChanged = false;
        _animator.Play(!state.Emphasize ? IDLE_NORMAL : mPlayerIsFocusedHere ? FOCUSED_IMPORTANT : IDLE_IMPORTANT);
    }

    public void PlayerFocusedIn() => SetFocus(true);
    public void PlayerFocusedOut() => SetFocus(false);

    private void SetFocus(bool isFocused)
    {
        mPlayerIsFocusedHere = isFocused;
        ScheduleUpdate();
    }

    // ---- shown and hidden

    /// <summary>Call it after starting the dialog: the balloon comes back when that has closed.</summary>
    public void HideDuringDialog()
    {
        Disable();
        ScheduleUpdate();
    }

    public void ShowBalloon()
    {
        mIsShown = true;
        Enable();
        Fade(0, 1).Eased(Ease.OutQuad);
    }

    public void HideBalloon()
    {
        if (!mIsShown) return;
        mIsShown = false;
        Fade(1, 0).Eased(Ease.InQuad).Then(Disable);
    }

    private Tween Fade(float from, float to)
    {
        World.Tweens.Cancel(this);
        SetBalloonAlpha(from);
        return World.Tweens.Run(this, from, to, ALPHA_DURATION, SetBalloonAlpha);
    }

    private void Conceal()
    {
        World.Tweens.Cancel(this);
        mIsShown = false;
        SetBalloonAlpha(0);
        Disable();
    }

    public void SetBalloonAlpha(float alpha) => (_background.Color, _icon.Color) = (Color.White.WithAlpha(alpha), _icon.Color.WithAlpha(alpha));

    public void Enable() => _drawing.Active = true;
    public void Disable() => _drawing.Active = false;
}
