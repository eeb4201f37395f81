using Corvane.Game.Tests.Levels;
using Corvane.Pilot;
using vorel.Corvane.Characters;
using vorel.Corvane.Props;

namespace Corvane.Game.Tests.Bosses;

/// <summary>Whole fights in their real arenas, played by the pilot. A boss joins by a row in the table.</summary>
public sealed class BossFightTests : IDisposable
{
    private const float LONGEST_PHASE = 400, LONGEST_CINEMATIC = 60;             // seconds
    private const string STRONGEST_WEAPON = "Weapon_GiantSword_Tier4";

    /// <param name="HasBegun">Asked while the pilot plays the phase before.</param>
    /// <param name="Attacks">States that some enemy enters while the hero only stands there.</param>
    private sealed record Phase(Func<bool> HasBegun, params Type[] Attacks);

    /// <param name="Entrance">"ROOM/ARENA EAST NORTH": where the hero sets it off.</param>
    /// <param name="Weapon">What a player has there.</param>
    /// <param name="Life">On Easy, Normal and Hard.</param>
    private sealed record Fight(string Scene, string Entrance, string Weapon, int[] Life, params Phase[] Phases)
    {
        /// <summary>Where its ending leads; null if the hero stays, with one chest and open gates.</summary>
        public string? NextScene { get; init; }
        /// <summary>Done every few seconds while the hero waits for attacks, for a boss who would otherwise never come to all of them.</summary>
        public Action? Meanwhile { get; init; }
    }

    private static readonly Type[] sDifficulties = [typeof(Difficulty_Easy), typeof(Difficulty_Normal), typeof(Difficulty_Hard)];

    private static readonly Dictionary<string, Fight> sFights = new()
    {
        ["Shaman"] = new("1_5_1", "the thunder patch/storm 0 0", "Weapon_Sword_2_Tier1_5", [5980, 6187, 12054],
            new(() => true, typeof(BossShamanState_ElectricTurret), typeof(BossShamanState_LightningStorm), typeof(BossShamanState_ThunderStrike)),
            new(() => Find<Boss_Shaman>() is { IsShieldShockActivated: false }, typeof(BossShamanState_ThunderStrike_CreateShield))),
        ["King Crab"] = new("2_3_1", "the flattest kingdom/audience -400 0", "Weapon_Axe_Tier2_5", [9100, 8099, 14000],
            new(() => true, typeof(BossCrabState_SequenceGroundAttack), typeof(BossCrabState_ShockwaveAttack), typeof(BossCrabState_CardinalAttack),
                typeof(BossCrabState_FollowAttack), typeof(BossCrabState_RadialAttack), typeof(BossCrabState_BubbleAttack), typeof(BossCrabState_ClawAttack)),
            new(() => !Find<Boss_Crab>()!.HasShell(), typeof(BossCrabState_RunningAway))),
        ["Dark Hooks"] = new("3_5_1", "three fishers/three fishers 0 -100", "Weapon_Sword_3_Tier3", [17600, 16600, 31140],
            new(() => true, typeof(BossDarkHookSwordState_ComboAttack3), typeof(BossDarkHookSwordState_ChargedAttack), typeof(BossDarkHookState_DeathFromTheShadowsAttack)),
            new(() => DarkHooksInArena(2), typeof(BossDarkHookPolearmState_ComboAttack4), typeof(BossDarkHookPolearmState_ChargedAttack),
                typeof(BossDarkHookSwordState_ChargedAttackSpecial), typeof(BossDarkHookPolearmState_ChargedAttackSpecial), typeof(BossDarkHookState_DeathFromTheShadowsAttack)),
            new(() => DarkHooksInArena(3), typeof(BossDarkHookHammerState_ComboAttack3), typeof(BossDarkHookHammerState_ChargedAttack), typeof(BossDarkHookHammerState_ChargedAttackSpecial),
                typeof(BossDarkHookSwordState_ChargedAttackSpecial), typeof(BossDarkHookPolearmState_ChargedAttackSpecial), typeof(BossDarkHookState_DeathFromTheShadowsAttack))),
        ["Diver"] = new("4_4_1", "the lowest hall/the first dive 0 -300", "Weapon_Sword_4_Tier4", [7600, 7880, 16400],
            new(() => true, typeof(BossDiverState_RotatoryCrystals), typeof(BossBronnsThornedCrystalState_MoveTowards), typeof(BossBronnsHandState_SmashingPunch),
                typeof(BossBronnsHandState_SpawnProjectile), typeof(BossBronnsHandState_DrainLife)),
            new(() => Diver.CurrentLife <= Diver.EnemyConfiguration.MaxLife / 2, typeof(BossBronnsThornedCrystalState_Thorned), typeof(BossBronnsSurroudingCrystalState_PreDive)),
            new(() => Diver is { IsOnSecondPhase: true, IsDying: false }, typeof(BossDiverState_RotatoryCrystals), typeof(BossBronnsThornedCrystalState_MoveTowards),
                typeof(BossDiverState_Superman), typeof(BossDiverState_Combo4), typeof(BossDiverState_EnergyExplosion), typeof(BossBronnsCompanionCrystal_RangedAttack)),
            new(() => Diver.CanUseAbyssalSword(), typeof(BossDiverState_AbyssalSword)))
        {
            NextScene = Constants.SceneNames.END, Meanwhile = KeepDiverGoing,
        },
    };

    private static Boss_Diver Diver => Find<Boss_Diver>()!;

    /// <summary>A drain lasts until the hand is hit, a hand punches only who is near, and no wall comes while a single crystal lives.</summary>
    private static void KeepDiverGoing()
    {
        foreach (var crystal in Diver.ThornedCrystals.ToArray()) SpawnerManager.RemoveEnemy(crystal);
        if (SpawnerManager.SpawnedEnemies.First(minion => minion.StateMachine.CurrentState is BossBronnsHandState_DrainLife) is not { } hand) return;
        MainCharacter.Instance!.Position = hand.Position - new Vector3(0, 0, 120);
        hand.OnHitTook(Vector3.UnitZ, new AttackInfo_MainCharWeapons(AbstractAttackInfo.DazeTypes.None));
    }

    private static T? Find<T>() where T : class => World.Current.Find<T>();
    private static bool DarkHooksInArena(int count) => Boss_DarkHook.Leader.Bosses.Count == count && Boss_DarkHook.Leader.IsInArena;

    private PlayedScene mScene = null!;
    private Fight mFight = null!;
    private Puzzle_ChallengeRoom_Boss mArena = null!;

    private HeadlessGame Game => mScene.Game;
    private string? Control => Game.World.State.Find("control")?.ToString();

    public void Dispose() => mScene.Dispose();

    public static TheoryData<string, Type, int> EachDifficulty()
    {
        TheoryData<string, Type, int> cases = [];
        foreach (string boss in sFights.Keys)
            for (int seed = 0; seed < 2 * sDifficulties.Length; seed++) cases.Add(boss, sDifficulties[seed % sDifficulties.Length], seed);
        return cases;
    }

    public static TheoryData<string, int> EachPhase()
    {
        TheoryData<string, int> cases = [];
        foreach (var (boss, fight) in sFights)
            for (int phase = 0; phase < fight.Phases.Length; phase++) cases.Add(boss, phase);
        return cases;
    }

    [Theory]
    [MemberData(nameof(EachDifficulty))]
    public void Every_attack_comes_and_the_pilot_wins_and_the_fight_ends_once(string boss, Type difficulty, int seed)
    {
        Open(boss, difficulty, seed);
        Enter(mFight.Weapon);
        Assert.Equal(mFight.Life[Array.IndexOf(sDifficulties, difficulty)], mArena.Boss.CurrentLife);
        foreach (var phase in mFight.Phases)
        {
            FightUntil(phase.HasBegun);
            AwaitAttacks(phase.Attacks);
        }
        if (mFight.NextScene is { } next)
        {
            FightUntil(() => Game.World.SceneName == next);
            return;
        }

        FightUntil(IsOver);
        ReadUntil(() => mArena.Gates.Count(gate => !gate.IsOpened()) == 0 && OnScreenController.IsShowing);
        Game.FindAll<AbstractEnemy_Parasited>().ForEach(host => host.DieWithMaster());   // those whom the parasite could ride are left, some of them off screen
        Game.Run(3);
        ReadUntil(() => Control == "player");                    // what the hero has picked up is shown first
        AssertCalm();
        Assert.Single(Game.FindAll<Chest>(), chest => chest.IsReward);
    }

    /// <summary>The Dark Hooks' ending loads their scene anew, for the fight with the parasite.</summary>
    private bool IsOver()
    {
        if (!mArena && !LoadingManager.IsBusy) mArena = Find<Puzzle_ChallengeRoom_BossParasiteDarkHook>()!;
        return mArena && mArena.IsSolved && mArena is not Puzzle_ChallengeRoom_BossDarkHook;
    }

    [Theory]
    [MemberData(nameof(EachPhase))]
    public void A_hero_who_dies_finds_nothing_of_the_old_fight_and_begins_it_anew(string boss, int phase)
    {
        Open(boss, typeof(Difficulty_Normal), seed: phase);
        Enter(STRONGEST_WEAPON);
        var start = (mArena.Boss.CurrentLife, Game.FindAll<AbstractEnemy>().Count);
        foreach (var earlier in mFight.Phases[..(phase + 1)]) FightUntil(earlier.HasBegun);
        AwaitAttacks(mFight.Phases[phase].Attacks[^1..]);
        Game.Run(1.5f);                                          // the attack is under way

        var hero = mScene.Hero;
        Game.World.State.Do("fall");
        ReadUntil(() => !hero && !LoadingManager.IsBusy);
        Game.Run(1);
        ReadUntil(() => Control == "player");
        AssertCalm();

        if (Game.World.SceneName != mFight.Scene) mScene.GoTo(mFight.Scene);
        Enter(STRONGEST_WEAPON);
        Assert.Equal(start, (mArena.Boss.CurrentLife, Game.FindAll<AbstractEnemy>().Count));
        AwaitAttacks(mFight.Phases[0].Attacks[..1]);
    }

    [Theory]
    [InlineData("King Crab")]
    [InlineData("Dark Hooks")]
    [InlineData("Diver")]
    public void A_blow_that_lands_after_the_hero_has_died_begins_no_cinematic(string boss)
    {
        var target = AwaitDecisiveBlow(boss);
        var hero = mScene.Hero;
        Game.World.State.Do("fall");
        target.Kill();
        Game.Run(0.5f);
        Assert.True(GameCamera.Instance!.IsAttached && mArena.Boss.CurrentLife > 0);
        ReadUntil(() => !hero && !LoadingManager.IsBusy && Control == "player");
        AssertCalm();
    }

    [Theory]
    [InlineData("King Crab", "knocked back")]
    [InlineData("King Crab", "pulled")]
    [InlineData("Dark Hooks", "knocked back")]
    [InlineData("Diver", "trapped")]
    public void A_cinematic_holds_the_hero_whatever_was_happening_to_him(string boss, string how)
    {
        var target = AwaitDecisiveBlow(boss);
        var hero = mScene.Hero;
        if (how == "trapped") SpawnerManager.SpawnProp<Puzzle_TrappingCrystal>(hero.Position)!.Initialize(hero.CombatColliderContainer);
        else if (how == "pulled") PullHeroToCrab();
        else hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 1 });
        Game.Run(0.05f);
        Assert.IsNotType<VudOverState_Idle>(hero.StateMachine.CurrentState);
        target.Kill();
        Game.Run(3);
        Assert.IsType<VudOverState_WaitingCinematics>(hero.StateMachine.CurrentState);
        ReadUntil(() => Control == "player");
        Assert.False(hero.IsImmobilized);
    }

    [Fact]
    public void A_dialog_that_is_still_open_when_a_boss_has_his_last_words_does_not_hold_his_ending()
    {
        var target = AwaitDecisiveBlow("King Crab");
        DialogManager.StartDialog([new("NPC_DANTE_DIALOG_TOURNAMENT_ENDED", null)], LocalizationSheets.NPCs);
        target.Kill();
        Game.Run(10);
        ReadUntil(() => Control == "player");
    }

    private void PullHeroToCrab()
    {
        mScene.Place("the flattest kingdom/King Sideways", -450);
        Game.World.State.Do("aim the flattest kingdom/King Sideways");
        Game.Hands.Hold("mouse.Right");
        Game.Run(0.3f);
        Game.Hands.Release("mouse.Right");
        Game.RunUntil(() => mScene.Hero.IsTravellingWithHook, 2);
    }

    /// <summary>The enemy whose death begins an ending or a change of phase.</summary>
    private AbstractEnemy AwaitDecisiveBlow(string boss)
    {
        Open(boss, typeof(Difficulty_Normal), seed: 0);
        Enter(STRONGEST_WEAPON);
        if (mArena.Boss is Boss_Crab crab)
        {
            crab.Kill();
            ReadUntil(() => crab.StateMachine.CurrentState is BossCrabState_WaitToRunningAway);
        }
        if (mArena.Boss is not Boss_Diver) return mArena.Boss;
        AwaitAttacks([typeof(BossBronnsHandState_WaitAndDecide)]);
        ReadUntil(() => mScene.Hero is { IsInvulnerable: false, StateMachine.CurrentState: VudOverState_Idle });
        return Find<Boss_BronnsHand>()!;
    }

    [Theory]
    [InlineData("King Crab")]
    [InlineData("Dark Hooks")]
    [InlineData("Diver")]
    public void A_hero_who_dies_as_the_gates_fall_comes_back_to_a_calm_scene(string boss)
    {
        Open(boss, typeof(Difficulty_Normal), seed: 0);
        Game.World.State.Do($"place {mFight.Entrance}");
        Game.Run(0.1f);
        var hero = mScene.Hero;
        Game.World.State.Do("fall");
        ReadUntil(() => !hero && !LoadingManager.IsBusy && Control == "player");
        AssertCalm();
    }

    private void Open(string boss, Type difficulty, int seed)
    {
        mFight = sFights[boss];
        mScene = new(mFight.Scene);
        int level = Array.FindIndex([.. DifficultyManager.DIFFICULTIES_PUBLIC_DATA], known => known.Key == difficulty);
        GameStateManager.ActiveGameStateConfig?.SetDifficultyLevel(level);
        DifficultyManager.INSTANCE.SetDifficultyToUpdateOnSceneLoadings(level);
        DifficultyManager.INSTANCE.SetDifficulty(difficulty);
        mScene.Reload();                                         // bosses take their life when they are made
        RandomSource.Seed(seed);
    }

    private void Enter(string weapon)
    {
        Game.World.State.Do($"equip {weapon}");
        Game.World.State.Do("equip Hook");
        Game.World.State.Do($"place {mFight.Entrance}");
        mArena = mScene.Get<Puzzle_ChallengeRoom_Boss>(string.Join(' ', mFight.Entrance.Split(' ')[..^2]));
        ReadUntil(() => BigLifeBar.Instance.IsShown && OnScreenController.IsShowing);
    }

    private void ReadUntil(Func<bool> isSo) => Game.RunUntil(() =>
    {
        ReadOn();
        return isSo();
    }, LONGEST_CINEMATIC);

    private void ReadOn()
    {
        if (DialogManager.IsDialogHappening) PressNowAndThen("TALK");
        else if (LayerManager.Instance.LayerCount > 0) PressNowAndThen("COMMIT");
    }

    private void PressNowAndThen(string command)
    {
        if (Clock.Frame % 10 == 0) Game.Press(command);
    }

    private void AwaitAttacks(Type[] attacks)
    {
        HashSet<Type?> missing = [.. attacks];
        for (int frame = 0; missing.Count > 0 && frame < LONGEST_PHASE * Clock.FRAMES_PER_SECOND; frame++)
        {
            mScene.Hero.LifeHeartController.RefillLife();
            ReadOn();
            if (mScene.Hero.IsImmobilized) PressNowAndThen("ROLL");
            Game.Step();
            if (frame % 5 == 0) Game.FindAll<AbstractEnemy>().ForEach(enemy => missing.Remove(enemy.StateMachine.CurrentStateType));
            if (frame % 200 == 0) mFight.Meanwhile?.Invoke();
        }
        var states = Game.FindAll<AbstractEnemy>().ConvertAll(enemy => enemy.StateMachine.CurrentStateType);
        Assert.True(missing.Count == 0, $"never came: {string.Join(", ", missing)}; control: {Control}; the enemies are in {string.Join(", ", states)}");
    }

    /// <summary>By a player's commands, and "mend".</summary>
    private void FightUntil(Func<bool> isSo)
    {
        var pilot = new PlayRun(new("the pilot", "mend below 300\nfight\nfight", PilotSteps.Create()), Game.World, output: "");
        while (!isSo())
        {
            Assert.True(pilot.Advance(), pilot.Failure ?? "the pilot has nothing more to fight");
            Game.Step();
        }
        pilot.Hands.Tilt(default, default);                      // or the hero walks on, out of the scene
        Game.Step();
        Game.World.Input.Source = Game.Hands;
    }

    private void AssertCalm()
    {
        Assert.False(BigLifeBar.Instance.IsShown || mScene.Hero.IsInvulnerable);
        Assert.Equal((true, Constants.NORMAL_CAMERA_ORTOGRAPHIC_SIZE), (GameCamera.Instance!.IsAttached, GameCamera.Instance.OrtographicSize));
        Assert.DoesNotContain(Game.FindAll<AbstractEnemy>(), enemy => enemy.IsSpawnedMonster);
        Assert.DoesNotContain(Game.FindAll<AbstractAttack>(), attack => attack.AttackInfo is AttackInfo_Enemy);
        Assert.DoesNotContain(Enum.GetValues<AudioID>(), id => id.ToString().StartsWith("Boss_") && AudioManager.IsPlaying(id));
        Assert.DoesNotContain("BGM_Boss", Game.World.Sound.Music.Item?.Name ?? "");
    }
}
