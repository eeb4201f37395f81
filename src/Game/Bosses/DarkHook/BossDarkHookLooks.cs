/// <summary>Puts a weapon into a Dark Hook's hand, whose clips then choose among its pictures by name, and fades the whole figure.</summary>
public sealed class BossDarkHookSkinReceiver : Behaviour
{
    /// <summary>
    /// The values serve as indices into the authored weapons: Sword is 0, Polearm 1, Hammer 2. A
    /// change of order here needs the same change in the content.
    /// </summary>
    public enum WeaponType { Sword, Polearm, Hammer }

    [ContentData]
    public sealed class WeaponLook
    {
        [Content] public Figure Figure { get; set; } = null!;
        [Content("pictures of its slash")] public Sprite[] Slash { get; set; } = [];
        [Content("pictures of its blow all around")] public Sprite[] Wave { get; set; } = [];
    }

    private static readonly string[] sWeaponParts = ["weapon", "weaponTrail"];

    [Content("sword, polearm, hammer")] private WeaponLook[] _weapons = [];
    [Content("all below it is faded")] private SceneObject _figure = null!;

    /// <summary>
    /// Gathered at the first paint and kept from then on.
    /// </summary>
    private readonly List<SpriteRenderer> mRenderers = [];
    private Tween? mFade;

    [Content("of the blows; all zero leaves the pictures' own")] public Color SpriteColor { get; private set; }
    [Content("see spriteColor")] public Color GreenChannel { get; private set; }
    [Content("see spriteColor")] public Color BlueChannel { get; private set; }

    public WeaponType CurrentWeapon { get; private set; }
    public WeaponLook Look => _weapons[(int)CurrentWeapon];

    protected override void OnAuthored(Action<string> complain)
    {
        // Guards the index in Look against running past the end. Only the number is checked, so
        // the order is up to whoever fills in the content.
        if (_weapons.Length != Enum.GetValues<WeaponType>().Length) complain("\"weapons\" needs three: sword, polearm, hammer");
    }

    public void ChangeWeapon(WeaponType weaponType)
    {
        // Must be set before the loop, because Look reads it. The weapon and its trail then both
        // hold the same figure.
        CurrentWeapon = weaponType;
        foreach (string part in sWeaponParts) FindBelow<FigureTree>()!.Hold(part, Look.Figure);
    }

    public void Fade(float from, float to, float seconds)
    {
        // Ends a running fade and shows the first value at once, so that two fades never paint
        // against each other.
        SetAlpha(from);
        mFade = World.Tweens.Run(this, from, to, seconds, Paint).Unscaled();
    }

    public void SetAlpha(float alpha)
    {
        // Without this a running fade would paint over the new alpha at its next step.
        mFade?.Cancel();
        Paint(alpha);
    }

    private void Paint(float alpha)
    {
        // Inactive renderers are included because a clip may show them later, and they must then
        // have the same alpha as the rest.
        if (mRenderers.Count == 0) _figure.FindAllBelow(mRenderers, inactiveToo: true);
        // Only the alpha is replaced, so each renderer keeps its own tint.
        foreach (var renderer in mRenderers) renderer.Color = renderer.Color.WithAlpha(alpha);
    }
}

/// <summary>Stands beside the animator of a Dark Hook, whose clips call it.</summary>
public sealed class BossDarkHookAnimationBridge : BaseEnemyAnimationBridge
{
    /// <summary>
    /// If the boss has left the tired state by the time the clip calls, nothing happens.
    /// </summary>
    public void OnHitWhileTiredAnimationEnd() => (mEnemy.StateMachine.CurrentState as BossDarkHookState_Tired)?.StartTiredAnimation();
}

/// <summary>Eyes that open in the hedge while a Dark Hook hides there.</summary>
public sealed class ShadowEyes : Behaviour
{
    private const string EYES_OPENING_ANIMATION_NAME = "ShadowEyesOpening", EYES_CLOSING_ANIMATION_NAME = "ShadowEyesClosing", EYES_WARM_UP_ANIMATION_NAME = "ShadowEyesWarmingUp";

    /// <summary>
    /// The callback still due for the clip that plays now. There is one at most.
    /// </summary>
    private SchedulePayload? mEyesAnimationSchedule;

    private Animator Animator => Find<Animator>()!;

    // Seconds.
    public float GetOpenEyesAnimationLength() => Animator.ClipLength(EYES_OPENING_ANIMATION_NAME);
    public float GetCloseEyesAnimationLength() => Animator.ClipLength(EYES_CLOSING_ANIMATION_NAME);
    public float GetWarmUpAnimationLength() => Animator.ClipLength(EYES_WARM_UP_ANIMATION_NAME);

    /// <param name="callback">Called when the clip has played once, unless another begins before.</param>
    public void PlayOpenEyesAnimation(Action? callback = null) => Play(EYES_OPENING_ANIMATION_NAME, callback);
    /// <inheritdoc cref="PlayOpenEyesAnimation"/>
    public void PlayCloseEyesAnimation(Action? callback = null) => Play(EYES_CLOSING_ANIMATION_NAME, callback);
    /// <inheritdoc cref="PlayOpenEyesAnimation"/>
    public void PlayWarmUpAnimation(Action? callback = null) => Play(EYES_WARM_UP_ANIMATION_NAME, callback);
    /// <summary>
    /// Gives no callback. The clip goes on until StopWarmUpAnimation freezes it or another clip
    /// begins.
    /// </summary>
    public void PlayWarmUpAnimationEndlessly() => PlayWarmUpAnimation();
    /// <summary>
    /// Freezes the eyes at the picture they have reached, and does not hold back a callback already
    /// scheduled.
    /// </summary>
    public void StopWarmUpAnimation() => Animator.Speed = 0;

    private void Play(string clip, Action? callback)
    {
        // Needed after StopWarmUpAnimation, which leaves the speed at 0 and would make the new
        // clip stand still.
        Animator.Speed = 1;
        Animator.Play(clip);
        // The callback of the clip before is dropped even if the new clip has none, so it can't
        // come in the middle of another clip.
        mEyesAnimationSchedule?.Stop();
        if (callback is not null) mEyesAnimationSchedule = this.After(Animator.ClipLength(clip), callback);
    }
}

/// <summary>What is left of a Dark Hook in a phase change; one flies to the place of each boss.</summary>
[PoolElementDescriptor("Prefabs/BossDarkHook/BossDarkHookSpirit", 3, MapRegion.DarkForest)]
public sealed class BossDarkHookSpirit : Behaviour
{
    private const string CREATING_SPIRIT_ANIMATION_NAME = "CreatingSpirit", DEFAULT_ANIMATION_NAME = "DarkHookSpiritDefault";

    private Animator Animator => Find<Animator>()!;

    /// <summary>Seconds.</summary>
    public float CreationLength => Animator.ClipLength(CREATING_SPIRIT_ANIMATION_NAME);

    public void CreateSpirit()
    {
        AudioManager.Play(AudioID.Boss_DarkForest_DarkHook_SpiritAppears, Object.Position);
        Animator.Play(CREATING_SPIRIT_ANIMATION_NAME);
    }

    public void FlyTo(Vector3 place, float seconds)
    {
        Animator.Play(DEFAULT_ANIMATION_NAME);
        // The tween belongs to this object, which is how OnDisabled finds it. The flight starts
        // from wherever the spirit is now.
        World.Tweens.Run(this, Object.Position, place, seconds, position => Object.Position = position);
    }

    /// <summary>
    /// The spirit does not go back by itself, as the particles below do; whoever took it must call
    /// this.
    /// </summary>
    public void ReturnToPool() => Find<PoolElement>()!.OnPoolElementActionFinished();

    /// <summary>
    /// The object is used again from the pool, and a flight left running would drag it away from
    /// its next place.
    /// </summary>
    protected override void OnDisabled() => World.Tweens.Cancel(this);
}

/// <summary>An effect that plays once, and then returns to the pool that its class names.</summary>
public abstract class BossDarkHookParticle : Behaviour
{
    private SchedulePayload? mReturn;

    /// <summary>
    /// The type argument picks the pool. If the pool gives nothing, no effect is shown and the
    /// caller goes on.
    /// </summary>
    public static void Show<T>(Vector3 position) where T : BossDarkHookParticle => PoolManager.Instance.PopWithoutPoolElement<T>().Alive()?.PlayAt(position);

    private void PlayAt(Vector3 position)
    {
        Object.Position = position;
        var particle = FindBelow<ParticleEmitter>()!;
        particle.Restart();
        // Waits until the particles sent out last can have run their time: a delay of 0, a
        // duration of 0.5 and a Lifetime.Y of 0.8 give 1.3 seconds.
        mReturn = this.After(particle.Delay + particle.Duration + particle.Lifetime.Y, Find<PoolElement>()!.OnPoolElementActionFinished);
    }

    /// <summary>
    /// An effect disabled early must not be returned later, when it may already be in use again.
    /// </summary>
    protected override void OnDisabled() => mReturn?.Stop();
}

/// <summary>
/// The class needs no body, nor do those after it: the type alone tells Show which prefab to take.
/// </summary>
[PoolElementDescriptor("Prefabs/BossDarkHook/BossDarkHookParticle_CreatingRangedAttack", 3, MapRegion.DarkForest)]
public sealed class BossDarkHookParticle_CreatingRangedAttack : BossDarkHookParticle;

[PoolElementDescriptor("Prefabs/BossDarkHook/BossDarkHookParticle_Death", 2, MapRegion.DarkForest)]
public sealed class BossDarkHookParticle_Death : BossDarkHookParticle;

[PoolElementDescriptor("Prefabs/BossDarkHook/BossDarkHookParticle_EnterArena", 3, MapRegion.DarkForest)]
public sealed class BossDarkHookParticle_EnterArena : BossDarkHookParticle;

[PoolElementDescriptor("Prefabs/BossDarkHook/BossDarkHookParticle_LeaveArena", 3, MapRegion.DarkForest)]
public sealed class BossDarkHookParticle_LeaveArena : BossDarkHookParticle;

[PoolElementDescriptor("Prefabs/BossDarkHook/BossDarkHookParticle_Revive", 3, MapRegion.DarkForest)]
public sealed class BossDarkHookParticle_Revive : BossDarkHookParticle;
