using vorel.Corvane.Configurations;

namespace vorel.Corvane.Characters;

// What hurts him.
public sealed partial class MainCharacter
{
    private const float INVULNERABLE_BLINKING_PERIOD = 0.1f;     // seconds
    private const float KNOCKBACK = 100;                         // units, whatever hits him

    private static readonly Vector3 sStarsPosition = new(0, 95, 85);
    private const string BODY = "body", FACE = "face", DISGUSTED_FACE = "FaceDisgusted";

    private SchedulePayload? mInvulnerableSchedulePayload, mInvulnerableBlinkingSchedulePayload;
    private Semaphore mIsInSlimyGroundSemaphore = null!;
    private StunStars? mCurrentlyActiveStunStars;
    private FigureTree mFigure = null!;
    private CompositeAnimatorPiece mDrawing = null!;
    private Sprite? mDisgustedFace;
    private bool mTookLethalHit;

    /// <param name="newState">Whether he is poisoned now.</param>
    public sealed class MainCharPoisonStatedChangedEventArgs(bool newState) : EventArgs
    {
        public bool NewState { get; } = newState;
    }

    public event EventHandler<MainCharPoisonStatedChangedEventArgs>? MainCharPoisonStateChanged;

    /// <summary>Challenges decide what comes then.</summary>
    public Action? OnDeadAnimationFinished { get; set; }

    public override bool IsDying => IsDead || mTookLethalHit;
    public SpriteRenderer ShadowSpriteRenderer => mFigure.Part(Figure.SHADOW)!.Find<SpriteRenderer>()!;
    public bool IsInSlimyGround => mIsInSlimyGroundSemaphore.IsLocked;
    /// <summary>A cinematic, dialog, lesson or window has taken control from the player. Traps don't: he can struggle.</summary>
    public bool IsWithoutControl => LockInput || IsAwaitedByScene || !OnScreenController.IsShowing;
    /// <summary>Also when one waits for him to land. A hit would give control back in the middle of it.</summary>
    private bool IsInCinematic => GetInvulnerabilityValueForSource(CharacterDamageInvulnerabilitySources.Cinematic);

    protected override float GetAttackReceiverTranslation(AbstractAttackInfo atkInfo) => KNOCKBACK;
    protected override float GetStunDurationPosAttackReceiverTranslation(AbstractAttackInfo atkInfo) => 0;
    protected override IReadOnlyList<int> GetCombatLayersCollision() => [NewConstants.LayerNumbers.ENEMY_ATTACK, NewConstants.LayerNumbers.TRAP_ATTACK];
    protected override IReadOnlyList<int> GetSceneLayersCollision() =>
        [NewConstants.LayerNumbers.META, NewConstants.LayerNumbers.ENEMY_SCENE, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE, NewConstants.LayerNumbers.TRAP_ATTACK_SCENE];

    protected override bool IsSparedByDevelopers => GameConfigurations.Instance.IsPlayerInvulnerable;

    // ---- blows

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit) => OnHitTook(normalizedDirection, hit, hitFeedback: true, forceDamage: false);

    /// <param name="hitFeedback">It throws him back, and he can't be hit again at once.</param>
    /// <param name="forceDamage">Also while he can't be hurt, but for cinematics.</param>
    public bool OnHitTook(Vector3 normalizedDirection, AttackHit hit, bool hitFeedback, bool forceDamage)
    {
        if (IsDead || IsInCinematic || !forceDamage && (IsInvulnerable || StateMachine.IsCurrentStateHitInvulnerable()))
        {
            if (!GetInvulnerabilityValueForSource(CharacterDamageInvulnerabilitySources.Buff)) return false;
            BuffController.CheckDamageInInvulnerable(hit);
            return true;
        }
        int damage = (int)MathF.Round(hit.RealDamage * DifficultyManager.INSTANCE.GetAllHostilesDamageDoneMultiplier(hit.Info));
        if (!ReceiveDamage(damage, hit.Info)) Die(hit);
        else if (hitFeedback && IsTravellingWithHook) StayInvulnerableByDamage();       // he flies on: below him may be water
        else if (hitFeedback)
        {
            FishingRod.CancelFishing();
            StopRunner();
            StateMachine.InterpretMessage(eStateMachineMessage.TookDamage, new StateDataPack_VudOver_ToDamaged(normalizedDirection, hit.Info));
            StayInvulnerableByDamage();
        }
        return true;
    }

    private void Die(AttackHit hit)
    {
        mTookLethalHit = true;
        if (hit.Owner is AbstractEnemy_Daved) sHasDiedToDaved = true;
        FishingRod.CancelFishing();
        StopRunner();
        FishingRod.EndAiming();
        StateMachine.InterpretMessage(eStateMachineMessage.Died);
    }

    /// <summary>The rod falls with the body.</summary>
    public override void OnDeath()
    {
        base.OnDeath();
        FishingRod.Object.SetParent(mFigure.Part(BODY));
    }

    /// <summary>A spark where the other collider touches the hero's feet.</summary>
    public void PlayCombatHitEffect(Collider other) => CombatHitMaker.Create(Vector3.Clamp(other.Bounds.Center, Bounds.Min, Bounds.Max));

    /// <summary>The hero blinks while invulnerable after a hit.</summary>
    public void StayInvulnerableByDamage()
    {
        // Without a gap: the blow that lies over him would strike again.
        mInvulnerableSchedulePayload?.Stop();
        mInvulnerableBlinkingSchedulePayload?.Stop();
        SetVisibility(true);
        SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.DamageBlink, true);
        mInvulnerableBlinkingSchedulePayload = Every(INVULNERABLE_BLINKING_PERIOD, Blink);
        mInvulnerableSchedulePayload = After(MainCharacterConfiguration.InvulnerabilityTime, StopInvulnerableSchedule);
    }

    private void Blink()
    {
        foreach (var sprite in Sprites) sprite.Enabled = !sprite.Enabled;
    }

    /// <summary>Ends the blinking: he can be hit again.</summary>
    public void StopInvulnerableSchedule()
    {
        if (mInvulnerableSchedulePayload is null) return;
        mInvulnerableSchedulePayload.Stop();
        mInvulnerableSchedulePayload = null;
        mInvulnerableBlinkingSchedulePayload!.Stop();
        SetVisibility(true);
        SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.DamageBlink, false);
    }

    // ---- slimy ground: every place that he stands in counts, and the last one that he leaves frees him

    public void ApplySlimyGroundPoisonEffect() => mIsInSlimyGroundSemaphore.AddLock();
    public void RemoveSlimyGroundPoisonEffect() => mIsInSlimyGroundSemaphore.RemoveLock();

    private void OnSlimyGroundChanged(Semaphore slimyGround)
    {
        if (slimyGround.IsLocked)
        {
            ApplyPoisonEffect(SingleChannelForceComponent.G);
            CharacterAnimator!.Posed += LookDisgusted;
        }
        else
        {
            RemovePoisonEffect();
            CharacterAnimator!.Posed -= LookDisgusted;
        }
    }

    /// <summary>Whatever face his clips make.</summary>
    private void LookDisgusted()
    {
        if (mFigure.Part(FACE) is { } face && face.Find<SpriteRenderer>() is { } picture) picture.Sprite = mDisgustedFace;
    }

    protected override void OnPoisonStateChanged()
    {
        base.OnPoisonStateChanged();
        UpdateMaximumVelocity();
        MainCharPoisonStateChanged?.Invoke(this, new(IsPoisoned));
    }

    // ---- stunned

    /// <summary>Stars circle over his head.</summary>
    public void SetStunStarsActivation(bool value)
    {
        if (value && !mCurrentlyActiveStunStars)
        {
            mCurrentlyActiveStunStars = PoolManager.Instance.PopWithoutPoolElement<StunStars>();
            if (!mCurrentlyActiveStunStars) return;
            mCurrentlyActiveStunStars.Object.SetParent(Object);
            (mCurrentlyActiveStunStars.Object.LocalScale, mCurrentlyActiveStunStars.Object.LocalPosition) = (Vector3.One, sStarsPosition);
        }
        else if (!value && mCurrentlyActiveStunStars)
        {
            mCurrentlyActiveStunStars.Find<PoolElement>()!.OnPoolElementActionFinished();
            mCurrentlyActiveStunStars = null;
        }
    }

    // ---- hearts

    public void OnHeartCollected() => LifeHeartController.IncreaseLifeBy1();
}
