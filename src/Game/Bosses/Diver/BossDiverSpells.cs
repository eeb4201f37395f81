using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static CharacterStateMachine.eStateMachineMessage;

// What Diver casts from his throne.

// ---- the hands

public sealed class BossDiverState_PreHandsOfDoom(Character character) : AbstractBossDiverState_Casting(character)
{
    protected override string GetAnimationName() => "SummonHands_Pre";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_HandsOfDoom_Cast;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_HandsOfDoom);
}

/// <summary>Lasts until its time is over and none of the hands is busy.</summary>
public sealed class BossDiverState_HandsOfDoom(Character character) : AbstractBossDiverState_Casting(character)
{
    private const string HANDS_ANIMATION_NAME = "SummonHands_Loop", DAMAGE_ANIMATION_NAME = "SummonHands_Hit";
    private const float CROSSFADE = 0.1f;                        // seconds

    private static readonly int[] sUsedHandPositions = [0, 2, 3, 5];

    private SoundHandle mAudioHandsOfDoomLoop;

    public List<Boss_BronnsHand> Hands { get; } = [];

    /// <summary>The hands begin no more attacks.</summary>
    public bool HasAttackEnded { get; private set; }

    protected override string GetAnimationName() => HANDS_ANIMATION_NAME;
    protected override IEnumerable<string> ClipsToCheck => [HANDS_ANIMATION_NAME, DAMAGE_ANIMATION_NAME];
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetTargetTime() => float.PositiveInfinity;

    public void StartDamageAnimation() => PlayAnimation(DAMAGE_ANIMATION_NAME, CROSSFADE);
    public void StartTiredAnimation() => PlayAnimation(HANDS_ANIMATION_NAME, CROSSFADE);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mAudioHandsOfDoomLoop = AudioManager.Play(AudioID.Boss_Desert_Diru_HandsOfDoom_Loop, Boss.Position);
        HasAttackEnded = false;
        After(Difficulty.GetBoss_Diver_HandsOfDoomDuration(), () => HasAttackEnded = true);
        foreach (int place in sUsedHandPositions)
        {
            if (SpawnerManager.SpawnEnemy<Boss_BronnsHand>(Boss.HandsPositions[place]) is not { } hand) continue;
            Hands.Add(hand);
            hand.Configure(Boss, this);
        }
    }

    /// <summary>All leave together, so the last one to be ready ends the attack.</summary>
    public void OnHandsReadyToLeaveArena() => Send(OnHandsOfDoomLeftArena);

    protected override void OnStateDeactivated_Overridable()
    {
        mAudioHandsOfDoomLoop.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        foreach (var hand in Hands) hand.Alive()?.LeaveArena();
        Hands.Clear();
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == OnHandsOfDoomLeftArena ? GoTo<BossDiverState_PosHandsOfDoom>() : base.Answer(message, pack);
}

public sealed class BossDiverState_PosHandsOfDoom(Character character) : AbstractBossDiverState_Casting(character)
{
    protected override string GetAnimationName() => "SummonHands_End";
    protected override float GetTargetTime() => float.PositiveInfinity;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GetAnimationFrames(), Boss.ChooseAndUseNextAttack)];
}

// ---- crystals

public abstract class AbstractBossDiverState_Crystals(Character character) : AbstractBossDiverState_Casting(character)
{
    private const int SPAWN_CRYSTALS_FRAME = 60;

    protected abstract void SpawnCrystals();

    protected override string GetAnimationName() => Boss.SpellClip;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(SPAWN_CRYSTALS_FRAME, SpawnCrystals)];
}

/// <summary>The ring asks for the next attack when it has gone.</summary>
public sealed class BossDiverState_RotatoryCrystals(Character character) : AbstractBossDiverState_Crystals(character)
{
    private const float VELOCITY = 32;                           // degrees a second

    private readonly ControlledRandomizer<bool> mTurnsClockwise = new([new(false, 1), new(true, 1)]);
    private RotatoryCrystal? mRotatoryCrystal;

    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_RotatoryCrystal_Cast;

    protected override void SpawnCrystals()
    {
        mRotatoryCrystal = PoolManager.Instance.PopWithoutPoolElement<RotatoryCrystal>();
        if (!mRotatoryCrystal) return;
        var (amount, haste) = Boss.IsOnSecondPhase ? (4, Difficulty.GetBoss_Diver_RotatoryCrystals_SpeedMultiplierOnSecondPhase()) : (3, 1);
        mRotatoryCrystal.Object.Position = Boss.DiverFreeFightEnterPosition.RemoveY();
        mRotatoryCrystal.TryRestartMachine();
        mRotatoryCrystal.Configure(amount, Boss, mTurnsClockwise.Draw(), VELOCITY * haste);
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message == MainCharacterIsDead && mRotatoryCrystal && mRotatoryCrystal.Object.Active) mRotatoryCrystal.OnMainCharDies();
        return base.Answer(message, pack);
    }
}

/// <summary>A wall of thorned crystals sweeps the arena from the side where the hero isn't. It has no gap: he must roll through it.</summary>
public sealed class BossDiverState_IndianaJonesCrystals(Character character) : AbstractBossDiverState_Crystals(character)
{
    private const int CRYSTALS_AMOUNT = 10;
    private const float ARENA_LEFT_X = 150, SPACE_BETWEEN_CRYSTALS = 144;        // units

    // From the first crystal.
    private static readonly Vector3 sThornsCenter = new(750, 50, 50), sThornsSize = new(3000, 150, 150);

    private readonly AttackInfo_Enemy mAttackInfo = new(DazeTypes.Knockdown) { BaseDamage = 100, TierType = typeof(Tier4) };
    private Attack_ThornedCrystal? mThornAttack;
    private bool mHasSomeThornedCrystalReturnedToPool;

    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_ThornedCrystalRow_Cast;

    protected override void SpawnCrystals()
    {
        mHasSomeThornedCrystalReturnedToPool = false;
        float top = Boss.IndianaTopPosition.Z, bottom = Boss.IndianaBottomPosition.Z;
        var (from, to) = Hero.Position.Z > (top + bottom) / 2 ? (bottom, top) : (top, bottom);
        float seconds = Boss.IsOnSecondPhase ? Difficulty.GetBoss_Diver_IndianaJonesSecondPhaseDuration() : Difficulty.GetBoss_Diver_IndianaJonesFirstPhaseDuration();
        for (int i = 0; i < CRYSTALS_AMOUNT; i++)
        {
            if (SpawnerManager.SpawnEnemy<Boss_BronnsThornedCrystal>(new(ARENA_LEFT_X + SPACE_BETWEEN_CRYSTALS * i, 0, from)) is not { } crystal) return;
            crystal.ConfigureToIndianaJones(new(this, from, to, seconds));
            if (i == 0) mThornAttack = crystal.CreateThorns(mAttackInfo, sThornsCenter, sThornsSize);
        }
    }

    public void RemoveThornAttack()
    {
        mThornAttack.Alive()?.Remove(forceRemove: true);
        mThornAttack = null;
    }

    public void OnThornedCrystalReturnToPool()
    {
        if (mHasSomeThornedCrystalReturnedToPool) return;
        mHasSomeThornedCrystalReturnedToPool = true;
        Boss.ChooseAndUseNextAttack();
    }
}

/// <summary>Comes before the main attack that its pack names.</summary>
public abstract class AbstractBossDiverState_SecondaryAttack(Character character) : AbstractBossDiverState_Crystals(character)
{
    private AbstractCharacterStateDataPack? mDataPack;

    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_WaitAndDecide);
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => mDataPack;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mDataPack = dataPack;
    }
}

/// <summary>Two crystals circle above the hero, and dive at him while Diver is long busy with something else.</summary>
public sealed class BossDiverState_SurroundingCrystals(Character character) : AbstractBossDiverState_SecondaryAttack(character)
{
    private const int ATTACK_PLAYER_TIME_MIN = 8, ATTACK_PLAYER_TIME_MAX = 12;   // whole seconds, without the last

    private static readonly Vector3[] sPlacesOnPivot = [new(200, 200, 0), new(-200, 200, 0)];

    private readonly List<Boss_BronnsSurroundingCrystal> mCrystals = [];
    private Boss_BronnsSurroundingCrystalParent? mCrystalsParent;
    private SchedulePayload? mAttackSchedule;

    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_SurroundCrystals_Cast;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mAttackSchedule = Boss.After(RandomSource.Range(ATTACK_PLAYER_TIME_MIN, ATTACK_PLAYER_TIME_MAX), Dive);
    }

    protected override void SpawnCrystals()
    {
        mCrystalsParent = PoolManager.Instance.PopWithoutPoolElement<Boss_BronnsSurroundingCrystalParent>();
        if (!mCrystalsParent) return;
        mCrystalsParent.Configure(Boss.PausableBehaviour);
        foreach (var place in sPlacesOnPivot)
        {
            if (SpawnerManager.SpawnEnemy<Boss_BronnsSurroundingCrystal>(Hero.Position) is not { } crystal) continue;
            crystal.Configure(mCrystalsParent, place, spawnIndex: mCrystals.Count);
            mCrystals.Add(crystal);
        }
    }

    private void Dive()
    {
        foreach (var crystal in mCrystals) crystal.StartAttack();
        CancelDive();
    }

    /// <summary>Also gives the pivot back.</summary>
    public void CancelDive()
    {
        mAttackSchedule?.Stop();
        mCrystals.Clear();
        mCrystalsParent.Alive()?.ReturnToPool();
        mCrystalsParent = null;
    }
}

public sealed class BossDiverState_ThornedCrystals(Character character) : AbstractBossDiverState_SecondaryAttack(character)
{
    private const int MAIN_CHARACTER_POSITION_OFFSET = 300;      // units

    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_ThornedCrystal_Cast;

    protected override void SpawnCrystals()
    {
        var place = PositionCheck.GetValidPositionAroundPoint(Hero.Position, MAIN_CHARACTER_POSITION_OFFSET, Hero, PathStatus.Complete);
        SpawnerManager.SpawnEnemy<Boss_BronnsThornedCrystal>(place)?.Configure(Boss);
    }
}

// ---- the swords

/// <summary>Four swords fall, each where the hero is. A main attack from the throne, and one of the attacks of a free fight.</summary>
public sealed class BossDiverState_AbyssalSword(Character character) : AbstractEnemyState_Attacking_Ranged_IgnoreObstacles<Attack_AbyssalSword>(character), IAbyssalSwordSummoner
{
    private const int CAST_FRAMES = 78;                          // the clip plays once for each sword

    private static readonly int[] sCreateAttackFrames = [60, 120, 180, 240];

    private int mSwordsCreated, mSwordsRemoved;

    private Boss_Diver Boss => (Boss_Diver)mEnemy;

    public override bool IsHitInvulnerable() => !Boss.IsInArena;
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_AbyssalSword_Cast;
    protected override float GetTargetTime() => float.PositiveInfinity;
    protected override int GetCreateAttackFrame() => 0;
    protected override AttackInfo_Enemy CreateAttackInfo() => Boss_Diver.CreateSpellInfo();

    /// <summary>On the throne it needs no token: nothing would choose another attack if it were refused.</summary>
    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        UseAggroAllocation = Boss.IsInArena;
        return base.TestStateEligibility(ref dataPack, out replacingStateType);
    }

    protected override List<FrameStampedAction> GetFrameStampedActions()
    {
        List<FrameStampedAction> actions = [];
        for (int i = 0; i < sCreateAttackFrames.Length; i++) actions.AddRange(new(i * CAST_FRAMES, PlayCast), new(sCreateAttackFrames[i], CreateAttack));
        return actions;
    }

    private void PlayCast() => PlayAnimation(Boss.SpellClip, GetAnimationCrossfadeFixedTransitionDuration());

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(null);                 // no wait time of a pack shortens it
        (mLookToMainCharOnUpdate, Boss.CurrentLookingDirection) = (false, Direction.East);
        mSwordsCreated = mSwordsRemoved = 0;
    }

    protected override AttackDataPack GetAttackDataPack() =>
        new AttackDataPack_AbyssalSword(mAttackInfo, Hero.Position, default, Boss.Object, NewConstants.LayerNumbers.ENEMY_ATTACK, this, mSwordsCreated++);

    public void OnAbyssalSwordRemoved(Attack_AbyssalSword sword)
    {
        if (++mSwordsRemoved < sCreateAttackFrames.Length || Boss.IsDying || Hero.IsDead) return;
        if (Boss.IsInArena) Send(OnAbyssalSwordFinished);
        else Boss.ChooseAndUseNextAttack();
    }
}
