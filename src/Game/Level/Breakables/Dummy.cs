/*
 * Answers attacks on a training target by playing a hit or broken clip, freezing it briefly under
 * a white tint, and reporting a result that never says killed. OnHitByAttack runs the sequence;
 * SetHitPause starts and ends the freeze, and the scheduled payload kept in a field lets a new hit
 * replace the pending end of the last one.
 */
namespace vorel.Corvane.Props;

/// <summary>The straw shark of the lessons. It takes any attack, and falls apart under the kind that it waits for. It is no prop: it has no life.</summary>
public sealed class Dummy : Behaviour, IAttackReceiver
{
    public enum DeathTypes { Knockdown, SpecialAttack }

    private const float HIT_PAUSE = 0.07f;               // seconds
    private const string HIT_CLIP = "DummyHit", BROKEN_CLIP = "DummyBroken";

    private ShaderEffectCentral mShaderEffectCentral = null!;
    private SchedulePayload? mEndOfHitPause;

    /// <summary>It is beaten.</summary>
    public event Action? EventReceivedLastSlash;

    [Content] public Animator DummyAnimator { get; private set; } = null!;
    [Content("off once it is beaten")] public Collider HitVolume { get; private set; } = null!;
    [Content("the kind of attack that beats it")] public DeathTypes DiesWith { get; set; }

    /// <summary>Lets a lesson send the companion fish to it.</summary>
    public TinyFishHighlightable_Dummy? Highlightable => Find<TinyFishHighlightable_Dummy>();

    public bool ShouldStopProjectiles => true;
    public AudioID? GetAudioID_AttackReceiveHit => null;

    /// <summary>
    /// Stays false even after the beating, which shows only in the disabled HitVolume and the
    /// event.
    /// </summary>
    public bool GetIsDestroyed() => false;

    protected override void OnCreated() => mShaderEffectCentral = this.GetComponentInAllLevels<ShaderEffectCentral>() ?? Object.Add<ShaderEffectCentral>();

    public bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        // Just one of the two tests applies: with DiesWith at Knockdown, a special attack whose
        // DazeType is something else plays the ordinary hit clip.
        bool isBeaten = DiesWith == DeathTypes.SpecialAttack ? attackInfo.IsSpecial : attackInfo.DazeType == AbstractAttackInfo.DazeTypes.Knockdown;
        DummyAnimator.Play(isBeaten ? BROKEN_CLIP : HIT_CLIP);
        if (isBeaten)
        {
            EventReceivedLastSlash?.Invoke();
            HitVolume.Enabled = false;
        }
        AudioManager.Play(AudioID.Straw_Hit, Object.Position);
        // Must come before the new schedule is stored, because SetHitPause stops whatever
        // mEndOfHitPause holds. A second hit 0.05 s after the first cancels the end due at 0.07 s,
        // and the pause ends at about 0.12 s instead.
        SetHitPause(true);
        mEndOfHitPause = this.After(HIT_PAUSE, () => SetHitPause(false));
        attackResult = new(Killed: false, this, HasStagger: false);
        return true;
    }

    public void SetHitPause(bool value)
    {
        DummyAnimator.Enabled = !value;
        SetHitEffectShaderApplication(value);
        mEndOfHitPause?.Stop();
    }

    public void SetHitEffectShaderApplication(bool value)
    {
        // The old tint is removed first, so repeated hits don't stack tints and the call with
        // false only clears.
        mShaderEffectCentral.Dequeue<HitTintApplyEffect>();
        if (value) mShaderEffectCentral.Enqueue(new HitTintApplyEffect(Color.White));
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<Animator>() is not { } animator || !animator.HasClip(HIT_CLIP) || !animator.HasClip(BROKEN_CLIP)) complain($"a dummy needs an Animator with the clips {HIT_CLIP} and {BROKEN_CLIP}");
    }
}
