using static AbstractAttackInfo;

/// <summary>A hollow stump whose tenant blows darts.</summary>
public sealed class Puzzle_RotatoryTurret : AbstractRotatoryTurret
{
    [Content("the pipes hide between their shots")] public bool RecoverBlowpipe { get; private set; } = true;

    /// <summary>Of a pipe's mouth, for whoever stands too close for the dart.</summary>
    public AttackInfo_Trap BlowpipeDmgAttackInfo { get; } = new(DazeTypes.Knockdown) { BaseDamage = 100, AttackDuration = 1 / 30f };

    protected override AttackInfo_Trap CreateAttackInfoTrap() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor, Interactors.LeverInteractor) { BaseDamage = 100, BaseAttackTranslation = 4000, AttackDuration = 4 };
}

/// <summary>Rises, shoots and hides, at the speed at which that fills the time from one volley to the next.</summary>
public sealed class Blowpipe : AbstractProjectileExit
{
    public enum eBlowpipeState { Disabled, Rise, Shot, Hide }

    private const string PARAM_INTERVAL_SHOOT_VELOCITY = "IntervalShotVelocity";
    private const float SHOT_FRAME = 26 / 60f;                   // seconds into "Shooting"
    private const float MOUTH_HEIGHT = 30;                       // units

    private static readonly string[] sClips = ["Disabled", "Rise", "Shooting", "Hinding"];

    private float mSpeedBlowpipe, mClipTime;                     // seconds of the clip at its own speed
    private bool mIsLoaded;

    public eBlowpipeState CurrentState { get; private set; }

    private Puzzle_RotatoryTurret Turret => (Puzzle_RotatoryTurret)RotatoryTurret;
    private Animator Animator => Find<Animator>()!;

    private float LengthOf(eBlowpipeState state) => Animator.ClipLength(sClips[(int)state]);

    public override void ResetExit(bool isUsed)
    {
        SwitchState(eBlowpipeState.Disabled);
        if (isUsed && !Turret.RecoverBlowpipe) Animator.Play("Enabled");
    }

    public override void OnFireTrap(bool playAudioShot)
    {
        float cycle = LengthOf(eBlowpipeState.Shot) + (Turret.RecoverBlowpipe ? LengthOf(eBlowpipeState.Rise) + LengthOf(eBlowpipeState.Hide) : 0);
        mSpeedBlowpipe = cycle / Turret.FireInterval;
        Animator.SetNumber(PARAM_INTERVAL_SHOOT_VELOCITY, mSpeedBlowpipe);
        SwitchState(Turret.RecoverBlowpipe ? eBlowpipeState.Rise : eBlowpipeState.Shot);
    }

    private void SwitchState(eBlowpipeState next)
    {
        CurrentState = next;
        mClipTime = 0;
        mIsLoaded = next == eBlowpipeState.Shot;
        Animator.Play(sClips[(int)next]);
    }

    public override void UpdateExit()
    {
        if (CurrentState == eBlowpipeState.Disabled) return;
        mClipTime += Clock.Delta * mSpeedBlowpipe;
        if (mIsLoaded && mClipTime >= SHOT_FRAME) Shoot();
        if (Turret.RecoverBlowpipe && mClipTime >= LengthOf(CurrentState)) SwitchState(CurrentState == eBlowpipeState.Hide ? eBlowpipeState.Disabled : CurrentState + 1);
    }

    private void Shoot()
    {
        const int LAYER = NewConstants.LayerNumbers.TRAP_ATTACK;
        mIsLoaded = false;
        if (ParticleRetriever.GetParticle(ParticleAlias.TurretTropicalShotSmoke) is { } smoke)
        {
            (smoke.Object.Position, smoke.Object.LocalEulerAngles) = (GlobalExitPoint, new(0, Degrees, 0));
            smoke.Restart();
        }
        var dart = AbstractAttack.Create<Attack_Projectile_Spike>(new AttackDataPack(Turret.AttackInfo, GlobalExitPoint, Direction, Turret.Object, LAYER));
        var mouth = GlobalExitPoint - Turret.Object.Position - Vector3.UnitY * MOUTH_HEIGHT;
        AbstractAttack.Create<Attack_ImmovableInvisible_TurretBlowpipeDmg>(new AttackDataPack_TurretBlowpipeDmg(Turret.BlowpipeDmgAttackInfo, mouth, Vector3.Zero, Turret.Object, LAYER, dart));
        AudioManager.Play(AudioID.Puzzle_RotatoryTurret_Shot, GlobalExitPoint);
    }
}
