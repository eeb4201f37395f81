namespace Corvane.Engine;

/// <summary>The handle of a sound that was started. It may be kept for ever: once its own sound is over, it does nothing.</summary>
public readonly struct SoundHandle
{
    private readonly SoundVoice? mVoice;
    private readonly int mStamp;

    internal SoundHandle(SoundVoice voice) => (mVoice, mStamp) = (voice, voice.Stamp);

    private SoundVoice? Voice => mVoice is { } voice && voice.Stamp == mStamp && !voice.IsOver ? voice : null;

    /// <summary>Until the sound is over; also while it waits for its delay or is paused.</summary>
    public bool IsPlaying => Voice is not null;

    public SoundItem? Item => Voice?.Item;

    /// <summary>From 0 to 1, on top of the volumes of its group.</summary>
    public float Volume
    {
        get => Voice?.Volume ?? 0;
        set
        {
            if (Voice is { } voice) voice.Volume = value;
        }
    }

    /// <summary>A paused sound stands still. Resuming its category frees it too.</summary>
    public bool Paused
    {
        get => Voice?.Paused ?? false;
        set
        {
            if (Voice is { } voice) voice.Paused = value;
        }
    }

    /// <summary>1 is heard from its place, 0 as loud as if it were everywhere.</summary>
    public float SpatialBlend
    {
        get => Voice?.SpatialBlend ?? 0;
        set
        {
            if (Voice is { } voice) voice.SpatialBlend = value;
        }
    }

    public void Stop(float fadeSeconds = 0) => Voice?.Stop(fadeSeconds);
}

/// <summary>A sound that plays, as the game's clock sees it. It is used again for other sounds; the stamp tells them apart.</summary>
internal sealed class SoundVoice
{
    private const double ROUNDING = 1e-5;        // 60 frames of 1/60 s are one second

    public int Stamp, Take, StartFrame;
    public SoundItem Item = null!;
    public float Volume, SpatialBlend, ShareOfCrowd;
    public bool IsPlaced, WasMixed;
    public Vector3 Place;                        // from the followed object, if there is one
    public SceneObject? Followed;
    public MixerChannel? Channel;

    private double mBeginsAt, mEndsAt, mPausedAt;
    private double mFadeBeganAt, mFadeSeconds;
    private float mFadeFrom, mFadeTo;

    public void Begin(SoundItem item, int take, float volume, float delay, float startTime)
    {
        (Item, Take) = (item, take);
        (Volume, SpatialBlend, IsPlaced, Place, Followed, WasMixed) = (volume, 0, false, default, null, false);
        ShareOfCrowd = 1f / item.CountStart();
        double length = item.Seconds(Take), skipped = item.Loops ? startTime % length : Math.Min(startTime, length);
        StartFrame = (int)(skipped * SoundItem.RATE);
        mBeginsAt = Clock.UnscaledNow + delay;
        mEndsAt = item.Loops ? double.PositiveInfinity : mBeginsAt + length - skipped;
        mPausedAt = double.NaN;
        (mFadeBeganAt, mFadeSeconds, mFadeFrom, mFadeTo) = (0, 0, 1, 1);
    }

    /// <summary>The clock as the voice sees it: it stands still while the voice is paused.</summary>
    private double Now => Paused ? mPausedAt : Clock.UnscaledNow;

    public bool IsOver => Now >= mEndsAt - ROUNDING;
    public bool HasBegun => Now >= mBeginsAt - ROUNDING;
    public bool EndsByItself => mFadeTo > 0;

    public bool Paused
    {
        get => !double.IsNaN(mPausedAt);
        set
        {
            if (value == Paused) return;
            if (value)
            {
                mPausedAt = Clock.UnscaledNow;
                return;
            }
            double missed = Clock.UnscaledNow - mPausedAt;
            mPausedAt = double.NaN;
            mBeginsAt += missed;
            mEndsAt += missed;
            mFadeBeganAt += missed;
        }
    }

    public float FadeVolume =>
        mFadeSeconds <= 0 ? mFadeTo : float.Lerp(mFadeFrom, mFadeTo, (float)Math.Clamp((Now - mFadeBeganAt) / mFadeSeconds, 0, 1));

    public void FadeIn(float seconds) => Fade(0, 1, seconds);

    /// <summary>What isn't heard now needs no fade.</summary>
    public void Stop(float fadeSeconds)
    {
        if (Paused || !HasBegun) fadeSeconds = 0;
        if (!EndsByItself && mEndsAt <= Now + fadeSeconds) return;          // it fades already, and sooner
        Fade(FadeVolume, 0, fadeSeconds);
        mEndsAt = Math.Min(mEndsAt, Now + fadeSeconds);
    }

    private void Fade(float from, float to, float seconds) =>
        (mFadeFrom, mFadeTo, mFadeBeganAt, mFadeSeconds) = (from, to, Math.Max(Now, mBeginsAt), seconds);
}
