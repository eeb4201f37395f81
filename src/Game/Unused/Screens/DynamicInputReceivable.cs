namespace vorel.Utils.LayerSystem;

/// <summary>A layer around objects that come together while the game runs.</summary>
public sealed class DynamicInputReceivable : IInputReceivable
{
    public LayerSlice UniqueLayer { get; private set; } = null!;

    /// <summary>Add it with <see cref="LayerManager.AddLayerOnTop"/>.</summary>
    public static DynamicInputReceivable Create(string? layerName = null)
    {
        var layer = World.Current.NewObject(layerName ?? nameof(DynamicInputReceivable));
        layer.Add<Camera>();
        return layer.Add<DynamicInputReceivable>();
    }

    protected override void OnCreated() => UniqueLayer = World.NewObject("UniqueLayer", Object).Add<LayerSlice>();

    public override void OnStart() { }

    public void AddObject(SceneObject added) => added.SetParent(UniqueLayer.Object);

    public void AddClickableObject(SceneObject added, Action<SceneObject> onTouchDown, Action<SceneObject> onTouchUp)
    {
        AddObject(added);
        RegisterButtonAction(added.Name, onTouchDown, onTouchUp);
    }

    /// <summary>It stays where it is, but nothing happens any more when it is touched.</summary>
    public void RemoveClickableObject(SceneObject removed) => UnregisterButtonAction(removed.Name);
}

/// <summary>Opens an object of its scene as a layer when the scene begins.</summary>
public sealed class AddExistentLayer : Behaviour
{
    [Content] private SceneObject _layerToAdd = null!;
    [Content("nothing below hears of the player's input")] private bool _inputShallNotPass;
    [Content("hears of input even while parts of layers move")] private bool _listenOnEffects;

    protected override void OnCreated() => LayerManager.Instance.AddLayerOnTop(_layerToAdd, _inputShallNotPass, listenOnEffects: _listenOnEffects);
}
