namespace Corvane.Engine;

/// <summary>Lays out interface rectangles and tells widgets what the pointer does to them.</summary>
public sealed class UiSystem(World world)
{
    internal World World { get; } = world;

    internal void DeliverPointerEvents() { }
    internal void Layout() { }
}
