using vorel.Corvane.Characters;
using vorel.Corvane.Companion;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

// Life, hits, death and rewards, and what a bounty changes.
public abstract partial class AbstractEnemy : IEnergyDrop, IDropOwner, IWarnableElement
{
    private const float SHORT_HIT_PAUSE = 0.07f;                 // seconds; of those whom a hit doesn't stagger
    private const float PROTECTION_BREAKING_KNOCKBACK = 200, MOST_KNOCKBACK_WITHOUT_STAGGER = 100;       // units
    private const int LETHAL_DAMAGE = 9999999;

    private SchedulePayload? mDamagePauseSchedulePayloadForNonStaggerableEnemies;
    private Anchor_Enemy? mAnchorEnemy;
    private float? mBountyScale;

    /// <summary>With the part of its life that is left, 0 to 1.</summary>
    public event Action<float, AbstractAttackInfo>? EventTookDamage;
    public event Action<IEnergyDrop>? EnergyDropped;

    /// <summary>Only shield bearers have one.</summary>
    public Stamina? Stamina { get; protected set; }

    /// <summary>From the killing blow on.</summary>
    public override bool IsDying => IsDead || CurrentLife <= 0;

    // ---- what each species says

    /// <summary>Heavy and killing blows throw it to the ground.</summary>
    public virtual bool HasKnockdown() => true;
    /// <summary>Hits interrupt it.</summary>
    protected virtual bool HasStagger2() => true;
    /// <summary>Hits that don't interrupt it still push it.</summary>
    protected virtual bool HasHitTookKnockback() => true;
    /// <summary>False blocks the hit.</summary>
    protected virtual bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) => true;
    protected virtual bool CanDropItems() => true;
    public virtual bool CanDropEnergy() => true;
    /// <summary>The hero's blows count for more on an easy difficulty.</summary>
    public virtual bool IsEnemyAffectedByDificculty() => true;
    /// <summary>A bounty may enlarge it.</summary>
    protected virtual bool CanChangeSize => false;

    public override bool HasStagger() => HasStagger2() && !IsBountyScaleModifierApplied;

    protected override IReadOnlyList<int> GetCombatLayersCollision() => [];
    protected override IReadOnlyList<int> GetSceneLayersCollision() => [];

    // ---- its numbers

    protected override CharacterConfiguration CreateCharacterConfiguration() =>
        SpecialEnemyInterface is { } special ? CreateScaledConfiguration(special.LifeMultiplier, special.SpeedMultiplier) : CreateEnemyConfiguration();

    private EnemyConfiguration CreateScaledConfiguration(float life, float speed)
    {
        var configuration = CreateEnemyConfiguration();
        // MaxLife is read with the tier's multiplier, and multiplied by it again whenever it is read later: for mini-bosses and bounties, the
        // tier is meant to count twice.
        configuration.MaxLife = (int)MathF.Round(life * configuration.MaxLife);
        configuration.AggressiveSpeed *= speed;
        configuration.SurroundSpeed *= speed;
        return configuration;
    }

    /// <summary>Life and attacks follow the new configuration at once.</summary>
    public void ReplaceConfiguration(EnemyConfiguration configuration)
    {
        configuration.ForceTierInformationUpdate();
        SetCharacterConfiguration(configuration);
        RestoreLife();
        foreach (var state in StateMachine.GetStates())
            if (state is AbstractEnemyState_BaseAttacking strike) strike.RecreateAttackInfo();
    }

    public void RestoreLife() => CurrentLife = EnemyConfiguration.MaxLife;

    /// <summary>Of the clips and frames of all states but attacks and falls.</summary>
    public virtual float MovementAnimationSpeed => (SpecialEnemyInterface?.SpeedMultiplier ?? 1) * (BountyModificator ? BountyModificator.MovementSpeedMultiplier : 1);

    /// <summary>Of the clips and frames of wind-ups and strikes.</summary>
    public virtual float AttackAnimationSpeed => (SpecialEnemyInterface?.AttackSpeedMultiplier ?? 1) * (BountyModificator ? BountyModificator.AttackSpeedMultiplier : 1);

    // ---- hits

    /// <summary>Hits reach it, or at least the shield or shell that it must lose first.</summary>
    public bool IsOpenToHits =>
        !IsDead && LifetimeController.CurrentState != ObjectLifetimeState.Slept && !StateMachine.IsCurrentStateHitInvulnerable()
        && (!IsInvulnerable || GetInvulnerabilityValueForSource(CharacterDamageInvulnerabilitySources.Buff));

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        if (!IsOpenToHits) return false;
        if (IsInvulnerable)
        {
            BuffController.CheckDamageInInvulnerable(hit);
            return true;
        }
        if (!TryTakeHit(normalizedDirection, hit.Info))
        {
            SendStateMessage(eStateMachineMessage.AvoidedHit, new StateDataPack_Enemy_DamageInfo(normalizedDirection, hit, killed: false));
            Stamina?.DecreaseStamina(GetScaledDamage(hit));
            return false;
        }
        TakeDamage(normalizedDirection, hit);
        return true;
    }

    protected int GetScaledDamage(AttackHit hit) => (int)MathF.Round(DifficultyManager.INSTANCE.GetPlayerDamageDoneMultiplier(this) * hit.RealDamage);

    private void TakeDamage(Vector3 direction, AttackHit hit)
    {
        SendStateMessage(eStateMachineMessage.TookHitButNotDamageYet);
        bool killed = !ReceiveDamage(GetScaledDamage(hit), hit.Info);
        float fraction = (float)CurrentLife / EnemyConfiguration.MaxLife;
        if (ShowLifeBar) CallTemporaryLifeBar(fraction);
        EventTookDamage?.Invoke(fraction, hit.Info);
        SendStateMessage(eStateMachineMessage.TookDamage, new StateDataPack_Enemy_DamageInfo(direction, hit, killed));
        Flinch(direction, hit.Info, killed);
        ReleaseEnergy();
    }

    /// <summary>What a hit does besides the state that it leads to.</summary>
    private void Flinch(Vector3 direction, AbstractAttackInfo attackInfo, bool killed)
    {
        // A stagger that this hit didn't end waits for the end of its knockback, which therefore must go on.
        bool isStaggering = StateMachine.CurrentState is AbstractEnemyState_DamageStagger;
        if (killed || HasStagger() && StateMachine.IsCurrentlyStaggerable())
        {
            if (!isStaggering) CancelMoveToPosition();
            return;
        }
        if (StateMachine.CurrentState is GenericEnemyState_DamagePause) return;
        if (!isStaggering && !IsMovingToPosition && HasHitTookKnockback()) ReceiveKnockback(direction, null, attackInfo);
        SetDamagePause(true);
        mDamagePauseSchedulePayloadForNonStaggerableEnemies = After(SHORT_HIT_PAUSE, () => SetDamagePause(false));
    }

    /// <summary>The hit pause of one who is hit: it stands still and flashes white. Any other hit pause ends with it.</summary>
    public void SetDamagePause(bool value)
    {
        mDamagePauseSchedulePayloadForNonStaggerableEnemies?.Stop();
        EndHitPause();
        SetHitPause(value);
        SetHitEffectShaderApplication(value);
    }

    protected virtual Transition TryGetDefaultStateToTransisitonToOnTookDamage(StateDataPack_Enemy_DamageInfo? hit)
    {
        if (hit is null) return Transition.None;
        bool isShaken = HasStagger() && hit.AttackInfo.DazeType != DazeTypes.None || StateMachine.DoesCurrentStateForceStaggerOnDamage();
        return hit.Killed || isShaken && StateMachine.IsCurrentlyStaggerable() ? GoTo<GenericEnemyState_DamagePause>() : Transition.None;
    }

    protected virtual Transition TryGetDefaultStateToTransisitonToOnAvoidedHit() => Transition.None;

    protected override float GetAttackReceiverTranslation(AbstractAttackInfo atkInfo) =>
        atkInfo.IsSpecialProtectionBreakingAttack ? PROTECTION_BREAKING_KNOCKBACK
        : HasStagger() ? atkInfo.AttackReceiverTranslation
        : MathF.Min(atkInfo.AttackReceiverTranslation, MOST_KNOCKBACK_WITHOUT_STAGGER);

    protected override float GetStunDurationPosAttackReceiverTranslation(AbstractAttackInfo atkInfo) => atkInfo.PosTranslationStunningDuration;

    // ---- energy for the companion

    private void ReleaseEnergy()
    {
        if (!EnergyBarController.WeaponEquippedHasSpecialAttack || !CanDropEnergy() || Hero.TinyFlyingFish.Alive() is not { } fish) return;
        fish.RegisterEnergyDrop(this);
        GuidedParticle.Create(ParticleAlias.EnergyCompanion, Position, fish.Object, HandleOnEnergyAbsorbed, fish.Semaphore);
    }

    public virtual void HandleOnEnergyAbsorbed() => EnergyDropped?.Invoke(this);

    // ---- death

    public eGateOpeningMode GateOpeningMode => eGateOpeningMode.EnemyKill;

    /// <summary>An ordinary hit: shields and invulnerability stop it.</summary>
    public void Kill() => OnHitTook(Vector3.UnitY, new AttackInfo_Enemy(DazeTypes.Knockdown) { BaseDamage = LETHAL_DAMAGE });

    /// <summary>Kills it also through shields and invulnerability.</summary>
    public void DieWithMaster()
    {
        if (IsDying) return;
        CurrentLife = 0;
        SendKillingHit();
    }

    private void SendKillingHit() =>
        SendStateMessage(eStateMachineMessage.TookDamage, new StateDataPack_Enemy_DamageInfo(Vector3.Zero, new AttackInfo_Enemy(DazeTypes.None), killed: true));

    /// <summary>Called by its dead state.</summary>
    public override void OnDeath()
    {
        DeactivateAttackWarning();
        Warner.Of(Object).ChangeClearState(true);
        PlayDeathParticles();
        if (CanDropItems() && !IsSpawnedMonster) DropItemManager.Instance.TryDropItems(this, Object, EnemyConfiguration.TierInformation);
        AchievementManager.ValidateEnemy(this);
        if (BountyModificator)
        {
            QuestSystemManager.ValidateBounty();
            RemoveBountyModificator();
        }
        else QuestSystemManager.ValidateEnemy(this);
        base.OnDeath();
    }

    // ---- as the target of a bounty

    public BountyModificator? BountyModificator { get; private set; }

    /// <summary>Enlarged: it is never staggered, and the hook pulls the hero to it.</summary>
    public bool IsBountyScaleModifierApplied => mBountyScale is not null;

    /// <summary>Of the reach and size of its blows, which grow half as much as it does.</summary>
    public float BountyReachMultiplier => ((mBountyScale ?? 1) - 1) * 0.5f + 1;

    private SceneObject VisualRoot => Object.Children[0];

    public void ApplyBountyModificator(BountyModificator modificator)
    {
        BountyModificator = modificator;
        if (CanChangeSize && modificator.SizeScale is { } scale)
        {
            mBountyScale = scale;
            VisualRoot.LocalScale *= scale;
            mAnchorEnemy = CombatColliderContainer.Object.Add<Anchor_Enemy>();
        }
        WearBountyColors(modificator);
        var configuration = CreateScaledConfiguration(modificator.LifeMultiplier, modificator.MovementSpeedMultiplier);
        configuration.TierType = modificator.TierType;
        ReplaceConfiguration(configuration);
    }

    protected void WearBountyColors(BountyModificator modificator)
    {
        if (modificator.ColorProperties is { } colors) (Find<CharacterRecolorBounty>() ?? Object.Add<CharacterRecolorBounty>()).ChangeColor(colors);
    }

    public void RemoveBountyModificator()
    {
        if (mBountyScale is { } scale) VisualRoot.LocalScale /= scale;
        Find<CharacterRecolorBounty>()?.ReturnToOriginal();
        Find<EnemyBountyColor>()?.Destroy();
        mAnchorEnemy.Alive()?.Destroy();
        BountyModificator.Alive()?.Destroy();
        (mBountyScale, mAnchorEnemy, BountyModificator) = (null, null, null);
        ReplaceConfiguration(CreateEnemyConfiguration());
    }

    protected override void OnDisabled()
    {
        if (BountyModificator) RemoveBountyModificator();
    }
}
