namespace vorel.sprites2d;

// Renderers show a changed colour or scale by themselves, so all that is left for an adapter is to go back to the beginning when a
// clip calls OnStartAnimation.

public abstract class AbstractColorAdapter<T> : Behaviour where T : Renderer
{
    private Color mInitialColor;

    protected override void OnCreated() => mInitialColor = Find<T>()!.Color;

    public void OnStartAnimation() => Find<T>()!.Color = mInitialColor;

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<T>() is null) complain($"it needs a {typeof(T).Name} on the same object");
    }
}

public sealed class Sprite2dSpriteColorAdapter : AbstractColorAdapter<SpriteRenderer>;

public sealed class Sprite2dTextColorAdapter : AbstractColorAdapter<UiText>;

public sealed class Sprite2dSpriteEngineScaleAdapter : Behaviour
{
    private Vector3 mInitialScale;

    protected override void OnCreated() => mInitialScale = Object.LocalScale;

    public void OnStartAnimation() => Object.LocalScale = mInitialScale;
}

/// <summary>Gives a picture several colliders. Drawings carry no shapes, so they are written here.</summary>
public sealed class Sprite2dAdvancedColliderBuilder : Behaviour
{
    [ContentData]
    public readonly record struct Box([property: Content] Vector3 Origin, [property: Content("units")] Vector3 Size);

    [ContentData]
    public readonly record struct Circle([property: Content] Vector3 Origin, [property: Content("units")] float Radius);

    [Content] public Box[] Boxes { get; set; } = [];
    [Content] public Circle[] Circles { get; set; } = [];

    protected override void OnFirstFrame()
    {
        var owner = Find<MultipleColliderOwner>() ?? Object.Add<MultipleColliderOwner>();
        var boxes = owner.PrepareColliders<BoxCollider>(Boxes.Length);
        for (int i = 0; i < boxes.Length; i++) (boxes[i].Center, boxes[i].Size) = Boxes[i];
        var spheres = owner.PrepareColliders<SphereCollider>(Circles.Length);
        for (int i = 0; i < spheres.Length; i++) (spheres[i].Center, spheres[i].Radius) = Circles[i];
    }
}

public static class InputSystem
{
    /// <summary>Switched off, no widget hears of the pointer.</summary>
    public static void ActiveOrDisableInputSystem(bool active) => World.Current.Ui.DeliversPointerEvents = active;
}
