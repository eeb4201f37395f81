using vorel.Corvane.Characters;
using static AbstractAttackInfo;

/// <summary>A shaman: an axe from close by, a ranged attack from afar, a spell when it is of use, and a teleport away from one hit in three.</summary>
public abstract class AbstractEnemy_VovOzaShaman_Small_Ranged : AbstractEnemy_VovOza_Ranged, ITeleporter
{
    private ControlledRandomizer<bool>? mTeleportRandomizer;

    protected override int Life => DifficultyManager.INSTANCE.EnemyLife_Medium_Strong;

    /// <summary>For each hit that it dodges.</summary>
    protected virtual int RandomizerChanceNotTeleport => 2;
    protected virtual bool ExtraConditionToNotUseTeleport() => false;

    protected abstract Type GetShamanRangedAttackState();
    protected abstract Type GetShamanSpellState();
    protected virtual Type GetAttackingMeleeState() => typeof(VovOzaShamanShieldState_AttackingMelee);
    protected virtual Type GetShamanTeleportingState() => typeof(VovOzaShamanSummonState_Teleporting);

    /// <summary>The spell is of use now.</summary>
    protected abstract bool ConditionToIncludeAttackStarter();

    public virtual Type GetStateToTransitionOnTeleportingFinished() => GetShamanRangedAttackState();
    public virtual AbstractCharacterStateDataPack? GetDatapackToSendOnTeleportingFinished() => null;

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
        [GetShamanRangedAttackState(), GetAttackingMeleeState(), GetShamanSpellState(), GetShamanTeleportingState(), typeof(GenericEnemyState_RunningAway)];

    protected override bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) =>
        IsHelpless || ExtraConditionToNotUseTeleport() || !(mTeleportRandomizer ??= DodgeBag(1, RandomizerChanceNotTeleport)).Draw();

    protected override Transition TryGetDefaultStateToTransisitonToOnAvoidedHit() => new(GetShamanTeleportingState());

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable()
    {
        var (starters, spell) = (GetIAttackerStatesPrioritiesList(), (IAttackStarterState)GetStateByType(GetShamanSpellState())!);
        if (ConditionToIncludeAttackStarter()) starters.TryAdd(spell, spell.AttackPriority);
        else starters.Remove(spell);
        return AttackStarterSelectorTemplates.SelectOneWithinRangeOrRangedAttackOutsideRangeConsideringPriorities(this, starters);
    }
}

/// <summary>Says what follows its teleport.</summary>
public interface ITeleporter
{
    Type GetStateToTransitionOnTeleportingFinished();
    AbstractCharacterStateDataPack? GetDatapackToSendOnTeleportingFinished() => null;
}

public class VovOzaShamanShieldState_AttackingMelee(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    public override int MaxRange => 300;                         // units
    protected override string GetAnimationName() => "AttackAxe";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_VovOza_GenericShaman_PreMeleeAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int GetWeaponSwooshFrame() => 50;
    protected override int GetCreateAttackFrame() => 60;

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: 53, numberOfFrames: 10, translation: 90, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 90, AttackDuration = 0.2f, DistanceOfOwner = 165 };
}

/// <summary>Vanishes, and comes back at a distance from the hero; where it was, if there is no such place.</summary>
public class VovOzaShamanSummonState_Teleporting : AbstractEnemyState_Waiting, IHideAttackWarning
{
    private const int CHANGE_POSITION_FRAME = 30;
    private const int BASE_MAX_TELEPORT_ANGLE = 180;             // degrees

    public VovOzaShamanSummonState_Teleporting(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    /// <summary>From the hero; units.</summary>
    protected virtual (int Min, int Max) TeleportDistance => (300, 700);

    /// <summary>Of its own way there.</summary>
    protected virtual PathStatus GetForcePathStatus() => PathStatus.Complete;

    protected virtual AudioID GetAudioID_TeleportBack => AudioID.Enemies_TropicalForest_VovOza_GenericShaman_TeleportBack;
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_VovOza_GenericShaman_TeleportAway;
    protected override string GetAnimationName() => "Teleporting";
    public override bool IsHitInvulnerable() => true;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(CHANGE_POSITION_FRAME, ComeBack)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => ((ITeleporter)mEnemy).GetStateToTransitionOnTeleportingFinished();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => ((ITeleporter)mEnemy).GetDatapackToSendOnTeleportingFinished();

    protected virtual Vector3 GetDestinyTeleportPosition() =>
        GenericEnemyState_Aggressive.TryFindValidPositionAroundPlayerToRangeAttack(mEnemy, Hero, TeleportDistance.Min, TeleportDistance.Max, BASE_MAX_TELEPORT_ANGLE,
            out var place, ExtraVerificationPositionToTeleport, GetForcePathStatus()) ? mEnemy.World.Navigation.NearestGround(place) : mEnemy.Position;

    protected virtual bool ExtraVerificationPositionToTeleport(Vector3 position) => mEnemy.Find<QuadRanges>()?.IsInsideAccessibleArea(position) ?? true;

    private void ComeBack()
    {
        mEnemy.Position = GetDestinyTeleportPosition();
        PlayAudio(GetAudioID_TeleportBack);
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        SetPresent(false);
    }

    protected override void OnStateDeactivated_Overridable() => SetPresent(true);

    private void SetPresent(bool value)
    {
        mEnemy.SetCollidersActivation(value);
        mEnemy.NavigationAgent!.Enabled = value;
    }
}

// ---- the shield shaman

/// <summary>Puts a shield on allies that have none, and shoots magic at the hero: faster right after a teleport.</summary>
[PoolElementDescriptor("shaman-shield", 2, MapRegion.Tropical)]
public sealed class Enemy_VovOza_Shaman_Shield : AbstractEnemy_VovOzaShaman_Small_Ranged
{
    protected override Type GetShamanRangedAttackState() => typeof(VovOzaShamanShieldState_ShootingProjectile);
    protected override Type GetShamanSpellState() => typeof(VovOzaShamanShieldState_CastingShield);
    protected override bool ConditionToIncludeAttackStarter() => GetShieldableEnemies().Count > 0;

    public override AbstractCharacterStateDataPack GetDatapackToSendOnTeleportingFinished() => new StateDatapack_VovOzaShamanShield_Shooting(1.5f);

    /// <summary>The enemies on the screen that can get a shield.</summary>
    public List<AbstractEnemy> GetShieldableEnemies() =>
        [.. ActiveEnemiesManager.VisibleEnemies.Where(ally => ally && ally != this && !ally.BuffController.CheckIfBuffIsApplied(typeof(Buff_Shield)))];
}

public sealed class VovOzaShamanShieldState_CastingShield(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    private const int SHIELD_LIFE = 150, CREATE_SHIELD_FRAME = 135;

    private AbstractEnemy? mTargetEnemy;

    public override int MinRange => 0;
    public override AggroCategories AggroCategory => AggroCategories.Support;

    protected override string GetAnimationName() => "Conjuring";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_VovOza_ShamanShield_MagicRitual;
    protected override int? TryGetFrameToHideAttackWarningAt() => CREATE_SHIELD_FRAME;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(CREATE_SHIELD_FRAME, CreateShield)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_WaitAndDecide>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mTargetEnemy = ((Enemy_VovOza_Shaman_Shield)mEnemy).GetShieldableEnemies().FirstOrDefault();
    }

    /// <summary>The spell comes to nothing when its ally has died meanwhile.</summary>
    private void CreateShield()
    {
        if (!mTargetEnemy || mTargetEnemy.IsDying || mTargetEnemy.LifetimeController.CurrentState != ObjectLifetimeState.Activated) return;
        AudioManager.Play(AudioID.Enemies_TropicalForest_VovOza_ShamanShield_ApplyShield, mTargetEnemy.Position);
        ParticleRetriever.Emit(ParticleAlias.ParticlesCastShield, mTargetEnemy.Position);
        mTargetEnemy.BuffController.TryAddBuff(typeof(Buff_Shield), new BuffDatapack_Shield(SHIELD_LIFE));
    }
}

public sealed class VovOzaShamanShieldState_ShootingProjectile(Character character) : AbstractEnemyState_Attacking_Ranged<Attack_Projectile_ShamanShield>(character)
{
    private float mCurrentAnimSpeedMultiplier = 1;

    protected override string GetAnimationName() => "Spell";
    protected override float GetAnimationSpeedMultiplier_Level2() => mCurrentAnimSpeedMultiplier;
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_VovOza_ShamanShield_PreCastProjectileAttack;
    protected override int GetCreateAttackFrame() => 60;

    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() =>
        [new(GetCreateAttackFrame() - 10, () => AudioManager.Play(AudioID.Enemies_TropicalForest_VovOza_ShamanShield_CastProjectileAttack, mEnemy.Position))];

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: 60, numberOfFrames: 3, translation: -12, downscaleTranslationIfCloserThanAttackRange: false);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 7000, AttackDuration = 10 };

    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) =>
        mCurrentAnimSpeedMultiplier = (dataPack as StateDatapack_VovOzaShamanShield_Shooting)?.NewAnimSpeedMultiplier ?? 1;
}
