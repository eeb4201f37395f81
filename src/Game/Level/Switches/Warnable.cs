/// <summary>Through it an element reports whether it is clear: pressed, switched on, dead. It holds no state, and passes on repeated reports.</summary>
public sealed class Warner : Behaviour
{
    public event Action<Warner, bool>? ClearStateChanged;

    public void ChangeClearState(bool value) => ClearStateChanged?.Invoke(this, value);

    /// <summary>The one on the element or below it. An element that has none gets one.</summary>
    public static Warner Of(SceneObject element) => element.FindBelow<Warner>() ?? element.Add<Warner>();
}
