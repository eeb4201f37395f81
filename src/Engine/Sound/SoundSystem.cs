namespace Corvane.Engine;

/// <summary>Plays sounds and music by name. Without a device it keeps the same timing in silence.</summary>
public sealed class SoundSystem : IDisposable
{
    internal void Update() { }
    public void Dispose() { }
}
