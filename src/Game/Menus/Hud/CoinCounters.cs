/// <summary>Counts what the hero owns. The number runs to each new amount, except while nobody sees it.</summary>
public abstract class CoinCounter : Behaviour
{
    [Content] private UiText _amountText = null!;

    private const float COUNT_ANIMATION_DURATION = 0.4f;                 // seconds that the number runs
    private const int DIGITS = 5;

    private GameState? mGame;
    private int mOldNumber, mOriginalValue, mShown = -1;
    private double mStartedAt;                                           // seconds of game time

    protected UiText AmountText => _amountText;

    protected abstract int AmountIn(GameState game);
    protected virtual void UpdateMoneyAmount(int by) { }

    protected override void OnEnabled() => SetMoneyOnLoad();

    private void SetMoneyOnLoad()
    {
        mGame = GameStateManager.ActiveGameState;
        mOldNumber = mOriginalValue = mGame is null ? 0 : AmountIn(mGame);
        Write(mOldNumber);
    }

    protected override void OnFrame()
    {
        if (mGame != GameStateManager.ActiveGameState) SetMoneyOnLoad();     // another game goes on
        if (mGame is null) return;
        int amount = AmountIn(mGame);
        if (amount != mOldNumber)
        {
            (mOriginalValue, mStartedAt) = (mOldNumber, Clock.Now);
            int change = amount - mOldNumber;
            mOldNumber = amount;
            UpdateMoneyAmount(change);
        }
        if (mShown != amount) Write((int)MathF.Round(float.Lerp(mOriginalValue, amount, Math.Clamp((float)(Clock.Now - mStartedAt) / COUNT_ANIMATION_DURATION, 0, 1))));
    }

    private void Write(int amount)
    {
        mShown = amount;
        _amountText.Write(amount, DIGITS);
    }
}

/// <summary>Coins. What comes and goes rises beside them for a moment.</summary>
public sealed class MoneyHUD : CoinCounter
{
    [Content("of what comes and goes; units")] private float _fontSize = 26;
    [Content("of what comes and goes, from the counter; units")] private Vector2 _textDeltaPosition = new(0, -84);

    private CoinChangedValueText? mCoinChangedText;

    protected override int AmountIn(GameState game) => game.Money;

    protected override void UpdateMoneyAmount(int by)
    {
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
    protected override int AmountIn(GameState game) => game.SpecialCoin;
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
