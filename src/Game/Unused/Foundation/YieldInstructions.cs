namespace vorel.Utils;

/// <summary>What tasks of one's own making can wait for: <c>yield return new WaitForRealSeconds(2).AsWait();</c></summary>
public interface IYieldInstruction
{
    bool IsFinished { get; }
    void Cancel();
}

public static class YieldInstructionExtensions
{
    public static Wait AsWait(this IYieldInstruction instruction) => Wait.Until(() => instruction.IsFinished);
}

/// <summary>Goes on while the game's time stands still.</summary>
public sealed class WaitForRealSeconds(float seconds) : IYieldInstruction
{
    private readonly double mEnd = Clock.UnscaledNow + seconds;
    private bool mIsCancelled;

    public bool IsFinished => mIsCancelled || Clock.UnscaledNow >= mEnd;

    public void Cancel() => mIsCancelled = true;
}
