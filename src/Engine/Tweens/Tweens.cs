namespace Corvane.Engine;

/// <summary>
/// Moves values from here to there over time. Starting one costs a small object, running it costs none. A destroyed target ends
/// its tweens silently.
/// </summary>
public sealed class Tweens
{
    private readonly List<Tween> mRunning = [];

    public int Count => mRunning.Count;

    /// <summary>To a place in the world.</summary>
    public Tween Move(SceneObject o, Vector3 to, float seconds) =>
        Start(o, static o => From(o.Position), From(to), seconds, static (o, v) => o.Position = ToVector3(v));

    /// <summary>To a place seen from the parent.</summary>
    public Tween MoveLocal(SceneObject o, Vector3 to, float seconds) =>
        Start(o, static o => From(o.LocalPosition), From(to), seconds, static (o, v) => o.LocalPosition = ToVector3(v));

    /// <summary>Along one axis; the others are left alone.</summary>
    public Tween MoveLocal(SceneObject o, Axis axis, float to, float seconds) =>
        Start(o, o => new(o.LocalPosition[(int)axis]), new(to), seconds, (o, v) => o.LocalPosition = With(o.LocalPosition, axis, v.X));

    public Tween Scale(SceneObject o, Vector3 to, float seconds)
    {
        var tween = Start(o, static o => From(o.LocalScale), From(to), seconds, static (o, v) => o.LocalScale = ToVector3(v));
        tween.IsScale = true;
        return tween;
    }

    public Tween Scale(SceneObject o, float to, float seconds) => Scale(o, new Vector3(to), seconds);

    /// <summary>By so many degrees about each axis, seen from the parent; more than a full turn is fine.</summary>
    public Tween Turn(SceneObject o, Vector3 by, float seconds)
    {
        var start = Vector3.Zero;
        return Start(o, o => { start = o.LocalEulerAngles; return default; }, From(by), seconds, (o, v) => o.LocalEulerAngles = start + ToVector3(v));
    }

    public Tween Tint(Renderer renderer, Color to, float seconds) =>
        Start(renderer, static renderer => From(renderer.Color), From(to), seconds, static (renderer, v) => renderer.Color = ToColor(v));

    /// <summary>To an opacity from 0 to 1; the colour stays.</summary>
    public Tween Fade(Renderer renderer, float alpha, float seconds) =>
        Start(renderer, static renderer => new(renderer.Color.A), new(alpha), seconds, static (renderer, v) => renderer.Color = renderer.Color.WithAlpha(v.X));

    public Tween Fade(CanvasGroup group, float alpha, float seconds) =>
        Start(group, static group => new(group.Alpha), new(alpha), seconds, static (group, v) => group.Alpha = v.X);

    /// <summary>To an anchored position.</summary>
    public Tween Slide(UiRect rect, Vector2 to, float seconds) =>
        Start(rect, static rect => new(rect.AnchoredPosition, 0, 0), new(to, 0, 0), seconds, static (rect, v) => rect.AnchoredPosition = new(v.X, v.Y));

    public Tween Resize(UiRect rect, Vector2 to, float seconds) =>
        Start(rect, static rect => new(rect.Size, 0, 0), new(to, 0, 0), seconds, static (rect, v) => rect.Size = new(v.X, v.Y));

    // ---- any value

    /// <param name="owner">Ends the tween when it is destroyed, or by <see cref="Cancel"/>.</param>
    public Tween Run(EngineObject? owner, float from, float to, float seconds, Action<float> set) =>
        Start(owner, set, new(from), new(to), seconds, static (set, v) => set(v.X));

    public Tween Run(EngineObject? owner, Vector3 from, Vector3 to, float seconds, Action<Vector3> set) =>
        Start(owner, set, From(from), From(to), seconds, static (set, v) => set(ToVector3(v)));

    public Tween Run(EngineObject? owner, Color from, Color to, float seconds, Action<Color> set) =>
        Start(owner, set, From(from), From(to), seconds, static (set, v) => set(ToColor(v)));

    /// <summary>Calls once after a while, unless the owner is gone by then or the call was cancelled.</summary>
    public Tween Call(EngineObject? owner, float seconds, Action action) => Add(new(owner, default, default, 0)).After(seconds).Then(action);

    /// <summary>Ends all tweens and calls of an object and of its components, where they are now and without their completion calls.</summary>
    public void Cancel(EngineObject owner)
    {
        foreach (var tween in mRunning)
            if (ReferenceEquals(tween.Owner, owner) || tween.Owner is Component component && ReferenceEquals(component.Object, owner)) tween.Cancel();
    }

    /// <summary>Ends what <see cref="Scale(SceneObject, Vector3, float)"/> does to an object; its other tweens go on.</summary>
    public void CancelScale(SceneObject o)
    {
        foreach (var tween in mRunning)
            if (tween.IsScale && ReferenceEquals(tween.Owner, o)) tween.Cancel();
    }

    private Tween Start<T>(T target, Func<T, Vector4> read, Vector4 to, float seconds, Action<T, Vector4> write) where T : EngineObject =>
        Add(new Tween<T>(target, target, read, default, to, seconds, write));

    private Tween Start<T>(EngineObject? owner, T set, Vector4 from, Vector4 to, float seconds, Action<T, Vector4> write) =>
        Add(new Tween<T>(owner, set, null, from, to, seconds, write));

    private Tween Add(Tween tween)
    {
        mRunning.Add(tween);
        return tween;
    }

    internal void Update()
    {
        int count = mRunning.Count;                  // what a completion call starts is stepped from the next frame on
        for (int i = 0; i < count; i++) Step(mRunning[i]);
        mRunning.RemoveAll(static tween => !tween.IsRunning);
    }

    private static void Step(Tween tween)
    {
        if (tween.Owner is { IsDestroyed: true }) tween.Cancel();
        if (!tween.IsRunning) return;
        try { tween.Step(); }
        catch (Exception e)
        {
            tween.Cancel();
            Log.Error($"a tween of \"{NameOf(tween.Owner)}\" (it ends here)", e);
        }
    }

    private static string NameOf(EngineObject? owner) => owner switch
    {
        Component component => component.Name,
        SceneObject o => o.Name,
        _ => "nobody",
    };

    private static Vector3 With(Vector3 v, Axis axis, float value)
    {
        v[(int)axis] = value;
        return v;
    }

    private static Vector4 From(Vector3 v) => new(v, 0);
    private static Vector4 From(Color c) => new(c.R, c.G, c.B, c.A);
    private static Vector3 ToVector3(Vector4 v) => new(v.X, v.Y, v.Z);
    private static Color ToColor(Vector4 v) => new(v.X, v.Y, v.Z, v.W);
}
