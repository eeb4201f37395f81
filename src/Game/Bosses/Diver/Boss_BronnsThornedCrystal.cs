using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>
/// Diver's urchin. Alone it takes turns: with thorns it hurts, can't be hurt and keeps near the hero; without them it keeps away and can be
/// broken. As one of a wall it only crosses the arena.
/// </summary>
[PoolElementDescriptor("Prefabs/BossDiver/Boss_BronnsThornedCrystal", 12, MapRegion.Desert)]
public sealed class Boss_BronnsThornedCrystal : AbstractDiverMinion
{
    private const float CROSSFADE = 0.1f;                        // seconds

    private static readonly Vector3 sThornsCenter = new(0, 50, 0), sThornsSize = new(115, 100, 50);

    private readonly AttackInfo_Enemy mAttackInfo = new(DazeTypes.Knockdown) { BaseDamage = 100, TierType = typeof(Tier4) };
    private Attack_ThornedCrystal? mThornAttack;
    private Boss_Diver? mBoss;                                   // only a single one knows him

    /// <summary>The way of a wall along Z, and how many seconds it takes.</summary>
    public sealed record Wall(BossDiverState_IndianaJonesCrystals State, float FromZ, float ToZ, float MovementDuration);

    /// <summary>Null for a single one.</summary>
    public Wall? MyWall { get; private set; }
    /// <summary>Diver's flying charge is hitting it, which breaks it even with its thorns out.</summary>
    public bool IsRammed { get; private set; }

    public override AudioID? GetAudioID_AttackReceiveHit => StateMachine.IsCurrentStateHitInvulnerable() ? AudioID.Crystal_Hit : AudioID.Boss_Desert_Diru_ThornedCrystal_StaggerHit;
    public override HookInteractionStates GetCurrentHookInteractionState() => HookInteractionStates.Obstruct;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = 270, AggressiveSpeed = 100, SurroundSpeed = 100, TierType = typeof(Tier4) };

    public override Type GetInitialState() => typeof(DiverCrystalState_Unconfigured);

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(DiverCrystalState_Unconfigured), typeof(BossBronnsThornedCrystalState_Creating), typeof(BossBronnsThornedCrystalState_Thorned),
        typeof(BossBronnsThornedCrystalState_PreRetract), typeof(BossBronnsThornedCrystalState_Retract), typeof(BossBronnsThornedCrystalState_PreThorned),
        typeof(BossBronnsThornedCrystalState_DamagePause), typeof(BossBronnsThornedCrystalState_Knockdown_Flying), typeof(GenericEnemyState_Knockdown_Knocked),
        typeof(GenericEnemyState_Dead), typeof(BossBronnsThornedCrystalState_CreatingToIndiana), typeof(BossBronnsThornedCrystalState_MoveTowards), typeof(BossBronnsThornedCrystalState_Removing),
    ];

    public void Configure(Boss_Diver boss)
    {
        mBoss = boss;
        boss.ThornedCrystals.Add(this);
        SendStateMessage(OnThornedCrystalNormalSpawned);
    }

    public void ConfigureToIndianaJones(Wall wall)
    {
        MyWall = wall;
        SendStateMessage(OnThornedCrystalSpecialSpawned);
    }

    /// <summary>However it goes back to its pool.</summary>
    protected override void OnSleep()
    {
        base.OnSleep();
        mBoss.Alive()?.ThornedCrystals.Remove(this);
        (mBoss, MyWall) = (null, null);
    }

    /// <summary>The first of a wall owns its attack, and must not fall behind when that hits.</summary>
    protected override void InternalUpdateWhileHitPaused()
    {
        if (MyWall is not null) InternalUpdate();
    }

    // ---- thorns

    /// <summary>The hero runs into them instead of bumping against it. A wall has one attack for all of its crystals.</summary>
    public void EnableThorns()
    {
        if (MyWall is null && !mThornAttack) mThornAttack = CreateThorns(mAttackInfo, sThornsCenter, sThornsSize);
        SceneColliderContainer.Collider.Enabled = false;
    }

    public void DisableThorns()
    {
        mThornAttack.Alive()?.RemoveIfOwnedBy(Object);
        mThornAttack = null;
        SceneColliderContainer.Collider.Enabled = true;
    }

    /// <summary>A box that hurts and goes where the crystal goes.</summary>
    public Attack_ThornedCrystal? CreateThorns(AttackInfo_Enemy info, Vector3 center, Vector3 size)
    {
        var thorns = AbstractAttack.Create<Attack_ThornedCrystal>(
            new AttackDataPack_BoxCollider(info, Position, default, Object, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE, center, size, Object.LocalScale));
        thorns.Alive()?.SetFollowOwner(true);
        return thorns;
    }

    // ---- hits

    public override bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        IsRammed = attackObject is Attack_Superman;
        if (IsRammed) attackInfo = new AttackInfo_Enemy(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 999999 };
        bool tookEffect = base.OnHitByAttack(attackObject, attackInfo, hitPoint, out attackResult);
        IsRammed = false;
        return tookEffect;
    }

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        bool wasTaken = base.OnHitTook(normalizedDirection, hit);
        if (wasTaken) CharacterAnimator!.CrossFade("Damage_HitPause", CROSSFADE);
        else EmitChips(this, normalizedDirection);
        return wasTaken;
    }

    /// <summary>The clip of a hit is over.</summary>
    public void TryStartIdleAnimation()
    {
        if (StateMachine.CurrentState is BossBronnsThornedCrystalState_PreThorned) CharacterAnimator!.Play("Spikes");
        else if (StateMachine.CurrentState is BossBronnsThornedCrystalState_PreRetract or BossBronnsThornedCrystalState_Retract) CharacterAnimator!.CrossFade("Idle(vulnerable)", CROSSFADE);
    }

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        MainCharacterIsDead => Transition.None,
        OnThornedCrystalNormalSpawned => new(typeof(BossBronnsThornedCrystalState_Creating)),
        OnThornedCrystalSpecialSpawned => GoTo<BossBronnsThornedCrystalState_CreatingToIndiana>(),
        _ => base.GetDefaultStateMachineTransition(message, pack),
    };
}

// ---- a single one

public class BossBronnsThornedCrystalState_Creating(Character character) : AbstractEnemyState_Waiting(character)
{
    protected Boss_BronnsThornedCrystal Crystal => (Boss_BronnsThornedCrystal)mEnemy;

    public override bool IsHitInvulnerable() => true;
    protected override string GetAnimationName() => "Creating";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_ThornedCrystal_ShowUp;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsThornedCrystalState_Thorned);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => Crystal.EnableThorns();
    protected override void OnStateDeactivated_Overridable() => Crystal.DisableThorns();
}

/// <summary>Walks from one random place around the hero to the next, for a random time.</summary>
public abstract class AbstractThornedCrystalState_Roaming(Character character) : AbstractEnemyState_MoveAroundPlayer(character)
{
    protected Boss_BronnsThornedCrystal Crystal => (Boss_BronnsThornedCrystal)mEnemy;

    /// <summary>Seconds.</summary>
    protected abstract (float Min, float Max) Duration { get; }
    protected abstract Type FollowUp { get; }

    protected override eMoveAroundModes GetMoveAroundMode() => eMoveAroundModes.Random;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        After(RandomSource.Range(Duration.Min, Duration.Max), () => Send(WaitTimeFinished));
        ChoosePlace();
    }

    private void ChoosePlace() =>
        GoToNewPosition(PositionCheck.GetValidPositionAroundPoint(Hero.Position, RandomSource.Range(GetMinMoveAroundDistance(), GetMaxMoveAroundDistance()), mEnemy, PathStatus.Complete));

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message != FinishedMoving) return message == WaitTimeFinished ? new(FollowUp) : base.Answer(message, pack);
        ChoosePlace();
        return Transition.None;
    }
}

public sealed class BossBronnsThornedCrystalState_Thorned(Character character) : AbstractThornedCrystalState_Roaming(character)
{
    protected override (float Min, float Max) Duration => (5, 10);
    protected override Type FollowUp => typeof(BossBronnsThornedCrystalState_PreRetract);

    public override bool IsHitInvulnerable() => !Crystal.IsRammed;
    protected override string GetAnimationName() => "Idle(Spikes)";
    protected override int GetMinMoveAroundDistance() => 0;
    protected override int GetMaxMoveAroundDistance() => 300;
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => Crystal.EnableThorns();
    protected override void OnStateDeactivated_Overridable() => Crystal.DisableThorns();
}

public sealed class BossBronnsThornedCrystalState_PreRetract(Character character) : AbstractEnemyState_Waiting(character)
{
    private const int LOSE_INVULNERABILITY_FRAME = 36;

    public override bool IsHitInvulnerable() => GetCurrentFrame() < LOSE_INVULNERABILITY_FRAME && !((Boss_BronnsThornedCrystal)mEnemy).IsRammed;
    protected override string GetAnimationName() => "Retract";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_ThornedCrystal_HideSpike;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsThornedCrystalState_Retract);
}

public sealed class BossBronnsThornedCrystalState_Retract(Character character) : AbstractThornedCrystalState_Roaming(character)
{
    protected override (float Min, float Max) Duration => (10, 15);
    protected override Type FollowUp => typeof(BossBronnsThornedCrystalState_PreThorned);

    protected override string GetAnimationName() => "Idle(vulnerable)";
    protected override int GetMinMoveAroundDistance() => 350;
    protected override int GetMaxMoveAroundDistance() => 500;
}

public sealed class BossBronnsThornedCrystalState_PreThorned(Character character) : AbstractEnemyState_Waiting(character)
{
    private const int GAIN_INVULNERABILITY_FRAME = 27;

    public override bool IsHitInvulnerable() => GetCurrentFrame() >= GAIN_INVULNERABILITY_FRAME;
    protected override string GetAnimationName() => "Spikes";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_ThornedCrystal_PreAttack;
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
    protected override int? TryGetFrameToHideAttackWarningAt() => 25;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GAIN_INVULNERABILITY_FRAME, () => PlayAudio(AudioID.Boss_Desert_Diru_ThornedCrystal_ShowSpike))];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsThornedCrystalState_Thorned);
}

/// <summary>Only a killing blow leads here.</summary>
public sealed class BossBronnsThornedCrystalState_DamagePause(Character character) : GenericEnemyState_DamagePause(character)
{
    protected override bool GetShouldLoopAnimation() => false;
}

/// <summary>It shatters where it stands.</summary>
public sealed class BossBronnsThornedCrystalState_Knockdown_Flying(Character character) : GenericEnemyState_Knockdown_Flying(character)
{
    private const int SHAKE_FRAME = 20, SHATTER_FRAME = 29;

    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(SHAKE_FRAME, ShakeCamera), new(SHATTER_FRAME, () => Send(Died))];
    protected override void StartTranslation() { }
}

// ---- one of a wall

public sealed class BossBronnsThornedCrystalState_CreatingToIndiana(Character character) : BossBronnsThornedCrystalState_Creating(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsThornedCrystalState_MoveTowards);
}

public sealed class BossBronnsThornedCrystalState_MoveTowards(Character character) : AbstractEnemyState(character)
{
    private const float STOPPED_DURATION = 0.72f;                // seconds at the far side

    private SoundHandle mAudioMoving;

    private Boss_BronnsThornedCrystal Crystal => (Boss_BronnsThornedCrystal)mEnemy;
    private Boss_BronnsThornedCrystal.Wall Wall => Crystal.MyWall!;

    public override bool IsHitInvulnerable() => true;
    protected override string GetAnimationName() => "Idle(Spikes)";
    protected override bool GetShouldLoopAnimation() => true;
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_ThornedCrystalRow_MovingOneShot;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        Crystal.EnableThorns();
        mAudioMoving = AudioManager.Play(AudioID.Boss_Desert_Diru_ThornedCrystalRow_Moving, Crystal.Object);
        After(Wall.MovementDuration, StopSound);
        After(Wall.MovementDuration + STOPPED_DURATION, () => Send(OnThornedCrystalEndIndianaAttack));
    }

    protected override void StateUpdate_Overridable() =>
        Crystal.Position = Crystal.Position with { Z = float.Lerp(Wall.FromZ, Wall.ToZ, MathF.Min(1, mElapsed / Wall.MovementDuration)) };

    private void StopSound() => mAudioMoving.Stop(AudioManager.STOP_FADE_OUT_LENGHT);

    protected override void OnStateDeactivated_Overridable()
    {
        StopSound();
        Wall.State.RemoveThornAttack();
        Crystal.DisableThorns();
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == OnThornedCrystalEndIndianaAttack ? GoTo<BossBronnsThornedCrystalState_Removing>() : base.Answer(message, pack);
}

public sealed class BossBronnsThornedCrystalState_Removing(Character character) : AbstractEnemyState(character)
{
    public override bool IsHitInvulnerable() => true;
    protected override string GetAnimationName() => "Removing";
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => After(GetAnimationLength(true), ReturnToPool);

    private void ReturnToPool()
    {
        var wall = ((Boss_BronnsThornedCrystal)mEnemy).MyWall!;
        SpawnerManager.RemoveEnemy(mEnemy);
        wall.State.OnThornedCrystalReturnToPool();
    }
}
