using System.Text.Json;

namespace Corvane.Content.Art;

/// <summary>A line of content/ground.json, which explains the settings.</summary>
internal sealed record GroundKind(string Base, string Dark, string Light, string Marks, string? Lip = null, float Fringe = 0, float Rim = 0)
{
    private static readonly JsonSerializerOptions sFormat = new(JsonSerializerDefaults.Web) { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public OrderedDictionary<string, float> Shore { get; init; } = [];

    /// <summary>In the order in which they lie on each other.</summary>
    public static OrderedDictionary<string, GroundKind> Read(string file) =>
        JsonSerializer.Deserialize<OrderedDictionary<string, GroundKind>>(File.ReadAllText(file), sFormat)!;
}
