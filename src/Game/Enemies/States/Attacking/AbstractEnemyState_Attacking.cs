using vorel.Corvane.Characters;

/// <summary>An attack in one state: its clip holds the wind-up too, so it is its own starter and shows the warning itself.</summary>
public abstract class AbstractEnemyState_Attacking<T>(Character character) : AbstractEnemyState_AttackingWithoutStarter<T>(character), IAttackStarterState where T : AbstractAttack
{
    private const int MINIMUM_WARNING_FRAMES = 10, FRAMES_BEFORE_ATTACK_TO_DISMISS_WARNING = 20;

    public abstract int MaxRange { get; }
    public abstract int MinRange { get; }
    public abstract bool IsRanged { get; }
    public abstract AggroCategories AggroCategory { get; }
    public abstract int[] ObstacleMaskLayerNumbers { get; }
    public virtual int AttackPriority => 1;
    public string SquaredRangeID => AbstractEnemy.RangeIDOf(GetType());
    public virtual int GetMaxRange() => IsRanged ? MaxRange : (int)MathF.Round(MaxRange * mEnemy.BountyReachMultiplier);

    protected override IAttackStarterState? MyAttackStarter => this;
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
    protected override int? TryGetFrameToHideAttackWarningAt() => Math.Max(GetCreateAttackFrame() - FRAMES_BEFORE_ATTACK_TO_DISMISS_WARNING, MINIMUM_WARNING_FRAMES);
}

public abstract class AbstractEnemyState_Attacking_Melee<T>(Character character) : AbstractEnemyState_Attacking<T>(character) where T : AbstractAttack
{
    public override int MinRange => 0;
    public override bool IsRanged => false;
    public override AggroCategories AggroCategory => AggroCategories.SmallMelee;
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.SCENARIO;
}

public abstract class AbstractEnemyState_Attacking_Melee_Massive<T>(Character character) : AbstractEnemyState_Attacking_Melee<T>(character) where T : AbstractAttack
{
    public override AggroCategories AggroCategory => AggroCategories.MassiveMelee;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => null;
}

public abstract class AbstractEnemyState_Attacking_Ranged<T>(Character character) : AbstractEnemyState_Attacking<T>(character) where T : AbstractAttack
{
    public override int MinRange => 300;
    public override int MaxRange => 700;
    public override bool IsRanged => true;
    public override AggroCategories AggroCategory => AggroCategories.SmallRanged;
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.SCENARIO;

    protected virtual Vector3 ProjectileExitPosition => ((AbstractEnemy_DefaultBehaviour_Small_Ranged)mEnemy).ProjectileExitPosition;
    protected override int GetDetermineAttackDirectionFrame() => GetCreateAttackFrame() - 1;
    protected override AttackDataPack GetAttackDataPack() => ProjectileDataPack(ProjectileExitPosition);

    /// <summary>For attacks that fly in an arc to where the hero is now.</summary>
    protected AttackDataPack LobDataPack() =>
        new AttackDatapack_SimulatedMovementAttack(mAttackInfo, ProjectileExitPosition, default, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK, Hero.Position);
}

public abstract class AbstractEnemyState_Attacking_Ranged_IgnoreObstacles<T>(Character character) : AbstractEnemyState_Attacking_Ranged<T>(character) where T : AbstractAttack
{
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.NONE;
}
