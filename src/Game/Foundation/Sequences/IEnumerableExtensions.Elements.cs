namespace vorel.Utils;

// Single elements, tests, counts, least and greatest, sorting, and copies.
public static partial class IEnumerableExtensions
{
    public static TSource? First<TSource>(this IEnumerable<TSource> collection)
    {
        foreach (var item in collection) return item;
        return default;
    }

    public static TSource? First<TSource>(this IEnumerable<TSource> collection, Predicate<TSource> predicate)
    {
        foreach (var item in collection)
            if (predicate(item)) return item;
        return default;
    }

    public static TSource? FirstOrDefault<TSource>(this IEnumerable<TSource>? collection) => collection is null ? default : collection.First();

    public static TSource? Last<TSource>(this IEnumerable<TSource> collection)
    {
        int count = collection.Count();
        return count < 1 ? default : collection.ElementAt(count - 1);
    }

    public static TSource? Last<TSource>(this IEnumerable<TSource> collection, Predicate<TSource> predicate)
    {
        if (collection is IList<TSource> list)
        {
            for (int i = list.Count - 1; i >= 0; i--)
                if (predicate(list[i])) return list[i];
            return default;
        }
        TSource? last = default;
        foreach (var item in collection)
            if (predicate(item)) last = item;
        return last;
    }

    public static TSource Single<TSource>(this IEnumerable<TSource> collection)
    {
        using var items = collection.GetEnumerator();
        if (items.MoveNext())
        {
            var only = items.Current;
            if (!items.MoveNext()) return only;
        }
        throw new InvalidOperationException("The collection does not contain exactly one element");
    }

    public static TSource ElementAt<TSource>(this IEnumerable<TSource> collection, int index)
    {
        if (collection is IList<TSource> list) return list[index];
        int at = 0;
        foreach (var item in collection)
            if (at++ == index) return item;
        throw new ArgumentOutOfRangeException(nameof(index));
    }

    public static int IndexOf<TSource>(this IEnumerable<TSource> collection, TSource element)
    {
        int at = 0;
        foreach (var item in collection)
        {
            if (item!.Equals(element)) return at;
            at++;
        }
        return -1;
    }

    // Arrays would otherwise go to the platform's search over memory, which has its own equality.
    public static int IndexOf<TSource>(this TSource[] collection, TSource element) => IndexOf((IEnumerable<TSource>)collection, element);

    /// <summary>Of an even number of elements, the later of the two in the middle.</summary>
    public static int MiddleIndex<TSource>(this IEnumerable<TSource> collection) => collection.Count() / 2;

    public static TSource Middle<TSource>(this IEnumerable<TSource> collection) => collection.ElementAt(collection.MiddleIndex());

    public static int Count<TSource>(this IEnumerable<TSource> collection)
    {
        if (collection is ICollection<TSource> sized) return sized.Count;
        int count = 0;
        foreach (var _ in collection) count++;
        return count;
    }

    public static int Count<TSource>(this IEnumerable<TSource> collection, TSource element) => collection.Count(item => item!.Equals(element));

    public static int Count<TSource>(this IEnumerable<TSource> collection, Predicate<TSource> predicate)
    {
        int count = 0;
        foreach (var item in collection)
            if (predicate(item)) count++;
        return count;
    }

    public static bool Any<TSource>(this IEnumerable<TSource> collection, Predicate<TSource> predicate)
    {
        foreach (var item in collection)
            if (predicate(item)) return true;
        return false;
    }

    public static bool IsEmpty<TSource>(this IEnumerable<TSource> collection)
    {
        foreach (var _ in collection) return false;
        return true;
    }

    public static bool Contains<TSource>(this IEnumerable<TSource> collection, TSource element) =>
        collection is ICollection<TSource> sized ? sized.Contains(element) : collection.IndexOf(element) >= 0;

    public static bool Contains<TSource>(this TSource[] collection, TSource element) => Contains((IEnumerable<TSource>)collection, element);

    public static bool Contains<TSource>(this IEnumerable<TSource> collection, TSource element, Func<TSource, TSource, bool> comparison) =>
        collection.Any(item => comparison(item, element));

    public static bool ConstainsAny<TSource>(this IEnumerable<TSource> collection, TSource[] elements) =>
        collection.Any(item => Array.Exists(elements, element => item!.Equals(element)));

    public static bool TrueForAll<TSource>(this IEnumerable<TSource> collection, Predicate<TSource> predicate) => !collection.Any(item => !predicate(item));

    public static bool NotNullForAll<TSource>(this IEnumerable<TSource> collection) => !collection.Any(item => item is null);

    public static bool OneAndOnlyOne<TSource>(this IEnumerable<TSource> collection, Predicate<TSource> predicate) =>
        collection.Where(predicate).Take(2).Count() == 1;

    // ---- least, greatest, sum; an empty sequence gives the far end of the number's range

    public static int Min<TSource>(this IEnumerable<TSource> collection, Func<TSource, int> converter)
    {
        int least = int.MaxValue;
        foreach (var item in collection) least = Math.Min(least, converter(item));
        return least;
    }

    public static int Max<TSource>(this IEnumerable<TSource> collection, Func<TSource, int> converter)
    {
        int greatest = int.MinValue;
        foreach (var item in collection) greatest = Math.Max(greatest, converter(item));
        return greatest;
    }

    public static float Min<TSource>(this IEnumerable<TSource> collection, Func<TSource, float> converter)
    {
        float least = float.MaxValue;
        foreach (var item in collection)
            if (converter(item) is var value && value < least) least = value;
        return least;
    }

    public static float Max<TSource>(this IEnumerable<TSource> collection, Func<TSource, float> converter)
    {
        float greatest = float.MinValue;
        foreach (var item in collection)
            if (converter(item) is var value && value > greatest) greatest = value;
        return greatest;
    }

    public static TResult Min<TSource, TResult>(this IEnumerable<TSource> collection, Func<TSource, TResult> converter, Comparison<TResult> comparison) =>
        collection.Max(converter, (a, b) => comparison(b, a));

    public static TResult Max<TSource, TResult>(this IEnumerable<TSource> collection, Func<TSource, TResult> converter, Comparison<TResult> comparison)
    {
        using var items = collection.GetEnumerator();
        if (!items.MoveNext()) throw new ArgumentException("Sequence must be non-empty", nameof(collection));
        var greatest = converter(items.Current);
        while (items.MoveNext())
            if (converter(items.Current) is var value && comparison(value, greatest) > 0) greatest = value;
        return greatest;
    }

    /// <summary>The element of the least value; the first of equals.</summary>
    public static TSource? MinSource<TSource>(this IEnumerable<TSource> collection, Func<TSource, float> converter)
    {
        float least = float.MaxValue;
        TSource? found = default;
        foreach (var item in collection)
        {
            float value = converter(item);
            if (!(value < least)) continue;
            least = value;
            found = item;
        }
        return found;
    }

    public static int Sum<TSource>(this IEnumerable<TSource> collection, Func<TSource, int> selector)
    {
        int sum = 0;
        foreach (var item in collection) sum += selector(item);
        return sum;
    }

    public static float Sum<TSource>(this IEnumerable<TSource> collection, Func<TSource, float> selector)
    {
        float sum = 0;
        foreach (var item in collection) sum += selector(item);
        return sum;
    }

    // ---- order and copies

    /// <summary>A sorted copy, ascending; equals keep their order. Made for short lists that are nearly sorted already.</summary>
    public static TSource[] NewOrderBy<TSource, TKey>(this IEnumerable<TSource> collection, Func<TSource, TKey> keySelector) where TKey : IComparable<TKey>
    {
        var sorted = collection.ToArray();
        for (int i = 1; i < sorted.Length; i++)
        {
            var item = sorted[i];
            var key = keySelector(item);
            int to = i;
            for (; to > 0 && keySelector(sorted[to - 1]).CompareTo(key) > 0; to--) sorted[to] = sorted[to - 1];
            sorted[to] = item;
        }
        return sorted;
    }

    public static TSource[] ToArray<TSource>(this IEnumerable<TSource> collection) => [.. collection];

    public static Dictionary<TKey, TSource> ToDictionary<TSource, TKey>(this IEnumerable<TSource> collection, Func<TSource, TKey> keySelector) where TKey : notnull =>
        collection.ToDictionary(keySelector, item => item);

    public static Dictionary<TKey, TValue> ToDictionary<TSource, TKey, TValue>(this IEnumerable<TSource> collection,
        Func<TSource, TKey> keySelector, Func<TSource, TValue> valueSelector) where TKey : notnull
    {
        var dictionary = new Dictionary<TKey, TValue>(collection is ICollection<TSource> sized ? sized.Count : 0);
        foreach (var item in collection) dictionary.Add(keySelector(item), valueSelector(item));
        return dictionary;
    }

    public static Dictionary<TKey, TValue> ToDictionary<TKey, TValue>(this IEnumerable<KeyValuePair<TKey, TValue>> keyValuePairArray) where TKey : notnull =>
        keyValuePairArray.ToDictionary(pair => pair.Key, pair => pair.Value);

    public static T[] Merge<T>(this T[] first, T[] second) => [.. first, .. second];
}
