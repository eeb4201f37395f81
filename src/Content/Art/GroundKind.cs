namespace Corvane.Content.Art;

/// <summary>A line of content/ground.json, which explains the settings.</summary>
internal sealed record GroundKind(string Base, string Dark, string Light, string Marks, string? Lip = null, float Fringe = 0, float Rim = 0, bool Soft = false)
{
    public OrderedDictionary<string, float> Shore { get; init; } = [];
}
