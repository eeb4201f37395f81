namespace vorel.Utils;

/// <summary>A group over its own object and what is active below it.</summary>
public sealed class PausableBehaviourGroup : BasePausableBehaviourGroup
{
    protected override List<Component> SearchComponentsToPause(HashSet<Component> exceptionComponents)
    {
        var components = new List<Component>();
        Object.FindAllBelow(components);
        return components;
    }
}
