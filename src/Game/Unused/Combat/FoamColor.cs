public sealed class SetRandomColor_SetInChildren : SetRandomColor;

public sealed class SetRandomColor_SetSelf : SetRandomColor;

/// <summary>All foam below it looks the same.</summary>
public sealed class FoamColor : Behaviour
{
    [Content] public Material FoamMaterial { get; private set; } = null!;

    protected override void OnAuthored(Action<string> complain)
    {
        var foam = new List<Renderer>();
        Object.FindAllBelow(foam, inactiveToo: true);
        foreach (var renderer in foam) renderer.Material = FoamMaterial;
    }
}
