using System.Diagnostics.CodeAnalysis;

// What is seen and heard of every enemy: warning, stars, life bar, dust, sounds; and whether a camera sees it.
public abstract partial class AbstractEnemy
{
    private const float COMPENSATE_FORWARD_ALERT = 5;            // units
    private const string VISIBLE_PART = "body";

    private static readonly Vector3 sLifeBarPosition = new(0, -20, 0);

    private static Vector3 FOOTPRINTS_POSITION => new(0, 4, 0.3f);
    private static Vector3 FOOTPRINTS_ROTATION => new(275, 0, 0);                // degrees

    private AttackWarning? mCurrentlyActiveAttackWarning;
    private StunStars? mCurrentlyActiveStunStars;
    private TemporaryLifeBar? mThisLifeBar;
    private ParticleEmitter? mWalkingEffect, mFootstepsEffect;
    private SoundHandle mFirstAudio, mSecondAudio;

    // ---- what each species says

    /// <summary>Of the attack warning and the stun stars.</summary>
    protected virtual float AlertSizeMultiplier => 1;
    protected virtual float AlertLocalPositionHorizontal => 0;   // units
    protected virtual float AlertLocalPositionVertical => 115;
    protected virtual float FootAndWalkSizeMultiplier => 1;

    /// <summary>Hits show a small life bar; bosses have their own.</summary>
    public bool ShowLifeBar { get; set; } = true;

    public Vector3 AlertLocalPosition => new(AlertLocalPositionHorizontal, AlertLocalPositionVertical + COMPENSATE_FORWARD_ALERT, AlertLocalPositionVertical - COMPENSATE_FORWARD_ALERT);

    // ---- pooled things that ride on it

    private T? Hang<T>(T? marker, Vector3 localPosition, float scale) where T : Component
    {
        if (!marker) return null;
        marker.Object.SetParent(Object);
        marker.Object.LocalPosition = localPosition;
        marker.Object.LocalScale *= scale;
        return marker;
    }

    /// <summary>False once its pool has it back, which a change of scene does without asking.</summary>
    private bool Carries([NotNullWhen(true)] Component? marker) => marker && marker.Object.Parent == Object;

    private void GiveBack<T>(ref T? marker) where T : Component
    {
        if (Carries(marker)) marker.Find<PoolElement>()!.OnPoolElementActionFinished();
        marker = null;
    }

    private void ReturnMarkers()
    {
        DeactivateAttackWarning();
        SetStunStarsActivation(false);
        RemoveWalkingEffects();
        if (Carries(mThisLifeBar)) mThisLifeBar.ReturnToPool();
    }

    // ---- the attack warning

    private int WarningID => GetHashCode();

    /// <summary>Until its attack phase begins.</summary>
    public bool IsShowingAttackWarning => Carries(mCurrentlyActiveAttackWarning) && mCurrentlyActiveAttackWarning.CurrentPhase == AttackWarning.Phases.Warning;

    /// <param name="length">Seconds until the blow.</param>
    public void ActivateAttackWarning(float length)
    {
        DeactivateAttackWarning();
        mCurrentlyActiveAttackWarning = Hang(PoolManager.Instance.PopWithoutPoolElement<AttackWarning>(), AlertLocalPosition, AlertSizeMultiplier);
        if (!mCurrentlyActiveAttackWarning) return;
        mCurrentlyActiveAttackWarning.ActivateWarningPhase(WarningID, length);
        mCurrentlyActiveAttackWarning.SetAlpha(1);
    }

    /// <summary>Lets the warning burst, as the attack begins.</summary>
    public void DeactivateAttackWarning_AttackPhase()
    {
        if (IsShowingAttackWarning) mCurrentlyActiveAttackWarning!.ActivateAttackPhase(WarningID);
    }

    /// <summary>Takes the warning away without its burst.</summary>
    public void DeactivateAttackWarning()
    {
        if (Carries(mCurrentlyActiveAttackWarning)) mCurrentlyActiveAttackWarning.FinishAndGoBackToThePool(WarningID);
        mCurrentlyActiveAttackWarning = null;
    }

    private void UpdateOutsideWarning()
    {
        if (Carries(mCurrentlyActiveAttackWarning) && !IsInsideCameraFrustum)
            AttackWarningCanvas.Instance.Alive()?.UpdateAttackWarningPosition(WarningID, (Position + mCurrentlyActiveAttackWarning.Object.Position) / 2);
    }

    // ---- stars and life bar

    public void SetStunStarsActivation(bool value)
    {
        if (!value) GiveBack(ref mCurrentlyActiveStunStars);
        else if (!Carries(mCurrentlyActiveStunStars))
            mCurrentlyActiveStunStars = Hang(PoolManager.Instance.PopWithoutPoolElement<StunStars>(), AlertLocalPosition, AlertSizeMultiplier);
    }

    /// <param name="fraction">Of its life that is left.</param>
    public void CallTemporaryLifeBar(float fraction)
    {
        if (!Carries(mThisLifeBar))
        {
            mThisLifeBar = Hang(PoolManager.Instance.PopWithoutPoolElement<TemporaryLifeBar>(), sLifeBarPosition, 1);
            if (!mThisLifeBar) return;
            mThisLifeBar.EventBarDied += () => mThisLifeBar = null;
        }
        mThisLifeBar.SetNewPercentage(MathF.Max(0, fraction));
    }

    // ---- particles

    public void PutWalkingEffects()
    {
        RemoveWalkingEffects();
        mWalkingEffect = Hang(ParticleRetriever.GetParticle(ParticleAlias.WalkingDustMainCharacter), default, FootAndWalkSizeMultiplier);
        mFootstepsEffect = Hang(ParticleRetriever.GetParticle(ParticleAlias.FootprintsMainCharacter), FOOTPRINTS_POSITION, FootAndWalkSizeMultiplier);
        if (mFootstepsEffect) mFootstepsEffect.Object.LocalEulerAngles = FOOTPRINTS_ROTATION;
        SetWalkingAndFootParticlesActivation(false, false);
    }

    public void RemoveWalkingEffects()
    {
        GiveBack(ref mWalkingEffect);
        GiveBack(ref mFootstepsEffect);
    }

    public void SetWalkingAndFootParticlesActivation(bool walk, bool foot)
    {
        if (Carries(mWalkingEffect) && Carries(mFootstepsEffect)) (mWalkingEffect.Emits, mFootstepsEffect.Emits) = (walk, foot);
    }

    public virtual void PlayDeathParticles(Vector3? position = null) => ParticleRetriever.Emit(ParticleAlias.DeathArmorFish, position ?? Position);

    // ---- its voice, which a hit or the hook cuts short

    public void PlayEnemyAudio(AudioID first, AudioID second = AudioID.Default)
    {
        if (first != AudioID.Default) mFirstAudio = AudioManager.Play(first, Position);
        if (second != AudioID.Default) mSecondAudio = AudioManager.Play(second, Position);
    }

    public void StopEnemyAudio()
    {
        mFirstAudio.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        mSecondAudio.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
    }

    // ---- on and off screen

    public bool IsInsideCameraFrustum { get; private set; }

    /// <summary>Set before it burrows or vanishes: it then still counts as on screen.</summary>
    public bool IsIntentionallyHiding { get; set; }

    /// <summary>Under the ground it plays no clip and finds no way. Each species adds what else of it is gone then.</summary>
    public virtual void SetBuried(bool value) => CharacterAnimator!.Enabled = NavigationAgent!.Enabled = !value;

    /// <summary>The picture by which it counts as on screen: the body of its drawing, or else the first one.</summary>
    protected virtual Renderer? GetRendererToPutVisibilityDetection() => FindBelow<FigureTree>()?.Part(VISIBLE_PART)?.Find<Renderer>() ?? FindBelow<Renderer>();

    private void WatchVisibility()
    {
        var renderer = GetRendererToPutVisibilityDetection() ?? throw new InvalidOperationException($"{GetType().Name} on \"{Name}\" has no picture: give its template a \"figure\"");
        renderer.ThinsScenery = true;
        var detection = renderer.Object.Add<EnemyVisibilityDetection>();
        detection.SetEnemy(this);
        detection.EnemyVisibilityChanged += HandleEnemyVisibilityChanged;
    }

    private void HandleEnemyVisibilityChanged(AbstractEnemy enemy, bool isVisible)
    {
        if (isVisible) IsIntentionallyHiding = false;
        IsInsideCameraFrustum = isVisible || IsIntentionallyHiding;
        if (IsRunning) SendStateMessage(IsInsideCameraFrustum ? eStateMachineMessage.EnemyEnteredFrustum : eStateMachineMessage.EnemyLeftFrustum);
        if (!Carries(mCurrentlyActiveAttackWarning) || AttackWarningCanvas.Instance.Alive() is not { } canvas) return;
        if (IsInsideCameraFrustum) canvas.DisableAttackWarning(WarningID);
        else if (StateMachine.CurrentState is not IHideAttackWarning) canvas.EnableAttackWarning(WarningID);
    }
}

/// <summary>Marks states in which leaving the screen raises no warning at its edge.</summary>
public interface IHideAttackWarning;
