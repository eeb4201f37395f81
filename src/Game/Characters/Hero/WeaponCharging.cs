namespace vorel.Corvane.Characters;

/// <summary>Lets the hero's weapon glow while he charges a big blow.</summary>
public sealed class WeaponCharging : Behaviour
{
    private const float PULSE_INTERVAL = 0.01f;                  // seconds
    private const float BRIGHTEST = 1;                           // twice its own colour; 0 is neutral

    private SpriteRenderer? mWeapon;
    private MaterialValues mRestingValues;
    private SchedulePayload? mChargingSchedulePayload;
    private ParticleEmitter? mParticleCharging;
    private float mBrightness, mDirection;

    public bool IsWeaponChargeComplete { get; private set; }

    protected override void OnFirstFrame()
    {
        mWeapon = Object.Descendant("weapon")?.FindBelow<SpriteRenderer>();
        if (mWeapon) mRestingValues = mWeapon.Values;
    }

    public void StartWeaponCharge() => mParticleCharging = Emit(ParticleAlias.ChargingSpecialAttack);

    private ParticleEmitter? Emit(ParticleAlias alias)
    {
        if (!mWeapon || ParticleRetriever.Emit(alias, mWeapon.Object.Position) is not { } particles) return null;
        particles.Object.SetParent(mWeapon.Object);
        return particles;
    }

    private void ReturnCharging()
    {
        if (mParticleCharging) mParticleCharging.Find<PoolElement>()!.OnPoolElementActionFinished();
        mParticleCharging = null;
    }

    public void CompleteWeaponCharge()
    {
        IsWeaponChargeComplete = true;
        ReturnCharging();
        Emit(ParticleAlias.ChargedSpecialAttack);
        (mBrightness, mDirection) = (0, 1);
        mChargingSchedulePayload?.Stop();
        mChargingSchedulePayload = this.Every(PULSE_INTERVAL, Pulse);
    }

    private void Pulse()
    {
        mBrightness = Math.Clamp(mBrightness + Clock.Delta * mDirection, 0, BRIGHTEST);
        if (mBrightness is 0 or BRIGHTEST) mDirection = -mDirection;
        if (mWeapon) mWeapon.Values = mRestingValues with { Brightness = mBrightness };
    }

    public void FinishWeaponCharge()
    {
        IsWeaponChargeComplete = false;
        ReturnCharging();
        mChargingSchedulePayload?.Stop();
        if (mWeapon) mWeapon.Values = mRestingValues;
    }
}
