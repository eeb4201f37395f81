using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;

/// <summary>What Diver summons from a pool: it has no voice, no hit staggers it, and the hook never pulls it.</summary>
public abstract class AbstractDiverMinion : AbstractEnemy
{
    private const float CHIPS_OFFSET = 40;                       // units towards whoever struck

    public override AudioID GetAudioID_Aggro => AudioID.Default;
    public override AudioID GetAudioID_Death => AudioID.Default;
    public override bool IsFake() => true;
    public override bool AvoidsHook => true;
    protected override bool HasStagger2() => false;
    protected override EnemyConfiguration CreateEnemyConfiguration() => CreateUndyingConfiguration();

    public static EnemyConfiguration CreateUndyingConfiguration() => new() { MaxLife = 999999, AggressiveSpeed = 230, SurroundSpeed = 230, TierType = typeof(Tier4) };

    /// <summary>For a hit that glances off a crystal.</summary>
    public static void EmitChips(AbstractEnemy crystal, Vector3 hitDirection) => ParticleRetriever.Emit(ParticleAlias.StoneHit, crystal.Position - hitDirection * CHIPS_OFFSET);
}

/// <summary>Between its pool and its place: a crystal must neither sound nor hurt before it knows where it is and what for.</summary>
public sealed class DiverCrystalState_Unconfigured(Character character) : AbstractEnemyState(character);
