namespace vorel.sprites2d;

/// <summary>The colour of a picture, in the world or on a screen.</summary>
public sealed class SpriteColorContainer(Renderer sprite) : IColorContainer
{
    public Color Color { get => sprite.Color; set => sprite.Color = value; }
}

public sealed class TextMeshColorContainer(UiText textMesh) : IColorContainer
{
    public Color Color { get => textMesh.Color; set => textMesh.Color = value; }
}

/// <summary>The colours of everything on an object and below it.</summary>
internal static class ColorContainers
{
    public static IColorContainer[] OfTexts(SceneObject root, bool inactiveToo) => Of<UiText>(root, inactiveToo, text => new TextMeshColorContainer(text));

    /// <summary>Of all that is seen and isn't text.</summary>
    public static IColorContainer[] OfSprites(SceneObject root, bool inactiveToo) =>
        Of<Renderer>(root, inactiveToo, renderer => renderer is UiText or Canvas ? null : new SpriteColorContainer(renderer));

    private static IColorContainer[] Of<T>(SceneObject root, bool inactiveToo, Func<T, IColorContainer?> contain) where T : class
    {
        var found = new List<T>();
        root.FindAllBelow(found, inactiveToo);
        return found.Select(contain).OfType<IColorContainer>().ToArray();
    }
}

/// <summary>A text for those who fit and count texts.</summary>
public sealed class Sprite2dTextMeshContainer(UiText textMesh) : ITextMesh
{
    public string Text { get => textMesh.Text; set => textMesh.Text = value; }
    public Vector3 Scale { get => textMesh.Object.LocalScale; set => textMesh.Object.LocalScale = value; }

    /// <summary>Texts make room for themselves.</summary>
    public int MaxChars { get; set; }

    public Bounds GetEstimatedMeshBoundsForString(string text)
    {
        string shown = textMesh.Text;
        textMesh.Text = text;
        var size = new Vector3(textMesh.PreferredSize(0), textMesh.PreferredSize(1), 0);
        textMesh.Text = shown;
        return Bounds.Around(default, size * Scale);
    }
}
