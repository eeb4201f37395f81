using System.Globalization;

namespace vorel.Utils.Typing;

/// <summary>A number that runs up or down to its goal.</summary>
public sealed class MarqueeBehaviour : Behaviour
{
    private float mInitialValue, mCurrentTime, mTime;        // seconds

    public delegate void MarqueeHandler(MarqueeBehaviour marquee);

    public event MarqueeHandler? OnEnded;

    [Content("shows whole numbers only")] public bool RoundToInt { get; set; } = true;
    [Content("like \"{0} / {1}\": the number and the additional text; empty for the number alone")] public string CustomFormat { get; set; } = "";
    [Content] public string AdditionalData { get; set; } = "";

    public ITextMesh? TargetTextMesh { get; set; }
    public bool IsCounting { get; private set; }
    public float CurrentGoal { get; private set; }
    public float CurrentValue { get; private set; }

    /// <param name="time">Seconds.</param>
    public void StartRunning(float initialValue, float goalValue, float time)
    {
        (mInitialValue, CurrentValue, CurrentGoal, mTime, mCurrentTime) = (initialValue, initialValue, goalValue, time, 0);
        IsCounting = true;
        SetText(initialValue);
    }

    /// <summary>Takes the whole time again, from what is shown now.</summary>
    public void SetNewGoal(float goalValue) => (mInitialValue, CurrentGoal, mCurrentTime) = (CurrentValue, goalValue, 0);

    public void StopRunning()
    {
        IsCounting = false;
        OnEnded?.Invoke(this);
    }

    protected override void OnFrame()
    {
        if (!IsCounting) return;
        mCurrentTime += Clock.Delta;
        CurrentValue = mCurrentTime >= mTime ? CurrentGoal : mInitialValue + (CurrentGoal - mInitialValue) * (mCurrentTime / mTime);
        SetText(CurrentValue);
        if (mCurrentTime >= mTime) StopRunning();
    }

    public void SetText(float value)
    {
        if (TargetTextMesh is null) return;
        string number = RoundToInt ? ((long)MathF.Round(value)).ToString(CultureInfo.InvariantCulture) : value.ToString(CultureInfo.InvariantCulture);
        TargetTextMesh.Text = CustomFormat.Length == 0 ? number : string.Format(CultureInfo.InvariantCulture, CustomFormat, number, AdditionalData);
    }
}
