/// <summary>A cloud whose radius follows a curve. Its smoke is sped up or slowed down to last as long as the attack.</summary>
[PoolElementDescriptor(PATH, 4)]
public class Attack_MushroomPoison : AbstractAttack
{
    private const string PATH = "Prefabs/Attacks/Attack_MushroomPoison";
    private const float NO_RADIUS = 1e-5f;               // units

    [Content("wisps that rise")] private ParticleEmitter _mushroomGas = null!;
    [Content("the cloud; its lifetime is the natural length of the attack")] private ParticleEmitter _smoke = null!;
    [Content("radius that the particles are made for; units")] private float _drawnRadius = 150;

    private AttackDatapack_MushroomPoison mPack = null!;
    private SoundHandle mAudioPoison;

    public override AttackType AttackType => AttackType.Melee;

    /// <summary>Seconds that a cloud lasts when its smoke plays at its own speed.</summary>
    public static float NaturalDuration => PoolTemplates.Find(PATH)!.Root.Find<Attack_MushroomPoison>()!._smoke.Lifetime.Y;

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        mPack = dataPack.As<AttackDatapack_MushroomPoison>(this);
        TriggerCollider.Object.Active = true;
        _mushroomGas.Object.LocalScale = new(MathF.Max(SMALLEST_SIZE, mPack.MaxRadius / _drawnRadius));
        _mushroomGas.Speed = _smoke.Speed = Duration > 0 ? _smoke.Lifetime.Y / Duration : 1;
        _mushroomGas.Restart();
    }

    protected override void OnAttackRun() => mAudioPoison = AudioManager.Play(AudioID.Attack_Poison, Object.Position);

    protected override void OnFixedUpdate()
    {
        if (!IsAttackRunning || Duration == 0) return;
        float radius = mPack.RadiusCurve.Evaluate(CurrentTime / Duration) * mPack.MaxRadius;
        SetSize(radius);
        if (radius < NO_RADIUS) Disperse();
    }

    private void Disperse()
    {
        mAudioPoison.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        TriggerCollider.Object.Active = false;
    }

    protected override void OnReturnedToPool()
    {
        Disperse();
        mPack = null!;
    }
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_DavedPoison", 4)]
public sealed class Attack_DavedPoison : Attack_MushroomPoison;
