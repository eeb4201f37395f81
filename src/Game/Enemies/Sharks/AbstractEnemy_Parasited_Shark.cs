using vorel.Corvane.Characters;

/// <summary>What both sharks share. No hit interrupts them, and all that the hook can pull is their parasite.</summary>
public abstract class AbstractEnemy_Parasited_Shark : AbstractEnemy_Parasited
{
    protected const float SPEED = 150;                           // units a second

    protected virtual int BaseLife => DifficultyManager.INSTANCE.EnemyLife_Big;

    protected override float AlertLocalPositionVertical => 177;  // units
    protected override float AlertSizeMultiplier => 1.3f;

    public override bool HasKnockdown() => false;
    protected override bool HasStagger2() => false;
    public override bool IsFake() => true;

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_DarkForest_Shark_GenericBig_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_DarkForest_Shark_GenericBig_Death;
    public override AudioID GetAudioID_TakeHit => AudioID.Enemies_DarkForest_Shark_GenericBig_Hit;

    public override Type GetStateToTransitionToOnDied() => GetStateTypeOfType<SharkGenericState_PreDeath>();

    /// <summary>Beside those that both sharks have.</summary>
    protected abstract IReadOnlyList<Type> GetStates_KindSpecific();

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(GenericEnemyState_Dead), typeof(GenericEnemyState_BigEnemy_Approaching), typeof(SharkGenericState_Idle), typeof(SharkGenericState_ReceiveOrRemoveParasite),
        typeof(SharkGenericState_PreDeath), .. GetStates_KindSpecific(),
    ];
}

public sealed class SharkGenericState_Idle(Character character) : GenericEnemyState_BigEnemy_Idle(character)
{
    protected override float GetAnimationSpeedMultiplier_Level2() => mEnemy.IsRidden() ? 2 : 1;
    protected override bool HasSpriteToChange() => true;
}

public class SharkGenericState_Aggressive(Character character) : GenericEnemyState_BigEnemy_Aggressive(character)
{
    private float Haste => mEnemy.IsRidden() ? 1.5f : 1;

    protected override string GetAnimationName() => mEnemy.IsRidden() ? "Run" : "Walk";
    protected override IEnumerable<string> ClipsToCheck => ["Run", "Walk"];
    protected override float GetAnimationSpeedMultiplier_Level2() => Haste;
    protected override float GetMovementSpeedMultiplier() => base.GetMovementSpeedMultiplier() * Haste;
    protected override bool HasSpriteToChange() => true;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_Aggressive>();
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();
}

public sealed class SharkGenericState_PreDeath(Character character) : GenericEnemyState_BigEnemy_PreDeath(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class SharkGenericState_ReceiveOrRemoveParasite(Character character) : GenericEnemyState_ReceiveOrRemoveParasite(character)
{
    protected override bool HasSpriteToChange() => true;
}
