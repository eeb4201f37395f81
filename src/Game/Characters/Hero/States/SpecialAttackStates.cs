using vorel.Corvane.Characters;

/// <summary>The step that follows a full charge. It costs energy when it begins, and for some frames nothing can hurt him.</summary>
public abstract class VudOverState_SpecialAttacking(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking(character, next, info)
{
    protected abstract (int Start, int Finish) InvencibilityFrames { get; }
    protected override AudioID GetAudioID_VudOverAttackShout() => AudioID.VudOver_Special_Attack_Shout;

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
    [
        .. base.GetFrameStampedActions(),
        new(InvencibilityFrames.Start, () => SetInvulnerable(true)),
        new(InvencibilityFrames.Finish, () => SetInvulnerable(false)),
    ];

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mMainChar.EnergyBarController.ConsumeSpecialAttackBar();
        base.OnStateActivated(dataPack);
    }

    public override void OnStateDeactivated()
    {
        SetInvulnerable(false);
        base.OnStateDeactivated();
    }

    private void SetInvulnerable(bool value) => mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.CastingSpecialAttack, value);
}

public class VudOveRState_SwordSpecialAttack(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SpecialAttacking(character, next, info)
{
    public override AttackTiming Timing => new("SwordSpecialAttack", NextFire: 10, CastSlash: 5, Lunge: (0, 45), RollBlock: (3, 50), Direction: 0, Swoosh: 0, MoveCancel: 55);
    protected override (int Start, int Finish) InvencibilityFrames => (0, 30);
    protected override AudioID GetAudioID_WeaponSwoosh() => AudioID.Attack_Slash_Light_Weapon;
}

public sealed class VudOverState_HalberdAttack_Special(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOveRState_SwordSpecialAttack(character, next, info)
{
    public override AttackTiming Timing => new("HalberdSpecialAttack", NextFire: 41, CastSlash: 36, Lunge: (31, 76), RollBlock: (3, 81), Direction: 31, Swoosh: 31, MoveCancel: 86);
    protected override (int Start, int Finish) InvencibilityFrames => (15, 61);
    protected override AudioID GetAudioID_WeaponSwoosh() => AudioID.Attack_Slash_Medium_Weapon;
    protected override AudioID EnterSound => AudioID.VudOver_Special_PreAttack_Shout;
}

public class VudOverState_WandSpecialAttack(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SpecialAttacking(character, next, info)
{
    public override AttackTiming Timing => new("WandSpecialAttack", NextFire: 55, CastSlash: 34, Lunge: (25, 40), RollBlock: (0, 50), Direction: 25, Swoosh: 28, MoveCancel: 60);
    protected override (int Start, int Finish) InvencibilityFrames => (15, 40);
    protected override AudioID GetAudioID_WeaponSwoosh() => AudioID.Attack_Slash_Light_Weapon;
    protected override (int Number, float Angle) GetNumberOfAttacksAndAngleBetweenThem() => (3, float.DegreesToRadians(25));
}

public sealed class VudOverState_ShortSwordAttack_Special(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_WandSpecialAttack(character, next, info)
{
    protected override (int Number, float Angle) GetNumberOfAttacksAndAngleBetweenThem() => (1, 0);
}

public class VudOverState_PolearmSpecialAttack(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SpecialAttacking(character, next, info)
{
    public override AttackTiming Timing => new("PolearmSpecialAttack", NextFire: 50, CastSlash: 24, Lunge: (8, 36), RollBlock: (18, 55), Direction: 8, Swoosh: 19, MoveCancel: 65);
    protected override (int Start, int Finish) InvencibilityFrames => (14, 45);
    protected override AudioID GetAudioID_WeaponSwoosh() => AudioID.Attack_Slash_Medium_Weapon;
    protected override AudioID EnterSound => AudioID.VudOver_Special_PreAttack_Shout;
}

public sealed class VudOverState_AxeAttack_Special(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_PolearmSpecialAttack(character, next, info);

public sealed class VudOveRState_HammerSpecialAttack(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SpecialAttacking(character, next, info)
{
    public override AttackTiming Timing => new("HammerSpecialAttack", NextFire: 50, CastSlash: 36, Lunge: (0, 39), RollBlock: (3, 70), Direction: 0, Swoosh: 32, MoveCancel: 95);
    protected override (int Start, int Finish) InvencibilityFrames => (0, 55);
    protected override AudioID GetAudioID_WeaponSwoosh() => AudioID.Attack_Slash_Heavy_Weapon;
    protected override AudioID EnterSound => AudioID.VudOver_Special_PreAttack_Shout;
}

public sealed class VudOverState_GiantSwordSpecialAttack(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SpecialAttacking(character, next, info)
{
    public override AttackTiming Timing => new("GiantSwordSpecialAttack", NextFire: 136, CastSlash: 50, Lunge: (45, 50), RollBlock: (0, 115), Direction: 45, Swoosh: 45);
    protected override (int Start, int Finish) InvencibilityFrames => (40, 60);
    protected override AudioID GetAudioID_WeaponSwoosh() => AudioID.Attack_Slash_Heavy_Weapon;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.TookDamage ? Transition.None : base.Answer(message, pack);
}
