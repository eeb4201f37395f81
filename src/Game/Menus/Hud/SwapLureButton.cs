/// <summary>Shows what hangs on the line and how many of it are left. A press takes the next one. It is there as soon as there is a choice.</summary>
public sealed class SwapLureButton : Behaviour
{
    private const float SHAKE_TIME = 0.66f;                              // seconds
    private const float SHAKE = 10;                                      // units
    private const int FRAMES_IN_A_PLACE = 2;

    [Content("hidden while there is no choice")] private SceneObject _button = null!;
    [Content("the present one")] private UiImage _icon = null!;
    [Content("how many are left")] private UiText _txtCount = null!;
    [Content("instead of the number, for what is never used up")] private SceneObject _txtCountInf = null!;

    private readonly List<AbstractLure> mLureList = [];
    private AbstractLure? mShown;
    private int mShownAmount = -1;                                       // -1 also for what never runs out
    private Vector2 mRest;

    static SwapLureButton() => ProcessState.OnReset(() => Instance = null!);

    public static SwapLureButton Instance { get; private set; } = null!;

    /// <summary>The player wants another one.</summary>
    public event Action? OnChangeLureEvent;

    public UiRect RectTrans => _button.Find<UiRect>()!;

    protected override void OnCreated()
    {
        Instance = this;
        mRest = RectTrans.AnchoredPosition;
        _button.Active = false;
        InventoryManager.EventWillEquipLure += SetLureTo;
    }

    protected override void OnDestroyed() => InventoryManager.EventWillEquipLure -= SetLureTo;

    protected override void OnFrame()
    {
        UpdateList();
        _button.Active = mLureList.Count > 1;
        UpdateUI();
    }

    private void UpdateUI()
    {
        var current = InventoryManager.SelectedLure;
        _icon.Enabled = current is not null;                     // without a picture it would be a white square
        int amount = current is null or { IsInfinite: true } ? -1 : InventoryManager.AmountOfItem(current);
        if (current == mShown && amount == mShownAmount) return;
        (mShown, mShownAmount) = (current, amount);
        _icon.Sprite = current?.MenuIcon;
        bool isEndless = amount < 0;
        _txtCountInf.Active = isEndless;
        _txtCount.Object.Active = !isEndless;
        _txtCount.Write(amount);
    }

    private void UpdateList()
    {
        mLureList.Clear();
        if (InventoryManager.PlayerInventory is not { } inventory) return;
        foreach (var entry in inventory)
            if (entry.Item is AbstractLure lure) mLureList.Add(lure);
    }

    private static bool IsLeft(AbstractLure lure) => lure.IsInfinite || InventoryManager.AmountOfItem(lure) > 0;

    /// <summary>The present one when there is no other; none without any.</summary>
    public AbstractLure? GetNextEquippableLure()
    {
        UpdateList();
        int current = InventoryManager.SelectedLure is { } selected ? mLureList.IndexOf(selected) : -1;
        for (int i = 1; i <= mLureList.Count; i++)
        {
            var lure = mLureList[(current + i) % mLureList.Count];
            if (lure == InventoryManager.SelectedLure || IsLeft(lure)) return lure;
        }
        return null;
    }

    public void TryToggleLure()
    {
        OnChangeLureEvent?.Invoke();
        if (GetNextEquippableLure() is not { } next) return;
        if (next == InventoryManager.SelectedLure || InventoryManager.IsEquipItemBlocked) NoLureAnimRoutine(InventoryManager.SelectedLure);
        else InventoryManager.EquipItem(next);
    }

    /// <summary>After a throw: what has been used up makes room for the next.</summary>
    public void UsedLure()
    {
        if (InventoryManager.SelectedLure is { } current) SetLureTo(current);
    }

    private void SetLureTo(AbstractLure lure)
    {
        if (!IsLeft(lure)) NoLureAnimRoutine(GetNextEquippableLure());
    }

    /// <summary>Refuses, and then takes the other lure.</summary>
    private void NoLureAnimRoutine(AbstractLure? nextLure)
    {
        AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);
        var shaking = this.Every(FRAMES_IN_A_PLACE * Clock.Delta, Shake);
        this.After(SHAKE_TIME, () =>
        {
            shaking.Stop();
            RectTrans.AnchoredPosition = mRest;
            bool hasChosen = InventoryManager.SelectedLure is { } chosen && IsLeft(chosen);             // meanwhile
            if (!hasChosen && nextLure is not null && IsLeft(nextLure)) InventoryManager.EquipItem(nextLure);
        });
    }

    private void Shake()
    {
        var (sin, cos) = MathF.SinCos(RandomSource.Range(0, MathF.Tau));
        RectTrans.AnchoredPosition = mRest + SHAKE * MathF.Sqrt(RandomSource.Value) * new Vector2(cos, sin);
    }
}
