using static AbstractAttackInfo;

/// <summary>A stone puffer that breathes fire.</summary>
public sealed class Puzzle_FireTurret : AbstractRotatoryTurret
{
    [Content("one endless volley from the start")] public bool ConstantFire { get; private set; }
    [Content("seconds, the warning puff included")] public float FlameAttackDuration { get; private set; } = 2;

    protected override AttackInfo_Trap CreateAttackInfoTrap() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor, Interactors.FireInteractor) { BaseDamage = 100, AttackDuration = FlameAttackDuration, TierType = typeof(Tier4) };

    protected override void OnAuthored(Action<string> complain)
    {
        if (ConstantFire) (FlameAttackDuration, FireInterval, RotateInterval, TimeToBegin) = (float.PositiveInfinity, float.PositiveInfinity, 0, 0);
        base.OnAuthored(complain);
        if (FlameAttackDuration <= 0) complain("a flame that burns for 0 seconds never lights");
    }
}

public sealed class Flamepipe : AbstractProjectileExit
{
    private Attack_Flame? mFlameAttack;

    public override void OnFireTrap(bool playAudioShot) => mFlameAttack = AbstractAttack.Create<Attack_Flame>(
        new AttackDataPack_TurretShot(RotatoryTurret.AttackInfo, GlobalExitPoint, Direction, RotatoryTurret.Object, NewConstants.LayerNumbers.TRAP_ATTACK, playAudioShot));

    public override void OnSleep()
    {
        if (mFlameAttack) mFlameAttack.RemoveIfOwnedBy(RotatoryTurret.Object);
        mFlameAttack = null;
    }
}
