namespace Corvane.Engine;

/// <summary>
/// Draws everything below its object in the order of siblings, later ones in front. It stands in the world like anything else, as large
/// as the <see cref="Screen"/> unless its rectangle says otherwise, and is seen by the cameras of its layer. With a <see cref="Camera"/> it
/// fills the picture of that one, wherever both are.
/// </summary>
public sealed partial class Canvas : Renderer
{
    /// <summary>What children take over from their parents.</summary>
    /// <param name="Window">Left, bottom, right and top of what masks leave open, on the screen.</param>
    /// <param name="Round">The innermost mask with round corners.</param>
    private readonly record struct Inherited(float Alpha, Vector4 Window, bool IsMasked, UiMask? Round = null, bool IsDeaf = false);

    private static readonly Vector4 sOpen = new(float.MinValue, float.MinValue, float.MaxValue, float.MaxValue);

    private int[] mOrder = new int[64];
    private ulong mKey;

    [Content("the only camera that draws it; without one, every camera that sees it does")]
    public Camera? Camera { get; set; }

    public override Bounds Bounds
    {
        get
        {
            if (Camera) return Bounds.Around(Camera.Object.Position, Vector3.One);
            Span<Vector3> corners = stackalloc Vector3[4];
            Object.Find<UiRect>()!.GetWorldCorners(corners);
            return new(Vector3.Min(Vector3.Min(corners[0], corners[1]), Vector3.Min(corners[2], corners[3])),
                Vector3.Max(Vector3.Max(corners[0], corners[1]), Vector3.Max(corners[2], corners[3])));
        }
    }

    protected internal override bool FollowsObject => !Camera;

    protected internal override void OnCreated()
    {
        if (Object.Find<UiRect>() is null) Object.Add<UiRect>(rect => rect.FillScreen());
        SortingGroup.FamilyChanged(Object);              // what is below it is no longer drawn by the cameras themselves
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        World.Ui.Add(this);
        FitScreen();
    }

    protected internal override void OnDisabled()
    {
        World.Ui.Remove(this);
        base.OnDisabled();
    }

    /// <summary>The screen may have changed while it was off.</summary>
    internal void FitScreen() => Object.Find<UiRect>()!.FollowScreen();

    /// <summary>How the canvas is seen by a camera: from where the camera is, or, if it is its own, straight from the front.</summary>
    private View ViewFor(in View view)
    {
        if (!Camera) return view;
        ref readonly var here = ref Object.Placement;
        return new(here.X, here.Y, here.Z, Screen.Size.Y / 2, view.Aspect, 1, 0);
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        // A camera that is off may have stood where this one stands now.
        if (Camera && (!Camera.IsRunning || view != Camera.ShownView)) return;
        var seen = ViewFor(view);
        mKey = DrawList.Key(SortingOrder, view.GroundZ(Object.Placement.Z), 0);
        int from = list.Count;
        Draw(Object, seen, list, new(1, sOpen, false));
        float scale = view.HalfHeight / seen.HalfHeight;
        if (scale == 1) return;
        foreach (ref Quad quad in list.Since(from)) (quad.A, quad.B, quad.C, quad.D) = (quad.A * scale, quad.B * scale, quad.C * scale, quad.D * scale);
    }

    private void Draw(SceneObject at, in View view, DrawList list, Inherited inherited)
    {
        if (!Inherit(at, view, ref inherited) || inherited.Alpha <= 0) return;
        if (at.Find<SortingGroup>() is not null)
        {
            DrawFigure(at, view, list, inherited);
            return;
        }
        foreach (var component in at.Components)
            if (component is Renderer { RunsNow: true } renderer and not Canvas && !IsOutside(renderer, view, inherited))
                Draw(renderer, view, list, inherited);
        foreach (var child in at.Children)
            if (child.ActiveInHierarchy) Draw(child, view, list, inherited);
    }

    /// <summary>False where nothing below can be seen.</summary>
    private static bool Inherit(SceneObject at, in View view, ref Inherited inherited)
    {
        foreach (var component in at.Components)
        {
            if (component is CanvasGroup { Enabled: true } group)
                inherited = inherited with { Alpha = inherited.Alpha * group.Alpha, IsDeaf = inherited.IsDeaf || !group.Interactable };
            if (component is not UiMask { Enabled: true } mask || at.Find<UiRect>() is not { } rect) continue;
            Vector4 box = BoxOf(rect.Edges, view.Frame(at.Placement)), window = inherited.Window;
            window = new(Math.Max(window.X, box.X), Math.Max(window.Y, box.Y), Math.Min(window.Z, box.Z), Math.Min(window.W, box.W));
            if (window.X >= window.Z || window.Y >= window.W) return false;
            inherited = inherited with { Window = window, IsMasked = true, Round = mask.Radius > 0 ? mask : inherited.Round };
        }
        return true;
    }

    private static Vector4 BoxOf(Vector4 edges, in Frame frame)
    {
        var middle = frame.Origin + frame.Right * ((edges.X + edges.Z) / 2) + frame.Up * ((edges.Y + edges.W) / 2);
        var reach = Vector2.Abs(frame.Right) * ((edges.Z - edges.X) / 2) + Vector2.Abs(frame.Up) * ((edges.W - edges.Y) / 2);
        return new(middle.X - reach.X, middle.Y - reach.Y, middle.X + reach.X, middle.Y + reach.Y);
    }

    private static bool IsOutside(Renderer renderer, in View view, in Inherited inherited)
    {
        if (!inherited.IsMasked || renderer is not UiGraphic graphic) return false;
        Vector4 box = BoxOf(graphic.Edges, view.Frame(renderer.Object.Placement)), window = inherited.Window;
        return box.X > window.Z || box.Z < window.X || box.Y > window.W || box.W < window.Y;
    }

    private void Draw(Renderer renderer, in View view, DrawList list, in Inherited inherited)
    {
        int from = list.Count;
        try { renderer.Draw(view, list); }
        catch (Exception e) { World.Failed(renderer, nameof(Draw), e); }
        int end = list.Count;
        if (renderer.Material.IsHighlight) list.Highlight(from, renderer.Material);
        ulong behind = mKey | list.NextTie();
        var quads = list.Since(from);
        for (int i = 0; i < quads.Length; i++)
        {
            if (i < end - from) quads[i].Key = mKey | list.NextTie();
            else if (quads[i].Role != QuadRole.ShinesThrough) quads[i].Key = behind;
        }
        Finish(list, from, view, inherited);
    }

    /// <summary>The parts of a figure keep their own order, which its clips may change.</summary>
    private void DrawFigure(SceneObject figure, in View view, DrawList list, in Inherited inherited)
    {
        int from = list.Count;
        DrawParts(figure, view, list);
        var quads = list.Since(from);
        if (mOrder.Length < quads.Length) mOrder = new int[quads.Length * 2];
        for (int i = 0; i < quads.Length; i++)           // nearly sorted already
        {
            int at = i;
            for (; at > 0 && quads[mOrder[at - 1]].Key > quads[i].Key; at--) mOrder[at] = mOrder[at - 1];
            mOrder[at] = i;
        }
        for (int i = 0; i < quads.Length; i++) quads[mOrder[i]].Key = mKey | list.NextTie();
        Finish(list, from, view, inherited);
    }

    private static void DrawParts(SceneObject at, in View view, DrawList list)
    {
        foreach (var component in at.Components)
        {
            if (component is not Renderer { RunsNow: true } renderer) continue;
            try { renderer.Draw(view, list); }
            catch (Exception e) { World.Failed(renderer, nameof(Draw), e); }
        }
        foreach (var child in at.Children)
            if (child.ActiveInHierarchy) DrawParts(child, view, list);
    }

    private static void Finish(DrawList list, int from, in View view, in Inherited inherited)
    {
        if (inherited.Alpha < 1)
            foreach (ref Quad quad in list.Since(from)) quad.Color = quad.Color.WithAlpha(quad.Color.A * inherited.Alpha);
        if (!inherited.IsMasked) return;
        Vector2 low = new(inherited.Window.X, inherited.Window.Y), high = new(inherited.Window.Z, inherited.Window.W);
        QuadCutter.Keep(list, from, low, -Vector2.UnitX);
        QuadCutter.Keep(list, from, low, -Vector2.UnitY);
        QuadCutter.Keep(list, from, high, Vector2.UnitX);
        QuadCutter.Keep(list, from, high, Vector2.UnitY);
        if (inherited.Round is { } mask) CutCorners(list, from, view.Frame(mask.Object.Placement), mask.Object.Find<UiRect>()!.Edges, mask.Radius);
    }

    /// <summary>Each corner is cut on its own: slivers that reach across the whole picture would cost much in software.</summary>
    private static void CutCorners(DrawList list, int from, in Frame frame, Vector4 edges, float radius)
    {
        const int CUTS = 8;                              // in a corner
        Vector2 low = new(edges.X, edges.Y), high = new(edges.Z, edges.W), middle = (low + high) / 2;
        radius = Math.Min(radius, Math.Min(middle.X - low.X, middle.Y - low.Y));
        if (radius <= 0) return;
        Vector2 straight = high - middle - new Vector2(radius), lowEnd = middle - straight, highEnd = middle + straight;
        int whole = list.Count - from, corner = 0;
        QuadCutter.AddPart(list, from, whole, frame, lowEnd with { Y = low.Y }, highEnd with { Y = high.Y });
        QuadCutter.AddPart(list, from, whole, frame, lowEnd with { X = low.X }, highEnd with { X = lowEnd.X });
        QuadCutter.AddPart(list, from, whole, frame, lowEnd with { X = highEnd.X }, highEnd with { X = high.X });
        for (int i = 0; i < 4 * CUTS; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / (4 * CUTS));
            Vector2 way = new(cos, sin), side = new(MathF.Sign(cos), MathF.Sign(sin)), center = middle + straight * side, tip = center + side * radius;
            if (i % CUTS == 0) corner = QuadCutter.AddPart(list, from, whole, frame, Vector2.Min(center, tip), Vector2.Max(center, tip));
            QuadCutter.Keep(list, corner, frame, center + way * radius, way);
        }
        QuadCutter.RemoveFirst(list, from, whole);
    }
}
