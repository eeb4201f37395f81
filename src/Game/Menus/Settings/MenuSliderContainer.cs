/// <summary>A row with a slider. What it sets takes effect at once.</summary>
public abstract class MenuSliderContainer : SettingsRow
{
    private const float EVEN = 0.001f;                                   // values that differ by less count as equal

    private float mOldValue;

    [Content] public UiSlider Slider { get; private set; } = null!;

    /// <summary>What one press moves it by, and what each frame of a long one does.</summary>
    protected abstract (float Press, float Held) Steps { get; }
    protected abstract (float Minimum, float Maximum) Limits { get; }
    protected abstract float Stored { get; set; }

    private bool CanStep(int direction) => direction < 0 ? Slider.Value - Slider.Minimum > EVEN : Slider.Maximum - Slider.Value > EVEN;

    protected override void OnCreated() => Slider.ValueChanged += OnSliderChanged;

    public override void Fill()
    {
        (Slider.Minimum, Slider.Maximum) = Limits;
        Slider.SetSilently(Stored);
        mOldValue = Slider.Value;
        UpdateContainer();
    }

    public override void UpdateContainer() => CheckLimitReached();

    private void CheckLimitReached() => ShowArrows(CanStep(-1), CanStep(1));

    public override void Step(int direction)
    {
        ShowStep(direction);
        if (MenuSounds.Step(CanStep(direction))) Slider.Value += direction * Steps.Press;
    }

    /// <summary>Sounds only as any change of the slider does.</summary>
    public override void Press(int direction)
    {
        ShowStep(direction);
        if (CanStep(direction)) Slider.Value += direction * Steps.Press;
        else AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);
    }

    public override void Repeat(int direction) => Slider.Value += direction * Steps.Held;

    private void OnSliderChanged(float value)
    {
        ShowStep(Math.Sign(value - mOldValue));
        AudioManager.Play(AudioID.Interface_UI_NavigateScrollBar);
        Stored = mOldValue = value;
        UpdateContainer();
    }
}

/// <summary>Decibels. The left end is silence.</summary>
public abstract class VolumeSliderContainer : MenuSliderContainer
{
    private const float VALUE_SLIDER_CHANGE_BUTTON_PRESS = 0.75f, VALUE_SLIDER_CHANGE_BUTTON_PRESSING = 0.3f;

    protected override (float Press, float Held) Steps => (VALUE_SLIDER_CHANGE_BUTTON_PRESS, VALUE_SLIDER_CHANGE_BUTTON_PRESSING);
    protected override (float Minimum, float Maximum) Limits => (AudioManager.MIN_VOLUME, 0);
}

public sealed class MusicSliderContainer : VolumeSliderContainer
{
    protected override float Stored { get => AudioManager.Instance.MusicVolume; set => AudioManager.Instance.MusicVolume = value; }
}

public sealed class SoundEffectSliderContainer : VolumeSliderContainer
{
    protected override float Stored { get => AudioManager.Instance.SoundEffectVolume; set => AudioManager.Instance.SoundEffectVolume = value; }
}

/// <summary>One minus the dead zone of the gamepad's sticks; never more than the gamepad came with.</summary>
public sealed class SensitivitySliderContainer : MenuSliderContainer
{
    private const float VALUE_SLIDER_CHANGE_BUTTON_PRESS_SENSITIVITY = 0.006f, VALUE_SLIDER_CHANGE_BUTTON_PRESSING_SENSITIVITY = 0.0025f;
    private const float LARGEST_DEAD_ZONE = 0.5f;                        // menus count a stick as pushed from here on

    public override bool IsOffered => World.Input.Gamepads.Length > 0;

    protected override (float Press, float Held) Steps => (VALUE_SLIDER_CHANGE_BUTTON_PRESS_SENSITIVITY, VALUE_SLIDER_CHANGE_BUTTON_PRESSING_SENSITIVITY);
    protected override (float Minimum, float Maximum) Limits => (1 - LARGEST_DEAD_ZONE, 1 - JoystickSensitivity.DeadZoneDefault);
    protected override float Stored { get => 1 - JoystickSensitivity.AxisSensitivity; set => JoystickSensitivity.AxisSensitivity = 1 - value; }
}

/// <summary>Percent.</summary>
public sealed class MiniMapOpacitySliderContainer : MenuSliderContainer
{
    private const float VALUE_SLIDER_CHANGE_BUTTON_PRESS_MINIMAP_OPACITY = 0.6f, VALUE_SLIDER_CHANGE_BUTTON_PRESSING_MINIMAP_OPACITY = 0.25f;

    public override bool IsOffered => HasSeen(GameState.TutorialIDs.Roll2);

    protected override (float Press, float Held) Steps => (VALUE_SLIDER_CHANGE_BUTTON_PRESS_MINIMAP_OPACITY, VALUE_SLIDER_CHANGE_BUTTON_PRESSING_MINIMAP_OPACITY);
    protected override (float Minimum, float Maximum) Limits => (20, 100);
    protected override float Stored { get => Config?.SettingsMiniMapOpacity ?? 0; set => Config?.SetMiniMapOpacity(value); }
}
