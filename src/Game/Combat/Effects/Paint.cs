// Colours that props, orbs and foes are painted in.

/// <summary>Colours to choose from by number.</summary>
public sealed class DataColor : Asset
{
    [Content] public List<Color> PropColors { get; private set; } = [];
}

/// <summary>Remembers in which colour an object was painted, so that the pieces that fly off it match.</summary>
public class SetRandomColor : Behaviour
{
    [Content("as multiplied with the drawing")] private Color _paintedColor = Color.White;

    public Color PaintedColor => _paintedColor;
}

/// <summary>The parts of a foe that a hunt paints.</summary>
public sealed class PartsThatWillBePainted : Behaviour;

/// <summary>Keeps its own colours when everything around it is painted.</summary>
public sealed class WontBePainted : Behaviour;
