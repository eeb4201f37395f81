namespace Corvane.Engine;

/// <summary>What happens to a picture's colours on their way to the screen.</summary>
public sealed class Material(string name)
{
    public static Material Plain { get; } = new("Plain");

    public string Name { get; } = name;
}
