using static CharacterStateMachine.eStateMachineMessage;

/// <summary>An illusion of the lobster illusionist. It attacks only when he does, and its attacks hurt; hits and the hook only make it flicker.</summary>
[PoolElementDescriptor("lobster-mage-copy", 4, MapRegion.Desert)]
public class Enemy_Lobster_Spellcaster_Copy : AbstractEnemy_Lobster_Spellcaster
{
    private const float FADE_MINIMUN_VALUE = 0.3f;
    private const float FADE_OUT_DURATION = 0.3f, INTERVAL_TIME_BETWEEN_FADES = 0.2f, FADE_IN_DURATION = 0.3f, PAINTED_FADE_DURATION = 1 / 3f;       // seconds

    private readonly List<SpriteRenderer> mRenderers = [];
    private float[] mOwnAlphas = [];
    private float? mFlickerTime;                                 // seconds since the last hit, while it flickers
    private float mMasterMovementSpeedMultiplier = 1, mMasterAttackSpeedMultiplier = 1;
    private bool mIsPainted;

    public override AudioID GetAudioID_Death => AudioID.Default;
    public override bool IsFake() => true;
    public override bool AvoidsHook => true;
    protected override bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) => false;
    protected override void InitializeIAttackStarterBuffer(OrderedDictionary<IAttackStarterState, int>? starters) => base.InitializeIAttackStarterBuffer([]);

    protected override Snapshot InternalAwake()
    {
        ShowLifeBar = false;
        Object.FindAllBelow(mRenderers, inactiveToo: true);
        mOwnAlphas = [.. mRenderers.ConvertAll(renderer => renderer.Color.A)];
        return base.InternalAwake();
    }

    // It sleeps when it goes back to its pool, by its master's death or with his room.
    protected override void OnSleep()
    {
        base.OnSleep();
        mFlickerTime = null;
        SetAlpha(1);
        ForgetBountyMaster();
    }

    // ---- its master's orders

    public void StartSplit(StateDataPack_Enemy_ToSplit pack) => SendStateMessage(SplitStarted, pack);
    public void StartMeeleAttack() => SendStateMessage(MeeleAttackStarted);
    public void StartRangedAttack() => SendStateMessage(RangedAttackStarted);
    public void StartIdleState() => SendStateMessage(IdleStarted);
    public void StartSurroundingState() => SendStateMessage(SurroundingStarted);
    public void StartWaitAndDecideState() => SendStateMessage(WaitAndDecideStarted);

    public void StartPreWarpState(StateDataPack_Enemy_WarpInfo pack) => SendStateMessage(WarpStarted, pack);
    public void StartStaggerState(AbstractCharacterStateDataPack? pack) => SendStateMessage(StaggerStarted, pack);

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        SplitStarted => GoTo<LobstermanSpellcasterState_Split>(),
        MeeleAttackStarted => GoTo<LobstermanSpellcasterState_AttackingMelee>(),
        RangedAttackStarted => GoTo<LobstermanSpellcasterState_AttackingRanged>(),
        IdleStarted => GoTo<LobstermanSpellcasterState_Idle>(),
        SurroundingStarted => GoTo<LobstermanSpellcasterState_Surrounding>(),
        WaitAndDecideStarted => GoTo<LobstermanSpellcasterState_WaitAndDecide>(),
        WarpStarted => GoTo<LobstermanSpellcasterState_PreWarp>(),
        StaggerStarted => GoTo<LobstermanSpellcasterState_Damage>(),
        _ => base.GetDefaultStateMachineTransition(message, pack),
    };

    // ---- the copy of a bounty's target has his colours and his speed

    public override float MovementAnimationSpeed => base.MovementAnimationSpeed * mMasterMovementSpeedMultiplier;
    public override float AttackAnimationSpeed => base.AttackAnimationSpeed * mMasterAttackSpeedMultiplier;

    public void ResembleBountyMaster(AbstractEnemy master)
    {
        (mMasterMovementSpeedMultiplier, mMasterAttackSpeedMultiplier) = (master.BountyModificator!.MovementSpeedMultiplier, master.BountyModificator.AttackSpeedMultiplier);
        WearBountyColors(master.BountyModificator);
        mIsPainted = true;
    }

    private void ForgetBountyMaster()
    {
        (mMasterMovementSpeedMultiplier, mMasterAttackSpeedMultiplier, mIsPainted) = (1, 1, false);
        Find<CharacterRecolorBounty>()?.ReturnToOriginal();
    }

    // ---- the flicker

    public override bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        bool tookEffect = base.OnHitByAttack(attackObject, attackInfo, hitPoint, out attackResult);
        DoFadeAnimation();
        return tookEffect;
    }

    public override void OnCollidedWithHook()
    {
        base.OnCollidedWithHook();
        DoFadeAnimation();
    }

    private void DoFadeAnimation()
    {
        AudioManager.Play(AudioID.Enemies_Desert_Lobster_Mage_HitFail, Position);
        mFlickerTime = 0;
    }

    protected override void InternalLateUpdate()
    {
        base.InternalLateUpdate();
        if ((mFlickerTime += Clock.Delta) is not { } time) return;
        var (least, fadeOut, hold, fadeIn) = mIsPainted
            ? (0, PAINTED_FADE_DURATION, 0, PAINTED_FADE_DURATION)
            : (FADE_MINIMUN_VALUE, FADE_OUT_DURATION, INTERVAL_TIME_BETWEEN_FADES, FADE_IN_DURATION);
        float shown = time < fadeOut ? 1 - time / fadeOut : Math.Clamp((time - fadeOut - hold) / fadeIn, 0, 1);
        SetAlpha(float.Lerp(least, 1, shown));
        if (time >= fadeOut + hold + fadeIn) mFlickerTime = null;
    }

    private void SetAlpha(float alpha)
    {
        for (int i = 0; i < mRenderers.Count; i++) mRenderers[i].Color = mRenderers[i].Color.WithAlpha(mOwnAlphas[i] * alpha);
    }
}

// Classes of their own, for pools of their own drawings, and for quests.

[PoolElementDescriptor("lobster-mage-crystal-copy", 4, MapRegion.Desert)]
public sealed class Enemy_Lobster_Spellcaster_Copy_QuestMagicRock : Enemy_Lobster_Spellcaster_Copy;

[PoolElementDescriptor("lobster-mage-star-copy", 4, MapRegion.Desert)]
public sealed class Enemy_Lobster_Spellcaster_Copy_Special_A : Enemy_Lobster_Spellcaster_Copy;

[PoolElementDescriptor("lobster-mage-moon-copy", 4, MapRegion.Desert)]
public sealed class Enemy_Lobster_Spellcaster_Copy_Special_Area_4_4 : Enemy_Lobster_Spellcaster_Copy;
