/// <summary>The world map of one region: a drawing, and where its areas lie on it.</summary>
public sealed class RegionMapData : Asset
{
    [Content] public RegionData Region { get; private set; } = null!;
    [Content("1020 x 640")] public Sprite Picture { get; private set; } = null!;
    [Content("on the drawing, as the place of an area: whoever travels to a hub in another region is shown leaving by it")] public Vector2 Boat { get; private set; }
    [Content("one for each area of the region; challenge rooms have none")] public MapPlace[] Places { get; private set; } = [];

    public MapPlace? PlaceOf(AreaData area) => Array.Find(Places, place => place.Area == area);

    protected override void OnAuthored(Action<string> complain)
    {
        foreach (var place in Places)
            foreach (var neighbour in place.From)
                if (neighbour.Region == Region && PlaceOf(neighbour) is null) complain($"the way to {place.Area} comes from {neighbour}, which has no place on this map");
        foreach (var place in Places)
            foreach (var behind in place.BackDoors)
                if (!place.From.Contains(behind.From)) complain($"backDoors of {place.Area} names {behind.From}, but its from doesn't: no way leads here from there");
    }
}

[ContentData]
public sealed class MapPlace
{
    [Content] public AreaData Area { get; private set; } = null!;
    [Content("from the upper left corner of the drawing; units")] public Vector2 At { get; private set; }
    [Content("the areas from which a way leads here; one from another region isn't drawn")] public AreaData[] From { get; private set; } = [];
    [Content("from some of them a door bars the way, and opens only from here")] public BackDoor[] BackDoors { get; private set; } = [];
    [Content("where its name stands, from the place; units, up is positive")] public Vector2 NameAt { get; private set; } = new(0, -40);
    [Content("there its name begins; otherwise, there is its middle")] public bool NameBegins { get; private set; }
    [Content("its name ends there instead")] public bool NameEnds { get; private set; }
}

[ContentData]
public sealed class BackDoor
{
    [Content] public AreaData From { get; private set; } = null!;
    [Content("what opens it, ROOM/OBJECT of the area that it leads to")] public string OpensWith { get; private set; } = "";
}
