using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Lobster assassin: slashes a hero who is near; otherwise he burrows, and comes up behind the hero's back.</summary>
[PoolElementDescriptor("lobster-assassin", 2, MapRegion.Desert)]
public class Enemy_Lobster_Melee_Assassin : AbstractEnemy_DefaultBehaviour_Small
{
    internal const int SLASH_RANGE = 220;                        // units

    private AbstractCodeAnimation? mShadowFade;

    protected virtual int Life => DifficultyManager.INSTANCE.EnemyLife_Medium_Regular;
    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = Life, AggressiveSpeed = 200, SurroundSpeed = 180, TierType = typeof(Tier4) };

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_Desert_Lobster_GenericSmall_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_Desert_Lobster_GenericSmall_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_Desert_Lobster_GenericSmall_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_Desert_Lobster_GenericSmall_Fish;
    public override AudioID GetAudioID_TakeHit => AudioID.Enemies_Desert_Lobster_GenericSmall_StaggerHit;

    protected override Type GetDamagePauseState() => typeof(LobstermanState_DamageHitPause);
    protected override Type GetKnockdownFlyingState() => typeof(LobstermanState_Fall);
    protected override Type GetSurroundingState() => typeof(LobstermanState_Surrounding);
    protected override Type GetDamageStaggerState() => typeof(LobstermanState_Damage);
    protected override Type GetKnockdownRisingState() => typeof(LobstermanState_Rise);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
    [
        typeof(LobstermanAssassinState_Attacking),
        typeof(LobstermanAssassinState_Backstab), typeof(LobstermanAssassinState_ChasePlayer), typeof(LobstermanAssassinState_BackstabAttack),
    ];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneWithinRangeOrRangedAttackOutsideRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());

    // ---- his shadow, which goes under the sand with him

    private ShadowWithFade Shadow => FindBelow<ShadowWithFade>(inactiveToo: true)
        ?? throw new InvalidOperationException($"{GetType().Name} on \"{Name}\" needs a ShadowWithFade on \"/figure/shadow\"");

    internal void FadeShadow(AbstractFadeView.Mode mode, int frames) => mShadowFade = Shadow.Fade(mode, frames / AbstractCharacterState.REQUIRED_ANIMATION_FPS);

    internal void ShowShadow(bool value)
    {
        Shadow.StopFade(mShadowFade);
        mShadowFade = null;
        Shadow.SetAlpha(value ? 1 : 0);
    }

    public override void SetBuried(bool value)
    {
        base.SetBuried(value);
        ShowShadow(!value);
    }
}

/// <summary>The recruit of the challenges.</summary>
public sealed class Enemy_Lobster_Melee_Assassin_1HitBomb : Enemy_Lobster_Melee_Assassin
{
    [Content("he burrows; otherwise he waits for the hero to come near")] private bool _canTeleport;

    protected override int Life => DifficultyManager.INSTANCE.EnemyLife_Small_VeryWeak;
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => _canTeleport ? base.GetStates_CharacterSpecific() : [typeof(LobstermanAssassinState_Attacking)];
}

public sealed class Enemy_Lobster_Melee_Assassin_QuestMagicRock : Enemy_Lobster_Melee_Assassin;

public sealed class LobstermanAssassinState_Attacking(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    public override int MaxRange => Enemy_Lobster_Melee_Assassin.SLASH_RANGE;
    protected override string GetAnimationName() => "AttackBackArm";
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Assassin_PreMeleeAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int GetCreateAttackFrame() => 53;
    protected override MovementData CreateMovementData() => new(this, startFrame: 43, numberOfFrames: 15, translation: 60, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 80, AttackDuration = 0.2f, DistanceOfOwner = 150 };
}

// ---- the backstab

/// <summary>Dives into the sand. The warning comes when he is up again.</summary>
public sealed class LobstermanAssassinState_Backstab(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    private const int FRAME_TO_TURN_INVULNERABLE = 30, FADE_ANIMATION_DURATION_IN_FRAMES = 20;

    private ParticleEmitter? mDust;

    private Enemy_Lobster_Melee_Assassin Assassin => (Enemy_Lobster_Melee_Assassin)mEnemy;

    public override int MinRange => Enemy_Lobster_Melee_Assassin.SLASH_RANGE;
    public override int MaxRange => 2500;                        // units
    protected override string GetAnimationName() => "Backstab";
    protected override bool HasSpriteToChange() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Assassin_HideBackstabAttack;
    protected override int? TryGetFrameToShowAttackWarningAt() => null;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FRAME_TO_TURN_INVULNERABLE, Dive)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<LobstermanAssassinState_ChasePlayer>();
    public override bool IsHitInvulnerable() => CurrentHookInteractionState == HookInteractionStates.Ignore;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(null);
        CurrentHookInteractionState = HookInteractionStates.Attach;
        mDust = ParticleRetriever.Emit(ParticleAlias.Attack_BackstabLobster, mEnemy.Position);
        if (mDust) mDust.Loops = true;
    }

    private void Dive()
    {
        CurrentHookInteractionState = HookInteractionStates.Ignore;
        Assassin.FadeShadow(AbstractFadeView.Mode.FadeOut, FADE_ANIMATION_DURATION_IN_FRAMES);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        Assassin.ShowShadow(true);
        if (mDust) mDust.Loops = false;
        mDust = null;
    }
}

/// <summary>Buried: the sand heaves behind the hero.</summary>
public sealed class LobstermanAssassinState_ChasePlayer : AbstractEnemyState_AttackBridge
{
    private const int POSITION_OFFSET = 100;                     // units
    private const float BURIED_DURATION = 0.2f;                  // seconds

    private ParticleEmitter? mHeave;

    public LobstermanAssassinState_ChasePlayer(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    private static Vector3 BehindHero => -Hero.SeenAhead;

    public override bool IsHitInvulnerable() => true;
    protected override float GetTargetTime() => BURIED_DURATION;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<LobstermanAssassinState_BackstabAttack>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.SetBuried(true);
        // Where it can reach the hero, it must not come up beyond a gate behind him.
        ReadOnlySpan<PathStatus> accepted = mEnemy.VerifyPathIsValid(Hero.Position) == PathStatus.Complete ? [PathStatus.Complete] : [PathStatus.Complete, PathStatus.Partial];
        var place = PositionCheck.GetValidPositionAroundPoint(Hero.Position, POSITION_OFFSET, mEnemy, BehindHero, accepted);
        mEnemy.Position = mEnemy.World.Navigation.NearestGround(place);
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

public sealed class LobstermanAssassinState_BackstabAttack(Character character) : AbstractEnemyState_AttackingWithoutStarter<Attack_Slash>(character)
{
    private const int FRAME_TO_BECOME_VULNERABLE = 0, START_MOVEMENT_FRAME = 52, CREATE_ATTACK_FRAME = 56;
    private const int FADE_ANIMATION_DURATION = 30;              // frames
    private const int ATTACK_POSITION_OFFSET = 150;              // units

    private Enemy_Lobster_Melee_Assassin Assassin => (Enemy_Lobster_Melee_Assassin)mEnemy;

    protected override string GetAnimationName() => "BackstabAttack";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;            // he went in head first, and must not be seen to turn over
    protected override bool HasSpriteToChange() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Assassin_ShowBackstabAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Medium_Weapon;
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
    protected override int? TryGetFrameToHideAttackWarningAt() => START_MOVEMENT_FRAME - 1;
    protected override int GetCreateAttackFrame() => CREATE_ATTACK_FRAME;
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() => [new(FRAME_TO_BECOME_VULNERABLE, Surface), .. base.GetFrameStampedActions_Level2()];
    protected override MovementData CreateMovementData() => new(this, START_MOVEMENT_FRAME, numberOfFrames: 9, translation: 80, downscaleTranslationIfCloserThanAttackRange: false);
    public override bool IsHitInvulnerable() => CurrentHookInteractionState == HookInteractionStates.Ignore;

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown) { BaseDamage = 100, AttackInitialSize = 1.25f, DistanceOfOwner = ATTACK_POSITION_OFFSET, BaseAttackTranslation = 100, AttackDuration = 1 / 3f };

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        CurrentHookInteractionState = HookInteractionStates.Ignore;
        Assassin.ShowShadow(false);
        ParticleRetriever.Emit(ParticleAlias.Attack_BackstabLobster, mEnemy.Position);
    }

    private void Surface()
    {
        CurrentHookInteractionState = HookInteractionStates.Attach;
        Assassin.FadeShadow(AbstractFadeView.Mode.FadeIn, FADE_ANIMATION_DURATION);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        Assassin.ShowShadow(true);
    }
}
