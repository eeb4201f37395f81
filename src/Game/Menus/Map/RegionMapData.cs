/// <summary>The world map of one region: a drawing, and where its areas lie on it.</summary>
public sealed class RegionMapData : Asset
{
    [Content] public RegionData Region { get; private set; } = null!;
    [Content("1020 x 640")] public Sprite Picture { get; private set; } = null!;
    [Content("one for each area of the region; challenge rooms have none")] public MapPlace[] Places { get; private set; } = [];

    public MapPlace? PlaceOf(AreaData area) => Array.Find(Places, place => place.Area == area);

    protected override void OnAuthored(Action<string> complain)
    {
        foreach (var place in Places)
            foreach (var neighbour in place.From)
                if (PlaceOf(neighbour) is null) complain($"the way to {place.Area} comes from {neighbour}, which has no place on this map");
    }
}

[ContentData]
public sealed class MapPlace
{
    [Content] public AreaData Area { get; private set; } = null!;
    [Content("from the upper left corner of the drawing; units")] public Vector2 At { get; private set; }
    [Content("the areas from which a way leads here")] public AreaData[] From { get; private set; } = [];
    [Content("where its name stands, from the place; units, up is positive")] public Vector2 NameAt { get; private set; } = new(0, -40);
    [Content("there its name begins; otherwise, there is its middle")] public bool NameBegins { get; private set; }
    [Content("its name ends there instead")] public bool NameEnds { get; private set; }
}
