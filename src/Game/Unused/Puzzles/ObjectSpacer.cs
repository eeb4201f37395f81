/// <summary>Lays its children out in an even row when the scene is read.</summary>
public sealed class ObjectSpacer : Behaviour
{
    [Content("units east")] private float _spacingX;
    [Content("units north")] private float _spacingZ;

    protected override void OnPlaced(Action<string> complain)
    {
        var first = new Vector3(float.PositiveInfinity);
        foreach (var child in Object.Children) first = Vector3.Min(first, child.Position);
        for (int i = 0; i < Object.ChildCount; i++) Object.Children[i].Position = new(first.X + _spacingX * i, Object.Children[i].Position.Y, first.Z + _spacingZ * i);
    }
}
