namespace vorel.Corvane.Props;

// Labels and records for tools that lay out levels. The running game reads none of them.

public abstract class AbstractPropGroup : Behaviour;
public sealed class GroupControllerBigPropInaccessibleLayer : AbstractPropGroup;
public sealed class GroupControllerBigPropOutLayer : AbstractPropGroup;
public sealed class GroupControllerSmallPropBaseLayer : AbstractPropGroup;
public sealed class GroupControllerSmallPropInaccessibleLayer : AbstractPropGroup;
public sealed class MeshableProp : Behaviour;
public sealed class PropGeneratorManager : Behaviour;
public sealed class HeightPreserver : Behaviour;
public sealed class HideChildrenAndHeightPreserver : Behaviour;
public sealed class HideChildrenChildScript : Behaviour;

/// <summary>One cell of a room that props are scattered over.</summary>
public readonly struct SubAreaTile(Vector3 posOriginal, int subRow, int subCol, float subRowSpace, float subColSpace)
{
    public Vector3 MinSpot { get; } = posOriginal + new Vector3(subRow * subRowSpace, 0, subCol * subColSpace);
    public Vector3 MaxSpot { get; } = posOriginal + new Vector3((subRow + 1) * subRowSpace, 0, (subCol + 1) * subColSpace);
}

/// <summary>What is scattered there, and how densely.</summary>
public sealed record DatapackPropGenerated(List<Template> Templates, List<float> Weights, float TotalWeight, SceneObject PropController, int LayerMaskCollision,
    float DistanceBetweenProps, float PercentProp, float PercentGroup, bool Resize, float MinSize, float MaxSize);

/// <summary>Takes an outline that only helped to lay out the level out of the running game.</summary>
public sealed class GenerateEdgeManager : Behaviour
{
    [Content] private SceneObject? _edgeMesh;

    protected override void OnFirstFrame() => _edgeMesh.Alive()?.Destroy();
}
