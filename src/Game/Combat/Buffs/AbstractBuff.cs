using vorel.Corvane.Characters;

/// <summary>What a buff must know; one that gets data of another kind takes its defaults.</summary>
public abstract class AbstractBuffDatapack;

/// <param name="percentagePower">0.1 are 10 % more.</param>
public sealed class BuffDatapack_PercentagePower(float percentagePower) : AbstractBuffDatapack
{
    public float PercentagePower { get; } = percentagePower;
}

public sealed class BuffDatapack_Shield(int shieldLife) : AbstractBuffDatapack
{
    public int ShieldLife { get; } = shieldLife;
}

/// <summary>Something that changes a character for a while. It counts from the moment he gets it, and shows itself half a second later.</summary>
public abstract class AbstractBuff
{
    public delegate void BuffHandler<in T>(T buff) where T : AbstractBuff;

    protected const float NO_END = -1;

    private SchedulePayload? mApplicationSchedulePayload, mTimingSchedulePayload;
    private Action? mHandleBuffRemoved;

    /// <summary>It is over.</summary>
    public event BuffHandler<AbstractBuff>? BuffInterrupted;

    /// <summary>Seconds from its application; negative: without end.</summary>
    public float BuffDuration { get; private set; }
    public AbstractBuffDatapack? BuffDatapack { get; private set; }

    /// <summary>Whose it is, from the moment he gets it.</summary>
    protected Character? Holder { get; private set; }

    protected virtual void OnBuffConstructor() { }
    protected virtual float GetDefaultTime() => NO_END;
    protected virtual void OnBuffApplied(Character character) { }
    protected virtual void OnBuffRemoved() { }

    /// <summary>Ends nothing by itself: a shield first shows how it fades.</summary>
    protected virtual void OnBuffDurationFinished() { }

    /// <summary>Content names buffs by their classes, so all are made in the same way.</summary>
    public static AbstractBuff Create(Type buffType, AbstractBuffDatapack? datapack, float? time = null)
    {
        var buff = (AbstractBuff)Activator.CreateInstance(buffType)!;
        buff.BuffDuration = time ?? buff.GetDefaultTime();
        buff.BuffDatapack = datapack;
        buff.OnBuffConstructor();
        return buff;
    }

    internal void ApplyLater(float seconds, Character character, Action? buffActivated, Action? buffRemoved)
    {
        Holder = character;
        mHandleBuffRemoved = buffRemoved;                        // a shell may break before it is applied
        mApplicationSchedulePayload = GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, () => ApplyBuff(character, buffActivated), 1, seconds).OwnedBy(character);
    }

    public void ApplyBuff(Character character, Action? buffActivated)
    {
        OnBuffApplied(character);
        buffActivated?.Invoke();
        if (BuffDuration >= 0) mTimingSchedulePayload = GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, OnBuffDurationFinished, 1, BuffDuration).OwnedBy(character);
    }

    public void RemoveBuff()
    {
        BuffInterrupted?.Invoke(this);
        mHandleBuffRemoved?.Invoke();
        DeactivateScheduleAndEvent();
        OnBuffRemoved();
    }

    /// <summary>Nothing more comes of it.</summary>
    public void DeactivateScheduleAndEvent()
    {
        mApplicationSchedulePayload?.Stop();
        mTimingSchedulePayload?.Stop();
        BuffInterrupted = null;
        mHandleBuffRemoved = null;
    }
}

public abstract class AbstractBuff_PercentagePower : AbstractBuff, IBuffPercentage
{
    public virtual float PowerPercentage { get; private set; }

    protected override void OnBuffConstructor() => PowerPercentage = (BuffDatapack as BuffDatapack_PercentagePower)?.PercentagePower ?? 0;
}
