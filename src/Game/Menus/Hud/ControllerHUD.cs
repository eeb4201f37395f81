/// <summary>The root of the HUD.</summary>
public sealed class ControllerHUD : Behaviour
{
    static ControllerHUD() => ProcessState.OnReset(() => Instance = null!);

    public static ControllerHUD Instance { get; private set; } = null!;

    protected override void OnCreated() => Instance = this;
}
