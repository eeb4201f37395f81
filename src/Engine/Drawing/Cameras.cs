using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>
/// All cameras and all that they may see. Whether a renderer is seen is a rule of the game, so it is found out without a window too;
/// pictures are put together only when a window asks for them.
/// </summary>
public sealed class Cameras
{
    /// <summary>Where a renderer is, in one row for all of them: cameras look through thousands each frame.</summary>
    private struct Spot
    {
        public Vector3 Center;
        public int LayerBit;
        public Vector3 Reach;
        public bool WasSeen, IsSeen, ChangesShapeAnytime;
    }

    private const float MARGIN = 1;              // units; places millions of units away are known to a quarter

    private readonly List<Camera> mCameras = [];
    private readonly List<Renderer> mToMeasure = [];
    private readonly RendererList mChanged = new();
    private Renderer[] mRenderers = new Renderer[256];
    private Spot[] mSpots = new Spot[256];
    private int mCount;

    /// <summary>The enabled ones on active objects, in the order in which they draw.</summary>
    public ReadOnlySpan<Camera> All => CollectionsMarshal.AsSpan(InOrder());

    private List<Camera> InOrder()
    {
        for (int i = 1; i < mCameras.Count; i++)                 // nearly always sorted already
            for (int k = i; k > 0 && mCameras[k].Depth < mCameras[k - 1].Depth; k--)
                (mCameras[k], mCameras[k - 1]) = (mCameras[k - 1], mCameras[k]);
        return mCameras;
    }

    /// <summary>The camera behind all others: the game's own.</summary>
    public Camera? Main => All is [var first, ..] ? first : null;

    internal void Add(Camera camera) => mCameras.Add(camera);
    internal void Remove(Camera camera) => mCameras.Remove(camera);

    // ---- what there is to see

    internal void Add(Renderer renderer)
    {
        if (mCount == mRenderers.Length)
        {
            Array.Resize(ref mRenderers, mCount * 2);
            Array.Resize(ref mSpots, mCount * 2);
        }
        renderer.Slot = mCount;
        mRenderers[mCount] = renderer;
        mSpots[mCount++] = new() { ChangesShapeAnytime = renderer.ChangesShapeAnytime };
        if (!renderer.AwaitsMeasuring) Measure(renderer);
    }

    internal void Remove(Renderer renderer)
    {
        if (renderer.Slot < 0) return;
        int last = --mCount;
        mSpots[renderer.Slot] = mSpots[last];
        mRenderers[renderer.Slot] = mRenderers[last];
        mRenderers[last].Slot = renderer.Slot;
        mRenderers[last] = null!;
        renderer.Slot = -1;
    }

    /// <summary>Before the cameras look the next time.</summary>
    internal void Measure(Renderer renderer)
    {
        renderer.AwaitsMeasuring = true;
        mToMeasure.Add(renderer);
    }

    private void MeasureAll()
    {
        int at = 0;
        while (at < mToMeasure.Count)
        {
            try
            {
                while (at < mToMeasure.Count)
                {
                    var renderer = mToMeasure[at++];
                    renderer.AwaitsMeasuring = false;
                    if (renderer.Slot >= 0) MeasureNow(renderer);
                }
            }
            catch (Exception e) { World.Failed(mToMeasure[at - 1], nameof(Renderer.Bounds), e); }
        }
        mToMeasure.Clear();
        at = 0;
        while (at < mCount)
        {
            try
            {
                while (at < mCount)
                    if (mSpots[at++].ChangesShapeAnytime) MeasureNow(mRenderers[at - 1]);
            }
            catch (Exception e) { World.Failed(mRenderers[at - 1], nameof(Renderer.Bounds), e); }
        }
    }

    private void MeasureNow(Renderer renderer)
    {
        var bounds = renderer.Bounds;
        ref Spot spot = ref mSpots[renderer.Slot];
        spot.Center = bounds.Center;
        spot.Reach = bounds.Extents;
        spot.LayerBit = 1 << renderer.Object.Layer;
    }

    // ---- who sees what

    internal void Update()
    {
        MeasureAll();
        foreach (var camera in InOrder()) Look(camera);
        TellChanges();
    }

    private void Look(Camera camera)
    {
        var view = camera.ShownView;
        var seen = camera.Seen;
        seen.Clear();
        float x = (float)view.X, y = (float)view.Y, z = (float)view.Z;
        float halfWidth = view.HalfWidth + MARGIN, halfHeight = view.HalfHeight + MARGIN, range = camera.Range;
        int layers = camera.Layers;
        var spots = mSpots.AsSpan(0, mCount);
        for (int i = 0; i < spots.Length; i++)
        {
            ref Spot spot = ref spots[i];
            if ((spot.LayerBit & layers) == 0) continue;
            if (MathF.Abs(spot.Center.X - x) - spot.Reach.X > halfWidth) continue;
            float up = (spot.Center.Y - y) * view.Up + (spot.Center.Z - z) * view.Depth;
            if (MathF.Abs(up) - spot.Reach.Y * view.Up - spot.Reach.Z * view.Depth > halfHeight) continue;
            if (MathF.Abs(spot.Center.Z - z) - spot.Reach.Z > range) continue;
            spot.IsSeen = true;
            seen.Add(mRenderers[i]);
        }
    }

    private void TellChanges()
    {
        var spots = mSpots.AsSpan(0, mCount);
        for (int i = 0; i < spots.Length; i++)
        {
            ref Spot spot = ref spots[i];
            if (spot.IsSeen != spot.WasSeen) mChanged.Add(mRenderers[i]);
            spot.WasSeen = spot.IsSeen;
            spot.IsSeen = false;
        }
        // Whoever hears it may switch off or destroy others, so it is told when the lists are at rest.
        foreach (var renderer in mChanged.Items)
        {
            if (renderer.Slot < 0) continue;
            try { renderer.IsSeen = mSpots[renderer.Slot].WasSeen; }
            catch (Exception e) { World.Failed(renderer, nameof(Renderer.SeenChanged), e); }
        }
        mChanged.Clear();
    }

    // ---- for the window

    /// <summary>Everything that the camera saw when it last looked.</summary>
    public void Draw(Camera camera, DrawList list)
    {
        Fill(list, camera);
        if (World.Current.Ui.Letters.MakeRoom()) Fill(list, camera);
    }

    private void Fill(DrawList list, Camera camera)
    {
        list.Clear();
        var view = camera.ShownView;
        var seen = camera.Seen.Items;
        int at = 0;
        while (at < seen.Length)
        {
            try
            {
                while (at < seen.Length)
                {
                    var renderer = seen[at++];
                    if (renderer.Slot < 0) continue;
                    int from = list.Count;
                    var aside = renderer.FollowsObject ? renderer.Object.ShownAside : default;
                    if (aside == default) renderer.Draw(view, list);
                    else renderer.Draw(view.MovedBy(-aside), list);
                    if (renderer.ThinsScenery) list.RememberHidden(from);
                    if (renderer.Material.IsHighlight) list.Highlight(from, renderer.Material);
                }
            }
            catch (Exception e) { World.Failed(seen[at - 1], nameof(Renderer.Draw), e); }
        }
        list.ThinScenery();
    }
}

/// <summary>Renderers in a row that is used again each frame.</summary>
internal sealed class RendererList
{
    private Renderer[] mItems = new Renderer[64];
    private int mCount;

    public ReadOnlySpan<Renderer> Items => mItems.AsSpan(0, mCount);

    public void Add(Renderer renderer)
    {
        if (mCount == mItems.Length) Array.Resize(ref mItems, mCount * 2);
        mItems[mCount++] = renderer;
    }

    /// <summary>Remembers none: one that is left would keep its whole scene in memory.</summary>
    public void Clear()
    {
        mItems.AsSpan(0, mCount).Clear();
        mCount = 0;
    }
}
