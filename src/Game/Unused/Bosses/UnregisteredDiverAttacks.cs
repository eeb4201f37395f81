using vorel.Corvane.Characters;
using static AbstractAttackInfo;

// Not among his registered states, so never entered: the combo begins with PreCombo, and the clips of swords and hoses hold their own wind-ups.

public sealed class BossDiverState_Combo1(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    public override int MaxRange => 200;                         // units
    protected override string GetAnimationName() => "Combo1";
    protected override int GetCreateAttackFrame() => 55;
    protected override MovementData CreateMovementData() => new(this, startFrame: 50, numberOfFrames: 5, translation: 60, downscaleTranslationIfCloserThanAttackRange: true);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_Combo2);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_Enemy_FromPreAttackToAttack(this);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, DistanceOfOwner = 115, BaseAttackTranslation = 70, AttackDuration = 0.2f };
}

public sealed class BossDiverState_PreAbyssalSword(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    protected override string GetAnimationName() => "PreAbyssalSwords";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_AbyssalSword);
}

public sealed class BossDiverState_PreEnergyExplosion(Character character) : AbstractEnemyState_PreAttack_Melee(character)
{
    public override int MaxRange => 300;                         // units
    protected override string GetAnimationName() => "PreEnergyExplosion";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_EnergyExplosion);
}
