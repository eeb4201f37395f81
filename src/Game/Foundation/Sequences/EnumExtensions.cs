using System.Reflection;

namespace vorel.Utils;

public static class EnumExtensions
{
    /// <summary>Its place among the values of its type, the smallest first; -1 for a number that has no name.</summary>
    public static int Index<T>(this T value) where T : struct, Enum => Array.IndexOf(Enum.GetValues<T>(), value);

    /// <summary>After the last comes the first.</summary>
    public static T Next<T>(this T value) where T : struct, Enum
    {
        var values = Enum.GetValues<T>();
        return values[(value.Index() + 1) % values.Length];
    }

    public static T ToEnum<T>(this string value) where T : struct, Enum => Enum.Parse<T>(value);

    /// <summary>What is declared on the value's name; none when there is nothing of that kind.</summary>
    public static T? GetAttribute<T>(this Enum value) where T : Attribute =>
        value.GetType().GetMember(value.ToString())[0].GetCustomAttribute<T>(false);
}
