namespace Corvane.Engine;

// Changing from one scene to the next.
public sealed partial class World
{
    private const double BUILDING_TIME = 4;              // milliseconds of each frame that go into the next scene

    private FrameTask mBuilding;

    /// <summary>The name of the scene that is loaded now; empty before the first.</summary>
    public string SceneName { get; private set; } = "";

    /// <summary>The new scene stands and its creation callbacks have run; its first-frame callbacks have not.</summary>
    public event Action<string>? SceneLoaded;

    /// <summary>How play scripts get into a scene. The game may do more on the way there than open it.</summary>
    public Action<string> GoTo { get; set; }

    /// <summary>The next scene, once it is built. Windows fetch its pictures while the player still sees another one.</summary>
    internal IReadOnlyList<SceneObject> NextSceneObjects { get; private set; } = [];

    /// <summary>Builds a scene bit by bit while the present one goes on. It may be opened at any time: what is missing by then is built at once.</summary>
    public SceneLoading BeginScene(string name)
    {
        var scene = Content.BeginScene(name);
        mBuilding.Stop();
        mBuilding = Tasks.Start(Build(scene));
        return scene;
    }

    private IEnumerator<Wait> Build(SceneLoading scene)
    {
        while (!scene.Build(BUILDING_TIME)) yield return Wait.Frame;
        NextSceneObjects = scene.Objects;
    }

    public void OpenScene(string name) => OpenScene(name, Content.Scene(name));

    public void OpenScene(SceneLoading scene)
    {
        scene.Build();
        OpenScene(scene.Name, scene.Objects);
    }

    /// <summary>
    /// Ends the old scene with all callbacks, then brings the new one to life. Objects marked as kept stay.
    /// </summary>
    public void OpenScene(string name, IReadOnlyList<SceneObject> objects)
    {
        var ending = mRoots.FindAll(root => !root.KeptAcrossScenes);
        foreach (var root in ending) Destroy(root);
        DestroyDoomed();
        foreach (var root in ending) root.ReleaseReferences();
        Navigation.ForgetGround();
        mBuilding.Stop();
        NextSceneObjects = [];
        (SceneName, IsSceneFitToShow) = (name, false);
        InsertAll(objects);
        Listeners.Tell(SceneLoaded, told => told(name), $"\"{name}\" is loaded");
    }
}
