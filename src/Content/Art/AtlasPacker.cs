namespace Corvane.Content.Art;

/// <summary>Finds places for pictures on as few pages as possible: each goes where its upper edge lies highest.</summary>
internal sealed class AtlasPacker(int pageWidth, int mostHeight)
{
    /// <summary>Pixels between neighbours, so that filtering never mixes them.</summary>
    private const int GAP = 2;

    private readonly List<Page> mPages = [];

    public readonly record struct Spot(int Page, int X, int Y);

    /// <summary>The outline of what is already full, from left to right: each step reaches down to Y.</summary>
    private sealed class Page
    {
        public readonly List<(int X, int Y)> Steps = [(0, 0)];
        public int Height;
    }

    private static readonly Func<(int Width, int Height), int>[] sSizes =
        [size => size.Height, size => size.Width, size => size.Width * size.Height, size => Math.Max(size.Width, size.Height)];

    /// <summary>Places all at once, since large ones must come first: whichever meaning of "large" wastes least. Pages are only as high as they are full.</summary>
    public static (Spot[] Spots, int[] PageHeights) Pack(int pageWidth, int mostHeight, IReadOnlyList<(int Width, int Height)> sizes) =>
        sSizes.Select(size => Pack(pageWidth, mostHeight, sizes, size)).MinBy(packed => (packed.PageHeights.Length, packed.PageHeights.Sum()));

    private static (Spot[] Spots, int[] PageHeights) Pack(int pageWidth, int mostHeight, IReadOnlyList<(int Width, int Height)> sizes, Func<(int Width, int Height), int> size)
    {
        AtlasPacker packer = new(pageWidth, mostHeight);
        var spots = new Spot[sizes.Count];
        foreach (int i in Enumerable.Range(0, sizes.Count).OrderByDescending(i => size(sizes[i])).ThenByDescending(i => sizes[i].Width))
            spots[i] = packer.Place(sizes[i].Width, sizes[i].Height);
        return (spots, [.. packer.mPages.Select(p => p.Height)]);
    }

    private Spot Place(int width, int height)
    {
        if (width > pageWidth || height > mostHeight) throw new InvalidOperationException($"{width} x {height} pixels don't fit on a page of {pageWidth} x {mostHeight}");
        for (int i = 0; i < mPages.Count; i++)
            if (TryPlace(mPages[i], width, height) is { } place) return new(i, place.X, place.Y);
        mPages.Add(new());
        var (x, y) = TryPlace(mPages[^1], width, height)!.Value;
        return new(mPages.Count - 1, x, y);
    }

    private (int X, int Y)? TryPlace(Page page, int width, int height)
    {
        var steps = page.Steps;
        int best = -1, bestY = int.MaxValue;
        for (int i = 0; i < steps.Count && steps[i].X + width <= pageWidth; i++)
        {
            int y = 0;
            for (int j = i; j < steps.Count && steps[j].X < steps[i].X + width + GAP; j++) y = Math.Max(y, steps[j].Y);
            if (y + height <= mostHeight && y < bestY) (best, bestY) = (i, y);
        }
        if (best < 0) return null;
        int x = steps[best].X;
        Cover(steps, best, x + width + GAP, bestY + height + GAP);
        page.Height = Math.Max(page.Height, bestY + height);
        return (x, bestY);
    }

    private static void Cover(List<(int X, int Y)> steps, int first, int right, int bottom)
    {
        int x = steps[first].X, last = first;
        while (last + 1 < steps.Count && steps[last + 1].X <= right) last++;
        int yBehind = steps[last].Y;
        steps.RemoveRange(first, last - first + 1);
        steps.Insert(first, (x, bottom));
        if (first + 1 >= steps.Count || steps[first + 1].X > right) steps.Insert(first + 1, (right, yBehind));
    }
}
