/// <summary>The ways between areas, also those from region to region, as the world maps know them.</summary>
public static class AreaRoads
{
    /// <summary>How many exits it takes to the nearest of some areas; null without a way.</summary>
    /// <param name="notThrough">An area that the way must not touch.</param>
    public static int? Count(AreaData from, List<AreaData> to, AreaData? notThrough = null)
    {
        var reached = new List<(AreaData Area, int Exits)> { (from, 0) };
        for (int i = 0; i < reached.Count; i++)
        {
            var (area, exits) = reached[i];
            if (to.Contains(area)) return exits;
            foreach (var next in NeighboursOf(area))
                if (next != notThrough && LeadsOn(area, next) && !reached.Exists(known => known.Area == next)) reached.Add((next, exits + 1));
        }
        return null;
    }

    /// <summary>Behind some exits stands a door that opens from its other side. Until it is open, nobody is sent to it.</summary>
    public static bool LeadsOn(AreaData from, AreaData to)
    {
        foreach (var map in World.Current.Content.Assets<RegionMapData>())
            if (map.PlaceOf(to) is { } place) return Array.Find(place.BackDoors, door => door.From == from) is not { } shut || IsOpen(shut);
        return true;

        bool IsOpen(BackDoor door) =>
            GameStateManager.ActiveGameState!.GetObjectProgressionSerializable(UniqueIdentifier.KeyOf($"{to.SceneName}/{door.OpensWith}")) is { IsCompleted: true };
    }

    private static List<AreaData> NeighboursOf(AreaData area)
    {
        var neighbours = new List<AreaData>();
        foreach (var map in World.Current.Content.Assets<RegionMapData>())
            foreach (var place in map.Places)
            {
                if (place.Area == area) neighbours.AddRange(place.From);
                else if (place.From.Contains(area)) neighbours.Add(place.Area);
            }
        return neighbours;
    }
}
