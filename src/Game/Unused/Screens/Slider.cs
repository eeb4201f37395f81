namespace vorel.sprites2d;

/// <summary>A slider of sprites, for screens that work by touches on colliders. Those on a canvas use <see cref="UiSlider"/>.</summary>
public sealed class Slider : Behaviour
{
    public delegate void SliderHandler(Slider slider);

    [Content("the screen whose touches move it")] private IInputReceivable _inputReceivable = null!;
    [Content("the knob")] private ITouchable _sliderButton = null!;
    [Content("the bar at its full width; it stands at its left end")] private SpriteRenderer _sliderFiller = null!;

    private float mMaxFillerWidth, mMaxFillerWidthWorldDimensions;
    private bool mIsSliderSelected;

    /// <summary>Also when the value stays the same.</summary>
    public event SliderHandler? ValueChanged;

    /// <summary>0 to 1.</summary>
    public float SelectedValue
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            _sliderFiller.Size = _sliderFiller.Size with { X = field * mMaxFillerWidth };
            _sliderButton.Object.Position = _sliderButton.Object.Position with { X = Left + _sliderFiller.GetWorldDimensions().X };
            ValueChanged?.Invoke(this);
        }
    }

    private float Left => _sliderFiller.Object.Position.X;

    protected override void OnCreated()
    {
        _inputReceivable.RegisterButtonAction(_sliderButton.Name, _ => { }, _ => { });
        (mMaxFillerWidth, mMaxFillerWidthWorldDimensions) = (_sliderFiller.Size.X, _sliderFiller.GetWorldDimensions().X);
        _sliderButton.TouchBegan += _ => mIsSliderSelected = true;
        _sliderButton.TouchEnded += _ => mIsSliderSelected = false;
    }

    /// <summary>The screen hands every touch on.</summary>
    public void OnTouch(Vector3 screenPosition, InputManager.TouchPhases touchPhase, int fingerId)
    {
        if (touchPhase != InputManager.TouchPhases.Moved || !mIsSliderSelected) return;
        float x = _inputReceivable.ThisCamera.RayThrough(new(screenPosition.X, screenPosition.Y)).Item1.X;
        SelectedValue = (x - Left) / mMaxFillerWidthWorldDimensions;
    }
}

/// <summary>The two volume sliders of such a screen, with their icons.</summary>
public sealed record VolumeControl(Slider Effects, SpriteRenderer EffectsIcon, Slider Music, SpriteRenderer MusicIcon);
