using vorel.Corvane.Characters;

/// <summary>The energy for big blows: as long as the hero can hold, with a knot for each blow that fits in. Only for weapons that have one.</summary>
public sealed class EnergyBar : AbstractStatsContainer
{
    private const float UPDATE_ANIMATION_TIME = 1, UPDATE_ANIMATION_FILL_SPECIAL = 0.5f;         // seconds: to grow, then to fill
    private const float ENERGY_PER_SECOND = 750;                 // when the bar runs to another value

    [Content("as wide as the whole bar at its longest")] private UiRect _bar = null!;
    [Content] private UiImage _fill = null!;
    [Content("over all big blows that he can pay for")] private UiImage _barSpecialAvailable = null!;
    [Content] private UiImage _iconImage = null!;
    [Content] private Sprite _iconEnergyOn = null!;
    [Content] private Sprite _iconEnergyOff = null!;
    [Content("rises while a big blow is paid for")] private Animator _glow = null!;
    [Content("marks one big blow")] private Template _segment = null!;

    private readonly List<UiRect> mSegments = [];
    private EnergyBarController? mEnergyBarController;
    private AbstractWeapon? mWeaponEquipped;
    private float mMaxSizeEnergyBarInHUD, mShown, mCapacity;

    static EnergyBar() => ProcessState.OnReset(() => Instance = null!);

    public static EnergyBar Instance { get; private set; } = null!;

    protected override void InternalAwake()
    {
        Instance = this;
        mMaxSizeEnergyBarInHUD = _bar.SizeDelta.X;
        IsAvailable = false;
        Object.Active = false;
    }

    // From the left edge of the icon to the end of the bar, as long as it is going to be.
    protected override float Middle => (_bar.AnchoredPosition.X + GetBarSize(mEnergyBarController.Alive()?.CurrentTotalEnergyBarValue ?? 0) - _iconImage.Rect!.Width / 2) / 2;

    public void Initialize(EnergyBarController energyBarController) => mEnergyBarController = energyBarController;

    public void TryActivateEnergyBar(AbstractWeapon? weapon)
    {
        if (!mEnergyBarController) return;
        mWeaponEquipped = weapon;
        Object.Active = weapon is { HasSpecialAttack: true } && mEnergyBarController.CurrentTotalEnergyBarValue > 0;
        UpdateBarSizeInHUD(mEnergyBarController.CurrentEnergyBarValueFilled, mEnergyBarController.CurrentTotalEnergyBarValue);
    }

    public void RefreshEnergyBar(float value)
    {
        World.Tweens.Cancel(Object);
        UpdateBarSizeInHUD(value, mCapacity);
    }

    public void AnimateBarDisplayToValue(float value)
    {
        World.Tweens.Cancel(Object);
        World.Tweens.Run(Object, mShown, value, MathF.Abs(value - mShown) / ENERGY_PER_SECOND, Fill).Eased(Ease.InOutSine).Then(() => UpdateBarSizeInHUD(value, mCapacity));
    }

    protected override void Grow()
    {
        if (!mEnergyBarController)
        {
            EndUpgrade();
            return;
        }
        Object.Active = true;
        float capacity = mEnergyBarController.CurrentTotalEnergyBarValue;
        World.Tweens.Cancel(Object);
        World.Tweens.Run(Object, mCapacity, capacity, UPDATE_ANIMATION_TIME, size => UpdateBarSizeInHUD(mShown, size)).Unscaled().Then(() =>
            World.Tweens.Run(Object, mShown, capacity, UPDATE_ANIMATION_FILL_SPECIAL, energy => UpdateBarSizeInHUD(energy, capacity)).Unscaled().Then(EndUpgrade));
    }

    protected override void OnGrown()
    {
        if (!mEnergyBarController) return;
        World.Tweens.Cancel(Object);
        mEnergyBarController.CurrentEnergyBarValueFilled = mEnergyBarController.CurrentTotalEnergyBarValue;
        TryActivateEnergyBar(mWeaponEquipped);
    }

    // ---- its picture

    private void UpdateBarSizeInHUD(float energy, float capacity)
    {
        mCapacity = capacity;
        Fill(energy);
        float width = GetBarSize(capacity), cost = mWeaponEquipped?.EnergyCostToSpecialAttack ?? 0;
        if (width <= 0) return;
        _bar.SizeDelta = _bar.SizeDelta with { X = width };
        try { SetEnergyBarSegments(cost > 0 ? (int)MathF.Ceiling(capacity / cost) - 1 : 0, cost / capacity * width); }
        catch (Exception e) { ErrorMessageManager.ReportAndShow("EnergyBar - SetEnergyBarSegments - Erro ID 4", e); }
        SetSpecialAttackBarColor(cost > 0 ? (int)(mShown / cost) : 0, cost / capacity);
    }

    private void Fill(float energy)
    {
        mShown = Math.Clamp(energy, 0, mCapacity);
        _fill.FillAmount = mCapacity > 0 ? mShown / mCapacity : 0;
    }

    private void SetSpecialAttackBarColor(int paid, float share)
    {
        _barSpecialAvailable.FillAmount = Math.Clamp(paid * share, 0, 1);
        IsAvailable = paid > 0;
    }

    private float GetBarSize(float capacity) => mEnergyBarController.Alive() is { MaxEnergyBarValue: > 0 and var most } ? mMaxSizeEnergyBarInHUD * capacity / most : 0;

    private void SetEnergyBarSegments(int count, float distance)
    {
        while (mSegments.Count < count)
        {
            var segment = _segment.Copy();
            segment.SetParent(_bar.Object, keepPlace: false);
            mSegments.Add(segment.Find<UiRect>()!);
        }
        for (int i = 0; i < mSegments.Count; i++)
        {
            mSegments[i].Object.Active = i < count;
            mSegments[i].AnchoredPosition = new(distance * (i + 1), 0);
        }
    }

    /// <summary>A big blow is paid for.</summary>
    private bool IsAvailable
    {
        get;
        set
        {
            _barSpecialAvailable.Object.Active = value;
            _iconImage.Sprite = value ? _iconEnergyOn : _iconEnergyOff;
            _glow.Object.Active = value;
            if (value && !field) _glow.Play("Special_available");
            field = value;
        }
    }
}
