using static vorel.Corvane.TinyFlyingFish;

namespace vorel.Corvane.Characters;

// The fish that flies with the hero. It is no child of his, or it would move with his every step.
public sealed partial class MainCharacter
{
    [Content("comes and goes with him")] private Template _companion = null!;

    private SchedulePayload? mCompanionBalloonSchedule;

    public TinyFlyingFish TinyFlyingFish { get; private set; } = null!;

    /// <summary>The point over his own head.</summary>
    public TinyFishHighlightable_VudOver Highlightable => Find<TinyFishHighlightable_VudOver>()!;

    private void CreateCompanion()
    {
        TinyFlyingFish = _companion.Copy().Find<TinyFlyingFish>()!;
        TinyFlyingFish.ToFollowGameObj = Object;
    }

    public void OnCollidedWithTinyFishHighlightable(AbstractTinyFishHighlightable highlightable) => TinyFlyingFish.OnActivatedHighlitghtable(highlightable);

    public void AddSecretAreaTrigger(SecretAreaTrigger trigger) => TinyFlyingFish.AddSecretAreaTrigger(trigger);
    public void RemoveSecretAreaTrigger(SecretAreaTrigger trigger) => TinyFlyingFish.Alive()?.RemoveSecretAreaTrigger(trigger);

    public void CallCompanionOnHead(eBalloonIconTypes icon)
    {
        Highlightable.SetBalloonType(icon);
        TinyFlyingFish.OnActivatedHighlitghtable(Highlightable);
    }

    /// <summary>Asked again, it only begins to wait anew. After it has come, there is no other until <see cref="CancelCompanionOnHead"/>.</summary>
    /// <param name="delay">Seconds.</param>
    public void ScheduleCompanionBalloon(eBalloonIconTypes icon, float delay)
    {
        if (mCompanionBalloonSchedule is null) mCompanionBalloonSchedule = After(delay, () => CallCompanionOnHead(icon));
        else if (!mCompanionBalloonSchedule.HasFinished()) mCompanionBalloonSchedule.Reset();
    }

    public void CancelCompanionOnHead()
    {
        mCompanionBalloonSchedule?.Stop();
        mCompanionBalloonSchedule = null;
        Highlightable.CompleteBalloon();
    }
}
