using System.Collections;
using System.Text;

namespace vorel.Utils;

/// <summary>
/// The game's sequence operators. They read like the usual ones, but a look-up that finds nothing gives the default element
/// instead of failing, and sorting keeps the order of equals. Lazy ones do nothing until they are walked, and start afresh each time.
/// </summary>
public static partial class IEnumerableExtensions
{
    public static void ForEach<TSource>(this IEnumerable<TSource> collection, Action<TSource> action)
    {
        if (collection is TSource[] array) Array.ForEach(array, action);
        else
            foreach (var item in collection) action(item);
    }

    /// <summary>The element that ends the walk has had the action too.</summary>
    public static void RepeatUntil<TSource>(this IEnumerable<TSource> collection, Action<TSource> action, Predicate<TSource> predicate)
    {
        foreach (var item in collection)
        {
            action(item);
            if (predicate(item)) return;
        }
    }

    public static IEnumerable<TSource> Where<TSource>(this IEnumerable<TSource> collection, Predicate<TSource> predicate)
    {
        foreach (var item in collection)
            if (predicate(item)) yield return item;
    }

    public static IEnumerable<TResult> Select<TSource, TResult>(this IEnumerable<TSource> collection, Func<TSource, TResult> converter)
    {
        foreach (var item in collection) yield return converter(item);
    }

    public static IEnumerable<TResult> OfType<TResult>(this IEnumerable collection)
    {
        foreach (object? item in collection)
            if (item is TResult result) yield return result;
    }

    public static IEnumerable<TResult> Cast<TResult>(this IEnumerable collection)
    {
        foreach (object? item in collection) yield return (TResult)item!;
    }

    public static IEnumerable<TSource> Skip<TSource>(this IEnumerable<TSource> collection, int count)
    {
        if (collection is IList<TSource> list)
        {
            int end = list.Count;
            for (int i = count; i < end; i++) yield return list[i];
            yield break;
        }
        foreach (var item in collection)
        {
            if (count == 0) yield return item;
            else count--;                        // never ends for a negative count, which thus skips everything
        }
    }

    public static IEnumerable<TSource> Take<TSource>(this IEnumerable<TSource> collection, int count)
    {
        if (count <= 0) yield break;
        foreach (var item in collection)
        {
            yield return item;
            if (--count == 0) yield break;
        }
    }

    public static IEnumerable<TSource> SkipWhile<TSource>(this IEnumerable<TSource> collection, Predicate<TSource> predicate)
    {
        bool isSkipping = true;
        foreach (var item in collection)
        {
            isSkipping = isSkipping && predicate(item);
            if (!isSkipping) yield return item;
        }
    }

    public static IEnumerable<TSource> TakeWhile<TSource>(this IEnumerable<TSource> collection, Predicate<TSource> predicate)
    {
        foreach (var item in collection)
        {
            if (!predicate(item)) yield break;
            yield return item;
        }
    }

    public static IEnumerable<TSource> Concat<TSource>(this IEnumerable<TSource> first, IEnumerable<TSource> second)
    {
        foreach (var item in first) yield return item;
        foreach (var item in second) yield return item;
    }

    public static IEnumerable<TSource> Concat<TSource>(this IEnumerable<TSource> first, TSource second)
    {
        foreach (var item in first) yield return item;
        yield return second;
    }

    public static IEnumerable<TSource> Reverse<TSource>(this IEnumerable<TSource> collection)
    {
        var list = collection as IList<TSource> ?? collection.ToArray();
        for (int i = list.Count - 1; i >= 0; i--) yield return list[i];
    }

    // Without this overload the platform's own Reverse would be taken for arrays, which turns the array itself round.
    public static IEnumerable<TSource> Reverse<TSource>(this TSource[] collection) => Reverse((IEnumerable<TSource>)collection);

    public static IEnumerable<TSource> AsEnumerable<TSource>(this TSource item)
    {
        yield return item;
    }

    /// <summary>All values of an enumeration, ascending.</summary>
    public static IEnumerable<T> Enumerate<T>() where T : struct, Enum => Enum.GetValues<T>();

    /// <summary>For the log: "{ 1, 2, 3 }".</summary>
    public static string Log<TSource>(this IList<TSource> list) => "{ " + string.Join(", ", list) + " }";

    /// <summary>For the log: "{ [key-value], [key-value] }".</summary>
    public static string Log<TKey, TValue>(this IDictionary<TKey, TValue> dict)
    {
        var text = new StringBuilder("{ ");
        foreach (var (key, value) in dict) text.Append('[').Append(key).Append('-').Append(value).Append("], ");
        if (dict.Count > 0) text.Length -= 2;
        return text.Append(" }").ToString();
    }
}
