/// <summary>How the game begins, whoever runs its frames: the window, a play script or a test.</summary>
public static class GameHost
{
    private const string FIRST_SCENE = "Tutorial";

    // Reading it takes a moment, and tests begin many games.
    private static readonly Lazy<ContentLibrary> sContent = new(() => ContentLibrary.Load(ContentLibrary.FindFolder(), typeof(GameHost).Assembly));

    public static World Begin(DataFolder? data = null, string? scene = null)
    {
        var world = new World(sContent.Value, data);
        InputDeviceInitializer.Initialize();
        PhysicsLayerTable.Apply(world.Physics.Layers);
        GameTimeScheduler.Create();
        NextFrameScheduler.Create();
        CodeAnimationManager.Initialize();
        OverallPausableBehaviourGroup.Create();
        ControllerManager.AddController(new InputDeviceController());
        _ = LastInputOrigin.Instance;
        CreateLayers();
        OnScreenController.Create();
        AudioManager.Initialize();
        SpawnerManager.Initialize();
        world.OpenScene(scene ?? FIRST_SCENE);
        return world;
    }

    /// <summary>Screens stand high above the level and behind it, where no camera of the game looks.</summary>
    public static void CreateLayers()
    {
        LayerManager.Initialize((int)Camera.CANVAS_WIDTH, (int)Camera.CANVAS_HEIGHT, Camera.CANVAS_HEIGHT / 2, reescale: true);
        (LayerManager.Instance.YOffset, LayerManager.Instance.ZOffset) = (40000, 20000);
    }

    /// <summary>For tests, without a window.</summary>
    public static HeadlessGame InScene(string scene) => new(() => Begin(scene: scene));
}
