namespace Corvane.Engine;

// Changing from one scene to the next.
public sealed partial class World
{
    /// <summary>The name of the scene that is loaded now; empty before the first.</summary>
    public string SceneName { get; private set; } = "";

    /// <summary>The new scene stands and its creation callbacks have run; its first-frame callbacks have not.</summary>
    public event Action<string>? SceneLoaded;

    /// <summary>How play scripts get into a scene. The game may do more on the way there than open it.</summary>
    public Action<string> GoTo { get; set; }

    public void OpenScene(string name) => OpenScene(name, Content.Scene(name));

    /// <summary>
    /// Ends the old scene with all callbacks, then brings the new one to life. Objects marked as kept stay.
    /// </summary>
    public void OpenScene(string name, IReadOnlyList<SceneObject> objects)
    {
        foreach (var root in mRoots.ToArray())
            if (!root.KeptAcrossScenes) Destroy(root);
        DestroyDoomed();
        Navigation.ForgetGround();
        SceneName = name;
        Clock.SceneLoaded();
        InsertAll(objects);
        SceneLoaded?.Invoke(name);
    }
}
