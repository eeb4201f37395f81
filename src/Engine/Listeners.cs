namespace Corvane.Engine;

/// <summary>For events that must reach everybody: a listener that fails is logged, and the others hear of it all the same.</summary>
public static class Listeners
{
    /// <param name="call">Calls one listener.</param>
    /// <param name="occasion">Ends the sentence of the log: who failed when told that …</param>
    public static void Tell<T>(T? listeners, Action<T> call, string occasion) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { call(listener); }
            catch (Exception e) { Log.Error($"{listener.Method.DeclaringType?.Name}.{listener.Method.Name}, told that {occasion}", e); }
        }
    }
}
