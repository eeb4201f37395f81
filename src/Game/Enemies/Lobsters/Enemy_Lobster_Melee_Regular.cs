using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Lobster knight: blocks until his stamina runs out, but is open while he strikes.</summary>
public class Enemy_Lobster_Melee_Regular : AbstractEnemy_DefaultBehaviour_Small_Shield
{
    [Content("where the splinters fly when his guard breaks")] public SceneObject BrokenShieldParticleTransform { get; private set; } = null!;

    protected virtual int Life => DifficultyManager.INSTANCE.EnemyLife_Medium_Weak;
    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = Life, AggressiveSpeed = 200, SurroundSpeed = 180, TierType = typeof(Tier4) };

    protected override float TIME_BEFORE_RESTORE_STAMINA => 2;
    protected override float MAX_STAMINA => 270;
    protected override float STAMINA_INCREASED_PER_STEP => 10;

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_Desert_Lobster_GenericSmall_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_Desert_Lobster_GenericSmall_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_Desert_Lobster_GenericSmall_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_Desert_Lobster_GenericSmall_Fish;
    public override AudioID GetAudioID_TakeHit => AudioID.Enemies_Desert_Lobster_GenericSmall_StaggerHit;

    protected override Type GetDamagePauseState() => typeof(LobstermanState_DamageHitPause);
    protected override Type GetWaitAndDecideState() => typeof(LobstermanRegularState_WaitAndDecide);
    protected override Type GetKnockdownFlyingState() => typeof(LobstermanState_Fall);
    protected override Type GetSurroundingState() => typeof(LobstermanState_Surrounding);
    protected override Type GetDamageStaggerState() => typeof(LobstermanState_Damage);
    protected override Type GetKnockdownRisingState() => typeof(LobstermanState_Rise);
    protected override Type GetStateWhenDefending() => typeof(LobstermanRegularState_Defending);
    protected override Type GetStateWhenFinishedStamina() => typeof(LobstermanRegularState_FinishedStamina);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [typeof(LobstermanRegularState_Attacking), GetStateWhenDefending(), GetStateWhenFinishedStamina()];
    protected override IReadOnlyList<Type> GetCharacterSpecificStateTypesToBuffer() => [.. GetStates_CharacterSpecific(), typeof(AbstractEnemyState_Knockdown_Rising)];

    protected override bool IsShieldDown => base.IsShieldDown || StateMachine.CurrentState is LobstermanRegularState_Attacking or LobstermanRegularState_FinishedStamina;
}

/// <summary>The recruit of the challenges: one hit of the hook breaks his guard.</summary>
public sealed class Enemy_Lobster_Melee_Regular_1HitBomb : Enemy_Lobster_Melee_Regular
{
    private const int GUARD_BREAKING_DAMAGE = 9999;

    protected override int Life => DifficultyManager.INSTANCE.EnemyLife_Small_VeryWeak;

    protected override AbstractAttackInfo? HookAttackInfo() => base.HookAttackInfo()?.WithBaseDamage(GUARD_BREAKING_DAMAGE);
}

public sealed class LobstermanRegularState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide_DontAttackRightAway(character);

public sealed class LobstermanRegularState_Attacking(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    public override int MaxRange => 150;                         // units
    protected override string GetAnimationName() => "AttacKFrontArmSoldier";
    protected override bool HasSpriteToChange() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_MeleeShield_PreAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int GetCreateAttackFrame() => 54;
    protected override MovementData CreateMovementData() => new(this, startFrame: 44, numberOfFrames: 12, translation: 60, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 80, AttackDuration = 0.2f, DistanceOfOwner = 150 };
}

public sealed class LobstermanRegularState_Defending(Character character) : GenericEnemyState_Defending(character)
{
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_MeleeShield_Defense;
}

public sealed class LobstermanRegularState_FinishedStamina(Character character) : GenericEnemyState_FinishedStamina(character)
{
    private static readonly Vector3 sSplintersOffset = new(25, 10, -10);

    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_MeleeShield_DefenseBreak;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        ParticleRetriever.Emit(ParticleAlias.LobsterBrokenShield, ((Enemy_Lobster_Melee_Regular)mEnemy).BrokenShieldParticleTransform.Position + sSplintersOffset);
    }
}
