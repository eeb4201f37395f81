namespace Corvane.Engine;

/// <summary>What grows and lies about on open ground and in water by itself, without a sign on the map. <see cref="CoverPlanter"/> puts it there.</summary>
public sealed class GroundCover : Asset
{
    [Content("each in groups of its own")] private CoverPlant[] _plants = [];

    [Content("how far its groups are from each other, compared with those on land")] public float Apart { get; private set; } = 1;

    [Content("of water: laid end to end along its long shores")] public Template? Coast { get; private set; }
    [Content("of water: swims where it has a long way straight on; \"long\" is told in tiles, \"angle\" in degrees")] public Template? Fish { get; private set; }

    public IReadOnlyList<CoverPlant> Plants => _plants;

    // A misspelt template has been complained about already.
    protected internal override void OnAuthored(Action<string> complain) => _plants = [.. _plants.Where(plant => plant.Plant is not null)];
}

/// <summary>One plant of a ground cover. The three weights say how often it is chosen there, compared with the others.</summary>
[ContentData]
public sealed class CoverPlant
{
    [Content("without feet; a mere drawing costs least, for all of a room are one object")] public Template Plant { get; private set; } = null!;
    [Content("weight at the foot of hedges and walls")] public float Hedge { get; private set; }
    [Content("weight beside another ground or water")] public float Edge { get; private set; }
    [Content("weight on open ground")] public float Open { get; private set; }
    [Content("at most so many stand together")] public int Group { get; private set; } = 1;
    [Content("compared with its template")] public float Size { get; private set; } = 1;
}
