// What differs between the regions.
public abstract partial class AbstractEnemy_Daved
{
    protected abstract int GetTotalLife();
    protected abstract Type GetTier();
    public abstract bool HasRunMovement();
    public abstract int GetMaxNumberOfCapsulesAttack();
    public abstract int GetNumberOfHooksShot();
    public abstract bool HasShieldInFishingAttack();
    public abstract bool DropsBomb_OnAttack();
    public abstract bool DropsBomb_OnFish();
    public abstract bool CapsuleHasLongerCooldown();

    // ---- how often each reaction lies in its bag

    protected abstract int GetChanceToAvoidedHitJumpingBackMelee();
    protected abstract int GetChanceToAvoidedHitParry();
    protected abstract int GetChanceToAvoidedHitDash();
    protected abstract int GetChanceToAvoidedHitFail();
    protected abstract int GetChanceToDashInstantlyAttack();
    protected abstract int GetChanceToDashMeleeAttack();
    protected abstract int GetChanceToDashAgressive();
    protected abstract int GetChanceToDashSurrounding();
    protected abstract int GetChanceToDashNoWaitAndDecide();
    protected abstract int GetChanceToHookedJumpingBackRanged();
    protected abstract int GetChanceToHookedParry();
    protected abstract int GetChanceToHooked();
    protected abstract int GetChanceToKnockedPoisonTrap();
    protected abstract int GetChanceToKnockedRising();
    protected abstract int GetChanceToPlayerWasFishedMeleeAttack();
    protected abstract int GetChanceToPlayerWasFishedInstantlyAttack();
    protected abstract int GetChanceToJumpedRangedAgressive();
    protected abstract int GetChanceToJumpedWaitAndDecide();
    protected abstract int GetChanceToJumpedSurrounding();

    /// <summary>Decides on the reward.</summary>
    protected abstract MapRegion GetMapRegion();
}

public sealed class Enemy_Daved_Tropical : AbstractEnemy_Daved
{
    protected override int GetTotalLife() => 4250;
    protected override Type GetTier() => typeof(Tier1);
    public override bool HasRunMovement() => false;
    public override int GetMaxNumberOfCapsulesAttack() => 1;
    public override int GetNumberOfHooksShot() => 1;
    public override bool HasShieldInFishingAttack() => true;
    public override bool DropsBomb_OnAttack() => false;
    public override bool DropsBomb_OnFish() => false;
    public override bool CapsuleHasLongerCooldown() => false;
    protected override int GetChanceToAvoidedHitJumpingBackMelee() => 1;
    protected override int GetChanceToAvoidedHitParry() => 0;
    protected override int GetChanceToAvoidedHitDash() => 2;
    protected override int GetChanceToAvoidedHitFail() => 2;
    protected override int GetChanceToDashInstantlyAttack() => 0;
    protected override int GetChanceToDashMeleeAttack() => 2;
    protected override int GetChanceToDashAgressive() => 1;
    protected override int GetChanceToDashSurrounding() => 1;
    protected override int GetChanceToDashNoWaitAndDecide() => 1;
    protected override int GetChanceToHookedJumpingBackRanged() => 2;
    protected override int GetChanceToHookedParry() => 0;
    protected override int GetChanceToHooked() => 3;
    protected override int GetChanceToKnockedPoisonTrap() => 0;
    protected override int GetChanceToKnockedRising() => 1;
    protected override int GetChanceToPlayerWasFishedMeleeAttack() => 1;
    protected override int GetChanceToPlayerWasFishedInstantlyAttack() => 0;
    protected override int GetChanceToJumpedRangedAgressive() => 2;
    protected override int GetChanceToJumpedWaitAndDecide() => 1;
    protected override int GetChanceToJumpedSurrounding() => 1;
    protected override MapRegion GetMapRegion() => MapRegion.Tropical;
}

public sealed class Enemy_Daved_Swamp : AbstractEnemy_Daved
{
    protected override int GetTotalLife() => 5500;
    protected override Type GetTier() => typeof(Tier2);
    public override bool HasRunMovement() => false;
    public override int GetMaxNumberOfCapsulesAttack() => 1;
    public override int GetNumberOfHooksShot() => 2;
    public override bool HasShieldInFishingAttack() => true;
    public override bool DropsBomb_OnAttack() => true;
    public override bool DropsBomb_OnFish() => false;
    public override bool CapsuleHasLongerCooldown() => false;
    protected override int GetChanceToAvoidedHitJumpingBackMelee() => 1;
    protected override int GetChanceToAvoidedHitParry() => 1;
    protected override int GetChanceToAvoidedHitDash() => 1;
    protected override int GetChanceToAvoidedHitFail() => 2;
    protected override int GetChanceToDashInstantlyAttack() => 0;
    protected override int GetChanceToDashMeleeAttack() => 2;
    protected override int GetChanceToDashAgressive() => 1;
    protected override int GetChanceToDashSurrounding() => 1;
    protected override int GetChanceToDashNoWaitAndDecide() => 1;
    protected override int GetChanceToHookedJumpingBackRanged() => 1;
    protected override int GetChanceToHookedParry() => 0;
    protected override int GetChanceToHooked() => 1;
    protected override int GetChanceToKnockedPoisonTrap() => 0;
    protected override int GetChanceToKnockedRising() => 1;
    protected override int GetChanceToPlayerWasFishedMeleeAttack() => 1;
    protected override int GetChanceToPlayerWasFishedInstantlyAttack() => 0;
    protected override int GetChanceToJumpedRangedAgressive() => 2;
    protected override int GetChanceToJumpedWaitAndDecide() => 1;
    protected override int GetChanceToJumpedSurrounding() => 1;
    protected override MapRegion GetMapRegion() => MapRegion.Swamp;
}

public sealed class Enemy_Daved_DarkForest : AbstractEnemy_Daved
{
    protected override int GetTotalLife() => 5500;
    protected override Type GetTier() => typeof(Tier3);
    public override bool HasRunMovement() => false;
    public override int GetMaxNumberOfCapsulesAttack() => 2;
    public override int GetNumberOfHooksShot() => 2;
    public override bool HasShieldInFishingAttack() => true;
    public override bool DropsBomb_OnAttack() => true;
    public override bool DropsBomb_OnFish() => true;
    public override bool CapsuleHasLongerCooldown() => false;
    protected override int GetChanceToAvoidedHitJumpingBackMelee() => 1;
    protected override int GetChanceToAvoidedHitParry() => 1;
    protected override int GetChanceToAvoidedHitDash() => 1;
    protected override int GetChanceToAvoidedHitFail() => 2;
    protected override int GetChanceToDashInstantlyAttack() => 0;
    protected override int GetChanceToDashMeleeAttack() => 2;
    protected override int GetChanceToDashAgressive() => 1;
    protected override int GetChanceToDashSurrounding() => 1;
    protected override int GetChanceToDashNoWaitAndDecide() => 1;
    protected override int GetChanceToHookedJumpingBackRanged() => 1;
    protected override int GetChanceToHookedParry() => 1;
    protected override int GetChanceToHooked() => 2;
    protected override int GetChanceToKnockedPoisonTrap() => 1;
    protected override int GetChanceToKnockedRising() => 2;
    protected override int GetChanceToPlayerWasFishedMeleeAttack() => 1;
    protected override int GetChanceToPlayerWasFishedInstantlyAttack() => 0;
    protected override int GetChanceToJumpedRangedAgressive() => 2;
    protected override int GetChanceToJumpedWaitAndDecide() => 1;
    protected override int GetChanceToJumpedSurrounding() => 1;
    protected override MapRegion GetMapRegion() => MapRegion.DarkForest;
}

public sealed class Enemy_Daved_Desert : AbstractEnemy_Daved
{
    protected override int GetTotalLife() => 4250;
    protected override Type GetTier() => typeof(Tier4);
    public override bool HasRunMovement() => true;
    public override int GetMaxNumberOfCapsulesAttack() => 3;
    public override int GetNumberOfHooksShot() => 3;
    public override bool HasShieldInFishingAttack() => true;
    public override bool DropsBomb_OnAttack() => true;
    public override bool DropsBomb_OnFish() => true;
    public override bool CapsuleHasLongerCooldown() => true;
    protected override int GetChanceToAvoidedHitJumpingBackMelee() => 2;
    protected override int GetChanceToAvoidedHitParry() => 2;
    protected override int GetChanceToAvoidedHitDash() => 3;
    protected override int GetChanceToAvoidedHitFail() => 3;
    protected override int GetChanceToDashInstantlyAttack() => 3;
    protected override int GetChanceToDashMeleeAttack() => 0;
    protected override int GetChanceToDashAgressive() => 2;
    protected override int GetChanceToDashSurrounding() => 1;
    protected override int GetChanceToDashNoWaitAndDecide() => 1;
    protected override int GetChanceToHookedJumpingBackRanged() => 1;
    protected override int GetChanceToHookedParry() => 1;
    protected override int GetChanceToHooked() => 1;
    protected override int GetChanceToKnockedPoisonTrap() => 1;
    protected override int GetChanceToKnockedRising() => 2;
    protected override int GetChanceToPlayerWasFishedMeleeAttack() => 0;
    protected override int GetChanceToPlayerWasFishedInstantlyAttack() => 1;
    protected override int GetChanceToJumpedRangedAgressive() => 3;
    protected override int GetChanceToJumpedWaitAndDecide() => 1;
    protected override int GetChanceToJumpedSurrounding() => 1;
    protected override MapRegion GetMapRegion() => MapRegion.Desert;
}
