using vorel.Corvane.Characters;

namespace Corvane.Content.Levels;

/// <summary>One hooks a fish while it jumps, so nothing may hide the jump in the picture.</summary>
internal static class ShoalRules
{
    // The jump as seen, from the middle of the shoal; units. A few leaves before it do no harm.
    private const float ASIDE = 70, HIGH = 130, MOST_HIDDEN = 0.2f;
    private const int POINTS = 8;                        // looked at each way

    private static readonly Vector2[] sJump =
        [.. Enumerable.Range(0, POINTS * POINTS).Select(i => new Vector2(((i % POINTS + 0.5f) / POINTS * 2 - 1) * ASIDE, (i / POINTS + 0.5f) / POINTS * HIGH))];

    public static void Check(Level level)
    {
        var shoals = level.Objects.Where(thing => thing.Template is "shoal" or "shoal-tournament").ToList();
        if (shoals.Count == 0) return;
        var pictures = new List<(string Name, Bounds Box)>();
        foreach (var root in level.Roots) AddPictures(root, pictures);
        foreach (var shoal in shoals)
        {
            var place = shoal.Room.Corner + shoal.Room.PlaceOf(shoal.Tile);
            var before = pictures.Where(picture => picture.Box.Min.Z < place.Z).Select(picture => (picture.Name, Points: PointsBehind(picture.Box, place))).Where(picture => picture.Points.Count > 0).ToList();
            float hidden = before.SelectMany(picture => picture.Points).Distinct().Count() / (float)sJump.Length;
            if (hidden > MOST_HIDDEN) level.Complain(shoal, $"{before.MaxBy(picture => picture.Points.Count).Name} stands before it and hides {hidden:0%} of its jumping fish: move one of them");
        }
    }

    /// <summary>All that stands still.</summary>
    private static void AddPictures(SceneObject root, List<(string Name, Bounds Box)> pictures)
    {
        if (root.Find<Character>() || root.Find<Puzzle_Shoal>()) return;
        foreach (var component in root.Components)
        {
            if (component is not Renderer renderer || renderer.SortingOrder < 0) continue;
            if (renderer is Scenery scenery) pictures.AddRange(scenery.Pictures.Select(picture => (picture.Sprite.Name, picture.Box)));
            else if (renderer is SpriteRenderer picture && picture.Sprite is { } sprite) pictures.Add((sprite.Name, picture.Bounds));
        }
        foreach (var child in root.Children)
            if (child.Active) AddPictures(child, pictures);
    }

    /// <summary>Crowns and rocks are round: the corners of a picture hide nothing.</summary>
    private static List<Vector2> PointsBehind(in Bounds box, Vector3 shoal)
    {
        Vector2 middle = Seen(box.Center - shoal), reach = new(box.Extents.X, box.Extents.Y / LevelGrid.STRETCH);
        return [.. sJump.Where(point => ((point - middle) / reach).LengthSquared() < 1)];
    }

    private static Vector2 Seen(Vector3 way) => new(way.X, (way.Y + way.Z) / LevelGrid.STRETCH);
}
