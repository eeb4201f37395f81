namespace vorel.Utils;

/// <summary>The classes of the assembly that a type is declared in, by name: the order of the source would change with every move of a file.</summary>
public static class TypeExtensions
{
    /// <summary>All classes that derive from it, directly or not.</summary>
    public static IEnumerable<Type> GetSubclasses(this Type parent, bool concreteOnly) => TypesBeside(parent, concreteOnly).Where(type => type.IsSubclassOf(parent));

    public static IEnumerable<Type> GetDirectSubclasses(this Type parent, bool concreteOnly) => TypesBeside(parent, concreteOnly).Where(type => type.BaseType == parent);

    /// <summary>Also those that have it from their base class.</summary>
    public static IEnumerable<Type> GetImplementing(this Type parentInterface, bool concreteOnly) =>
        TypesBeside(parentInterface, concreteOnly).Where(type => Array.IndexOf(type.GetInterfaces(), parentInterface) >= 0);

    public static IEnumerable<Type> GetSubclasses<T>(bool concreteOnly) => typeof(T).GetSubclasses(concreteOnly);
    public static IEnumerable<Type> GetDirectSubclasses<T>(bool concreteOnly) => typeof(T).GetDirectSubclasses(concreteOnly);
    public static IEnumerable<Type> GetImplementing<T>(bool concreteOnly) => typeof(T).GetImplementing(concreteOnly);

    /// <summary>Whether a T can stand where this type is expected.</summary>
    public static bool IsType<T>(this Type type) => type.IsAssignableFrom(typeof(T));

    private static IEnumerable<Type> TypesBeside(Type parent, bool concreteOnly)
    {
        var types = parent.Assembly.GetTypes();
        Array.Sort(types, (a, b) => string.CompareOrdinal(a.Name, b.Name));
        return types.Where(type => !concreteOnly || !type.IsAbstract);
    }
}

public static class EnumUtils
{
    /// <summary>Ascending, with the negative ones first; the library puts those last.</summary>
    public static IEnumerable<T> GetValues<T>() where T : struct, Enum
    {
        var values = Enum.GetValues<T>();
        Array.Sort(values);
        return values;
    }
}
