namespace Corvane.Engine;

/// <summary>
/// Throws out small pictures: dust, sparks, leaves. What it does to itself it also does to the emitters on objects below it.
/// Switching its object on starts it anew.
/// </summary>
public sealed partial class ParticleEmitter : Renderer
{
    private const float LONGEST_STEP = 1 / 30f;                    // seconds; longer ones would fly past their curves

    private ParticleEmitter[]? mFamily;
    private float mTime, mOwed;                                    // seconds since the start; births that are due, in parts
    private int mBurstsDone;
    private bool mIsEmitting, mIsHeld;

    internal int Place = -1;

    /// <summary>Scales its time: 0 holds everything in the air.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Off: nothing new is born, and the time of the emitter stands still once the air is clear.</summary>
    public bool Emits { get; set; } = true;

    /// <summary>From the moment of the start until the last particle has died.</summary>
    public bool IsAlive => mCount > 0 || mIsEmitting && HasMoreToCome;

    /// <summary>The same for the emitters below, too.</summary>
    public bool IsAnyAlive
    {
        get
        {
            foreach (var emitter in Family)
                if (emitter && emitter.IsAlive) return true;
            return false;
        }
    }

    private ParticleEmitter[] Family
    {
        get
        {
            if (mFamily is not null) return mFamily;
            var found = new List<ParticleEmitter>();
            Object.FindAllBelow(found, inactiveToo: true);
            return mFamily = [.. found];
        }
    }

    // ---- control

    /// <summary>Begins, or goes on after <see cref="Simulate"/>. One that runs already isn't disturbed.</summary>
    public void Play(bool withChildren = true)
    {
        if (withChildren) ForFamily(static emitter => emitter.Play(false));
        else
        {
            mIsHeld = false;
            if (!mIsEmitting || !HasMoreToCome) Begin();
        }
    }

    /// <summary>Nothing new is born; what flies, flies on.</summary>
    public void Stop(bool withChildren = true)
    {
        if (withChildren) ForFamily(static emitter => emitter.Stop(false));
        else mIsEmitting = false;
    }

    /// <summary>Takes everything out of the air at once.</summary>
    public void Clear(bool withChildren = true)
    {
        if (withChildren) ForFamily(static emitter => emitter.Clear(false));
        else mCount = 0;
    }

    public void Restart(bool withChildren = true)
    {
        if (withChildren) ForFamily(static emitter => emitter.Restart(false));
        else
        {
            mCount = 0;
            mIsHeld = false;
            Begin();
        }
    }

    /// <summary>Moves by hand and holds there until <see cref="Play"/>, so that somebody else's clock can drive it.</summary>
    /// <param name="restart">Counts from the beginning; otherwise from now.</param>
    public void Simulate(float seconds, bool restart = true, bool withChildren = true)
    {
        if (withChildren)
        {
            foreach (var emitter in Family)
                if (emitter) emitter.Simulate(seconds, restart, false);
            return;
        }
        if (restart) Restart(false);
        mIsHeld = true;
        Advance(seconds);
    }

    private void ForFamily(Action<ParticleEmitter> action)
    {
        foreach (var emitter in Family)
            if (emitter) action(emitter);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        World.Particles.Add(this);
        if (StartsByItself) Restart(false);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        World.Particles.Remove(this);
        mIsEmitting = false;
        mCount = 0;
        GiveBack();
    }

    // ---- time

    internal void Step()
    {
        if (!mIsHeld && IsAlive) Advance((Unscaled ? Clock.UnscaledDelta : Clock.Delta) * Speed);
    }

    private void Begin()
    {
        mIsEmitting = true;
        mTime = mOwed = 0;
        mTurnOfNext = Between(Vector2.UnitY);
        mDistanceOfNext = Between(Vector2.UnitY);
        mBurstsDone = 0;
        if (Loops && Prewarms) Advance(Duration);
    }

    private void Advance(float seconds)
    {
        while (seconds > 0)
        {
            float step = Math.Min(seconds, LONGEST_STEP);
            seconds -= step;
            Fly(step);
            mTime += step;
            if (mIsEmitting) GiveBirth(step);
        }
    }

    private bool HasMoreToCome => Emits && (Loops || mBurstsDone == 0 || PerSecond > 0 && mTime < Delay + Duration);

    private void GiveBirth(float step)
    {
        float time = mTime - Delay;
        if (time < 0 || !HasMoreToCome) return;
        int rounds = Loops && Duration > 0 ? (int)(time / Duration) + 1 : 1;
        for (; mBurstsDone < rounds; mBurstsDone++)
            for (int left = (int)MathF.Round(Between(Count)); left > 0; left--) Add();
        mOwed += PerSecond * Math.Min(step, time);
        for (; mOwed >= 1; mOwed--) Add();
    }
}
