namespace vorel.Corvane.Characters;

/// <summary>For pictures drawn looking west.</summary>
public sealed class InverseCompositeAnimatorPiece : MirroredCharacterPiece
{
    protected override float MultiplierOfEast => -1;
}

/// <summary>Marks what gives no sparks when it is hit.</summary>
public sealed class CancelCombatHitParticle : Behaviour;
