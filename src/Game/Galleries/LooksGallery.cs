/// <summary>
/// The hero strikes a foe again and again. Beside them, drawings get every look that the game can give them and lose it again, lines run
/// between two poles, and trails fly round one of them.
/// </summary>
public sealed class LooksGallery : Behaviour
{
    private const float CHANGE_EVERY = 1, BLOW_EVERY = 1.1f, FLASH_LASTS = 0.07f;          // seconds
    private const float BLOW_AFTER = 0.1f;                                                   // of the hero's clip; seconds
    private const float TRAIL_RADIUS = 90, TRAIL_SPEED = 4, TRAIL_HEIGHT = 50;              // units; radians a second
    private static readonly Vector3 sTop = new(0, 90, 0), sLineGap = new(0, 45, 0), sHand = new(20, 60, 0), sHit = new(-38, 70, 0);

    [Content("somebody who is poisoned now and then")] private ShaderEffectCentral _poisoned = null!;
    [Content] private Animator _hero = null!;
    [Content("in his hand")] private Figure _weapon = null!;
    [Content] private Animator _foe = null!;
    [Content("the wave of the hero's sword")] private ParticleEmitter _slash = null!;
    [Content] private SceneObject _fromPole = null!;
    [Content] private SceneObject _toPole = null!;
    [Content] private DavedHookChain _chain = null!;

    private readonly List<BaseShaderChanger> mChangers = [];
    /// <summary>
    /// One slot for each TrailAlias, whose index is cast to the alias in OnEnabled, so the values
    /// must run from 0 without gaps.
    /// </summary>
    private readonly TrailPayload[] mTrails = new TrailPayload[Enum.GetValues<TrailAlias>().Length];
    private readonly List<SchedulePayload> mSchedules = [];
    private LifeSteal? mLife, mEnergy;
    private bool mIsOn;

    protected override void OnCreated()
    {
        Object.FindAllBelow(mChangers);
        _hero.FindBelow<FigureTree>()!.Hold("weapon", _weapon);
    }

    protected override void OnEnabled()
    {
        // All three schedules are kept in mSchedules, so that OnDisabled can stop them and
        // enabling again does not run them twice.
        Repeat(Change, CHANGE_EVERY);
        Repeat(Strike, BLOW_EVERY);
        Repeat(Shock, CHANGE_EVERY);
        // Three lines run at different heights above the poles: with sTop at 90 and sLineGap at
        // 45, the chain is at 90, mLife at 45 and mEnergy at 135.
        _chain.StartLineEffect(_fromPole, _toPole, sTop, sTop);
        (mLife = PoolManager.Instance.PopWithoutPoolElement<LifeSteal>())?.StartLineEffect(_fromPole, _toPole, sTop - sLineGap, sTop - sLineGap);
        (mEnergy = PoolManager.Instance.PopWithoutPoolElement<TotemEnergy>())?.StartLineEffect(_fromPole, _toPole, sTop + sLineGap, sTop + sLineGap);
        for (int i = 0; i < mTrails.Length; i++) mTrails[i] = ParticleRetriever.GetTrailPayload((TrailAlias)i);
    }

    protected override void OnDisabled()
    {
        foreach (var schedule in mSchedules) schedule.Stop();
        mSchedules.Clear();
        mLife.Alive()?.StopLineEffect();
        mEnergy.Alive()?.StopLineEffect();
        foreach (var trail in mTrails) trail.PoolElement.Alive()?.OnPoolElementActionFinished();
    }

    private void Repeat(Action action, float seconds) => mSchedules.Add(this.Every(seconds, action));

    protected override void OnFrame()
    {
        for (int i = 0; i < mTrails.Length; i++)
        {
            // Spreads the trails evenly on the circle: with four of them, each is a quarter turn
            // ahead of the one before. At 4 radians a second, a round takes about 1.57 seconds.
            var (sin, cos) = MathF.SinCos((float)Clock.Now * TRAIL_SPEED + i * MathF.Tau / mTrails.Length);
            var trail = mTrails[i].TrailRenderer;
            // A trail whose renderer is gone is skipped, and the others keep their places because
            // the angle depends on the index alone.
            if (trail) trail.Object.Position = _toPole.Position + new Vector3(cos * TRAIL_RADIUS, TRAIL_HEIGHT, sin * TRAIL_RADIUS);
        }
    }

    private void Change()
    {
        // Flips first, so the first call applies the looks and the next restores them; a full
        // round takes two seconds. The flag outlives OnDisabled, so the rhythm goes on from where
        // it stood.
        mIsOn = !mIsOn;
        foreach (var changer in mChangers)
        {
            if (mIsOn) changer.Apply();
            else changer.Restore();
        }
        // The tint is taken off by its type, so both branches must name the same effect.
        if (mIsOn) _poisoned.Enqueue(new SingleChannelTintApplyEffect(SingleChannelForceComponent.G));
        else _poisoned.Dequeue<SingleChannelTintApplyEffect>();
    }

    private void Shock() => PoolManager.Instance.PopWithoutPoolElement<FishingEletricDamage>()?.StartLineEffect(_hero.Object, _fromPole, sHand, sTop);

    private void Strike()
    {
        _hero.Play("SwordAttack01");
        ParticleRetriever.Emit(ParticleAlias.RollDust, _hero.Object.Position);
        // The hit comes 0.1 seconds into the swing and its flash ends 0.07 later, at 0.17, well
        // before the next strike at 1.1.
        this.After(BLOW_AFTER, Hit);
    }

    private void Hit()
    {
        _slash.Restart();
        _foe.Play("Damage");
        CombatHitMaker.Create(_foe.Object.Position + sHit);
        var effects = _foe.Find<ShaderEffectCentral>()!;
        effects.Enqueue(new HitTintApplyEffect(Color.White));
        // The delegate is bound to this foe's effects now, and removes by type the white tint
        // enqueued above.
        this.After(FLASH_LASTS, effects.Dequeue<HitTintApplyEffect>);
    }
}
