using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using vorel.Corvane.VelocityProviders;
using static AbstractAttackInfo;

/// <summary>Leaping lobster: boxes a hero who is near; otherwise he runs up, leaps at him and lands with a shockwave.</summary>
[PoolElementDescriptor("lobster-leaper", 2, MapRegion.Desert)]
public sealed class Enemy_Lobster_Melee_Leap : AbstractEnemy_DefaultBehaviour_Big
{
    [Content("the part that rises in a leap")] private SceneObject _jumpingGameobject = null!;

    public SceneObject JumpingGameObject => _jumpingGameobject;

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Big, AggressiveSpeed = 100, SurroundSpeed = 100, TierType = typeof(Tier4) };

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_Desert_Lobster_GenericBig_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_Desert_Lobster_GenericBig_Death;
    public override AudioID GetAudioID_TakeHit => AudioID.Enemies_Desert_Lobster_GenericBig_Hit;

    protected override Type GetAggressiveState() => typeof(LobstermanLeapState_Aggressive);
    protected override Type GetDamagePauseState() => typeof(LobstermanState_DamageHitPause);
    protected override Type GetWaitAndDecideState() => typeof(LobstermanLeapState_WaitAndDecide);
    protected override Type GetKnockdownFlyingState() => typeof(LobstermanState_Fall);
    protected override Type GetSurroundingState() => typeof(LobstermanLeapState_Surrounding);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [typeof(LobstermanLeapState_Combo), typeof(LobstermanLeapState_PreLeapAttack), typeof(LobstermanLeapState_Leap)];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneRangedAttackOutsideMinRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList())
        ?? AttackStarterSelectorTemplates.SelectOneOutsideMinRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());
}

// ---- moving and waiting

public sealed class LobstermanLeapState_Aggressive(Character character) : GenericEnemyState_BigEnemy_Aggressive(character)
{
    private const float RUN_UP_HASTE = 3;

    protected override float GetMovementSpeedMultiplier() => base.GetMovementSpeedMultiplier() * (NextState is LobstermanLeapState_PreLeapAttack ? RUN_UP_HASTE : 1);
}

public sealed class LobstermanLeapState_Surrounding(Character character) : GenericEnemyState_BigEnemy_Surrounding(character)
{
    protected override string GetAnimationName() => "Walk";
}

public sealed class LobstermanLeapState_WaitAndDecide(Character character) : GenericEnemyState_BigEnemy_WaitAndDecide(character)
{
    protected override bool GetAttackRightAwayIfTooCloseToMainChar() => false;
}

// ---- attacks

public sealed class LobstermanLeapState_Combo(Character character) : AbstractEnemyState_ComboAttack_Melee_Massive(character)
{
    protected override string GetAnimationName() => "AttackCombo";
    protected override bool HasSpriteToChange() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_MeleeBig_PreComboAttack;
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_WaitAndDecide>();

    protected override List<MovementAndAttackFramePair> GetMovementAndAttackFramesList() =>
        [new(37, 47, translation: 50, Punch(distance: 180)), new(88, 95, translation: 75, Punch(distance: 140))];

    private static AttackInfo_Enemy Punch(int distance) => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, DistanceOfOwner = distance, BaseAttackTranslation = 80, AttackDuration = 0.2f, AttackInitialSize = 1.25f,
    };
}

public sealed class LobstermanLeapState_PreLeapAttack(Character character) : AbstractEnemyState_PreAttack_Melee_Massive(character)
{
    public const int MINIMUN_JUMP_DISTANCE = 400;                // units

    public override int MinRange => MINIMUN_JUMP_DISTANCE;
    public override int MaxRange => 600;
    public override bool IsRanged => true;
    public override AggroCategories AggroCategory => AggroCategories.MassiveRanged;
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.NONE;
    protected override string GetAnimationName() => "LeapAttackPre";
    protected override bool HasSpriteToChange() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_MeleeBig_PreLeapAttack;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<LobstermanLeapState_Leap>();
}

/// <summary>Flies over the hero to just beyond where he stood; walls stop it. Its frames follow from the length of each flight.</summary>
public sealed class LobstermanLeapState_Leap : AbstractEnemyState_AttackingWithoutStarter<Attack_Shockwave>
{
    private const float LEAP_VELOCITY = 700;                     // units a second
    private const float JUMPING_POSITION_OFFSET = 50;            // units beyond the hero
    private const int FRAMES_AFTER_LANDING = 10;
    private const string PRE_LEAP_ANIMATION_NAME = "LeapAttackPre2", LEAP_ANIMATION_NAME = "LeapAttackLoop", LEAP_ATTACK_ANIMATION_NAME = "LeapAttack";

    private FrameStampedAction[] mFlightActions = [];
    private Hop? mHop;

    public LobstermanLeapState_Leap(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    private Animator Animator => mEnemy.CharacterAnimator!;

    public override bool IsHitInvulnerable() => true;
    protected override string GetAnimationName() => PRE_LEAP_ANIMATION_NAME;
    protected override IEnumerable<string> ClipsToCheck => [PRE_LEAP_ANIMATION_NAME, LEAP_ANIMATION_NAME, LEAP_ATTACK_ANIMATION_NAME];
    protected override bool HasSpriteToChange() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_MeleeBig_JumpLeapAttack;
    protected override float GetTargetTime() => float.PositiveInfinity;
    protected override int GetCreateAttackFrame() => 0;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GetDetermineAttackDirectionFrame(), DetermineAttackDirection)];

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, AttackInitialSize = 0.25f, AttackEndSize = 1, AttackDuration = 0.35f };

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        var way = mEnemy.GetDifferenceVectorFromCharacter(Hero);
        float distance = MathF.Max(LobstermanLeapState_PreLeapAttack.MINIMUN_JUMP_DISTANCE, way.Length() + JUMPING_POSITION_OFFSET), seconds = distance / LEAP_VELOCITY;
        PlanFlight(ConvertSecondsToFrame(seconds));
        SetFlying(true);
        if (ParticleRetriever.Emit(ParticleAlias.DiggingDust, mEnemy.Position).Alive() is { } dust) dust.Loops = false;
        var flight = new FixedFollowerVelocityProvider(LEAP_VELOCITY, mEnemy.Position, mEnemy.Position + way.NormalizedIgnoringY() * distance);
        mEnemy.MoveToPosition(flight, null, enforceDirection: false, applyDistortionInVelocity: false);
        mHop = new(((Enemy_Lobster_Melee_Leap)mEnemy).JumpingGameObject, seconds);
    }

    /// <summary>The landing clip touches the ground in its middle. A flight too short for take-off and landing plays both faster.</summary>
    private void PlanFlight(int flightFrames)
    {
        int takeOff = FramesOf(PRE_LEAP_ANIMATION_NAME), landing = FramesOf(LEAP_ATTACK_ANIMATION_NAME);
        float shortening = landing / 2 + flightFrames < takeOff + landing ? (float)flightFrames / (takeOff + landing) : 1;
        Animator.SetNumber(ANIMATION_SPEED_MULTIPLIER_PARAM_NAME, GetAnimationSpeedMultiplier() / shortening);
        mFlightActions =
        [
            new((int)MathF.Round(takeOff * shortening), () => Animator.CrossFade(LEAP_ANIMATION_NAME, 0)),
            new((int)MathF.Round(flightFrames - landing / 2 * shortening), () => Animator.CrossFade(LEAP_ATTACK_ANIMATION_NAME, 0)),
            new(flightFrames, CreateAttack),
            new(flightFrames + FRAMES_AFTER_LANDING, () => Send(eStateMachineMessage.WaitTimeFinished)),
        ];
        foreach (var action in mFlightActions) AddFramestampedAction(action);
    }

    private int FramesOf(string clip) => (int)MathF.Round(Animator.GetAnimationLength(clip, 1) * REQUIRED_ANIMATION_FPS);

    private void SetFlying(bool value)
    {
        mEnemy.NavigationAgent!.Enabled = !value;
        mEnemy.SetPassingHero(value);
    }

    public override void StateLateUpdate()
    {
        base.StateLateUpdate();
        mHop?.Advance();
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        mEnemy.CancelMoveToPosition();                           // one that a wall has stopped would push against it for ever
        SetFlying(false);
        mHop?.Land();
        mHop = null;
        foreach (var action in mFlightActions) RemoveFramestampedAction(action);
    }
}
