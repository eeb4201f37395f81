using System.Reflection;
using System.Runtime.CompilerServices;

namespace Corvane.Engine;

/// <summary>
/// The runtime compiles a method when it is first called, which costs the first menu, blow or boss several frames. This compiles all of them
/// beforehand, on a thread of its own. It runs none of them, and no static constructor either.
/// </summary>
public static class CodeWarmUp
{
    private const BindingFlags DECLARED = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    public static Thread Start(params Assembly[] assemblies)
    {
        var thread = new Thread(() => Compile(assemblies)) { Name = nameof(CodeWarmUp), IsBackground = true, Priority = ThreadPriority.Lowest };
        thread.Start();
        return thread;
    }

    private static void Compile(Assembly[] assemblies)
    {
        try { Array.ForEach(assemblies, Compile); }
        catch (Exception e) { Log.Warning($"the code could not be compiled ahead ({e.Message}): first uses may stutter"); }
    }

    private static void Compile(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            if (Arguments(type.GetGenericArguments()) is not { } ofType) continue;
            var closed = type.IsGenericType ? type.MakeGenericType(ofType) : type;
            foreach (var method in (MethodBase[])[.. closed.GetMethods(DECLARED), .. closed.GetConstructors(DECLARED)])
            {
                if (method.GetMethodBody() is null) continue;
                if (Arguments(method.IsGenericMethod ? method.GetGenericArguments() : []) is not { } ofMethod) continue;
                RuntimeHelpers.PrepareMethod(method.MethodHandle, [.. ofType.Concat(ofMethod).Select(argument => argument.TypeHandle)]);
            }
        }
    }

    private static Type[]? Arguments(Type[] parameters)
    {
        Type[] found = [.. parameters.Select(Argument).OfType<Type>()];
        return found.Length == parameters.Length ? found : null;
    }

    /// <summary>All classes share one compiled generic method, so any class that fits will do. Null where only a structure fits, or it can't be told.</summary>
    private static Type? Argument(Type parameter)
    {
        bool needsNew = parameter.GenericParameterAttributes.HasFlag(GenericParameterAttributes.DefaultConstructorConstraint);
        return parameter.GetGenericParameterConstraints() switch
        {
            [] => typeof(object),
            [var only] when !only.ContainsGenericParameters && !(needsNew && only.IsAbstract) => only,
            _ => null
        };
    }
}
