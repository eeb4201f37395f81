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
            if (type.ContainsGenericParameters) continue;
            foreach (var method in (MethodBase[])[.. type.GetMethods(DECLARED), .. type.GetConstructors(DECLARED)])
                if (!method.ContainsGenericParameters && method.GetMethodBody() is not null) RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
    }
}
