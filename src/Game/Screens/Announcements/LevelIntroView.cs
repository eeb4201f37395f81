using vorel.Utils.LayerSystem;

namespace vorel.Corvane.Views.LayerSystemViews;

/// <param name="Area">Null in scenes that are no place of the world.</param>
public sealed record LevelIntroDatapack(AreaData? Area);

/// <summary>Says for a moment where the hero has come to.</summary>
public sealed class LevelIntroView : IInputReceivable
{
    private const float DISPLAY_TIME = 1.1f, ANIM_TIME = 0.2f;   // seconds

    public delegate void LevelIntroViewHandler(LevelIntroView view);

    [Content] private UiText _areaName = null!;
    [Content] private UiText _regionName = null!;
    [Content("fades in and out")] private CanvasGroup _group = null!;

    private SchedulePayload? mClosing;

    /// <summary>It begins to go.</summary>
    public event LevelIntroViewHandler? Closed;
    /// <summary>It has gone.</summary>
    public event LevelIntroViewHandler? ClosedAnimationEnded;

    protected override void OnCreated() => _group.Alpha = 0;

    /// <summary>Challenge rooms are not announced.</summary>
    public override void OnDataPackReceived(object dataPack)
    {
        var area = ((LevelIntroDatapack)dataPack).Area;
        _group.Object.Active = area is not { AreaType: AreaTypes.Challenge };
        (_areaName.Text, _regionName.Text) = (area?.Name ?? "?", area?.Region?.Name ?? "???");
    }

    public override void OnStart()
    {
        World.Tweens.Fade(_group, 1, ANIM_TIME);
        mClosing = GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, Close, 1, DISPLAY_TIME);
    }

    protected override void OnDestroyed() => mClosing?.Stop();

    public void Close() => World.Tweens.Fade(_group, 0, ANIM_TIME).Then(() => LayerManager.Instance.RemoveLayer(Object, destroy: true));

    public override void OnLayerEffectStarted(bool removing)
    {
        if (removing) Closed?.Invoke(this);
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (removing) ClosedAnimationEnded?.Invoke(this);
    }
}
