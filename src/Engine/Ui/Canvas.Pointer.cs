namespace Corvane.Engine;

// What lies under the pointer.
public sealed partial class Canvas
{
    private const float LEAST_AREA = 1e-8f;              // on the screen, of what is 1 unit wide and high; a scale of 0 leaves 1e-10

    /// <summary>Inner canvases are drawn, and asked, by the outer one.</summary>
    internal bool IsSeenBy(Camera camera) => Slot >= 0 && (Camera ? camera == Camera : (camera.Layers >> Object.Layer & 1) == 1 && IsInRangeOf(camera));

    private bool IsInRangeOf(Camera camera) => Math.Abs(Object.Placement.Z - camera.Object.Placement.Z) <= camera.Range;

    /// <summary>Higher ones are in front.</summary>
    internal ulong Order(in View view) => DrawList.Key(SortingOrder, view.GroundZ(Object.Placement.Z), 0);

    /// <summary>The frontmost picture under a point of the camera's view that stops the pointer.</summary>
    /// <param name="isDeaf">It stands in a group that is not interactable.</param>
    internal SceneObject? Find(Vector2 point, in View view, out bool isDeaf)
    {
        var seen = ViewFor(view);
        isDeaf = false;
        return Find(Object, point * (seen.HalfHeight / view.HalfHeight), seen, new(1, sOpen, false), ref isDeaf);
    }

    internal Vector2 ToScreen(Vector3 place, Camera camera) => camera.ToScreen(ViewFor(camera.View), place);

    internal Vector2? PointIn(UiRect rect, Vector2 point, in View view)
    {
        var seen = ViewFor(view);
        return PointIn(rect.Object, point * (seen.HalfHeight / view.HalfHeight), seen);
    }

    private static SceneObject? Find(SceneObject at, Vector2 point, in View view, Inherited inherited, ref bool isDeaf)
    {
        if (at.Find<CanvasGroup>() is { Enabled: true, BlocksPointers: false } || !Inherit(at, view, ref inherited)) return null;
        var window = inherited.Window;
        if (point.X < window.X || point.Y < window.Y || point.X > window.Z || point.Y > window.W) return null;
        for (int i = at.ChildCount - 1; i >= 0; i--)
            if (at.Children[i].ActiveInHierarchy && Find(at.Children[i], point, view, inherited, ref isDeaf) is { } found) return found;
        foreach (var component in at.Components)
        {
            if (component is not UiGraphic { RunsNow: true, ReceivesPointer: true } graphic || !Covers(graphic, point, view)) continue;
            isDeaf = inherited.IsDeaf;
            return at;
        }
        return null;
    }

    private static bool Covers(UiGraphic graphic, Vector2 point, in View view)
    {
        var edges = graphic.Edges;
        return PointIn(graphic.Object, point, view) is { } inside && inside.X >= edges.X && inside.X <= edges.Z && inside.Y >= edges.Y && inside.Y <= edges.W;
    }

    /// <summary>From the object's place along its own axes; null for what is seen edge-on or has shrunk to nothing.</summary>
    private static Vector2? PointIn(SceneObject at, Vector2 point, in View view)
    {
        var frame = view.Frame(at.Placement);
        Vector2 way = point - frame.Origin, right = frame.Right, up = frame.Up;
        float area = right.X * up.Y - right.Y * up.X;
        return MathF.Abs(area) < LEAST_AREA ? null : new Vector2(way.X * up.Y - way.Y * up.X, right.X * way.Y - right.Y * way.X) / area;
    }
}
