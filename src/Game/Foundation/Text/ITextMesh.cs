namespace vorel.Utils;

public interface ITextContainer
{
    string Text { get; set; }
}

/// <summary>A text that is drawn in the world or on a screen, and can say how large another text would be in its place.</summary>
public interface ITextMesh : ITextContainer, IScaleContainer
{
    /// <summary>At the present scale, in units.</summary>
    Bounds GetEstimatedMeshBoundsForString(string text);

    /// <summary>How many characters it must have room for.</summary>
    int MaxChars { get; set; }
}
