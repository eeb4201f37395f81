namespace vorel.Utils;

/// <summary>Keeps as many colliders of a kind on its object as somebody needs at the time.</summary>
public sealed class MultipleColliderOwner : Behaviour
{
    private readonly Dictionary<Type, List<Collider>> mCollidersBuffer = [];

    /// <summary>So many, switched on; it makes what is missing and switches off what is left over.</summary>
    public T[] PrepareColliders<T>(int quantity) where T : Collider, new()
    {
        if (!mCollidersBuffer.TryGetValue(typeof(T), out var colliders)) mCollidersBuffer[typeof(T)] = colliders = [];
        while (colliders.Count < quantity) colliders.Add(Object.Add<T>());
        for (int i = 0; i < colliders.Count; i++) colliders[i].Enabled = i < quantity;
        return colliders.Take(quantity).Cast<T>().ToArray();
    }
}
