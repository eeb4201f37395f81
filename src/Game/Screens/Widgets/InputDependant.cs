/// <summary>Its object is only there while the player uses one of these devices: hints, touch controls.</summary>
public sealed class InputDependant : Behaviour
{
    [Content("the devices it is there for")] public LastInputOrigin.eInputOrigin[]? InputList { get; private set; }
    [Content("only for one family of gamepads")] public bool IsGamepadTypeDependant { get; private set; }
    [Content("that family")] public LastInputOrigin.GamepadTypes GamepadType { get; private set; }

    private LastInputOrigin mOrigin = null!;

    public bool HasGamepadOnList() => InputList?.Contains(LastInputOrigin.eInputOrigin.Gamepad) == true;

    // It goes on listening while its object is off, or it could never come back.
    protected override void OnCreated() => (mOrigin = LastInputOrigin.Instance).OnInputChange += Refresh;
    protected override void OnEnabled() => Refresh();
    protected override void OnDestroyed() => mOrigin.OnInputChange -= Refresh;

    private void Refresh() =>
        Object.Active = InputList?.Contains(mOrigin.LastInput) == true && (!IsGamepadTypeDependant || mOrigin.LastGamepadType == GamepadType);
}

/// <summary>Gives the text on its object other words while the player uses fingers.</summary>
public sealed class WordsForFingers : Behaviour
{
    [Content("key of those words")] private string _localizationKey = "";

    private LocalizedUIText mText = null!;
    private string mUsualKey = "";

    protected override void OnCreated()
    {
        mText = Find<LocalizedUIText>() ?? throw new InvalidOperationException($"\"{Name}\" has no {nameof(LocalizedUIText)} that could change");
        mUsualKey = mText.LocalizationKey;
        LastInputOrigin.Instance.OnInputChange += Choose;
        Choose();
    }

    protected override void OnDestroyed() => LastInputOrigin.Instance.OnInputChange -= Choose;

    private void Choose()
    {
        mText.LocalizationKey = LastInputOrigin.IsTouch() ? _localizationKey : mUsualKey;
        mText.UpdateText();
    }
}

/// <summary>Shows a button of the gamepad that is used, in the signs of its maker.</summary>
public sealed class GamepadButtonSetter : Behaviour
{
    [Content("where the picture goes")] private UiText _textIcon = null!;
    [Content] private GamepadControlType _gamepadControlType;

    private LastInputOrigin mOrigin = null!;

    protected override void OnCreated()
    {
        mOrigin = LastInputOrigin.Instance;
        mOrigin.OnInputChange += Write;
        Write();
    }

    protected override void OnDestroyed() => mOrigin.OnInputChange -= Write;

    private void Write() => _textIcon.Text = CommandHint.Of(_gamepadControlType);
}
