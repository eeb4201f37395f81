using vorel.Corvane.Traps;

/// <summary>The numbers of the traps that are no props: iron spikes, rods, blocks on rails.</summary>
public static class TrapsConfigurations
{
    private static readonly Dictionary<Type, AbstractAttackInfo> sConfigurations = new()
    {
        [typeof(TimedSpikedTrap)] = Spikes(),
        [typeof(CorvaneSpikedTrap)] = Spikes(),
        [typeof(RotatoryTrap)] = Spikes(),
        [typeof(MovingSpikedBlock)] = Spikes(),
    };

    private static AttackInfo_Trap Spikes() => new(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 10 };

    public static AbstractAttackInfo GetTrapAttackInfo(Type trap) => sConfigurations[trap];
}

/// <summary>A box that hurts feet while it is on. It moves and turns with its carrier.</summary>
/// <param name="center">On the ground, seen from the carrier.</param>
public sealed class TrapHitBox(AbstractAttackInfo attackInfo, SceneObject carrier, Vector3 center, Vector3 size)
{
    private Attack_BoxCollider? mAttack;

    /// <summary>Meant to be called every frame: there are no attacks to be had while a scene loads.</summary>
    public void Set(bool isOn)
    {
        if (isOn == (mAttack != null)) return;
        if (mAttack) mAttack.RemoveIfOwnedBy(carrier);
        mAttack = isOn ? Create() : null;
    }

    private Attack_BoxCollider? Create()
    {
        var attack = AbstractAttack.Create<Attack_BoxCollider>(new AttackDataPack_BoxCollider(attackInfo, carrier.Position,
            Vector3.Zero, carrier, NewConstants.LayerNumbers.TRAP_ATTACK_SCENE, center + Vector3.UnitY * size.Y / 2, size, Vector3.One));
        if (!attack) return null;
        attack.Object.SetParent(carrier);
        attack.Object.LocalRotation = Quaternion.Identity;
        return attack;
    }
}

/// <summary>A trap that is no prop: nothing can hit it, and it has no state machine.</summary>
public abstract class TrapOld : BehaviourWithLifetime
{
    public AbstractAttackInfo AttackInfo => TrapsConfigurations.GetTrapAttackInfo(GetType());
}

/// <summary>Hurts by hit boxes that it switches, and never while its room sleeps.</summary>
public abstract class TrapWithLifetime : TrapOld
{
    private readonly List<TrapHitBox> mHitBoxes = [];

    protected void AddHitBox(SceneObject carrier, Vector3 center, Vector3 size) => mHitBoxes.Add(new(AttackInfo, carrier, center, size));

    protected void SetHitBoxes(bool areOn)
    {
        foreach (var hitBox in mHitBoxes) hitBox.Set(areOn);
    }

    protected override void OnSleep() => SetHitBoxes(false);
}

/// <summary>A plate in the floor whose spikes hurt while they are out. It is switched by three times.</summary>
public abstract class SpikedTrap : TrapWithLifetime
{
    private static readonly Vector3 sReach = new(76, 60, 70);    // units

    [Content("with the spikes out; seconds")] private float _activatedTime = 1;
    [Content("without; seconds")] private float _deactivatedTime = 2;
    [Content("from the hero's arrival in the room to the first rise; seconds")] private float _timeToBegin;

    [Content] protected SpriteRenderer Spikes { get; private set; } = null!;

    public bool IsSpiked { get; protected set; }

    /// <summary>Seconds until it is switched.</summary>
    protected float TimeLeft { get; set; }

    protected float PhaseTime => IsSpiked ? _activatedTime : _deactivatedTime;

    protected abstract void OnTimeIsUp();

    public void SetConfigs(float deactivatedTime, float activatedTime, float timeToBegin) =>
        (_deactivatedTime, _activatedTime, _timeToBegin) = (deactivatedTime, activatedTime, timeToBegin);

    protected override void OnAuthored(Action<string> complain)
    {
        if (_activatedTime <= 0 || _deactivatedTime <= 0) complain("spikes must be up and down for more than 0 seconds");
    }

    protected override Snapshot InternalAwake()
    {
        AddHitBox(Object, default, sReach);
        OnSleep();
        return base.InternalAwake();
    }

    protected override void OnActivate() => TimeLeft = _timeToBegin;

    protected override void OnSleep()
    {
        IsSpiked = false;
        base.OnSleep();
    }

    protected override void InternalUpdate()
    {
        TimeLeft -= Clock.Delta;
        if (TimeLeft < vorel.Utils.FloatExtensions.EPSILON) OnTimeIsUp();
        SetHitBoxes(IsSpiked);
    }

    protected void SetSpikesActivation(bool value)
    {
        IsSpiked = value;
        if (value) AudioManager.Play(AudioID.TR_SPK_UP, Object.Position);
    }
}

/// <summary>Spikes that go up and down by the clock. Their tips show a moment before.</summary>
public sealed class TimedSpikedTrap : SpikedTrap
{
    private const float WARNING_TIME = 0.35f;                    // seconds
    private const float TIPS = 0.3f, RISING_SPEED = 20, SINKING_SPEED = 6;     // of their height; heights a second

    private float mHeight;

    protected override void OnTimeIsUp()
    {
        SetSpikesActivation(!IsSpiked);
        TimeLeft += PhaseTime;
    }

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        float wanted = IsSpiked ? 1 : TimeLeft < WARNING_TIME ? TIPS : 0;
        if (wanted != mHeight) Show(Math.Clamp(wanted, mHeight - SINKING_SPEED * Clock.Delta, mHeight + RISING_SPEED * Clock.Delta));
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        Show(0);
    }

    private void Show(float height)
    {
        mHeight = height;
        Spikes.Color = Color.White.WithAlpha(height > 0 ? 1 : 0);
        Spikes.Object.LocalScale = new(1, MathF.Max(height, TIPS / 2), 1);
    }
}

/// <summary>Spikes that come and go without a sound, in a glow: first the plate lights up, then their shape, and then they are there.</summary>
public sealed class CorvaneSpikedTrap : SpikedTrap
{
    /// <summary>How bright the two glows are at which second, and when the spikes change.</summary>
    private sealed record Sequence(Curve BaseGlow, Curve SpikeGlow, float ChangesAt, bool IsSpikedAfter);

    private static readonly Sequence sRise = new(Curve.Linear((0, 0), (1, 1), (3.5f, 1), (4, 0)), Curve.Linear((1, 0), (2, 1), (2.5f, 1), (3.5f, 0)), 2.5f, true);
    private static readonly Sequence sFall = new(Curve.Linear((0, 0), (0.5f, 1), (1.5f, 1), (2, 0)), Curve.Linear((0.5f, 0), (1, 1), (1.25f, 1), (1.75f, 0)), 1.25f, false);

    [Content] private SpriteRenderer _baseGlow = null!;
    [Content] private SpriteRenderer _spikeGlow = null!;
    [Content("of the glowing; at 1 the spikes come after two and a half seconds")] private float _speed = 1;

    private Sequence mSequence = sFall;
    private float mTime;                                         // seconds into the sequence

    public void SetSpikesActivation(bool value, float speed)
    {
        _speed = speed;
        if (value != IsSpiked) (mSequence, mTime, TimeLeft) = (value ? sRise : sFall, 0, float.PositiveInfinity);
    }

    protected override void OnTimeIsUp() => SetSpikesActivation(!IsSpiked, _speed);

    protected override void InternalUpdate()
    {
        mTime += Clock.Delta * _speed;
        if (mTime >= mSequence.ChangesAt && IsSpiked != mSequence.IsSpikedAfter)
        {
            IsSpiked = mSequence.IsSpikedAfter;
            TimeLeft = PhaseTime;
        }
        base.InternalUpdate();
        Show();
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        (mSequence, mTime) = (sFall, sFall.BaseGlow.Duration);
        Show();
    }

    private void Show()
    {
        _baseGlow.Color = Color.White.WithAlpha(mSequence.BaseGlow.Evaluate(mTime));
        _spikeGlow.Color = Color.White.WithAlpha(mSequence.SpikeGlow.Evaluate(mTime));
        Spikes.Color = Color.White.WithAlpha(IsSpiked ? 1 : 0);
    }
}
