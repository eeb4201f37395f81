using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>
/// King Sideways, the boss of the swamp. His shell takes every hit until it breaks; then he runs away and can be hurt, until he digs
/// himself in and grows a new one.
/// </summary>
public sealed class Boss_Crab : AbstractBoss
{
    private const int SHIELD_POINTS = 700;
    private const float HIT_SOUND_CHANCE = 0.2f;
    private const LureTypes LURE_FILTER_SHIELD = LureTypes.None | LureTypes.Bomb | LureTypes.Saw, LURE_FILTER_DEFAULT = LURE_FILTER_SHIELD | LureTypes.Hook;

    [Content("dropped for broken shells")] private AbstractItem _lifeRestoreItem = null!;
    [Content("around the middle")] private Boss_Shield _mudShieldCentral = null!;
    [Content("around the western place for bubbles")] private Boss_Shield _mudShieldLeft = null!;
    [Content("around the eastern place for bubbles")] private Boss_Shield _mudShieldRight = null!;
    [Content("he blows his bubbles from the one nearest to the hero")] private List<Vector3> _specialBubbleAttackPositions = [];
    [Content("where he rises for his other special attacks")] private Vector3 _specialGroundAttackPosition;

    private HookHighlighter mHookHighlighter = null!;
    private int mShieldDestroyedCount;                           // since the last heart

    [Content("carries the attack with which he rises")] public SceneObject AttackColliderParent { get; private set; } = null!;
    [Content("where bubbles leave him")] public SceneObject AttackBubbleExit { get; private set; } = null!;
    [Content("where he sweats while he runs away")] public SceneObject ParticleVulnerablePositionExit { get; private set; } = null!;

    public QuadRanges QuadRanges { get; private set; } = null!;
    public ShadowWithFade Shadow { get; private set; } = null!;

    private static int ShieldPoints => (int)(SHIELD_POINTS * DifficultyManager.INSTANCE.GetBoss_Crab_ShieldPointsMultiplier());

    public override AudioID GetAudioID_Aggro => AudioID.Default;
    public override AudioID GetAudioID_Death => AudioID.Default;
    protected override float AlertSizeMultiplier => 2;
    protected override float AlertLocalPositionHorizontal => 9;  // units
    protected override float AlertLocalPositionVertical => 146;
    protected override float FootAndWalkSizeMultiplier => 3;

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = DifficultyManager.INSTANCE.GetBossLifeCrab(), AggressiveSpeed = 100, SurroundSpeed = 100, TierType = typeof(Tier2) };

    public override Type GetInitialState() => typeof(BossCrabState_Hiding);

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(BossCrabState_PreGroundAttack), typeof(BossCrabState_SequenceGroundAttack), typeof(BossCrabState_GroundAttackConnect),
        typeof(BossCrabState_PosGroundAttack), typeof(BossCrabState_ComboAttack), typeof(BossCrabState_ShockwaveAttack), typeof(BossCrabState_Dig),
        typeof(BossCrabState_WaitBuriedInGround), typeof(BossCrabState_LookPositionToRise), typeof(BossCrabState_Rise), typeof(BossCrabState_BubbleAttack),
        typeof(BossCrabState_CardinalAttack), typeof(BossCrabState_PreFollowAttack), typeof(BossCrabState_FollowAttack), typeof(BossCrabState_PosFollowAttack),
        typeof(BossCrabState_PreRadialAttack), typeof(BossCrabState_RadialAttack), typeof(BossCrabState_PosRadialAttack), typeof(BossCrabState_ClawAttackFirst),
        typeof(BossCrabState_ClawAttack), typeof(BossCrabState_RunningAway), typeof(BossCrabState_WaitToRunningAway), typeof(BossCrabState_Aggressive),
        typeof(BossCrabState_PosAttackWait), typeof(BossCrabState_Idle), typeof(GenericEnemyState_Patrolling), typeof(GenericEnemyState_DamagePause),
        typeof(BossCrabState_DamageStagger), typeof(GenericEnemyState_Dead), typeof(BossCrabState_WaitAndDecide), typeof(BossCrabState_Hiding),
        typeof(BossCrabState_IntroAnimation1), typeof(BossCrabState_IntroAnimation2), typeof(BossCrabState_WaitingCinematics),
        typeof(BossCrabState_LastStagger), typeof(BossCrabState_PreDeath),
    ];

    protected override Snapshot InternalAwake()
    {
        (QuadRanges, Shadow, mHookHighlighter) = (Find<QuadRanges>()!, FindBelow<ShadowWithFade>()!, Find<HookHighlighter>()!);
        Renderer.MakeScenery(Object);                            // he covers whoever fights behind him
        return base.InternalAwake();
    }

    protected override void OnPlaced(Action<string> complain)
    {
        base.OnPlaced(complain);
        if (_specialBubbleAttackPositions.Count == 0) complain("he has nowhere to blow his bubbles from: give \"sides\" at least one place");
        if (Find<QuadRanges>() is not { AccessibleRanges.Count: > 0 }) complain("he has nowhere to rise: give \"field\" at least one area");
    }

    // ---- his shell

    protected override IReadOnlyList<EnemyInitialBuffConfig> GetInitialBuffs() => [new(typeof(Buff_CrabShield), new BuffDatapack_Shield(ShieldPoints), BuffRemoved: OnShieldDestroyed)];

    /// <summary>False if he still has one, which stays as damaged as it is.</summary>
    public bool TryRestoreShield()
    {
        mHookHighlighter.RefreshLureFilter(LURE_FILTER_SHIELD);
        return BuffController.TryAddBuff(typeof(Buff_CrabShield), new BuffDatapack_Shield(ShieldPoints), buffRemoved: OnShieldDestroyed);
    }

    private void OnShieldDestroyed()
    {
        mHookHighlighter.RefreshLureFilter(LURE_FILTER_DEFAULT);
        StopEnemyAudio();
        SendStateMessage(ShieldDestroyed);
        if (++mShieldDestroyedCount < DifficultyManager.INSTANCE.GetBoss_Crab_ShieldsDestroyedToDropHeart()) return;
        mShieldDestroyedCount = 0;
        DropItemManager.Instance.TryDropItems([new ItemAmount(_lifeRestoreItem, 1)], Object, callDropItemEvent: false);
    }

    protected override bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo)
    {
        if (RandomSource.Range(0f, 1f) <= HIT_SOUND_CHANCE) AudioManager.Play(AudioID.Boss_Swamp_Crab_Hit, Position);
        return true;
    }

    protected override bool HasHitTookKnockback() => false;
    protected override bool StopStateWhenAnchored() => false;
    public override bool IsFake() => !this.HasShell();

    public override HookInteractionStates GetCurrentHookInteractionState() =>
        this.HasShell() && !mHookHighlighter.HasFlag(InventoryManager.SelectedLure?.LureType ?? LureTypes.None) ? HookInteractionStates.Obstruct : base.GetCurrentHookInteractionState();

    // ---- his next attack

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneOutsideMinRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());

    /// <summary>Begins a new round of attacks in which this one counts as used.</summary>
    public void RemoveAttackStarterPriority(IAttackStarterState attack)
    {
        var starters = GetIAttackerStatesPrioritiesList();
        for (int i = 0; i < starters.Count; i++) starters.SetAt(i, starters.GetAt(i).Key.AttackPriority);
        starters[attack]--;
    }

    /// <summary>The plan that his states hand on. No attack of his takes a token, so it doesn't matter which starter it names.</summary>
    public StateDataPack_Enemy_ToDecideAttack GetNextAttackStarterDatapack(Type nextState) =>
        new(GetState<BossCrabState_Dig>(), nextState, (GetStateByType(nextState) as IAttackRepeat)?.GetSequenceAttackCounts() ?? 1);

    public StateDataPack_Enemy_ToDecideAttack PlanToRiseAtHero() => GetNextAttackStarterDatapack(typeof(BossCrabState_PosAttackWait));

    // ---- under the ground

    /// <summary>Nothing hits him or bumps into him, and he still counts as on screen.</summary>
    public override void SetBuried(bool value)
    {
        base.SetBuried(value);
        IsIntentionallyHiding = value;
        DetectCollisions = !value;
        if (IsWalledIn) SceneColliderContainer.Collider.Enabled = false;         // his own wall would push him out, and his touch would pop his bubbles
    }

    private bool IsWalledIn => _mudShieldCentral.IsShieldActivated || _mudShieldLeft.IsShieldActivated || _mudShieldRight.IsShieldActivated;

    public Vector3 TryGetPositionToRise(Type nextState) =>
        nextState == typeof(BossCrabState_PosAttackWait) ? QuadRanges.ClampPosition(Hero.Position)
        : nextState == typeof(BossCrabState_BubbleAttack) ? GetPositionNearby(_specialBubbleAttackPositions)
        : _specialGroundAttackPosition;

    private static Vector3 GetPositionNearby(List<Vector3> positions)
    {
        var nearest = positions[0];
        foreach (var position in positions)
            if (Vector3.DistanceSquared(position, Hero.Position) < Vector3.DistanceSquared(nearest, Hero.Position)) nearest = position;
        return nearest;
    }

    public void ActivateMudShield(Type nextState, Vector3 positionToRise)
    {
        if (nextState == typeof(BossCrabState_PosAttackWait)) return;
        var side = positionToRise.X < _specialGroundAttackPosition.X ? _mudShieldLeft : _mudShieldRight;
        (nextState == typeof(BossCrabState_BubbleAttack) ? side : _mudShieldCentral).ActivateShield();
    }

    public void DeactivateMudShield()
    {
        _mudShieldCentral.DeactivateShield(forceStop: false);
        _mudShieldLeft.DeactivateShield(forceStop: false);
        _mudShieldRight.DeactivateShield(forceStop: false);
    }

    // ---- messages

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == ShieldDestroyed && MainCharacter.Instance.Alive() is { IsDead: false }
            ? GoTo<GenericEnemyState_DamagePause>(new StateDataPack_Enemy_DamageInfo(
                -GetNormalizedDirectionToMainCharIgnoringY(), AttackInfo_MainCharWeapons.DEFAULT_SPECIAL_PROTECTION_BREAKING_ATTACK_INFO, killed: false))
            : base.GetDefaultStateMachineTransition(message, pack);

    protected override Transition AnswerArena(eStateMachineMessage message) => message switch
    {
        ReadyForIntroAnimation1 => GoTo<BossCrabState_IntroAnimation1>(),
        ReadyForIntroAnimation2 => GoTo<BossCrabState_IntroAnimation2>(),
        StartBattle => GoTo<BossCrabState_Aggressive>(),
        ReadyForEndAnimation1 => GoTo<BossCrabState_LastStagger>(),
        ReadyForEndAnimation2 => GoTo<BossCrabState_PreDeath>(),
        _ => Transition.None,
    };
}

/// <summary>A ring of mud that rises around the King, and sinks again.</summary>
public sealed class Boss_MudShield : Boss_Shield
{
    [Content("the drawing, with its animator")] private SceneObject _wall = null!;

    private bool mIsStanding;

    protected override void InternalAwake() => _wall.Active = false;

    protected override void InternalActivateShield()
    {
        _wall.Active = mIsStanding = true;
        var animator = _wall.Find<Animator>()!;
        animator.Play("Rise");
        this.After(animator.GetAnimationLength("Rise"), () => PlayWhileStanding("Idle"));
    }

    protected override void InternalDeactivateShield()
    {
        PlayWhileStanding("Fall");                               // ends with nothing to be seen
        mIsStanding = false;
    }

    private void PlayWhileStanding(string clip)
    {
        if (mIsStanding) _wall.Find<Animator>()!.Play(clip);
    }
}
