using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Corvane.Engine;

/// <summary>Finds the classes that content names, in any namespace.</summary>
/// <remarks>
/// It reads the assemblies' own tables of names: asking them for all their types would load thousands of classes of which
/// content names a few hundred, and cost more than all of the content's files.
/// </remarks>
internal sealed class ClassNames
{
    private readonly record struct Place(Module Module, int Token);

    private readonly Assembly[] mAssemblies;
    private readonly Dictionary<string, Place> mFirst = new(4096);
    private readonly Dictionary<string, List<Place>> mTwins = [];
    private readonly Dictionary<(string, Type), Type> mFound = [];

    public ClassNames(IEnumerable<Assembly> assemblies) => mAssemblies = [.. assemblies.Distinct()];

    private unsafe void Index(Assembly assembly)
    {
        if (!assembly.TryGetRawMetadata(out byte* blob, out int length)) return;
        var metadata = new MetadataReader(blob, length);
        foreach (var handle in metadata.TypeDefinitions)
        {
            string name = metadata.GetString(metadata.GetTypeDefinition(handle).Name);
            if (name.StartsWith('<')) continue;                      // made by the compiler
            var place = new Place(assembly.ManifestModule, MetadataTokens.GetToken(handle));
            if (mFirst.TryAdd(name, place)) continue;
            if (!mTwins.TryGetValue(name, out var twins)) mTwins[name] = twins = [];
            twins.Add(place);
        }
    }

    /// <summary>A class that can be made and is a <paramref name="kind"/>, by its name alone or with whatever it is in.</summary>
    public Type? Find(string name, Type kind)
    {
        if (mFound.TryGetValue((name, kind), out var known)) return known;
        Type? found = null;
        foreach (var type in Named(name))
        {
            if (!Fits(type, kind)) continue;
            if (found is not null) return null;                      // which one?
            found = type;
        }
        if (found is not null) mFound[(name, kind)] = found;
        return found;
    }

    /// <summary>Like <see cref="Find"/>, but a class that is only a base will do.</summary>
    public Type? FindAny(string name, Type kind)
    {
        var fitting = Named(name).Where(kind.IsAssignableFrom).Take(2).ToArray();
        return fitting.Length == 1 ? fitting[0] : null;
    }

    public string WhyNot(string name, Type kind)
    {
        var named = Named(name).ToList();
        var fitting = named.Where(t => Fits(t, kind)).ToList();
        if (fitting.Count > 1) return $"{fitting.Count} classes are called \"{name}\": write {string.Join(" or ", fitting.Select(FullName))}";
        if (named.Count == 0) return $"no {(kind == typeof(object) ? "" : kind.Name + " ")}class \"{name}\"{Spelling.Suggest(name, All(kind).Select(t => t.Name))}";
        return named.Any(kind.IsAssignableFrom) ? $"\"{name}\" is only a base for other classes" : $"\"{name}\" is no {kind.Name}";
    }

    /// <summary>Every class that can be made and is a <paramref name="kind"/>. Slow: for mistakes and lists.</summary>
    public IEnumerable<Type> All(Type kind) => mAssemblies.SelectMany(a => a.GetTypes()).Where(t => Fits(t, kind));

    private IEnumerable<Type> Named(string name)
    {
        string last = name[(name.LastIndexOf('.') + 1)..];
        if (mFirst.Count == 0)
            foreach (var assembly in mAssemblies) Index(assembly);
        if (!mFirst.TryGetValue(last, out var first)) return [];
        var all = mTwins.TryGetValue(last, out var twins) ? [first, .. twins] : new List<Place> { first };
        return all.Select(p => p.Module.ResolveType(p.Token)).Where(t => last.Length == name.Length || ("." + FullName(t)).EndsWith("." + name, StringComparison.Ordinal));
    }

    private static bool Fits(Type type, Type kind) => type is { IsAbstract: false, IsInterface: false, ContainsGenericParameters: false } && kind.IsAssignableFrom(type);

    private static string FullName(Type type) => type.FullName!.Replace('+', '.');
}
