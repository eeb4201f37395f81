using System.Runtime.InteropServices;

namespace Corvane.Engine;

public enum FingerPhase : byte { Began, Moved, Stationary, Ended, Cancelled }

/// <param name="Position">Canvas units from the lower left corner of the <see cref="Screen"/>.</param>
public readonly record struct Finger(int Id, Vector2 Position, FingerPhase Phase)
{
    /// <summary>The left mouse button counts as this finger.</summary>
    public const int MOUSE = 100;
}

/// <summary>Gives every finger a beginning, a way and an end, each in a frame of its own, however short the touch was.</summary>
internal sealed class Fingers
{
    private struct Track
    {
        public Finger Finger;
        public Vector2 Latest;
        public bool HasBegun, IsLifted, IsCancelled;
    }

    private readonly List<Track> mTracks = [];
    private readonly List<Finger> mNow = [];
    private readonly List<int> mIgnored = [];                // until they are lifted

    public ReadOnlySpan<Finger> Now => CollectionsMarshal.AsSpan(mNow);

    public void Put(int id, Vector2 at)
    {
        if (mIgnored.Contains(id)) return;
        int i = IndexOf(id);
        var track = i < 0 ? new() { Finger = new(id, at, FingerPhase.Began) } : mTracks[i];
        track.Latest = at;
        if (i < 0) mTracks.Add(track);
        else mTracks[i] = track;
    }

    public void Lift(int id, bool cancelled = false)
    {
        mIgnored.Remove(id);
        if (IndexOf(id) is not (>= 0 and var i)) return;
        mTracks[i] = mTracks[i] with { IsLifted = true, IsCancelled = cancelled };
    }

    /// <summary>Those that still touch begin nothing new before they are lifted.</summary>
    public void CancelAll()
    {
        for (int i = 0; i < mTracks.Count; i++)
        {
            if (!mTracks[i].IsLifted) mIgnored.Add(mTracks[i].Finger.Id);
            mTracks[i] = mTracks[i] with { IsLifted = true, IsCancelled = true };
        }
    }

    public void Advance()
    {
        mNow.Clear();
        for (int i = 0; i < mTracks.Count; i++)
        {
            var track = mTracks[i];
            if (IsStillEnding(track.Finger.Id, i)) continue;
            var phase = !track.HasBegun ? FingerPhase.Began
                : track.IsCancelled ? FingerPhase.Cancelled
                : track.IsLifted ? FingerPhase.Ended
                : track.Latest == track.Finger.Position ? FingerPhase.Stationary : FingerPhase.Moved;
            track.Finger = new(track.Finger.Id, track.Latest, phase);
            track.HasBegun = true;
            mTracks[i] = track;
            mNow.Add(track.Finger);
        }
        mTracks.RemoveAll(static t => t.Finger.Phase is FingerPhase.Ended or FingerPhase.Cancelled);
    }

    // A finger that is down again before its last touch was told to have ended waits its turn.
    private bool IsStillEnding(int id, int before)
    {
        for (int i = 0; i < before; i++)
            if (mTracks[i].Finger.Id == id) return true;
        return false;
    }

    private int IndexOf(int id)
    {
        for (int i = 0; i < mTracks.Count; i++)
            if (mTracks[i].Finger.Id == id && !mTracks[i].IsLifted) return i;
        return -1;
    }
}
