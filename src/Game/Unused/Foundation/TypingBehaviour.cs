using vorel.Utils.Text;

namespace vorel.Utils.Typing;

/// <summary>Where typed characters go.</summary>
public interface ITypingMethod
{
    void Type(char charToType);

    /// <summary>In place of what was typed so far.</summary>
    void TypeAllString(string stringToType);
}

/// <summary>Types a text piece by piece, in unscaled time. Game pauses hold it, and so may its owner.</summary>
public sealed class TypingBehaviour : PausableBehaviour
{
    private string mTextToType = "";
    private bool mForcePaused;

    public event Action? EventTypingDidStart, EventTypingDidEnd;

    public ITypingMethod? TypingMethod { get; set; }
    public ITextInterpreter TextInterpreter { get; set; } = new NormalTextInterpreter();
    public bool IsTyping { get; private set; }

    /// <summary>Ignored while another text is being typed.</summary>
    /// <param name="delay">Seconds from piece to piece, and before the first.</param>
    public void Begin(string text, float delay)
    {
        if (IsTyping) return;
        IsTyping = true;
        mTextToType = text;
        TextInterpreter.Begin(text);
        // Once more than there are pieces: the last call finds none, and ends the run.
        GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.TimeScaleIndependent, TypeText, (uint)TextInterpreter.GetTextSize() + 1, delay);
        EventTypingDidStart?.Invoke();
    }

    public void TypeText()
    {
        if (TextInterpreter.GetNextFragmentToWrite() is not { } fragment)
        {
            FinishTyping();
            return;
        }
        foreach (char character in fragment) TypingMethod?.Type(character);
    }

    /// <summary>Shows the whole text at once.</summary>
    public void SkipTyping()
    {
        if (!IsTyping) return;
        GameTimeScheduler.RemoveAll(TypeText);                   // first: whoever hears of the end may begin another text
        TypingMethod?.TypeAllString(mTextToType);
        FinishTyping();
    }

    public void FinishTyping()
    {
        IsTyping = false;
        EventTypingDidEnd?.Invoke();
    }

    /// <summary>Whatever the game's pauses say, until <see cref="Unpause"/>.</summary>
    public void Pause() => ForcePause(true);
    public void Unpause() => ForcePause(false);

    private void ForcePause(bool isPaused)
    {
        mForcePaused = isPaused;
        GameTimeScheduler.SetPause(TypeText, isPaused);
    }

    protected override void OnPauseStateChanged()
    {
        if (!mForcePaused) GameTimeScheduler.SetPause(TypeText, IsPaused);
    }

    protected override void OnDestroyed() => GameTimeScheduler.RemoveAll(TypeText);
}
