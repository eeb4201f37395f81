/// <summary>A jet from a nozzle: it coughs first, then grows to its full reach, and dies out before the attack ends. It needs a duration; infinite is fine.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_Flame", 16, MapRegion.Desert)]
public class Attack_Flame : AbstractAttack
{
    [Content("its X axis is turned into the direction of the jet")] private SceneObject _rotatableEmpty = null!;
    [Content("the jet; the trigger grows during the life of one particle")] private ParticleEmitter _flame = null!;
    [Content("the cough; the jet begins when its last particle has died")] private ParticleEmitter _preFlame = null!;

    private SoundHandle mAudioFlameAttack;
    private bool mPreAttackReleased, mHasEnded;

    public override AttackType AttackType => AttackType.Melee;
    public bool PlayAudioShot { get; set; }

    /// <summary>Of the jet; degrees from east towards north.</summary>
    public float Aim
    {
        get;
        set => _rotatableEmpty.LocalEulerAngles = new(0, -(field = value), 0);
    }

    private float FlameLifeTime => _flame.Lifetime.Y;                            // seconds
    private float PreFlameDuration => _preFlame.Lifetime.Y + _preFlame.Duration;

    protected virtual AudioID PreAttackAudioID() => AudioID.Puzzle_FireTurret_PreFlameAttack;
    protected virtual AudioID AttackAudioID() => AudioID.Puzzle_FireTurret_FlameAttack;
    protected virtual void OnFlameStarted() { }

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        PlayAudioShot = dataPack is not AttackDataPack_TurretShot { PlayAudioShot: false };
        mPreAttackReleased = mHasEnded = false;
        Aim = AttackDirections.Degrees(Direction);
        TriggerCollider.Object.Active = false;
        _flame.Stop();
        _flame.Clear();
        _preFlame.Restart();
        if (PlayAudioShot) AudioManager.Play(PreAttackAudioID(), Object.Position);
    }

    protected override void OnFixedUpdate()
    {
        if (mHasEnded) return;
        if (!mPreAttackReleased && CurrentTime >= PreFlameDuration) Ignite();
        ObjectToScale.LocalScale = new(1, 1, Math.Clamp((CurrentTime - PreFlameDuration) / FlameLifeTime, SMALLEST_SIZE, 1));
        if (mPreAttackReleased && CurrentTime > Duration - FlameLifeTime) DieOut();
    }

    private void Ignite()
    {
        mPreAttackReleased = true;
        _preFlame.Stop();
        _flame.Play();
        if (PlayAudioShot) mAudioFlameAttack = AudioManager.Play(AttackAudioID(), Object.Position);
        TriggerCollider.Object.Active = true;
        OnFlameStarted();
    }

    /// <summary>What is in the air burns on, but hurts no more.</summary>
    protected void DieOut()
    {
        mHasEnded = true;
        mAudioFlameAttack.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        TriggerCollider.Object.Active = false;
        _flame.Stop();
        _preFlame.Stop();
    }

    protected override void OnReturnedToPool() => DieOut();
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_ElectricTurret", 1, MapRegion.Tropical)]
public sealed class Attack_ElectricTurret : Attack_Flame
{
    protected override AudioID PreAttackAudioID() => AudioID.Boss_Tropical_Shaman_ElectricTurretAttack_OneShot;
    protected override AudioID AttackAudioID() => AudioID.Boss_Tropical_Shaman_ElectricTurretAttack;
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_RotatoryCrystal", 4, MapRegion.Desert)]
public sealed class Attack_RotatoryCrystal : Attack_Flame
{
    protected override AudioID PreAttackAudioID() => AudioID.Boss_Desert_Diru_RotatoryCrystal_PreAttack;
    protected override AudioID AttackAudioID() => AudioID.Boss_Desert_Diru_RotatoryCrystal_Attack;
    protected override void OnFlameStarted() => AudioManager.Play(AudioID.Boss_Desert_Diru_RotatoryCrystal_AttackOneShot, Object.Position);

    public void StopFlame() => DieOut();
}
