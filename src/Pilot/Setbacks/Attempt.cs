namespace Corvane.Pilot;

/// <summary>Plays frames that may fail, and keeps the failure instead of throwing it.</summary>
internal sealed class Attempt(Frames frames) : IDisposable
{
    private readonly IEnumerator<PlayRun.Frame> mFrames = frames.GetEnumerator();

    public PlayFailure? Failure { get; private set; }

    /// <summary>False when it is over, one way or the other.</summary>
    public bool Advance()
    {
        try { return mFrames.MoveNext(); }
        catch (PlayFailure failure)
        {
            Failure = failure;
            return false;
        }
    }

    public void Dispose() => mFrames.Dispose();
}
