/// <summary>How large the small map is shown.</summary>
public enum MapViewsMode { Minimized, Rectracted, Expanded }

/// <summary>What the hero has seen of an area.</summary>
public sealed class MiniMapSerializable
{
    public MiniMapSerializable() { }

    public MiniMapSerializable(AreaData area, string textureBytes) => (AreaData, TextureBytesCompressed) = (area, textureBytes);

    public AreaData? AreaData { get; set; }

    /// <summary>The uncovered part of the map, as lengths of runs.</summary>
    public string? TextureBytesCompressed { get; set; }

    public void SetTextureBytes(string text) => TextureBytesCompressed = text;
}
