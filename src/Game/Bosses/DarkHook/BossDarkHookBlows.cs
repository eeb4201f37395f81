using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static BossDarkHookSkinReceiver;
using static NewConstants.LayerNumbers;

// What the attacks of the three weapons are made of. Their numbers are in BossDarkHookWeapons.cs.

/// <summary>The numbers of one blow. Frames count from its beginning, lengths are in units.</summary>
/// <param name="Lunge">Of the boss.</param>
/// <param name="Reach">How far in front of the boss the attack begins, and how far it travels from there.</param>
public sealed record DarkHookBlow(string Clip, (int Frame, int Frames, int Length) Lunge, int WEAPON_SWOOSH_FRAME, int CREATE_ATTACK_FRAME, (int Distance, int Travel) Reach = default)
{
    /// <summary>Here the next state takes over; null: at the end of the clip.</summary>
    public int? FRAME_TO_CHANGE_ATTACK { get; init; }
    /// <summary>The lunge is shorter when the hero is near.</summary>
    public bool IsDownscaled { get; init; }
    public (float Initial, float End) Size { get; init; } = (1, 1);
    public float Seconds { get; init; } = 0.2f;
}

/// <summary>A blow in the look of the weapon that the boss holds. It can be hurt meanwhile, but nothing interrupts it.</summary>
public abstract class AbstractBossDarkHookState_Blow<T>(Character character) : AbstractEnemyState_AttackingWithoutStarter<T>(character), IDarkHookState where T : AbstractAttack
{
    private const float DISTANCE_OF_HAMMER = 100;                // units from the boss to the middle of its shockwave

    public bool TakesHits => true;
    public bool HoldsHook => true;

    /// <summary>Set by an initializer: the base constructor already reads it.</summary>
    protected abstract DarkHookBlow Blow { get; }

    protected virtual AudioID Shout => AudioID.Boss_DarkForest_DarkHook_AttackMelee;
    protected Boss_DarkHook Boss => (Boss_DarkHook)mEnemy;
    private BossDarkHookSkinReceiver Skin => Boss.Skin;
    private Vector3 AttackPosition => base.GetAttackDataPack().Position;

    protected override AudioID GetAudioID_WeaponSwoosh =>
        Skin.CurrentWeapon == WeaponType.Hammer ? AudioID.Attack_Slash_Enemy_Melee_Heavy : AudioID.Attack_Slash_Enemy_Melee_Medium;

    protected override string GetAnimationName() => Blow.Clip;
    protected override int GetCreateAttackFrame() => Blow.CREATE_ATTACK_FRAME;
    protected override MovementData CreateMovementData() => new(this, Blow.Lunge.Frame, Blow.Lunge.Frames, Blow.Lunge.Length, Blow.IsDownscaled);
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_Enemy_FromPreAttackToAttack(mIAttackStarter!);

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, DistanceOfOwner = Blow.Reach.Distance, BaseAttackTranslation = Blow.Reach.Travel,
        AttackDuration = Blow.Seconds, AttackInitialSize = Blow.Size.Initial, AttackEndSize = Blow.Size.End,
    };

    protected override List<FrameStampedAction> GetFrameStampedActions_Level2()
    {
        List<FrameStampedAction> actions = [new(Blow.WEAPON_SWOOSH_FRAME, () => PlayAudio(Shout, GetAudioID_WeaponSwoosh))];
        if (Blow.FRAME_TO_CHANGE_ATTACK is { } frame) actions.Add(new(frame, () => Send(eStateMachineMessage.WaitTimeFinished, GetDatapackToSendOnWaitTimeFinished())));
        return actions;
    }

    protected override AttackDataPack GetAttackDataPack() =>
        new(mAttackInfo, AttackPosition, mAttackDirection, Boss.Object, ENEMY_ATTACK, Skin.Look.Slash, Skin.SpriteColor, Skin.GreenChannel, Skin.BlueChannel);

    /// <summary>For a slash all around.</summary>
    protected AttackDataPack SlashAreaDataPack() => new AttackDataPack_AreaAttack(mAttackInfo, AttackPosition, mAttackDirection, Boss.Object, ENEMY_ATTACK,
        Skin.Look.Wave, Skin.SpriteColor, Skin.GreenChannel, Skin.BlueChannel, "SlashAreaVudOver");

    /// <summary>For the shockwave of the hammer.</summary>
    protected AttackDataPack ShockwaveDataPack() =>
        new AttackDataPack_Shockwave(mAttackInfo, Boss.Position + Boss.Forward * DISTANCE_OF_HAMMER + new Vector3(0, 0, -5), default, Boss.Object, ENEMY_ATTACK,
            Skin.Look.Wave, Skin.SpriteColor, Skin.GreenChannel, Skin.BlueChannel, "ShockwaveVudOver", AudioID.Attack_ShockwaveImpact);
}

// ---- combos

/// <summary>The first blow of a combo, whose clip holds the wind-up too.</summary>
public abstract class AbstractBossDarkHookState_PreComboAttack(Character character) : AbstractBossDarkHookState_Blow<Attack_Slash>(character), IAttackStarterState
{
    private const int FRAMES_FROM_WARNING_TO_ATTACK = 20;

    public abstract int MaxRange { get; }
    public AggroCategories AggroCategory => Boss.AggroCategory;
    public int MinRange => 0;
    public bool IsRanged => false;
    public int AttackPriority => 1;
    public int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.SCENARIO;
    public string SquaredRangeID => AbstractEnemy.RangeIDOf(GetType());
    public int GetMaxRange() => MaxRange;

    protected override IAttackStarterState MyAttackStarter => this;
    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_PreAttackMelee;
    protected override float GetAnimationSpeedMultiplier_Level2() => DifficultyManager.INSTANCE.GetBoss_DarkHook_PreComboAttackSpeedMultiplier();
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
    protected override int? TryGetFrameToHideAttackWarningAt() => Blow.CREATE_ATTACK_FRAME - FRAMES_FROM_WARNING_TO_ATTACK;
}

/// <summary>A blow between the first and the last. It takes aim once, at its beginning.</summary>
public abstract class BossDarkHookState_Bridge<T>(Character character) : AbstractBossDarkHookState_Blow<T>(character) where T : AbstractAttack
{
    protected override int GetDetermineAttackDirectionFrame() => 0;
}

public abstract class AbstractBossDarkHookState_LastComboAttack<T>(Character character) : AbstractBossDarkHookState_Blow<T>(character) where T : AbstractAttack
{
    protected override AudioID Shout => AudioID.Boss_DarkForest_DarkHook_LastAttackMelee;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookState_ComboTired);
}

// ---- charged attacks

/// <summary>A charged attack to which the leader has sent the boss: it takes no aggro token.</summary>
public interface IDarkHookSpecialAttack;

public abstract class AbstractBossDarkHookState_WindUp : AbstractEnemyState_PreAttack_Melee, IDarkHookState
{
    private StateDataPack_Enemy_NextState? mSpecialAttack;

    protected AbstractBossDarkHookState_WindUp(Character character) : base(character)
    {
        if (this is IDarkHookSpecialAttack) UseAggroAllocation = mLookToMainCharOnStateActivated = false;
    }

    public override AggroCategories AggroCategory => ((Boss_DarkHook)mEnemy).AggroCategory;
    public abstract WeaponType Weapon { get; }
    public bool TakesHits => true;
    public bool HoldsHook => true;

    protected override string GetAnimationName() => "PreSpecial";
    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_ChargeAttackSpecial;
    protected override float GetAnimationSpeedMultiplier_Level2() => DifficultyManager.INSTANCE.GetBoss_DarkHook_PreChargedAttackSpeedMultiplier();
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => mSpecialAttack = dataPack as StateDataPack_Enemy_NextState;

    protected override StateDataPack_Enemy_FromPreAttackToAttack GetDatapackToSendToAttack(IAttackStarterState attackStarter) =>
        new StateDataPack_Enemy_ToTired(attackStarter, mSpecialAttack?.NextState, mSpecialAttack?.AimDirection);
}

public abstract class AbstractBossDarkHookState_ChargedAttack<T> : AbstractBossDarkHookState_Blow<T> where T : AbstractAttack
{
    private StateDataPack_Enemy_ToTired? mToTired;

    protected AbstractBossDarkHookState_ChargedAttack(Character character) : base(character)
    {
        if (this is IDarkHookSpecialAttack) UseAggroAllocation = false;
    }

    /// <summary>In a special attack it strikes at where the hero stood when it appeared.</summary>
    protected virtual bool KeepsLeadersAim => true;

    protected override AudioID Shout => AudioID.Boss_DarkForest_DarkHook_SpecialAttackShout;
    protected override bool UsePreCalculatedDirectionIfItExists() => true;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookState_Tired);
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => mToTired;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mToTired = dataPack as StateDataPack_Enemy_ToTired;
        SetAttackAndMovementDirection(KeepsLeadersAim && mToTired?.AimDirection is { } aim && aim != default ? aim : mEnemy.GetNormalizedDirectionToMainCharIgnoringY());
    }
}
