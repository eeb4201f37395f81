/// <summary>Counts what the hero owns. The number runs to each new amount, except while nobody sees it.</summary>
public abstract class CoinCounter : Behaviour
{
    [Content] private UiText _amountText = null!;

    private const float COUNT_ANIMATION_DURATION = 0.4f;                 // seconds that the number runs
    private const int DIGITS = 5;

    private int mOldNumber, mOriginalValue, mTargetValue;
    private double mStartedAt;                                           // seconds of game time
    private bool mIsAnimating;

    protected UiText AmountText => _amountText;

    protected abstract int Amount { get; }

    // It lives as long as the process, like all that it listens to.
    protected override void OnCreated()
    {
        GameStateManager.EvtNewSaveAssigned += SetMoneyOnLoad;
        SetMoneyOnLoad();
    }

    private void SetMoneyOnLoad() => ShowAtOnce(Amount);

    private void ShowAtOnce(int total)
    {
        (mOldNumber, mIsAnimating) = (total, false);
        _amountText.Write(total, DIGITS);
    }

    protected void UpdateMoney(int total)
    {
        if (!Object.ActiveInHierarchy)
        {
            ShowAtOnce(total);
            return;
        }
        (mOriginalValue, mTargetValue, mStartedAt, mIsAnimating) = (mOldNumber, total, Clock.Now, true);
        mOldNumber = total;
    }

    protected override void OnFrame()
    {
        if (!mIsAnimating) return;
        float time = Math.Min(1, (float)(Clock.Now - mStartedAt) / COUNT_ANIMATION_DURATION);
        _amountText.Write((int)MathF.Round(float.Lerp(mOriginalValue, mTargetValue, time)), DIGITS);
        mIsAnimating = time < 1;
    }
}

/// <summary>Coins. What comes and goes rises beside them for a moment.</summary>
public sealed class MoneyHUD : CoinCounter
{
    [Content("of what comes and goes; units")] private float _fontSize = 26;
    [Content("of what comes and goes, from the counter; units")] private Vector2 _textDeltaPosition = new(0, -84);

    private CoinChangedValueText? mCoinChangedText;

    protected override int Amount => InventoryManager.CoinAmount;

    protected override void OnCreated()
    {
        base.OnCreated();
        InventoryManager.EvtMoneyChanged += UpdateMoney;
        InventoryManager.EvtMoneyChangedAmount += UpdateMoneyAmount;
    }

    /// <param name="amount">That was asked for: a full purse takes less, an empty one gives less.</param>
    private void UpdateMoneyAmount(int amount, bool increasing)
    {
        if (!Object.ActiveInHierarchy) return;
        int by = increasing ? amount : -amount;
        if (mCoinChangedText && !mCoinChangedText.HasStartedAnimate)
        {
            mCoinChangedText.UpdateValue(by);
            return;
        }
        mCoinChangedText = PoolManager.Instance.PopWithoutPoolElement<CoinChangedValueText>();
        if (mCoinChangedText) mCoinChangedText.ConfigureAndAnimate(AmountText, _fontSize, _textDeltaPosition, by);
    }
}

/// <summary>Pearls.</summary>
public sealed class SpecialCoinHUD : CoinCounter
{
    protected override int Amount => InventoryManager.SpecialCoinAmount;

    protected override void OnCreated()
    {
        base.OnCreated();
        InventoryManager.EvtSpecialCoinChanged += UpdateMoney;
    }
}

/// <summary>The keys that the hero carries. It looks for them each time it is shown.</summary>
public sealed class KeyHolderHUD : Behaviour
{
    private UiImage[] mKeyImgs = [];

    protected override void OnEnabled()
    {
        if (mKeyImgs.Length == 0)
        {
            var images = new List<UiImage>();
            Object.FindAllBelow(images);
            mKeyImgs = [.. images];
        }
        var keys = (GameStateManager.ActiveGameState?.PlayerInventory ?? []).FindAll(entry => entry is { Item: Item_Key, Amount: > 0 });
        for (int i = 0; i < mKeyImgs.Length; i++)
        {
            mKeyImgs[i].Enabled = i < keys.Count;
            if (i < keys.Count) mKeyImgs[i].Sprite = keys[i].Item.MenuIcon;
        }
    }
}
