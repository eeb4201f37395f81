using vorel.Corvane.Characters;
using static BossDarkHookSkinReceiver;

// The combo and the charged attack of each weapon of the Dark Hooks.

// ---- the sword: three quick slashes

public sealed class BossDarkHookSwordState_PreComboAttack(Character character) : AbstractBossDarkHookState_PreComboAttack(character)
{
    public override int MaxRange => 185;                         // units
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookSwordState_ComboAttack2);

    protected override DarkHookBlow Blow { get; } =
        new("SwordAttack01DarkHook", Lunge: (62, 10, 30), WEAPON_SWOOSH_FRAME: 61, CREATE_ATTACK_FRAME: 64, Reach: (155, 70)) { FRAME_TO_CHANGE_ATTACK = 70 };
}

public sealed class BossDarkHookSwordState_ComboAttack2(Character character) : BossDarkHookState_Bridge<Attack_Slash>(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookSwordState_ComboAttack3);

    protected override DarkHookBlow Blow { get; } =
        new("SwordAttack02", Lunge: (6, 12, 40), WEAPON_SWOOSH_FRAME: 1, CREATE_ATTACK_FRAME: 10, Reach: (155, 80)) { FRAME_TO_CHANGE_ATTACK = 18, IsDownscaled = true };
}

public sealed class BossDarkHookSwordState_ComboAttack3(Character character) : AbstractBossDarkHookState_LastComboAttack<Attack_Slash>(character)
{
    protected override DarkHookBlow Blow { get; } =
        new("SwordAttack03", Lunge: (6, 12, 60), WEAPON_SWOOSH_FRAME: 2, CREATE_ATTACK_FRAME: 10, Reach: (155, 100)) { IsDownscaled = true };
}

public class BossDarkHookSwordState_PreChargedAttack(Character character) : AbstractBossDarkHookState_WindUp(character)
{
    public override WeaponType Weapon => WeaponType.Sword;
    public override int MaxRange => 180;                         // units
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookSwordState_ChargedAttack);
}

public class BossDarkHookSwordState_ChargedAttack(Character character) : AbstractBossDarkHookState_ChargedAttack<Attack_Slash>(character)
{
    protected override DarkHookBlow Blow { get; } =
        new("SwordSpecialAttackDarkHook", Lunge: (0, 45, 195), WEAPON_SWOOSH_FRAME: 4, CREATE_ATTACK_FRAME: 7, Reach: (155, 140)) { FRAME_TO_CHANGE_ATTACK = 45 };
}

public sealed class BossDarkHookSwordState_PreChargedAttackSpecial(Character character) : BossDarkHookSwordState_PreChargedAttack(character), IDarkHookSpecialAttack
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookSwordState_ChargedAttackSpecial);
}

public sealed class BossDarkHookSwordState_ChargedAttackSpecial(Character character) : BossDarkHookSwordState_ChargedAttack(character), IDarkHookSpecialAttack;

// ---- the polearm: four long slashes, the third of them all around

public sealed class BossDarkHookPolearmState_PreComboAttack(Character character) : AbstractBossDarkHookState_PreComboAttack(character)
{
    public override int MaxRange => 290;                         // units
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookPolearmState_ComboAttack2);

    protected override DarkHookBlow Blow { get; } =
        new("PolearmAttack01DarkHook", Lunge: (64, 10, 40), WEAPON_SWOOSH_FRAME: 61, CREATE_ATTACK_FRAME: 68, Reach: (230, 100)) { FRAME_TO_CHANGE_ATTACK = 74, IsDownscaled = true, Size = (1.35f, 1.35f) };
}

public sealed class BossDarkHookPolearmState_ComboAttack2(Character character) : BossDarkHookState_Bridge<Attack_Slash>(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookPolearmState_ComboAttack3);

    protected override DarkHookBlow Blow { get; } =
        new("PolearmAttack02", Lunge: (18, 12, 90), WEAPON_SWOOSH_FRAME: 15, CREATE_ATTACK_FRAME: 23, Reach: (230, 120)) { FRAME_TO_CHANGE_ATTACK = 33, Size = (1.35f, 1.35f) };
}

public sealed class BossDarkHookPolearmState_ComboAttack3(Character character) : BossDarkHookState_Bridge<Attack_SlashArea>(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookPolearmState_ComboAttack4);

    protected override DarkHookBlow Blow { get; } =
        new("PolearmAttack03", Lunge: (20, 12, 70), WEAPON_SWOOSH_FRAME: 15, CREATE_ATTACK_FRAME: 25, Reach: (0, 70)) { FRAME_TO_CHANGE_ATTACK = 32, Size = (0.6f, 0.9f) };

    protected override AttackDataPack GetAttackDataPack() => SlashAreaDataPack();
}

public sealed class BossDarkHookPolearmState_ComboAttack4(Character character) : AbstractBossDarkHookState_LastComboAttack<Attack_Slash>(character)
{
    protected override DarkHookBlow Blow { get; } =
        new("PolearmAttack04", Lunge: (18, 12, 90), WEAPON_SWOOSH_FRAME: 18, CREATE_ATTACK_FRAME: 24, Reach: (230, 120)) { Size = (1.35f, 1.35f) };
}

public class BossDarkHookPolearmState_PreChargedAttack(Character character) : AbstractBossDarkHookState_WindUp(character)
{
    public override WeaponType Weapon => WeaponType.Polearm;
    public override int MaxRange => 725;                         // units
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookPolearmState_ChargedAttack);
}

public class BossDarkHookPolearmState_ChargedAttack(Character character) : AbstractBossDarkHookState_ChargedAttack<Attack_Slash>(character)
{
    protected override bool KeepsLeadersAim => false;

    protected override DarkHookBlow Blow { get; } =
        new("PolearmSpecialAttackDarkHook", Lunge: (0, 45, 195), WEAPON_SWOOSH_FRAME: 23, CREATE_ATTACK_FRAME: 29, Reach: (265, 425)) { FRAME_TO_CHANGE_ATTACK = 45, Size = (1.35f, 1), Seconds = 0.4f };
}

public sealed class BossDarkHookPolearmState_PreChargedAttackSpecial(Character character) : BossDarkHookPolearmState_PreChargedAttack(character), IDarkHookSpecialAttack
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookPolearmState_ChargedAttackSpecial);
}

public sealed class BossDarkHookPolearmState_ChargedAttackSpecial(Character character) : BossDarkHookPolearmState_ChargedAttack(character), IDarkHookSpecialAttack;

// ---- the hammer: two slashes and a shockwave

public sealed class BossDarkHookHammerState_PreComboAttack(Character character) : AbstractBossDarkHookState_PreComboAttack(character)
{
    public override int MaxRange => 290;                         // units
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookHammerState_ComboAttack2);

    protected override DarkHookBlow Blow { get; } =
        new("HammerAttack01DarkHook", Lunge: (64, 10, 60), WEAPON_SWOOSH_FRAME: 63, CREATE_ATTACK_FRAME: 66, Reach: (190, 100)) { FRAME_TO_CHANGE_ATTACK = 73, Size = (1.2f, 1) };
}

public sealed class BossDarkHookHammerState_ComboAttack2(Character character) : BossDarkHookState_Bridge<Attack_Slash>(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookHammerState_ComboAttack3);

    protected override DarkHookBlow Blow { get; } =
        new("HammerAttack02", Lunge: (18, 12, 70), WEAPON_SWOOSH_FRAME: 22, CREATE_ATTACK_FRAME: 25, Reach: (190, 110)) { FRAME_TO_CHANGE_ATTACK = 35, Size = (1.2f, 1) };
}

public sealed class BossDarkHookHammerState_ComboAttack3(Character character) : AbstractBossDarkHookState_LastComboAttack<Attack_Shockwave>(character)
{
    protected override DarkHookBlow Blow { get; } =
        new("HammerAttack03", Lunge: (18, 12, 90), WEAPON_SWOOSH_FRAME: 31, CREATE_ATTACK_FRAME: 37) { Size = (0.1f, 0.9f), Seconds = 0.25f };

    protected override AttackDataPack GetAttackDataPack() => ShockwaveDataPack();
}

public class BossDarkHookHammerState_PreChargedAttack(Character character) : AbstractBossDarkHookState_WindUp(character)
{
    public override WeaponType Weapon => WeaponType.Hammer;
    public override int MaxRange => 200;                         // units
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookHammerState_ChargedAttack);
}

public class BossDarkHookHammerState_ChargedAttack(Character character) : AbstractBossDarkHookState_ChargedAttack<Attack_Shockwave>(character)
{
    protected override DarkHookBlow Blow { get; } =
        new("HammerSpecialAttackDarkHook", Lunge: (0, 43, 250), WEAPON_SWOOSH_FRAME: 38, CREATE_ATTACK_FRAME: 43) { Size = (0.1f, 0.9f), Seconds = 0.25f };

    protected override AttackDataPack GetAttackDataPack() => ShockwaveDataPack();
}

public sealed class BossDarkHookHammerState_PreChargedAttackSpecial(Character character) : BossDarkHookHammerState_PreChargedAttack(character), IDarkHookSpecialAttack
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookHammerState_ChargedAttackSpecial);
}

public sealed class BossDarkHookHammerState_ChargedAttackSpecial(Character character) : BossDarkHookHammerState_ChargedAttack(character), IDarkHookSpecialAttack;
