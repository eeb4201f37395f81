namespace vorel.Utils;

/// <summary>Whatever has one colour that effects may change.</summary>
public interface IColorContainer
{
    Color Color { get; set; }
}

/// <summary>Whatever has one size that effects may change.</summary>
public interface IScaleContainer
{
    Vector3 Scale { get; set; }
}

/// <summary>The colour of an object's picture, of whatever kind it is.</summary>
public sealed class GameObjectColorContainer(SceneObject gameObject) : IColorContainer
{
    private readonly Renderer mRenderer = gameObject.Find<Renderer>() ?? throw new ArgumentException($"\"{gameObject.Name}\" has no picture to colour", nameof(gameObject));

    public Color Color { get => mRenderer.Color; set => mRenderer.Color = value; }
}
