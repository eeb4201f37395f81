namespace vorel.Utils;

/// <summary>
/// A behaviour of which there is one, reached from everywhere and kept across scenes. Asked for the first time, it finds the one
/// in the scene or makes itself; further copies remove themselves.
/// </summary>
public abstract class Singleton<T> : Behaviour where T : Singleton<T>, new()
{
    private static T? sInstance;

    static Singleton() => ProcessState.OnReset(() => sInstance = null);

    public static T Instance
    {
        get
        {
            if (sInstance) return sInstance;
            if (World.Current.Find<T>() is { } found) return sInstance = found;
            return World.Current.NewObject(typeof(T).Name).Add<T>();
        }
    }

    protected override void OnCreated()
    {
        // The stored one may be this very component: somebody asked for it before its scene had come to life.
        if (sInstance && sInstance != this)
        {
            Object.Destroy();
            return;
        }
        sInstance = (T)this;
        Object.KeptAcrossScenes = true;
    }
}
