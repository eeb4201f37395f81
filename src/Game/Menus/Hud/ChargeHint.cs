using vorel.Corvane.Characters;

/// <summary>
/// The hint that says why a special attack hasn't come, and reminds whoever lets his energy run over. Once he can do it, it is silent until the
/// next start of the game: by then he may have forgotten.
/// </summary>
public sealed class ChargeHint : Behaviour
{
    public enum Reasons { LetGoTooSoon, NoEnergy, RunsOver, TooHeavy }

    // Not in the saved game: it is the player who knows it, and he may begin another.
    private const string IS_KNOWN = "KnowsSpecialAttack";
    private const int TIMES = 3, TIMES_IF_KNOWN = 1;             // for each reason, until the next start of the game
    private const int HITS_THAT_RUN_OVER = 6;
    private const float READING_TIME = 4, READING_TIME_IN_FIGHT = 2;                       // seconds: there it lies before somebody

    private static readonly string[] sKeys = ["HINT_CHARGE_TOO_SOON", "HINT_CHARGE_NO_ENERGY", "HINT_CHARGE_FULL", "HINT_CHARGE_TOO_HEAVY"];

    [Content] private LocalizedUIText _text = null!;

    private readonly int[] mTold = new int[sKeys.Length];
    private Reasons mReason;
    private int mHitsThatRanOver;
    private double mShownUntil;

    private bool IsKnown => World.Settings.Has(IS_KNOWN);

    // Quests tell their news there, too.
    private static bool IsPlaceFree => !QuestSystemManager.IsShowing && !ControllerHUD.Instance.IsHintShown;

    private bool IsOver => Clock.Now >= mShownUntil
        || MainCharacter.Instance.Alive() is { } hero && (hero.IsDying || mReason == Reasons.NoEnergy && hero.EnergyBarController.IsSpecialAttackAvailable);

    public void Tell(Reasons reason)
    {
        if (Object.Active || mTold[(int)reason] >= (IsKnown ? TIMES_IF_KNOWN : TIMES) || !IsPlaceFree) return;
        mTold[(int)reason]++;
        mReason = reason;
        mShownUntil = Clock.Now + (Fight.IsOn ? READING_TIME_IN_FIGHT : READING_TIME);
        _text.LocalizationKey = sKeys[(int)reason];
        _text.UpdateText();
        Object.Active = true;
    }

    /// <summary>
    /// A hit has brought energy for which there is no room. While somebody is upon him he has no time for advice that he hasn't asked for; between
    /// two waves he has, and can use it at once.
    /// </summary>
    public void CountHitThatRunsOver()
    {
        if (++mHitsThatRanOver == HITS_THAT_RUN_OVER) World.Tasks.Start(RemindInPeace());
    }

    private IEnumerator<Wait> RemindInPeace()
    {
        yield return Wait.Until(static () => IsPlaceFree && !Fight.IsHeroHunted && MainCharacter.Instance.Alive() is { IsWithoutControl: false, IsDying: false, IsSpecialAttackTriggered: false });
        mHitsThatRanOver = 0;
        if (!IsDestroyed && MainCharacter.Instance.Alive() is { LockAttackInput: false, EnergyBarController.IsSpecialAttackAvailable: true }) Tell(Reasons.RunsOver);
    }

    /// <summary>The first lesson fills his energy by itself, and so does a chest: where energy comes from, he knows only if it has been said.</summary>
    public void OnSpecialAttack()
    {
        if (ControllerHUD.Instance.ChargeTutorial.Active) return;                         // the lesson
        Object.Active = false;
        mTold[(int)Reasons.LetGoTooSoon] = mTold[(int)Reasons.RunsOver] = TIMES;
        if (mTold[(int)Reasons.NoEnergy] == 0 && !IsKnown) return;
        mTold[(int)Reasons.NoEnergy] = TIMES;
        World.Settings.Set(IS_KNOWN, 1);
    }

    protected override void OnFrame()
    {
        if (IsOver || !IsPlaceFree) Object.Active = false;
    }
}
