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
public sealed class HierarchyChangedBehaviour : Behaviour;
public sealed class GateTypeSwitcher : Behaviour;
public sealed class ForceNoGateAnimationOnPC : Behaviour;

/// <summary>Says which room of a puzzle a gate belongs to.</summary>
public sealed class RoomPuzzleGate : Behaviour
{
    [Content] public int RoomNumber { get; private set; }
}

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

    public void GenerateMeshEdge(bool usePropMesh) => Log.Error(GenerateMeshRenderer.ONLY_FOR_TOOLS);
}

/// <summary>Marks what such a tool draws the outline of. The game builds its walkable ground from tiles and colliders.</summary>
public sealed class GenerateMeshRenderer : Behaviour
{
    internal const string ONLY_FOR_TOOLS = "This method should only be called in Editor mode.";

    public enum LayerNavMesh { Walkable, NotWalkable }

    public void GenerateMeshEdge() => Log.Error(ONLY_FOR_TOOLS);
}
