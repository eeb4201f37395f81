/// <summary>The roll button on the screen. Whoever rolls takes the press back.</summary>
public sealed class TouchButton_Roll : AbstractTouchButton
{
    static TouchButton_Roll() => ProcessState.OnReset(() => Instance = null!);

    public static TouchButton_Roll Instance { get; private set; } = null!;

    protected override void OnCreated() => Instance = this;
}
