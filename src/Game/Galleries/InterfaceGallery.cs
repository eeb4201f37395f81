/// <summary>Shows the widgets of the interface at work. Right and left leaf through all screens of the game.</summary>
public sealed class InterfaceGallery : Behaviour
{
    private const float LETTER_EVERY = 0.025f, SPEECH_RESTS_FOR = 3, COOLDOWN_LASTS = 4;       // seconds

    [Content] private SceneObject _widgets = null!;
    [Content] private UiSlider _slider = null!;
    [Content("what the slider says")] private UiText _amount = null!;
    [Content("types itself")] private UiText _speech = null!;
    [Content("runs out and begins again")] private UiImage _cooldown = null!;
    [Content] private UiText _presses = null!;
    [Content] private ScrollView _list = null!;
    [Content("which screen is shown")] private UiText _heading = null!;
    [Content("behind the widgets")] private Template[] _screens = [];

    private SceneObject? mScreen;
    private int mPage, mPresses;
    private float mSpeechAge;

    protected override void OnFirstFrame()
    {
        // Subscribed before the value is set, so that the label can hear of the 3. The cast drops
        // any fraction.
        _slider.ValueChanged += value => _amount.Write((int)value);
        _slider.Value = 3;
        _cooldown.Fill = ImageFill.Clockwise;
        Turn(0);
        World.State.Add("gallery", () => new { Screen = _heading.Text, Amount = _slider.Value, Presses = mPresses, Scrolled = _list.Value });
    }

    public void Less() => _slider.Value--;
    public void More() => _slider.Value++;
    public void CountPress() => _presses.Write(++mPresses);

    protected override void OnFrame()
    {
        if (World.Input.IsActionPressed(InputDeviceActions.Right)) Turn(1);
        if (World.Input.IsActionPressed(InputDeviceActions.Left)) Turn(-1);
        // Unscaled time, so the speech and the cooldown run on when the game's time is slowed or
        // stopped.
        mSpeechAge += Clock.UnscaledDelta;
        // Typing time plus the rest: 40 characters take 40 * 0.025 + 3 = 4 seconds, then it begins
        // again.
        if (mSpeechAge > _speech.CharacterCount * LETTER_EVERY + SPEECH_RESTS_FOR) mSpeechAge = 0;
        // Half a second shows about 20 characters. During the rest the number grows beyond the
        // length of the text.
        _speech.VisibleCharacters = (int)(mSpeechAge / LETTER_EVERY);
        // Taken straight from the clock, with no age to keep: at 5 seconds, 5 / 4 leaves 0.25, so
        // three quarters are still filled.
        _cooldown.FillAmount = 1 - (float)(Clock.UnscaledNow / COOLDOWN_LASTS % 1);
    }

    private void Turn(int pages)
    {
        // The widgets are page 0, so screen n of the array is page n + 1.
        int count = _screens.Length + 1;
        // Adding the count lets left wrap: with 10 screens, page 0 leads to (0 - 1 + 11) % 11 =
        // 10, the last.
        mPage = (mPage + pages + count) % count;
        // The old screen goes before the next is copied; on page 0 there is none to destroy.
        mScreen.Alive()?.Destroy();
        mScreen = mPage == 0 ? null : _screens[mPage - 1].Copy();
        _widgets.Active = mPage == 0;
        _heading.Text = mPage == 0 ? "<key=A> <key=D>  all screens" : _screens[mPage - 1].Name;
    }
}
