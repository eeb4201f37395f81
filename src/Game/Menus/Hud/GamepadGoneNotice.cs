/// <summary>Says for a moment that the gamepad which the player uses is gone. The game goes on, and takes whatever he uses next.</summary>
public sealed class GamepadGoneNotice : Behaviour
{
    private const float SHOWN_FOR = 5, FADE_TIME = 0.25f;        // seconds

    private CanvasGroup Group => Find<CanvasGroup>()!;

    protected override void OnCreated()
    {
        World.Input.GamepadDisconnected += Show;
        World.Input.GamepadConnected += Hide;
    }

    protected override void OnDestroyed()
    {
        World.Input.GamepadDisconnected -= Show;
        World.Input.GamepadConnected -= Hide;
    }

    private void Show(Gamepad gamepad)
    {
        if (!LastInputOrigin.IsGamepad() || World.Input.Gamepads.Length > 0) return;
        World.Tweens.Cancel(Object);
        World.Tweens.Fade(Group, 1, FADE_TIME).Unscaled();
        World.Tweens.Fade(Group, 0, FADE_TIME).After(SHOWN_FOR).Unscaled();
    }

    private void Hide(Gamepad gamepad)
    {
        World.Tweens.Cancel(Object);
        Group.Alpha = 0;
    }
}
