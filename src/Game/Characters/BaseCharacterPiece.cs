namespace vorel.Corvane.Characters;

/// <summary>A part of a character's picture that looks where he looks.</summary>
public abstract class BaseCharacterPiece : Behaviour
{
    private Direction? mDirection;

    public Direction CurrentDirection
    {
        get => mDirection ?? throw new InvalidOperationException($"\"{Name}\" doesn't look anywhere yet");
        set
        {
            if (mDirection == value) return;
            OnDirectionSet(value);
            mDirection = value;
        }
    }

    protected abstract void OnDirectionSet(Direction direction);
}

/// <summary>Mirrors itself for one side. Towards North and South it stays as it was.</summary>
public abstract class MirroredCharacterPiece : BaseCharacterPiece
{
    public delegate void DirectionChangeHandler(float multiplier);

    /// <summary>With 1 or -1: for shadows, which undo it for themselves.</summary>
    public event DirectionChangeHandler? OnDirectionChangeEvent;

    /// <summary>1 for pictures drawn looking east, -1 for the others.</summary>
    protected abstract float MultiplierOfEast { get; }

    protected override void OnDirectionSet(Direction direction)
    {
        var side = direction.GetDirectionToFace();
        if (side is Direction.North or Direction.South) return;
        float multiplier = side == Direction.East ? MultiplierOfEast : -MultiplierOfEast;
        var scale = Object.LocalScale;
        Object.LocalScale = scale with { X = multiplier * MathF.Abs(scale.X) };
        OnDirectionChangeEvent?.Invoke(multiplier);
    }
}

public sealed class CompositeAnimatorPiece : MirroredCharacterPiece
{
    protected override float MultiplierOfEast => 1;
}
