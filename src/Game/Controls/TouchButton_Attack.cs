using vorel.Corvane.Characters;

/// <summary>
/// The attack button on the screen. In the frame of the press it is pressed and not yet pressing: a tap. While held it is both, and
/// in the frame after it was let go only pressing: a release.
/// </summary>
public sealed class TouchButton_Attack : AbstractTouchButton
{
    private const float LATE_IN_THIS_FRAME = 0.001f;     // seconds
    private const float UNARMED = 0.35f;                 // opacity of the weapon icon while attacks are locked

    [Content("the weapon in hand")] private UiImage _sign = null!;

    private SchedulePayload? mPressingPayload;

    static TouchButton_Attack() => ProcessState.OnReset(() => Instance = null!);

    public static TouchButton_Attack Instance { get; private set; } = null!;

    public bool IsPressing { get; private set; }

    /// <summary>In this frame.</summary>
    public static bool IsTapped => Instance.Alive() is { IsPressed: true, IsPressing: false };

    private bool IsChangePending => mPressingPayload is { NeedsToRemove: false } payload && !payload.HasFinished();

    protected override void OnCreated() => Instance = this;

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        ChangeLate(BeginPressing);
    }

    public override void OnPointerUp(PointerEvent e)
    {
        mPressingPayload?.Stop();
        base.OnPointerUp(e);
        IsPressing &= !e.IsCancelled;                    // no release then, and so no charged blow
    }

    public override void ReleaseButton()
    {
        base.ReleaseButton();
        IsPressing = false;
    }

    protected override void OnFrame()
    {
        if (InventoryManager.SelectedWeapon is { } weapon) Show(weapon);
        if (IsPressing && !IsPressed && !IsChangePending) ChangeLate(EndPressing);
    }

    private void Show(AbstractWeapon weapon)
    {
        if (_sign.Sprite != weapon.MenuIcon) _sign.Sprite = weapon.MenuIcon;
        bool isOfNoUse = MainCharacter.Instance.Alive() is { LockAttackInput: true, StateMachine.CurrentState: not VudOverState_MinigameFishing };         // there it reels in
        _sign.Color = Color.White.WithAlpha(isOfNoUse ? UNARMED : 1);
    }

    private void ChangeLate(Action change)
    {
        mPressingPayload?.Stop();
        mPressingPayload = this.After(LATE_IN_THIS_FRAME, change, GameTimeScheduler.ScheduleType.LateUpdate);
    }

    private void BeginPressing() => IsPressing = true;
    private void EndPressing() => IsPressing = false;
}
