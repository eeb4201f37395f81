/// <summary>Where a Dark Hook stands after its entrance, and where it comes into view.</summary>
public readonly record struct EnterArenaPosition(Vector3 LandPosition, Vector3 EnterPosition);

// What the bosses do together: free fights, special attacks and the shadow attack take turns, and between them all leave the arena.
public sealed partial class Boss_DarkHookSword
{
    public enum PhaseAttackType { FreeFight, SpecialChargedSword, SpecialChargedPolearm, SpecialChargedHammer, DeathFromTheShadows }

    private const int BLINK_POSITION_OFFSET = 150;               // units from where a boss comes into view to where it lands
    private const int PHASE_2_SWORD_POSITION_OFFSET = 280, PHASE_3_SWORD_POSITION_OFFSET = 300;          // units from the hero
    private const int PHASE_2_POLEARM_POSITION_OFFSET = 500, PHASE_3_HAMMER_POSITION_OFFSET = 350;
    private const int MAX_ATTEMPTS_TO_FIND_VALID_POSITION = 10;
    private const int PHASE_WAVE_AMOUNT = 3;
    private const float INTER_WAVE_DELAY = 0.2f, BEFORE_ENTER_ARENA_DELAY = 0.5f;                        // seconds

    /// <summary>Of each phase; the free fight first.</summary>
    private static readonly PhaseAttackType[][] sPhaseAttacks =
    [
        [PhaseAttackType.FreeFight, PhaseAttackType.DeathFromTheShadows],
        [PhaseAttackType.FreeFight, PhaseAttackType.SpecialChargedSword, PhaseAttackType.SpecialChargedPolearm, PhaseAttackType.DeathFromTheShadows],
        [PhaseAttackType.FreeFight, PhaseAttackType.SpecialChargedSword, PhaseAttackType.SpecialChargedPolearm, PhaseAttackType.SpecialChargedHammer, PhaseAttackType.DeathFromTheShadows],
    ];

    /// <summary>Which of three places in a row one, two and three bosses take.</summary>
    private static readonly int[][] sFormations = [[1], [0, 2], [0, 1, 2]];

    /// <summary>For each of the six places, the side from which a boss comes in.</summary>
    private static readonly Vector3[] sEntranceSides = [-Vector3.UnitX, Vector3.UnitZ, Vector3.UnitX, Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitX];

    private static readonly Vector3 sFromEyesToBoss = new(5, -78, -82);

    [Content("where the bosses land for a free fight: three for a hero in the south, then three for one in the north")] private List<Vector3> _enterArenaPositions = [];

    private readonly List<PhaseAttackType> mPhaseAttacks = [];
    private readonly List<ShadowEyes> mEyesPositions = [];
    private SchedulePayload? mNextShadowStep;
    private float mElapsed;                                      // seconds of the current phase attack
    private int mWaveCounter, mAttackingBossIndex;

    public PhaseAttackType CurrentPhaseAttack { get; private set; }

    /// <summary>The current phase attack is over, or will be with the blows under way: the bosses leave as soon as all of them can.</summary>
    public bool CanChangePhaseAttack { get; set; }

    /// <summary>Of the turns in the shadow attack and the polearm's special attack.</summary>
    public bool IsTheLastBossAttack => mAttackingBossIndex == mBosses.Count - 1;

    private Boss_DarkHook AttackingBoss => mBosses[mAttackingBossIndex];

    // ---- the queue

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        mElapsed += Clock.Delta;
        if (CurrentPhaseAttack == PhaseAttackType.FreeFight && mElapsed > DifficultyManager.INSTANCE.GetBoss_DarkHook_FreeFightDuration()) CanChangePhaseAttack = true;
    }

    /// <summary>At the beginning of a phase, when the bosses are in the arena already.</summary>
    public void ForceFreeFightAttack()
    {
        mPhaseAttacks.Clear();
        mPhaseAttacks.AddRange(sPhaseAttacks[mBosses.Count - 1]);
        TakeNextPhaseAttack();
        mPhaseAttacks.Shuffle(int.MinValue);
    }

    public void ChooseNextPhaseAttack()
    {
        if (mPhaseAttacks.Count == 0) RefillPhaseAttacks();
        TakeNextPhaseAttack();
        mAttackingBossIndex = 0;
        switch (CurrentPhaseAttack)
        {
            case PhaseAttackType.FreeFight: StartFreeFight(); break;
            case PhaseAttackType.SpecialChargedSword: StartSwordSpecialAttack(); break;
            case PhaseAttackType.SpecialChargedPolearm: StartPolearmTurn(); break;
            case PhaseAttackType.SpecialChargedHammer: EncircleHero<BossDarkHookHammerState_PreChargedAttackSpecial>(PHASE_3_HAMMER_POSITION_OFFSET); break;
            case PhaseAttackType.DeathFromTheShadows: PrepareDeathFromTheShadowsAttack(); break;
        }
    }

    /// <summary>Never so that one comes twice running.</summary>
    private void RefillPhaseAttacks()
    {
        mPhaseAttacks.AddRange(sPhaseAttacks[mBosses.Count - 1]);
        mPhaseAttacks.Shuffle(int.MinValue);
        if (mPhaseAttacks[0] == CurrentPhaseAttack) mPhaseAttacks.Reverse(0, 2);
    }

    private void TakeNextPhaseAttack()
    {
        (CurrentPhaseAttack, mElapsed, CanChangePhaseAttack) = (mPhaseAttacks[0], 0, false);
        mPhaseAttacks.RemoveAt(0);
    }

    private void AbandonPhaseAttack()
    {
        mNextShadowStep?.Stop();
        foreach (var boss in mBosses)
        {
            boss.OnFinishPolearmChargedAttackEvent -= OnFinishPolearmSpecialChargedAttack;
            boss.OnFinishThrowBladeLureOrBombEvent -= OnFinishThrowAttack;
        }
    }

    public bool IsAllDarkHooksReadyToLeave(Boss_DarkHook excludingBoss) => mBosses.TrueForAll(boss => boss == excludingBoss || boss.IsReadyToLeave);

    public void NotifyToLeaveArena(Boss_DarkHook excludingBoss)
    {
        foreach (var boss in mBosses)
            if (boss != excludingBoss) boss.LeaveArena();
    }

    // ---- the free fight

    private void StartFreeFight()
    {
        var formation = GetFormationPosition();
        for (int i = 0; i < mBosses.Count; i++)
            mBosses[i].StartFreeFightPhase(new(null, formation[i].LandPosition, formation[i].EnterPosition, null));
    }

    /// <summary>A place for each boss in the fight, in the half of the arena where the hero is not.</summary>
    public EnterArenaPosition[] GetFormationPosition()
    {
        float meanZ = 0;
        foreach (var place in _enterArenaPositions) meanZ += place.Z / _enterArenaPositions.Count;
        int first = Hero.Position.Z < meanZ ? 0 : ALL_BOSSES;
        return Array.ConvertAll(sFormations[mBosses.Count - 1], slot => Entrance(_enterArenaPositions[first + slot], sEntranceSides[first + slot]));
    }

    private static EnterArenaPosition Entrance(Vector3 land, Vector3 side) => new(land, land + side * BLINK_POSITION_OFFSET);

    // ---- special attacks

    private void StartSwordSpecialAttack()
    {
        if (mBosses.Count == ALL_BOSSES)
        {
            EncircleHero<BossDarkHookSwordState_PreChargedAttackSpecial>(PHASE_3_SWORD_POSITION_OFFSET);
            return;
        }
        StartSpecialAttack<BossDarkHookSwordState_PreChargedAttackSpecial>(mBosses[0], -Vector3.UnitX, PHASE_2_SWORD_POSITION_OFFSET);
        StartSpecialAttack<BossDarkHookSwordState_PreChargedAttackSpecial>(mBosses[1], Vector3.UnitX, PHASE_2_SWORD_POSITION_OFFSET);
    }

    /// <summary>One boss before the hero and two behind, 120 degrees apart.</summary>
    private void EncircleHero<TWindUp>(int distance) where TWindUp : AbstractBossDarkHookState_WindUp
    {
        var (behind, aside) = (Hero.SeenAhead * -0.5f, Vector3.UnitZ * 0.866f);
        StartSpecialAttack<TWindUp>(mBosses[0], Hero.SeenAhead, distance);
        StartSpecialAttack<TWindUp>(mBosses[1], behind + aside, distance);
        StartSpecialAttack<TWindUp>(mBosses[2], behind - aside, distance);
    }

    private void StartPolearmTurn()
    {
        AttackingBoss.OnFinishPolearmChargedAttackEvent += OnFinishPolearmSpecialChargedAttack;
        StartSpecialAttack<BossDarkHookPolearmState_PreChargedAttackSpecial>(AttackingBoss, -Hero.SeenAhead, PHASE_2_POLEARM_POSITION_OFFSET);
    }

    private void OnFinishPolearmSpecialChargedAttack()
    {
        AttackingBoss.OnFinishPolearmChargedAttackEvent -= OnFinishPolearmSpecialChargedAttack;
        if (++mAttackingBossIndex < mBosses.Count) StartPolearmTurn();
        else ChooseNextPhaseAttack();
    }

    private void StartSpecialAttack<TWindUp>(Boss_DarkHook boss, Vector3 sideOfHero, int distance) where TWindUp : AbstractBossDarkHookState_WindUp
    {
        var (land, enter) = GetSpecialChargedValidPosition(sideOfHero, distance);
        boss.StartSpecialChargedPhase(new(typeof(TWindUp), land, enter, Hero.Position - land));
    }

    /// <summary>Where that side is no ground, any other; at worst the hero's own place.</summary>
    private EnterArenaPosition GetSpecialChargedValidPosition(Vector3 sideOfHero, int distance)
    {
        var place = Hero.Position + sideOfHero * distance;
        if (CheckValidPosition(place)) return Entrance(place, sideOfHero);
        for (int i = 0; i < MAX_ATTEMPTS_TO_FIND_VALID_POSITION; i++)
        {
            place = ClampPositionToCurrentArea(Hero.Position + PositionCheck.Turned(sideOfHero, RandomSource.Range(0, 360)) * (distance - 1));
            if (CheckValidPosition(place)) return new(place, place);
        }
        return new(Hero.Position, Hero.Position);
    }

    // From the hero, since a boss that has left the arena may stand in the hedge.
    private bool CheckValidPosition(Vector3 place) => World.Navigation.Status(Hero.Position, place.RemoveY()) == PathStatus.Complete;

    // ---- the shadow attack: in each wave every boss throws once, each from behind another pair of eyes

    private void PrepareDeathFromTheShadowsAttack()
    {
        mWaveCounter = 0;
        StartDeathFromTheShadowsAttack();
    }

    private void StartDeathFromTheShadowsAttack()
    {
        mAttackingBossIndex = 0;
        if (mWaveCounter++ == PHASE_WAVE_AMOUNT)
        {
            mNextShadowStep = After(BEFORE_ENTER_ARENA_DELAY, ChooseNextPhaseAttack);
            return;
        }
        if (mEyesPositions.Count == 0) World.FindAll(mEyesPositions);
        if (mEyesPositions.Count < mBosses.Count) throw new InvalidOperationException($"\"{Name}\" needs {ALL_BOSSES} ShadowEyes in its scene: place more of \"dark-hook-hollow\"");
        mEyesPositions.Shuffle(int.MinValue);
        for (int i = 0; i < mBosses.Count; i++)
        {
            var eyes = mBosses[i].ShadowEyesSpot = mEyesPositions[i];
            mBosses[i].Position = (eyes.Object.Position + sFromEyesToBoss).RemoveY();
            eyes.PlayOpenEyesAnimation();
        }
        mNextShadowStep = After(mEyesPositions[0].GetOpenEyesAnimationLength(), StartDeathAttack);
    }

    private void StartDeathAttack()
    {
        AttackingBoss.OnFinishThrowBladeLureOrBombEvent += OnFinishThrowAttack;
        AttackingBoss.StartThrowSawOrBomb();
    }

    private void OnFinishThrowAttack()
    {
        AttackingBoss.OnFinishThrowBladeLureOrBombEvent -= OnFinishThrowAttack;
        if (++mAttackingBossIndex < mBosses.Count) StartDeathAttack();
        else EndWave();
    }

    private void EndWave()
    {
        foreach (var boss in mBosses)
        {
            boss.ShadowEyesSpot!.PlayCloseEyesAnimation();
            boss.ShadowEyesSpot = null;
        }
        mNextShadowStep = After(mEyesPositions[0].GetCloseEyesAnimationLength() + INTER_WAVE_DELAY, StartDeathFromTheShadowsAttack);
    }
}
