using System.Globalization;
using vorel.Corvane.Characters;

/// <summary>
/// The base of all states of enemies and bosses: one clip, its speed, and the frames at which warning, dust and staggering change. Messages
/// that a state doesn't answer go to its enemy. The constructor already asks the hooks, so what they need belongs in field initialisers.
/// </summary>
public abstract class AbstractEnemyState : AbstractCharacterState
{
    protected const string ANIMATION_SPEED_MULTIPLIER_PARAM_NAME = "SpeedMultiplier";

    private const float SAME_LOOP_CROSSFADE_FACTOR = 3;          // a walk that begins anew must not jerk
    private const int MOST_NEARBY_ALLIES = 64;

    private static readonly Hit[] sNearbyHits = new Hit[MOST_NEARBY_ALLIES];

    protected AbstractEnemy mEnemy = null!;
    protected bool mLookToMainCharOnUpdate, mLookToMainCharOnStateActivated;
    protected bool mAutomaticallyHideAttackWarningOnStateDeactivation = true;
    protected bool mEmitFootParticles, mEmitWalkingParticles;
    protected string? mAnimationName;

    private AggroOverseer? mAggroOverseer;

    protected AbstractEnemyState(Character character) : base(character)
    {
        mEmitWalkingParticles = mEmitFootParticles = GetEmitWalkingAndFootParticles();
        ConfigureDefaultTimeStampedActions();
        ReportOtherSampleRate();
    }

    protected override void PreMotherConstructorMethod(Character character)
    {
        mEnemy = (AbstractEnemy)character;
        RefreshAnimationName();
    }

    /// <inheritdoc cref="AbstractEnemy.Hero"/>
    protected static MainCharacter Hero => MainCharacter.Instance!;

    // ---- what each state says. Frames count from its beginning, at its clip's speed; null means never

    /// <summary>Null plays nothing.</summary>
    protected virtual string? GetAnimationName() => null;
    protected virtual bool GetShouldLoopAnimation() => false;
    /// <summary>Seconds.</summary>
    protected virtual float GetAnimationCrossfadeFixedTransitionDuration() => 0.1f;
    /// <summary>The state's own speed, on top of its enemy's.</summary>
    protected virtual float GetAnimationSpeedMultiplier_Level2() => 1;

    protected virtual int? TryGetFrameToShowAttackWarningAt() => null;
    /// <summary>Without one the warning lasts until the state ends.</summary>
    protected virtual int? TryGetFrameToHideAttackWarningAt() => null;
    protected virtual int? TryGetFrameToSetStaggerableToFalse() => null;
    /// <summary>Only counts together with <see cref="TryGetFrameToSetStaggerableToFalse"/>.</summary>
    protected virtual int? TryGetFrameToSetStaggerableToTrue() => null;
    protected virtual int[] TryGetFramesToShowWalkingParticle() => [];
    protected virtual int[] TryGetFramesToHideWalkingParticle() => [];
    protected virtual bool GetEmitWalkingAndFootParticles() => false;
    /// <summary>Its enemy's <see cref="SpriteChanger"/> runs during this state.</summary>
    protected virtual bool HasSpriteToChange() => false;

    /// <summary>Before the clip begins and its frames are timed.</summary>
    protected virtual void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) { }
    protected virtual void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) { }
    protected virtual void OnStateDeactivated_Overridable() { }
    protected virtual void StateUpdate_Overridable() { }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => mEnemy.GetDefaultStateMachineTransition(message, pack);

    // ---- its clip

    /// <summary>The part of its speed that comes from its enemy: mini-bosses and bounty targets are faster.</summary>
    protected virtual float EnemyAnimationSpeed => mEnemy.MovementAnimationSpeed;

    public override float GetAnimationSpeedMultiplier_Level1() => EnemyAnimationSpeed * GetAnimationSpeedMultiplier_Level2();

    /// <summary>For states whose clip changes.</summary>
    protected void RefreshAnimationName() => mAnimationName = GetAnimationName();

    /// <summary>Seconds; 0 without a clip.</summary>
    public float GetAnimationLength(bool applyMultiplier) =>
        mAnimationName is null ? 0 : mCharacter.CharacterAnimator!.GetAnimationLength(mAnimationName, applyMultiplier ? GetAnimationSpeedMultiplier_Level1() : 1);

    protected int GetAnimationFrames() => (int)MathF.Round(GetAnimationLength(false) * REQUIRED_ANIMATION_FPS);

    /// <summary>The own speed at which its clip lasts through a hit's knockback and the stun after it; never faster than it is drawn.</summary>
    protected float GetSpeedToLastKnockback(AbstractAttackInfo hit) =>
        MathF.Min(1, GetAnimationLength(false) / EnemyAnimationSpeed / (hit.AttackReceiverTranslationDuration + hit.PosTranslationStunningDuration));

    private void ReportOtherSampleRate()
    {
        const float TOLERANCE = 0.001f;                          // frames a second
        if (mAnimationName is null || mCharacter.CharacterAnimator.GetClip(mAnimationName) is not { } clip || MathF.Abs(clip.SampleRate - REQUIRED_ANIMATION_FPS) < TOLERANCE) return;
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"<color=yellow><b>Corvane 2's protocol recommends that all animations be sampled at {REQUIRED_ANIMATION_FPS} fps, but the animation "
            + $"'{clip.Name}' of the enemy '{mEnemy.Name}' is sampled at {clip.SampleRate} fps. Issues may arise.</b></color>"));
    }

    protected void PlayAnimation(string clip, float crossfadeSeconds)
    {
        mCharacter.CharacterAnimator!.SetNumber(ANIMATION_SPEED_MULTIPLIER_PARAM_NAME, GetAnimationSpeedMultiplier_Level1());
        mCharacter.CharacterAnimator.CrossFade(clip, crossfadeSeconds);
    }

    private void ConfigureDefaultTimeStampedActions()
    {
        int? hideAt = TryGetFrameToHideAttackWarningAt();
        if (TryGetFrameToShowAttackWarningAt() is { } showAt)
            AddFramestampedAction(showAt, () => mEnemy.ActivateAttackWarning(ConvertFrameToSeconds((hideAt ?? GetAnimationFrames()) - showAt)));
        if (hideAt is not null) AddFramestampedAction(hideAt.Value, mEnemy.DeactivateAttackWarning_AttackPhase);

        if (TryGetFrameToSetStaggerableToFalse() is { } steadyFrom)
        {
            AddFramestampedAction(steadyFrom, () => IsStaggerable = false);
            if (TryGetFrameToSetStaggerableToTrue() is { } steadyUntil) AddFramestampedAction(steadyUntil, () => IsStaggerable = true);
        }
        foreach (int frame in TryGetFramesToShowWalkingParticle()) AddFramestampedAction(frame, () => mEmitWalkingParticles = true);
        foreach (int frame in TryGetFramesToHideWalkingParticle()) AddFramestampedAction(frame, () => mEmitWalkingParticles = false);
    }

    // ---- entering, running, leaving

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        OnStateActivated_Before_Overridable(dataPack);
        base.OnStateActivated(dataPack);
        float crossfade = GetAnimationCrossfadeFixedTransitionDuration();
        if (mAnimationName is not null) PlayAnimation(mAnimationName, IsLoopPlaying(mAnimationName) ? SAME_LOOP_CROSSFADE_FACTOR * crossfade : crossfade);
        if (mLookToMainCharOnStateActivated) mEnemy.LookToMainChar();
        if (HasSpriteToChange()) mEnemy.SpriteChanger.Alive()?.StartScheduleChangeSpriter();
        else mEnemy.SpriteChanger.Alive()?.StopScheduleChangeSpriter(crossfade);
        OnStateActivated_Overridable(dataPack);
    }

    private bool IsLoopPlaying(string clip) => mCharacter.CharacterAnimator!.CurrentClip == clip && mCharacter.CharacterAnimator.FindClip(clip) is { Loops: true };

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (mEnemy.StateMachine.CurrentState != this) return;    // a frame action has ended it
        if (mLookToMainCharOnUpdate) mEnemy.LookToMainChar();
        StateUpdate_Overridable();
    }

    public override void StateLateUpdate() => mEnemy.SetWalkingAndFootParticlesActivation(mEmitWalkingParticles, mEmitFootParticles);

    public override void OnStateDeactivated()
    {
        base.OnStateDeactivated();
        mCharacter.CharacterAnimator.Alive()?.SetNumber(ANIMATION_SPEED_MULTIPLIER_PARAM_NAME, 1);
        if (mAutomaticallyHideAttackWarningOnStateDeactivation) mEnemy.DeactivateAttackWarning_AttackPhase();
        IsStaggerable = true;
        OnStateDeactivated_Overridable();
    }

    // ---- tools

    /// <summary>To its own machine, which answers at once unless it is in the middle of another message.</summary>
    protected void Send(eStateMachineMessage message, AbstractCharacterStateDataPack? pack = null) => mEnemy.StateMachine.InterpretMessage(message, pack);

    protected void PlayAudio(AudioID first, AudioID second = AudioID.Default) => mEnemy.PlayEnemyAudio(first, second);
    protected override void PlayEnterSound() => PlayAudio(EnterSound);
    protected void StopAudio() => mEnemy.StopEnemyAudio();

    /// <inheritdoc cref="AggroOverseer.TryAllocateAggro"/>
    protected bool TryTakeAggro(AggroCategories category, bool forceUnlessLocked = false, bool evenIfHeroBlocksAggro = false) =>
        (mAggroOverseer = AggroOverseer.Instance).TryAllocateAggro(mEnemy, category, forceUnlessLocked, evenIfHeroBlocksAggro);

    /// <summary>Gives back what <see cref="TryTakeAggro"/> got.</summary>
    protected void ReleaseAggro(bool useFullCooldown) => mAggroOverseer.Alive()?.UnlockEnemyAggro(mEnemy, useFullCooldown);

    /// <summary>Calls the action for each other enemy within the radius that isn't in the list yet, after all of them were added to it.</summary>
    /// <param name="spherecastStartingDistance">The search comes down from this height, and goes on for <paramref name="spherecastLenght"/>; units.</param>
    protected void CheckNearbyAllies(List<AbstractEnemy> alreadyWarnedEnemies, float spherecastStartingDistance, float spherecastLenght, float warnRadius,
        Action<AbstractEnemy, List<AbstractEnemy>>? actionForAlliesFound)
    {
        var sphere = Shape.Sphere(mEnemy.Position + new Vector3(0, spherecastStartingDistance, 0), warnRadius);
        int hits = mEnemy.World.Physics.CastAll(sphere, -Vector3.UnitY, spherecastLenght, sNearbyHits, 1 << NewConstants.LayerNumbers.ENEMY_SCENE);
        int first = alreadyWarnedEnemies.Count;
        for (int i = hits - 1; i >= 0; i--)
            if (sNearbyHits[i].Collider.Find<ColliderContainer>()?.Owner is AbstractEnemy ally && ally != mEnemy && !alreadyWarnedEnemies.Contains(ally)) alreadyWarnedEnemies.Add(ally);
        for (int i = alreadyWarnedEnemies.Count - 1; i >= first; i--) actionForAlliesFound?.Invoke(alreadyWarnedEnemies[i], alreadyWarnedEnemies);
    }

    // ---- for the content check

    /// <summary>All clips that it plays; none for a state that its enemy has but never enters.</summary>
    protected virtual IEnumerable<string> ClipsToCheck => mAnimationName is null ? [] : [mAnimationName];

    /// <summary>Names clips that the drawing lacks, and a clip that ends before the state's last frame action.</summary>
    public void CheckClips(Action<string> complain)
    {
        foreach (string name in ClipsToCheck)
        {
            if (mCharacter.CharacterAnimator.GetClip(name) is null) complain($"{GetType().Name} plays the clip \"{name}\", which its drawing hasn't");
            else if (name == mAnimationName && !GetShouldLoopAnimation() && mFrameStampedActions.Find(action => action.TargetFrame > GetAnimationFrames()) is { } late)
                complain($"{GetType().Name} acts at frame {late.TargetFrame}, but its clip \"{name}\" ends at frame {GetAnimationFrames()}");
        }
    }
}
