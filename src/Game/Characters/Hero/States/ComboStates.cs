using vorel.Corvane.Characters;

// The steps of all combos. Which of them a weapon uses, and what their attacks do, stands in its table in Weapons.cs.

// ---- swords, and what is swung like them

public abstract class AbstractVudOverState_Attacking_SwordRegular(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking(character, next, info)
{
    protected override AudioID GetAudioID_WeaponSwoosh() => AudioID.Attack_Slash_Light_Weapon;
}

public class VudOverState_SwordAttack01(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_SwordRegular(character, next, info)
{
    public override AttackTiming Timing => new("SwordAttack01", NextFire: 17, CastSlash: 11, Lunge: (6, 16), RollBlock: (6, 15), Direction: 6, Swoosh: 4);
}

public class VudOverState_SwordAttack02(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_SwordRegular(character, next, info)
{
    public override AttackTiming Timing => new("SwordAttack02", NextFire: 18, CastSlash: 10, Lunge: (6, 17), RollBlock: (6, 15), Direction: 6, Swoosh: 1, MoveCancel: 30);
}

public class VudOverState_SwordAttack03(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_SwordRegular(character, next, info)
{
    public override AttackTiming Timing => new("SwordAttack03", NextFire: 18, CastSlash: 10, Lunge: (6, 17), RollBlock: (6, 15), Direction: 6, Swoosh: 1);
}

public sealed class VudOverState_ShortSwordAttack01(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SwordAttack02(character, next, info)
{
    protected override float GetAnimationSpeedMultiplier_Level2() => 1.2f;
}

public sealed class VudOverState_ShortSwordAttack02(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SwordAttack01(character, next, info)
{
    protected override float GetAnimationSpeedMultiplier_Level2() => 1.2f;
}

public sealed class VudOverState_ShortSwordAttack03(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SwordAttack02(character, next, info)
{
    protected override float GetAnimationSpeedMultiplier_Level2() => 1.2f;
}

public sealed class VudOverState_ShortSwordAttack04(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SwordAttack03(character, next, info)
{
    protected override float GetAnimationSpeedMultiplier_Level2() => 1.2f;
}

public sealed class VudOverState_WandAttack01(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SwordAttack01(character, next, info);
public sealed class VudOverState_WandAttack02(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SwordAttack02(character, next, info);
public sealed class VudOverState_WandAttack03(Character character, Type? next, AttackInfo_MainCharWeapons info) : VudOverState_SwordAttack03(character, next, info);

// ---- polearm and halberd

public abstract class AbstractVudOverState_Attacking_PolearmRegular(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking(character, next, info)
{
    protected override AudioID GetAudioID_WeaponSwoosh() => AudioID.Attack_Slash_Medium_Weapon;
    protected override float GetAnimationCrossfadeDurationOnToIdleTransition() => 0.2f;
}

public sealed class VudOverState_PolearmAttack01(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_PolearmRegular(character, next, info)
{
    public override AttackTiming Timing => new("PolearmAttack01", NextFire: 32, CastSlash: 26, Lunge: (23, 31), RollBlock: (23, 35), Direction: 23, Swoosh: 19);
}

public sealed class VudOverState_PolearmAttack02(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_PolearmRegular(character, next, info)
{
    public override AttackTiming Timing => new("PolearmAttack02", NextFire: 33, CastSlash: 23, Lunge: (14, 32), RollBlock: (17, 32), Direction: 14, Swoosh: 15);
}

public sealed class VudOverState_PolearmAttack03(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_PolearmRegular(character, next, info)
{
    public override AttackTiming Timing => new("PolearmAttack03", NextFire: 32, CastSlash: 25, Lunge: (22, 31), RollBlock: (21, 33), Direction: 15, Swoosh: 15);
}

public sealed class VudOverState_PolearmAttack04(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_PolearmRegular(character, next, info)
{
    public override AttackTiming Timing => new("PolearmAttack04", NextFire: 53, CastSlash: 26, Lunge: (12, 32), RollBlock: (18, 40), Direction: 9, Swoosh: 11, MoveCancel: 70);
}

// ---- heavy weapons

public abstract class AbstractVudOverState_Attacking_HammerRegular(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking(character, next, info)
{
    protected override AudioID GetAudioID_WeaponSwoosh() => AudioID.Attack_Slash_Heavy_Weapon;
}

public sealed class VudOverState_AxeAttack01(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_HammerRegular(character, next, info)
{
    public override AttackTiming Timing => new("AxeAttack01", NextFire: 34, CastSlash: 28, Lunge: (27, 36), RollBlock: (22, 40), Direction: 27, Swoosh: 26);
}

public sealed class VudOverState_AxeAttack02(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_HammerRegular(character, next, info)
{
    public override AttackTiming Timing => new("AxeAttack02", NextFire: 35, CastSlash: 25, Lunge: (24, 35), RollBlock: (18, 40), Direction: 24, Swoosh: 22);
}

public sealed class VudOverState_AxeAttack03(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_HammerRegular(character, next, info)
{
    public override AttackTiming Timing => new("AxeAttack03", NextFire: 45, CastSlash: 30, Lunge: (23, 33), RollBlock: (22, 52), Direction: 23, Swoosh: 24, MoveCancel: 63);
    protected override float GetAnimationSpeedMultiplier_Level2() => 1.15f;
}

public sealed class VudOverState_HammerAttack01(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_HammerRegular(character, next, info)
{
    public override AttackTiming Timing => new("HammerAttack01", NextFire: 42, CastSlash: 35, Lunge: (34, 45), RollBlock: (28, 50), Direction: 34, Swoosh: 32);
}

public sealed class VudOverState_HammerAttack02(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_HammerRegular(character, next, info)
{
    public override AttackTiming Timing => new("HammerAttack02", NextFire: 35, CastSlash: 25, Lunge: (24, 35), RollBlock: (18, 40), Direction: 24, Swoosh: 22);
}

public sealed class VudOverState_HammerAttack03(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_HammerRegular(character, next, info)
{
    public override AttackTiming Timing => new("HammerAttack03", NextFire: 45, CastSlash: 37, Lunge: (29, 35), RollBlock: (29, 58), Direction: 29, Swoosh: 31, MoveCancel: 75);
}

/// <summary>A hit costs life, but doesn't stop the swing.</summary>
public sealed class VudOverState_GiantSwordAttack01(Character character, Type? next, AttackInfo_MainCharWeapons info) : AbstractVudOverState_Attacking_HammerRegular(character, next, info)
{
    public override AttackTiming Timing => new("GiantSwordAttack01", NextFire: 76, CastSlash: 50, Lunge: (45, 53), RollBlock: (32, 69), Direction: 45, Swoosh: 42, MoveCancel: 77);

    // A roll is buffered through the whole block.
    protected override int ExtraRollBufferingFrames => Timing.RollBlock.Last - Timing.RollBlock.First - FRAMES_BEFORE_ROLL_BLOCK_END_TO_START_ROLL_LISTEN;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message != eStateMachineMessage.TookDamage) return base.Answer(message, pack);
        AudioManager.Play(AudioID.VudOver_Damage, mMainChar.Position);
        return Transition.None;
    }
}
