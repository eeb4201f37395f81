using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Small crab: slashes and runs away. Once its shell is broken it is twice as fast, and digs its way under the hero.</summary>
[PoolElementDescriptor("crab-small", 2, MapRegion.Swamp)]
public class Enemy_Crab_Small : AbstractEnemy_DefaultBehaviour_Small
{
    private const int SHIELD_LIFE = 180;

    [Content("carries the attack with which it bursts out of the ground")] public SceneObject AttackColliderParent { get; private set; } = null!;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new()
    {
        MaxLife = DifficultyManager.INSTANCE.EnemyLife_Medium_Regular,
        AggressiveSpeed = 140,                                   // units a second
        SurroundSpeed = 140,
        TierType = typeof(Tier2),
    };

    protected override float AlertLocalPositionVertical => 80;   // units
    protected virtual float ShieldLifeMultiplier => 1;

    internal static readonly string[] WalkClips = ["Walk", "WalkFast"];
    internal static string WalkClipOf(AbstractEnemy crab) => WalkClips[crab.HasShell() ? 0 : 1];
    internal static float HasteOf(AbstractEnemy crab) => crab.GetMovementSpeedMultiplier() * (crab.HasShell() ? 1.5f : 3);

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_Swamp_Crab_Small_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_Swamp_Crab_Small_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_Swamp_Crab_Small_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_Swamp_Crab_Small_Fish;

    protected override Type GetAggressiveState() => typeof(CrabSmallState_Aggressive);
    protected override Type GetSurroundingState() => typeof(CrabSmallState_Surrounding);
    protected override Type GetWaitAndDecideState() => typeof(CrabSmallState_WaitAndDecide);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
    [
        typeof(CrabSmallState_MeleeAttack), typeof(CrabSmallState_RunningAway),
        typeof(CrabSmallState_PreDigAttack), typeof(CrabSmallState_ChasePlayer), typeof(CrabSmallState_DigAttack),
    ];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable()
    {
        var (starters, dig) = (GetIAttackerStatesPrioritiesList(), GetState<CrabSmallState_PreDigAttack>());
        if (BuffController.CheckIsInvunerable()) starters.Remove(dig);
        else starters.TryAdd(dig, dig.AttackPriority);
        return AttackStarterSelectorTemplates.SelectOneOutsideMinRangeConsideringPriorities(this, starters);
    }

    public override void SetBuried(bool value)
    {
        base.SetBuried(value);
        SetHidden(value);
    }

    /// <summary>Also while its clips dig it in and out: it is in nobody's way, and still counts as on screen.</summary>
    internal void SetHidden(bool value)
    {
        IsIntentionallyHiding = value;
        SetCollidersActivation(!value && DetectCollisions);
    }

    // ---- its shell

    protected override IReadOnlyList<EnemyInitialBuffConfig> GetInitialBuffs() =>
        [new(typeof(Buff_CrabShield), new BuffDatapack_Shield((int)MathF.Round(SHIELD_LIFE * ShieldLifeMultiplier)), BuffRemoved: OnShieldDestroyed)];

    private void OnShieldDestroyed() => SendStateMessage(eStateMachineMessage.ShieldDestroyed);

    public override HookInteractionStates GetCurrentHookInteractionState() => this.HasShell() ? HookInteractionStates.Obstruct : base.GetCurrentHookInteractionState();

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.ShieldDestroyed && MainCharacter.Instance.Alive() is { IsDead: false }
            ? GoTo<GenericEnemyState_DamagePause>(new StateDataPack_Enemy_DamageInfo(
                -GetNormalizedDirectionToMainCharIgnoringY(), AttackInfo_MainCharWeapons.DEFAULT_SPECIAL_PROTECTION_BREAKING_ATTACK_INFO, killed: false))
            : base.GetDefaultStateMachineTransition(message, pack);

    protected override void OnActivate()
    {
        base.OnActivate();
        this.RefreshShell();
    }
}

public sealed class Enemy_Crab_Small_Special_A : Enemy_Crab_Small, ISpecialEnemy
{
    internal static readonly SpecialEnemyStats Champion = new("MINIBOSS_CRAB_SPECIAL_A") { Speed = 1.3f, Life = 2.5f, AttackSpeed = 1.1f, Wait = 0.75f };

    public SpecialEnemyStats Stats => Champion;
    protected override float ShieldLifeMultiplier => 2.5f;
}

public sealed class Enemy_Crab_Small_Special_Area_2_3 : Enemy_Crab_Small, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = Enemy_Crab_Small_Special_A.Champion with { NameKey = "MINIBOSS_CRAB_SMALL_SPECIAL_AREA_2_3" };
    protected override float ShieldLifeMultiplier => 2.5f;
}

// ---- moving and waiting

public sealed class CrabSmallState_Aggressive(Character character) : GenericEnemyState_Aggressive(character)
{
    protected override string GetAnimationName() => Enemy_Crab_Small.WalkClipOf(mEnemy);
    protected override IEnumerable<string> ClipsToCheck => Enemy_Crab_Small.WalkClips;
    protected override float GetMovementSpeedMultiplier() => Enemy_Crab_Small.HasteOf(mEnemy);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();
}

public sealed class CrabSmallState_Surrounding(Character character) : GenericEnemyState_Surrounding(character)
{
    protected override string GetAnimationName() => Enemy_Crab_Small.WalkClipOf(mEnemy);
    protected override float GetWalkSpeedMultiplier() => Enemy_Crab_Small.HasteOf(mEnemy);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();
}

public sealed class CrabSmallState_RunningAway(Character character) : GenericEnemyState_RunningAway(character)
{
    protected override string GetAnimationName() => Enemy_Crab_Small.WalkClipOf(mEnemy);
    protected override float GetWalkSpeedMultiplier() => Enemy_Crab_Small.HasteOf(mEnemy);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();
}

public sealed class CrabSmallState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide_DontAttackRightAway(character);

// ---- attacks

public sealed class CrabSmallState_MeleeAttack(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    public override int MaxRange => 200;                         // units
    protected override string GetAnimationName() => "Attack";
    protected override AudioID EnterSound => AudioID.Enemies_Swamp_Crab_Small_PreAttackGrunt;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int GetCreateAttackFrame() => 48;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<CrabSmallState_RunningAway>();

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: 40, numberOfFrames: 15, translation: 140, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 80, AttackDuration = 0.2f, DistanceOfOwner = 165 };
}

/// <summary>Digs itself in; its clip ends with nothing to be seen.</summary>
public sealed class CrabSmallState_PreDigAttack(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    private const int FRAME_TO_TURN_INVULNERABLE = 40;

    private ParticleEmitter? mDust;

    public override int MaxRange => 3000;                        // units
    protected override string GetAnimationName() => "Digging";
    protected override AudioID EnterSound => AudioID.Enemies_Swamp_Crab_Small_DiggingDown;
    protected override int? TryGetFrameToShowAttackWarningAt() => null;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FRAME_TO_TURN_INVULNERABLE, Dive)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<CrabSmallState_ChasePlayer>();
    public override bool IsHitInvulnerable() => CurrentHookInteractionState == HookInteractionStates.Ignore;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(null);
        CurrentHookInteractionState = HookInteractionStates.Attach;
        mDust = ParticleRetriever.Emit(ParticleAlias.DiggingDust, mEnemy.Position);
        if (mDust) mDust.Loops = true;
    }

    private void Dive()
    {
        PlayAudio(AudioID.Enemies_Swamp_Crab_Small_Diving);
        CurrentHookInteractionState = HookInteractionStates.Ignore;
        ((Enemy_Crab_Small)mEnemy).SetHidden(true);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        ((Enemy_Crab_Small)mEnemy).SetHidden(false);
        if (mDust) mDust.Loops = false;
    }
}

/// <summary>Travels unseen. Then the ground heaves under the hero, who has a second to step aside.</summary>
public sealed class CrabSmallState_ChasePlayer : AbstractEnemyState_AttackBridge
{
    private const int NUMBERS_OF_FRAMES_BURIED = 40, NUMBER_OF_FRAMES_ALERT = 60;

    private ParticleEmitter? mHeave;

    public CrabSmallState_ChasePlayer(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    public override bool IsHitInvulnerable() => true;
    protected override float GetTargetTime() => ConvertFrameToSeconds(NUMBERS_OF_FRAMES_BURIED + NUMBER_OF_FRAMES_ALERT);
    protected override int? TryGetFrameToShowAttackWarningAt() => NUMBERS_OF_FRAMES_BURIED;
    protected override int? TryGetFrameToHideAttackWarningAt() => NUMBERS_OF_FRAMES_BURIED + NUMBER_OF_FRAMES_ALERT;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(NUMBERS_OF_FRAMES_BURIED, ArriveUnderHero)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<CrabSmallState_DigAttack>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.SetBuried(true);
    }

    private void ArriveUnderHero()
    {
        // Never exactly on him: the blow needs a direction. Over water there is no ground to come up from, so it comes up ashore.
        var place = mEnemy.World.Navigation.NearestGround(Hero.Position - new Vector3(RandomSource.Range(2, 5), 0, RandomSource.Range(2, 5)));
        if (mEnemy.VerifyPathIsValid(place) != PathStatus.Invalid) mEnemy.Position = place;
        PlayAudio(AudioID.Enemies_Swamp_Crab_Small_DigginUp);
        mHeave = ParticleRetriever.Emit(ParticleAlias.PreRisingAttack, mEnemy.Position);
        if (mHeave) mHeave.Loops = true;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        mEnemy.SetBuried(false);
        if (mHeave) mHeave.Loops = false;
        mHeave = null;
    }
}

public sealed class CrabSmallState_DigAttack(Character character) : AbstractEnemyState_AttackingWithoutStarter<Attack_ImmovableInvisible>(character)
{
    private const int FRAME_TO_BECOME_VULNERABLE = 20;

    private Enemy_Crab_Small Crab => (Enemy_Crab_Small)mEnemy;

    protected override string GetAnimationName() => "RisingAttack";
    protected override AudioID EnterSound => AudioID.Enemies_Swamp_Crab_Small_RiseAttack;
    protected override int GetCreateAttackFrame() => 0;
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() => [new(FRAME_TO_BECOME_VULNERABLE, BecomeVulnerable)];
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown) { BaseDamage = 100, AttackDuration = 1 / 3f, AttackInitialSize = 1.25f };
    protected override AttackDataPack GetAttackDataPack() => RidingDataPack(Crab.AttackColliderParent);
    public override bool IsHitInvulnerable() => CurrentHookInteractionState == HookInteractionStates.Ignore;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(null);
        CurrentHookInteractionState = HookInteractionStates.Ignore;
        Crab.SetHidden(true);
        ParticleRetriever.Emit(ParticleAlias.RisingAttack, mEnemy.Position);
    }

    private void BecomeVulnerable()
    {
        CurrentHookInteractionState = HookInteractionStates.Attach;
        Crab.SetHidden(false);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        BecomeVulnerable();
        RemoveAttack();
        base.OnStateDeactivated_Overridable();
    }
}
