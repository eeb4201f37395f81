using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>Parasite: never attacks. It runs to a free host, leaps onto it and rides it, until the host dies or the hook pulls it off.</summary>
[PoolElementDescriptor("parasite", 6, MapRegion.DarkForest)]
public class Enemy_Parasite_Regular : AbstractEnemy
{
    /// <summary>The part of all damage that its host is spared.</summary>
    public static float BuffDefenseValue => 0.25f;

    private const float TRAP_DAMAGE_MULTIPLIER = 1.2f;

    [Content("hidden while it rides")] private SceneObject _partDeactivateWhenParasitizing = null!;
    [Content("rises and dives, without the shadow")] private SceneObject _parasiteBodyToMoveInY = null!;

    /// <summary>It leaves its host. Each listener hears it once.</summary>
    public event Action? ReleaseParasite;

    /// <summary>Towards its host, when it last dived at one.</summary>
    public Vector3 LastMovingToParasiteDirection { get; set; }

    /// <summary>Of its body above its feet; units.</summary>
    public float BodyHeight { get; set; }

    protected virtual int BaseLife => DifficultyManager.INSTANCE.EnemyLife_Small_VeryWeak;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new()
    {
        MaxLife = BaseLife,
        AggressiveSpeed = 300,                                   // units a second
        SurroundSpeed = 200,
        TierType = typeof(Tier3),
    };

    public override bool HasKnockdown() => false;
    public override bool IsHarmless => true;                     // its host hunts for itself

    public override AudioID GetAudioID_Aggro => AudioID.Default;
    public override AudioID GetAudioID_Death => AudioID.Enemies_DarkForest_Parasite_Generic_Death;
    public override AudioID GetAudioID_TakeHit => AudioID.Enemies_DarkForest_Parasite_Generic_StaggerHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_DarkForest_Parasite_Generic_Fish;

    protected virtual Type GetAggressiveState() => typeof(ParasiteState_Aggressive);

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(GenericEnemyState_Patrolling), typeof(GenericEnemyState_DamagePause), typeof(GenericEnemyState_DamageStagger_WaitAndDecideFollowUp), typeof(GenericEnemyState_Dead),
        typeof(ParasiteState_Idle), GetAggressiveState(), typeof(ParasiteState_WaitAndDecide), typeof(ParasiteState_Surrounding), typeof(ParasiteState_Stunned),
        typeof(ParasiteState_Parasitizing), typeof(ParasiteState_RiseToParasite), typeof(ParasiteState_PreGoDownToParasite), typeof(ParasiteState_GoDownToParasite),
        typeof(ParasiteState_FailInParasite),
    ];

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        ForceParasitizing when MainCharacter.Instance.Alive() is not { IsDead: true } => GoTo<ParasiteState_Parasitizing>(),
        CouldNotParasite => GoTo<ParasiteState_FailInParasite>(),
        _ => base.GetDefaultStateMachineTransition(message, pack),
    };

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        if (hit.Info is AttackInfo_Trap trap) hit = hit with { Info = trap.WithBaseDamage((int)MathF.Round(TRAP_DAMAGE_MULTIPLIER * trap.BaseDamage)) };
        return base.OnHitTook(normalizedDirection, hit);
    }

    // ---- its body

    // After the clip's pose, which would put the body back on the ground.
    protected override void InternalLateUpdate()
    {
        base.InternalLateUpdate();
        if (BodyHeight != 0) _parasiteBodyToMoveInY.Position = _parasiteBodyToMoveInY.Position with { Y = Position.Y + BodyHeight };
    }

    public void SetDefaultParasiteBodyPosition() => (BodyHeight, _parasiteBodyToMoveInY.LocalPosition) = (0, default);

    /// <summary>From now on its host's drawing shows it.</summary>
    internal void Mount()
    {
        SetDefaultParasiteBodyPosition();
        _partDeactivateWhenParasitizing.Active = DetectCollisions = NavigationAgent!.Enabled = false;
    }

    /// <param name="isPulled">The hook puts it on its feet later.</param>
    internal void Dismount(bool isPulled)
    {
        var listeners = ReleaseParasite;
        ReleaseParasite = null;
        listeners?.Invoke();
        _partDeactivateWhenParasitizing.Active = true;
        DetectCollisions = NavigationAgent!.Enabled = !isPulled;
    }

    public override void ResetSomeoneConfigurationInSpawnedMonsters()
    {
        base.ResetSomeoneConfigurationInSpawnedMonsters();
        LastMovingToParasiteDirection = default;
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        SetDefaultParasiteBodyPosition();
    }
}

/// <summary>Looks for no host until the lesson lets it.</summary>
public sealed class Enemy_Parasite_Regular_Tutorial : Enemy_Parasite_Regular
{
    public bool ParasitingEnabled { get; private set; }

    public void EnableParasiting() => ParasitingEnabled = true;

    protected override Type GetAggressiveState() => typeof(ParasiteState_Aggressive_Tutorial);
}

/// <summary>The one that rode the Dark Hooks. Its arena begins and ends its fight.</summary>
public sealed class Enemy_Parasite_Regular_BossDarkHook : Enemy_Parasite_Regular
{
    protected override int BaseLife => DifficultyManager.INSTANCE.EnemyLife_Big;

    protected override IReadOnlyList<Type> GetCharacterStates() => [.. base.GetCharacterStates(), typeof(ParasiteState_WaitingCinematics)];
    public override Type GetInitialState() => typeof(ParasiteState_WaitingCinematics);

    protected override Snapshot InternalAwake()
    {
        ShowLifeBar = false;
        return base.InternalAwake();
    }

    public void PlayDeathParticle(Vector3 position) => PlayDeathParticles(position);

    protected override Transition TryGetDefaultStateToTransisitonToOnTookDamage(StateDataPack_Enemy_DamageInfo? hit)
    {
        if (hit is not { Killed: true }) return hit is not null && HasStagger() && StateMachine.IsCurrentlyStaggerable() ? GoTo<GenericEnemyState_DamagePause>() : Transition.None;
        if ((FindAbove<Puzzle_ChallengeRoom_BossParasiteDarkHook>() ?? World.Find<Puzzle_ChallengeRoom_BossParasiteDarkHook>()) is not { } arena)
            return base.TryGetDefaultStateToTransisitonToOnTookDamage(hit);
        arena.CreateAndExecuteEndSteps();
        return GoTo<ParasiteState_WaitingCinematics>();
    }

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message is EndBattle or ReadyForEndAnimation2 ? GoTo<GenericEnemyState_Dead>() : base.GetDefaultStateMachineTransition(message, pack);
}
