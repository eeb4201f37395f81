namespace vorel.Utils.Collisions;

public static class CollisionMaskRetriever
{
    private static readonly Dictionary<int, int> sCollidingMasks = [];

    static CollisionMaskRetriever() => ProcessState.OnReset(sCollidingMasks.Clear);

    /// <summary>All layers that notice this one, as they were at the first question.</summary>
    public static int GetCollidingMask(int layer)
    {
        if (!sCollidingMasks.TryGetValue(layer, out int mask)) sCollidingMasks[layer] = mask = World.Current.Physics.Layers.MaskOf(layer);
        return mask;
    }
}
