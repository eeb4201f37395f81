namespace vorel.Corvane.Views.LayerSystemViews;

/// <summary>The place that is announced.</summary>
public sealed record LevelIntroDatapack(AreaData? Area);

/// <summary>Says for a moment where the hero has come to. Challenges don't say anything, but take their time all the same.</summary>
public sealed class LevelIntroView : IInputReceivable
{
    public delegate void LevelIntroViewHandler(LevelIntroView view);

    private const float DISPLAY_TIME = 1.1f, ANIM_TIME = 0.2f;           // seconds
    private const string OPEN = "Open";

    [Content] private UiText _areaName = null!;
    [Content] private UiText _regionName = null!;
    [Content("all that is to be seen")] private CanvasGroup _group = null!;
    [Content("plays Open")] private Animator _animator = null!;

    /// <summary>It begins to go.</summary>
    public event LevelIntroViewHandler? Closed;
    /// <summary>It has gone.</summary>
    public event LevelIntroViewHandler? ClosedAnimationEnded;

    protected override void OnCreated() => _group.Alpha = 0;

    public override void OnDataPackReceived(object dataPack)
    {
        if (dataPack is not LevelIntroDatapack { Area: var area }) return;
        _group.Object.Active = area?.AreaType != AreaTypes.Challenge;
        _areaName.Text = area?.Name ?? "?";
        _regionName.Text = area is null ? "???" : area.Region?.Name ?? "";
    }

    public override void OnStart()
    {
        World.Tweens.Fade(_group, 1, ANIM_TIME);
        _animator.Play(OPEN);
        this.After(DISPLAY_TIME, Close);
    }

    public void Close()
    {
        World.Tweens.Cancel(_group.Object);
        World.Tweens.Fade(_group, 0, ANIM_TIME).Then(() => LayerManager.Instance.RemoveLayer(Object, destroy: true));
    }

    public override void OnLayerEffectStarted(bool removing)
    {
        if (removing) Closed?.Invoke(this);
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (removing) ClosedAnimationEnded?.Invoke(this);
    }
}
