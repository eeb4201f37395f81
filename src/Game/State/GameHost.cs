using vorel.Corvane.Controllers;

/// <summary>How the game begins, whoever runs its frames: the window, a play script or a test.</summary>
public static class GameHost
{
    private const string FIRST_SCENE = "first picture";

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
        world.OpenScene(scene ?? FIRST_SCENE);
        return world;
    }

    /// <summary>For tests, without a window.</summary>
    public static HeadlessGame InScene(string scene) => new(() => Begin(scene: scene));
}
