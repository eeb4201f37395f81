using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Corvane.Engine;

/// <summary>Something that can be destroyed while others still refer to it. Interfaces of game code derive from it too.</summary>
public interface IEngineObject
{
    bool IsDestroyed { get; }
}

/// <summary>
/// The base of scene objects and components. A destroyed one counts as none: <c>if (target)</c> and <c>target == null</c>
/// ask whether it still lives. <c>?.</c>, <c>??</c> and <c>is null</c> can't be taught that, so a build rule (CORVANE1) forbids them
/// on kept references; write <c>target.Alive()?.Hit()</c>.
/// </summary>
public abstract class EngineObject : IEngineObject
{
    public bool IsDestroyed { get; internal set; }

    /// <summary>The copy that stands for this object while its template is being copied.</summary>
    internal EngineObject? Twin;

    public static implicit operator bool([NotNullWhen(true)] EngineObject? x) => x is { IsDestroyed: false };

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b) || (b is null ? a!.IsDestroyed : a is null && b.IsDestroyed);

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);

    public sealed override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}

public static class EngineObjectExtensions
{
    /// <summary>The object itself, or null when it was destroyed: for <c>?.</c> and for references kept as interfaces.</summary>
    public static T? Alive<T>(this T? x) where T : class, IEngineObject => x is { IsDestroyed: false } ? x : null;
}
