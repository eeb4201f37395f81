using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;

/// <summary>A strike after a wind-up: it aims, may lunge, and creates an attack of class <typeparamref name="T"/> at its frame.</summary>
public abstract class AbstractEnemyState_AttackingWithoutStarter<T>(Character character) : AbstractEnemyState_BaseAttacking(character) where T : AbstractAttack
{
    protected const float ATTACK_HEIGHT = 26.9f;                 // units above the ground

    private const float WAIT_AFTER_STRIKE_IN_RANGE = 1;          // seconds

    protected Vector3 mAttackDirection, mMovementDirection;
    protected AttackInfo_Enemy mAttackInfo = null!;
    protected MovementData? mMovementData;
    /// <summary>The wind-up that led here this time.</summary>
    protected IAttackStarterState? mMyPreAttackStarter;

    /// <summary>The one created last; it may be back in its pool.</summary>
    public T? Attack { get; protected set; }

    // ---- what each strike says

    protected abstract int GetCreateAttackFrame();
    /// <summary>Before tier and multipliers.</summary>
    protected abstract AttackInfo_Enemy CreateAttackInfo();
    /// <summary>Null: no lunge.</summary>
    protected virtual MovementData? CreateMovementData() => null;

    /// <summary>Keeps the aim that its wind-up took.</summary>
    protected virtual bool UsePreCalculatedDirectionIfItExists() => false;

    protected virtual int GetDetermineAttackDirectionFrame() =>
        Math.Max(0, Math.Min(GetCreateAttackFrame() - FRAMES_BEFORE_ATTACK_TO_DETERMINE_DIRECTION, mMovementData?.StartFrame ?? int.MaxValue));

    /// <summary>Negative: never.</summary>
    protected virtual int GetWeaponSwooshFrame() => mMovementData?.StartFrame ?? -1;
    protected virtual AudioID GetAudioID_WeaponSwoosh => AudioID.Default;
    protected virtual AudioID GetAudioID_CreateAttack => AudioID.Default;

    /// <summary>Its actions beside aim, lunge and attack.</summary>
    protected virtual List<FrameStampedAction> GetFrameStampedActions_Level2() =>
        GetWeaponSwooshFrame() is >= 0 and int frame ? [new(frame, () => PlayAudio(GetAudioID_WeaponSwoosh))] : [];

    protected virtual int GetAttackRangeForAttacksWithoutAnAttackStarter() => 0;
    protected virtual IAttackStarterState? MyAttackStarter => mMyPreAttackStarter;

    /// <summary>A blow in front of the enemy; see also <see cref="ProjectileDataPack"/> and <see cref="RidingDataPack"/>.</summary>
    protected virtual AttackDataPack GetAttackDataPack()
    {
        var position = mEnemy.Position.RemoveY() + mAttackDirection * mAttackInfo.DistanceOfOwner + new Vector3(0, ATTACK_HEIGHT, 0);
        return new(mAttackInfo, position, mAttackDirection, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK);
    }

    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_WaitAndDecide>();

    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() =>
        new StateDataPack_Enemy_ToWaitAndDecide(mEnemy.IsThereAnAttackWithinRange() ? WAIT_AFTER_STRIKE_IN_RANGE : 0, false);

    public override int? TryGetFrameWhenAttackIsCreated() => GetCreateAttackFrame();
    public override int GetAttackRange() => MyAttackStarter?.GetMaxRange() ?? GetAttackRangeForAttacksWithoutAnAttackStarter();

    // ---- its numbers and frames

    protected override void PreMotherConstructorMethod(Character character)
    {
        base.PreMotherConstructorMethod(character);
        RefreshMovementData();
        RefreshAttackInfo();
    }

    public override void RecreateAttackInfo() => RefreshAttackInfo();
    protected void RefreshMovementData() => mMovementData = CreateMovementData();
    protected void RefreshAttackInfo() => mAttackInfo = Scaled(CreateAttackInfo());

    /// <summary>Gives it the enemy's tier, and the multipliers of a mini-boss or a bounty.</summary>
    protected AttackInfo_Enemy Scaled(AttackInfo_Enemy info)
    {
        info.TierType = mEnemy.EnemyConfiguration.TierType;
        if (mEnemy.SpecialEnemyInterface is { } special) info.BaseDamage = (int)MathF.Round(special.DamageMultiplier * info.BaseDamage);
        if (mEnemy.BountyModificator) info.BaseDamage = (int)MathF.Round(mEnemy.BountyModificator.DamageMultiplier * info.BaseDamage);
        info.DistanceOfOwner *= mEnemy.BountyReachMultiplier;
        info.AttackInitialSize *= mEnemy.BountyReachMultiplier;
        return info;
    }

    protected int GetDetermineMovementDirectionFrame() => GetDetermineAttackDirectionFrame();

    protected override List<FrameStampedAction> GetFrameStampedActions()
    {
        List<FrameStampedAction> actions = [];
        if (!UsePreCalculatedDirectionIfItExists())
        {
            if (mMovementData is not null) actions.Add(new(GetDetermineMovementDirectionFrame(), DetermineMovementDirection));
            actions.Add(new(GetDetermineAttackDirectionFrame(), DetermineAttackDirection));
        }
        if (mMovementData is not null) actions.Add(new(mMovementData.StartFrame, StartMovement));
        return [.. actions, new(GetCreateAttackFrame(), CreateAttack), .. GetFrameStampedActions_Level2()];
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        var windUp = dataPack as StateDataPack_Enemy_FromPreAttackToAttack;
        mMyPreAttackStarter = windUp?.AttackStarter;
        RefreshMovementData();                                   // now that the range is known
        mLookToMainCharOnUpdate = true;
        if (UsePreCalculatedDirectionIfItExists()) SetAttackAndMovementDirection(windUp?.PreCalculatedAttackDirection ?? mEnemy.GetNormalizedDirectionToMainCharIgnoringY());
    }

    // ---- aim

    protected void DetermineAttackDirection()
    {
        SetAttackDirection(mEnemy.GetNormalizedDirectionToMainCharIgnoringY());
        mLookToMainCharOnUpdate = false;
        mEnemy.LookTo(mAttackDirection);
    }

    protected void DetermineMovementDirection() => mMovementDirection = mEnemy.GetNormalizedDirectionToMainCharIgnoringY();
    protected void SetAttackDirection(Vector3 direction) => mAttackDirection = direction.NormalizedIgnoringY();

    protected void SetAttackAndMovementDirection(Vector3 direction)
    {
        mAttackDirection = mMovementDirection = direction.NormalizedIgnoringY();
        mLookToMainCharOnUpdate = false;
        mEnemy.LookTo(mAttackDirection);
    }

    // ---- lunge and blow

    protected virtual void StartMovement()
    {
        int translation = mMovementData!.GetTranslation(mEnemy.GetDifferenceVectorFromCharacter(Hero).Length());
        if (translation == 0) return;
        float speed = SimulatedPhysicsHelper.CalculateUniformVelocity(Math.Abs(translation), ConvertFrameToSeconds(mMovementData.NumberOfFrames));
        var destination = mEnemy.Position + mMovementDirection.NormalizedIgnoringY() * translation;
        mEnemy.MoveToPosition(new FixedFollowerVelocityProvider(speed, mEnemy.Position, destination), null, enforceDirection: false, applyDistortionInVelocity: true);
    }

    protected virtual void CreateAttack()
    {
        var pack = GetAttackDataPack();
        Attack = mAttackInfo.StartStopped ? AbstractAttack.CreateStopped<T>(pack) : AbstractAttack.Create<T>(pack);
        if (Attack) AudioManager.Play(GetAudioID_CreateAttack, Attack.Object.Position);
    }

    /// <summary>Ends its attack early: one that rides on an enemy must not hurt on once that is staggered, hooked or dead.</summary>
    protected void RemoveAttack()
    {
        if (Attack && Attack.AttackInfo == mAttackInfo) Attack.Remove(true);
        Attack = null;
    }

    /// <summary>A shot at where the hero is now. It flies at his height, from the spot of the screen where the exit is seen.</summary>
    protected AttackDataPack ProjectileDataPack(Vector3 exit)
    {
        var origin = exit.GetMaskedZPosition(Hero.Bounds.Center.Y);
        return new(mAttackInfo, origin, (Hero.Position - origin).NormalizedIgnoringY(), mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK);
    }

    /// <summary>For attacks that place themselves on a part of the enemy.</summary>
    /// <param name="duration">Seconds; null: as long as its info says.</param>
    protected AttackDataPack RidingDataPack(SceneObject carrier, float? duration = null) =>
        new(mAttackInfo, default, default, carrier, NewConstants.LayerNumbers.ENEMY_ATTACK) { Duration = duration ?? mAttackInfo.AttackDuration };
}

/// <summary>A shot after a wind-up.</summary>
public abstract class AbstractEnemyState_AttackingWithoutStarter_Ranged<T>(Character character) : AbstractEnemyState_AttackingWithoutStarter<T>(character) where T : AbstractAttack
{
    protected virtual Vector3 ProjectileExitPosition => ((AbstractEnemy_DefaultBehaviour_Small_Ranged)mEnemy).ProjectileExitPosition;
    protected override int GetDetermineAttackDirectionFrame() => GetCreateAttackFrame();
    protected override AttackDataPack GetAttackDataPack() => ProjectileDataPack(ProjectileExitPosition);
}

/// <summary>The enemy itself is the blow: it charges through the hero in a straight line, and neither hits nor the hook stop it.</summary>
public abstract class AbstractEnemyState_AttackingWithoutStarter_Dash<T> : AbstractEnemyState_AttackingWithoutStarter<T> where T : AbstractAttack
{
    protected const int EXTRA_TRANSLATION = 400;                 // units past the hero, unless a pack names the end

    protected StateDataPack_Enemy_DashAttack? mDatapackDashAttack;

    private SoundHandle mAudioDashAttack;

    protected AbstractEnemyState_AttackingWithoutStarter_Dash(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Obstruct;

    /// <summary>Units a second.</summary>
    protected abstract float GetDashSpeed();
    /// <summary>The part of the enemy that the attack rides on.</summary>
    protected abstract SceneObject GetAttackOwner();
    protected abstract AudioID GetAudioID_DashAttack { get; }

    protected override bool GetShouldLoopAnimation() => true;
    protected override int GetCreateAttackFrame() => 0;
    protected override int? TryGetFrameToSetStaggerableToFalse() => 0;
    protected override float GetTargetTime() => CalculateMyAttackDuration();
    protected override AttackDataPack GetAttackDataPack() => RidingDataPack(GetAttackOwner(), CalculateMyAttackDuration());

    protected override MovementData? CreateMovementData() =>
        new(this, startFrame: 0, Math.Max(1, ConvertSecondsToFrame(CalculateMyAttackDuration())), CalculateMyTranslation(), downscaleTranslationIfCloserThanAttackRange: true);

    protected int CalculateMyTranslation() =>
        mDatapackDashAttack is not null ? (int)Vector3.Distance(mEnemy.Position, mDatapackDashAttack.FinalPosition)
        : mEnemy.StateMachine.IsInitialized ? (int)Vector3.Distance(mEnemy.Position, Hero.Position) + EXTRA_TRANSLATION
        : EXTRA_TRANSLATION;                                     // while it is being made there may be no hero yet

    protected float CalculateMyAttackDuration() => CalculateMyTranslation() / GetDashSpeed();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mDatapackDashAttack = dataPack as StateDataPack_Enemy_DashAttack;
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.SetPassingHero(true);
        mAudioDashAttack = AudioManager.Play(GetAudioID_DashAttack, mEnemy.Object);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        mAudioDashAttack.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        mEnemy.SetPassingHero(false);
        RemoveAttack();
        base.OnStateDeactivated_Overridable();
    }
}
