/// <summary>Shows who is coming: a boss, or a foe with a name of his own.</summary>
[PoolElementDescriptor("Prefabs/Views/SpecialEnemyNameView", 1)]
public sealed class SpecialEnemyNameView : Behaviour
{
    private const float REST = 0.1f;                                     // seconds between the end of the fade and the way home

    [Content] private UiText _titleText = null!;
    [Content] private UiText _subtitleText = null!;
    [Content("the line through the plank")] private SceneObject _details = null!;

    private CanvasGroup mCanvasGroup = null!;
    private PoolElement mPoolElement = null!;

    protected override void OnCreated() => (mCanvasGroup, mPoolElement) = (FindBelow<CanvasGroup>()!, Find<PoolElement>()!);

    public void Initialize(bool showDetails)
    {
        mCanvasGroup.Alpha = 0;
        _details.Active = showDetails;
        Find<Canvas>()!.Camera = ControllerHUD.Instance.RenderCamera;    // it lies over the HUD, also while that is hidden
    }

    /// <param name="title">In the player's language; so is the subtitle.</param>
    /// <param name="duration">Of the fade; seconds.</param>
    public void ShowText(string title, string subtitle, float duration)
    {
        (_titleText.Text, _subtitleText.Text) = (title, subtitle);
        Fade(1, duration);
    }

    public void HideText(float duration)
    {
        Fade(0, duration);
        this.After(duration + REST, mPoolElement.OnPoolElementActionFinished);
    }

    /// <param name="duration">How long it stays; seconds.</param>
    public void ShowAndHideText(string title, string subtitle, float durationIn, float duration, float durationOut, Action? callback)
    {
        ShowText(title, subtitle, durationIn);
        this.After(durationIn + duration, () =>
        {
            HideText(durationOut);
            if (callback is not null) this.After(durationOut, callback);
        });
    }

    private void Fade(float alpha, float duration)
    {
        World.Tweens.Cancel(mCanvasGroup.Object);
        World.Tweens.Fade(mCanvasGroup, alpha, duration);
    }
}
