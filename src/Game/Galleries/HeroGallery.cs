/*
 * Turns five inputs into calls on the hero: two blows from opposite sides, a heart, and switches
 * for slimy ground and mud. The gallery keeps no state of its own about the switches but asks the
 * hero each time, so they stay right when the game itself changes an effect.
 */
using vorel.Corvane.Characters;

/// <summary>Lets one try what happens to the hero: blows, hearts, slimy ground and mud, wherever he runs.</summary>
public sealed class HeroGallery : Behaviour
{
    /// <summary>
    /// Made once and handed over anew at each press.
    /// </summary>
    private readonly AttackInfo_Enemy mBlow = new(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 90 };
    private readonly AttackInfo_Trap mShock = new(AbstractAttackInfo.DazeTypes.Daze, Interactors.ShockInteractor) { BaseDamage = 30 };

    protected override void OnFirstFrame() => MainCharacter.Instance!.FishingRod.Indicator.Object.Active = true;

    protected override void OnFrame()
    {
        var hero = MainCharacter.Instance!;
        if (IsAsked(InputDeviceActions.ArrowOnlyUp)) hero.OnHitTook(Vector3.UnitX, mBlow);
        if (IsAsked(InputDeviceActions.SwapWeapon)) hero.OnHitTook(-Vector3.UnitX, mShock);
        if (IsAsked(InputDeviceActions.ArrowOnlyDown)) hero.OnHeartCollected();
        if (IsAsked(InputDeviceActions.ArrowOnlyLeft)) Toggle(hero.IsInSlimyGround, hero.ApplySlimyGroundPoisonEffect, hero.RemoveSlimyGroundPoisonEffect);
        // Mud has no flag to ask here, so its buff tells whether it is on.
        if (IsAsked(InputDeviceActions.ArrowOnlyRight)) Toggle(hero.BuffController.CheckIfBuffIsApplied(typeof(Buff_AccelerationTime)), hero.TryApplyMudBuff, hero.TryRemoveMudBuff);
    }

    private bool IsAsked(int action) => World.Input.IsActionPressed(action);

    /// <summary>
    /// Chooses first and then calls, so just one of the two runs.
    /// </summary>
    private static void Toggle(bool isOn, Action switchOn, Action switchOff) => (isOn ? switchOff : switchOn)();
}
