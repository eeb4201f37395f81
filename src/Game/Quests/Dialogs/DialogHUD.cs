using static vorel.Utils.GameTimeScheduler;

/// <summary>One box of the dialog view, with or without a speaker. It types a line.</summary>
public sealed class DialogHUD : Behaviour
{
    private const float RISE = 40, RISE_TIME = 0.18f;            // units; seconds

    [Content] private UiImage? _portrait;
    [Content] private UiText? _speakerName;
    [Content] private UiText _text = null!;
    [Content("more is to come")] private SceneObject _symbolNext = null!;
    [Content("after the last line")] private SceneObject _symbolLeave = null!;

    private SchedulePayload? mWriteSchedule;

    /// <summary>True when the player has cut the typing short.</summary>
    public event Action<bool>? EvtWritingEnded;

    public bool IsTyping => mWriteSchedule is not null;

    protected override void OnEnabled()
    {
        var rect = Find<UiRect>()!;
        World.Tweens.Cancel(Object);
        rect.AnchoredPosition = new(0, -RISE);
        World.Tweens.Slide(rect, Vector2.Zero, RISE_TIME).Eased(Ease.OutBack).Unscaled();
    }

    public void ClearDialogData()
    {
        StopTyping();
        _text.Text = "";
        if (_speakerName) _speakerName.Text = "";
        if (_portrait) (_portrait.Sprite, _portrait.Color) = (null, Color.White.WithAlpha(0));
    }

    public void ApplySpeaker(Speaker speaker)
    {
        if (_speakerName) _speakerName.Text = speaker.Name;
        if (!_portrait || speaker.Portrait is null) return;
        (_portrait.Sprite, _portrait.Color) = (speaker.Portrait, Color.White);
        _portrait.TakeNativeSize();
    }

    /// <param name="delayBetweenLetters">Seconds; at most one letter comes in a frame.</param>
    public void Write(string line, float delayBetweenLetters)
    {
        StopTyping();
        (_text.Text, _text.VisibleCharacters) = (line, 0);
        _symbolNext.Active = _symbolLeave.Active = false;
        mWriteSchedule = this.Every(delayBetweenLetters, TypeLetter, ScheduleType.TimeScaleIndependent);
    }

    private void TypeLetter()
    {
        if (++_text.VisibleCharacters >= _text.CharacterCount) KillWriteSchedule(hasSkipped: false);
    }

    public void SkipTyping(bool hasSkipped)
    {
        _text.VisibleCharacters = _text.CharacterCount;
        KillWriteSchedule(hasSkipped);
    }

    public void KillWriteSchedule(bool hasSkipped)
    {
        StopTyping();
        EvtWritingEnded?.Invoke(hasSkipped);
    }

    private void StopTyping()
    {
        mWriteSchedule?.Stop();
        mWriteSchedule = null;
    }

    public void RefreshButtonTalk(bool hasMoreDialog) => (_symbolNext.Active, _symbolLeave.Active) = (hasMoreDialog, !hasMoreDialog);

    public void Pause() => mWriteSchedule?.Paused = true;
    public void Unpause() => mWriteSchedule?.Paused = false;
}
