namespace Corvane.Engine;

/// <summary>What a sign on a level's map means when it is ground.</summary>
public class TileKind : Asset
{
    [Content("the drawn ground that it shows: ground-NAME")] private string _ground;
    [Content("of water: the drawn ground between it and the land")] private string? _bank;
    [Content("of water: the drawn ground that it shows far from land")] private string? _deep;
    [Content("nobody walks there")] private bool _closed;
    [Content("of the walls around closed ground: a name from PhysicsLayers, or its number")] private string _layer = "0";

    [Content("template of what grows all over it")] private string? _grows;
    [Content("template of what fills it where nothing else does, so that one sees that nobody gets through")] private string? _hedge;

    [Content("what grows small on it by itself")] private GroundCover? _cover;

    public string Ground => _ground;
    public string? Bank => _bank;
    public string? Deep => _deep;
    public bool IsClosed => _closed;
    public string Layer => _layer;
    public string? Grows => _grows;
    public string? Hedge => _hedge;
    public GroundCover? Cover => _cover;
}
