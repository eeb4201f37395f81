using Corvane.Game.Tests.Levels;
using static CharacterStateMachine.eStateMachineMessage;

namespace Corvane.Game.Tests.Puzzles;

public sealed class ArenaTests : IDisposable
{
    private readonly PlayedScene mScene = new("gallery fights");

    private HeadlessGame Game => mScene.Game;

    public void Dispose() => mScene.Dispose();

    /// <summary>Reads all dialogs on the way.</summary>
    private void WatchUntil(Func<bool> isSo) => Game.RunUntil(() =>
    {
        if (DialogManager.IsDialogHappening && Clock.Frame % 10 == 0) Game.Press("TALK");
        return isSo();
    }, 40);

    private TrainingBoss BeginFight(string room)
    {
        mScene.Protect();
        mScene.Place($"{room}/fight", -600);
        mScene.Place($"{room}/fight", -300);
        var boss = mScene.Get<TrainingBoss>($"{room}/boss");
        WatchUntil(() => boss.Heard.Contains(StartBattle));
        Game.Run(1);
        Assert.True(OnScreenController.IsShowing && BigLifeBar.Instance.IsShown && GameCamera.Instance!.IsAttached);
        return boss;
    }

    [Theory]
    [InlineData("shaman", new[] { ReadyForIntroAnimation1, ReadyForIntroAnimation2, StartBattle, ReadyForEndAnimation1, ReadyForEndAnimation2, EndBattle })]
    [InlineData("parasite", new[] { StartBattle, EndBattle })]
    public void A_beaten_boss_leaves_a_chest_and_open_gates_for_good(string room, CharacterStateMachine.eStateMachineMessage[] messages)
    {
        var boss = BeginFight(room);
        Assert.False(mScene.Get<IGate>($"{room}/west gate").IsOpened());
        boss.Kill();
        Assert.False(OnScreenController.IsShowing);
        Game.Run(0.2f);
        int life = boss.CurrentLife;
        boss.Kill();                                             // a saw that was still in flight
        boss.FindAbove<Puzzle_ChallengeRoom_Boss>()!.CreateAndExecuteEndSteps();
        Assert.Equal(life, boss.CurrentLife);
        WatchUntil(() => mScene.Get<IGate>($"{room}/east gate").IsOpened() && OnScreenController.IsShowing);
        Game.Run(1.5f);
        Assert.Equal(messages, boss.Heard);
        Assert.Equal(Constants.NORMAL_CAMERA_ORTOGRAPHIC_SIZE, GameCamera.Instance!.OrtographicSize);
        Assert.False(BigLifeBar.Instance.IsShown);

        mScene.Reload();
        mScene.Place($"{room}/fight");
        Game.Run(1);
        Assert.True(PlayDeeds.FindObject($"{room}/chest").Active && mScene.Get<IGate>($"{room}/east gate").IsOpened() && OnScreenController.IsShowing);
        Assert.False(PlayDeeds.FindObject($"{room}/boss").Active);
    }

    [Theory]
    [InlineData("shaman", 13.2f)]
    [InlineData("dark hooks", 12.2f)]
    public void The_battle_starts_in_time_when_the_boss_answers_in_one_second_and_the_dialog_takes_two(string room, float seconds)
    {
        mScene.Protect();
        var boss = mScene.Get<TrainingBoss>($"{room}/boss");
        boss.PoseTime = 1;
        double start = 0;
        boss.FindAbove<Puzzle_ChallengeRoom_Boss>()!.OnChallengeRoomStarted += _ => start = Clock.Now;
        mScene.Place($"{room}/fight", -600);
        mScene.Place($"{room}/fight", -300);
        Game.RunUntil(() => DialogManager.IsDialogHappening, 20);
        double opened = Clock.Now;
        WatchUntil(() => !DialogManager.IsDialogHappening);
        double beyondTwoSeconds = Clock.Now - opened - 2;
        Game.RunUntil(() => boss.Heard.Contains(StartBattle), 20);
        Assert.Equal(seconds, Clock.Now - start - beyondTwoSeconds, tolerance: 0.25);        // each step may end a frame late
    }

    [Fact]
    public void The_end_of_the_dark_hooks_leads_to_another_scene()
    {
        BeginFight("dark hooks").Kill();
        WatchUntil(() => Game.World.SceneName == "3_5_1");
        Assert.Equal('B', TransitionLevelManager.NextLetter);
    }

    [Fact]
    public void Diver_is_beaten_twice_and_the_game_goes_on_in_the_city()
    {
        var boss = BeginFight("diver");
        boss.Kill();
        WatchUntil(() => boss.Heard[^1] == StartBattle);
        Assert.Equal(AudioID.BGM_Boss_Final, AudioManager.CurrentMusicID);
        Game.Run(1);
        boss.Kill();
        WatchUntil(() => boss.Heard[^1] == EndBattle);
        Assert.Equal(
            [ReadyForIntroAnimation2, StartBattle, ReadyForMiddleAnimation1, ReadyForMiddleAnimation2, StartBattle, ReadyForEndAnimation1, ReadyForEndAnimation2, ReadyForEndAnimation3, EndBattle],
            boss.Heard);
        Assert.Equal("City", GameStateManager.ActiveGameState!.LastSpawnArea!.SceneName);
    }

    [Fact]
    public void A_hero_who_falls_finds_the_arena_waiting_without_a_life_bar()
    {
        BeginFight("shaman");
        mScene.Reload();
        Assert.False(BigLifeBar.Instance.IsShown);
        BeginFight("shaman");
    }
}

public sealed class BossLevelTests
{
    [Fact]
    public void A_level_is_silent_until_its_boss_is_beaten()
    {
        using var scene = new PlayedScene("1_5_1");
        Assert.Null(scene.Game.World.Sound.Music.Item);
        scene.Game.Find<Puzzle_ChallengeRoom_Boss>().OnPuzzleSummonSolved();
        scene.Reload();
        Assert.NotNull(scene.Game.World.Sound.Music.Item);
    }
}
