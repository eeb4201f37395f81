namespace vorel.Utils;

// Sets, pairs, made-up sequences, and the shuffle that bounties and tournaments rely on.
public static partial class IEnumerableExtensions
{
    public static IEnumerable<TSource> Distinct<TSource>(this IEnumerable<TSource> collection) => Union(collection, []);

    public static IEnumerable<TSource> Union<TSource>(this IEnumerable<TSource> first, IEnumerable<TSource> second)
    {
        // A borrowed set: these run often, and one set serves them in turn.
        using var borrowed = GenericReusablePool<HashSet<TSource>>.Instance.Acquire();
        var seen = borrowed.Value;
        seen.Clear();
        foreach (var item in first)
            if (seen.Add(item)) yield return item;
        foreach (var item in second)
            if (seen.Add(item)) yield return item;
        seen.Clear();
    }

    public static IEnumerable<TSource> Union<TSource>(this IEnumerable<TSource> first, TSource second) => first.Union(second.AsEnumerable());

    /// <summary>Also without what occurs twice.</summary>
    public static IEnumerable<TSource> Except<TSource>(this IEnumerable<TSource> first, TSource exclude) =>
        first.Distinct().Where(item => !item!.Equals(exclude));

    public static IEnumerable<TSource> Except<TSource>(this IEnumerable<TSource> first, IEnumerable<TSource> second) =>
        first.Distinct().Where(item => !second.Any(other => item!.Equals(other)));

    public static IEnumerable<TSource> Intersect<TSource>(this IEnumerable<TSource> first, IEnumerable<TSource> second) =>
        first.Distinct().Where(item => second.Any(other => item!.Equals(other)));

    public static IEnumerable<TResult> Join<TOuter, TInner, TKey, TResult>(this IEnumerable<TOuter> outer, IEnumerable<TInner> inner,
        Func<TOuter, TKey> outerSelector, Func<TInner, TKey> innerSelector, Func<TOuter, TInner, TResult> resultSelector)
    {
        foreach (var o in outer)
            foreach (var i in inner)
                if (outerSelector(o)!.Equals(innerSelector(i))) yield return resultSelector(o, i);
    }

    public static bool SequenceEqual<TSource>(this IEnumerable<TSource> first, IEnumerable<TSource> second)
    {
        using var a = first.GetEnumerator();
        using var b = second.GetEnumerator();
        while (true)
        {
            bool hasA = a.MoveNext(), hasB = b.MoveNext();
            if (!hasA || !hasB) return hasA == hasB;
            if (!a.Current!.Equals(b.Current)) return false;
        }
    }

    public static bool SequenceEqual<TSource>(this TSource[] first, TSource[] second) => SequenceEqual((IEnumerable<TSource>)first, second);

    public static IEnumerable<TSource> Empty<TSource>() => [];

    public static IEnumerable<int> Range(int start, int count)
    {
        int end = unchecked(start + count);
        for (int i = start; i < end; i++) yield return i;
    }

    public static IEnumerable<TSource> Repeat<TSource>(TSource item, int times)
    {
        for (; times > 0; times--) yield return item;
    }

    /// <summary>
    /// Reorders the list in place. A seed gives the same order on every machine, for ever: what is on offer in tournaments and on the
    /// bounty board follows from the date. The smallest int asks for an order that nobody can foresee.
    /// </summary>
    public static void Shuffle<TSource>(this IList<TSource> list, int seed)
    {
        var random = new SeededRandom(seed == int.MinValue ? RandomSource.Range(0, int.MaxValue) : seed);
        list.Shuffle(random.Next);
    }

    /// <param name="draw">A whole number from 0 to below the one it gets.</param>
    public static void Shuffle<TSource>(this IList<TSource> list, Func<int, int> draw)
    {
        for (int last = list.Count - 1; last > 0; last--)
        {
            int drawn = draw(last + 1);
            (list[drawn], list[last]) = (list[last], list[drawn]);
        }
    }
}
