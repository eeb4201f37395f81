using vorel.Corvane.Props;

namespace Corvane.Game.Tests.Levels;

/// <summary>Waypoints, portals and walls, in the levels in which they stand.</summary>
public sealed class TravelTests
{
    private static GameState Saved => GameStateManager.ActiveGameState!;

    private static AreaData Area(string scene) => AreaData.FindAreaBySceneName(scene)!;
    private static QuestData Quest(string name) => World.Current.Content.Asset<QuestData>(name);

    private static PlayedScene Peaceful(string name)
    {
        var scene = new PlayedScene(name);
        scene.Game.World.State.Do("peace");
        return scene;
    }

    private static void GoTo(PlayedScene scene, Component target, float north = 0) => scene.Place($"{target.Object.Parent!.Name}/{target.Name}", 0, north);

    private static void TalkUntil(HeadlessGame game, Func<bool> isSo) => game.RunUntil(() =>
    {
        if (DialogManager.IsDialogHappening && Clock.Frame % 10 == 0) game.Press("TALK");
        return isSo();
    }, 20);

    [Theory]
    [InlineData("PAUSE")]
    [InlineData("TALK")]
    public void The_first_waypoint_leads_the_hero_onto_itself_and_through_the_travel_page_to_the_hub(string press)
    {
        using var played = Peaceful("1_2");
        var game = played.Game;
        var page = MenuView.Instance.GetModule<WaypointModule>();
        GoTo(played, game.Find<WaypointInteractable>()!, -200);
        TalkUntil(game, () => played.Hero.StateMachine.CurrentState is VudOverState_AutoWalking);
        TalkUntil(game, () => played.Hero.LockInput && ControllerHUD.Instance.Subtitles.Holder.Object.ActiveInHierarchy && OnScreenController.IsShowing);
        game.Run(0.5f);
        game.Press("TALK");
        game.Run(0.5f);
        Assert.Equal((true, Area("Camp"), true), (page.IsOpen, page.SelectedElement!.DstArea, Saved.HasSeenTutorial(GameState.TutorialIDs.Waypoint)));
        game.Press(press);
        Assert.True(page is { IsOpen: true, TravelLock: true });

        game.RunUntil(() => !page.TravelLock, 6);
        game.Press(press);
        game.RunUntil(() => !page.IsOpen && game.World.SceneName == "Camp", 10);
        Assert.False(page.Locked || MenuView.Instance.GetModule<MapModule>().Locked || MenuView.Instance.GetModule<TabHolderModule>().Locked);
        game.RunUntil(() => !played.Hero.LockInput, 5);
    }

    [Fact]
    public void A_discovered_waypoint_is_in_the_travel_list_before_the_game_is_saved()
    {
        using var scene = Peaceful("1_2");
        Saved.MarkTutorialAsSeen(GameState.TutorialIDs.Waypoint);
        bool? wasKnown = null;
        SubAreaManager.Instance!.CheckpointActivated += () => wasKnown ??= Saved.KnownWaypoints.Contains(Area("1_2"));       // raised right before the save
        var waypoint = scene.Game.Find<WaypointInteractable>();
        GoTo(scene, waypoint, -200);

        Assert.Equal(4, scene.TimeUntil(() => !scene.Hero.LockInput), 0.15f);
        Assert.True(wasKnown);
        Assert.Equal((waypoint.SpawnPointLetter, true), (Saved.LastSpawnLetter, OnScreenController.IsShowing && GameCamera.Instance!.IsAttached));
    }

    [Fact]
    public void Whoever_falls_comes_back_at_the_checkpoint_that_he_touched_last()
    {
        using var scene = Peaceful("1_2");
        Saved.MarkTutorialAsSeen(GameState.TutorialIDs.Checkpoint);
        for (int i = 0; i < 2; i++)
        {
            scene.Place("the balcony/float", 0, -80);
            scene.Game.Run(2);
            Assert.Equal("1_2>C", Respawn());
            scene.Hero.CurrentLife -= 10;
            Assert.Equal("1_1>R", Enter("1_1", 'B'));
            scene.WaitForControl();
            scene.Game.RunUntil(scene.Hero.LifeHeartController.HasFullLife, 1);
            Assert.Equal("1_1>R", Enter("1_2", 'E'));            // no quiet checkpoint lies there
            scene.WaitForControl();
            scene.Game.World.State.Do("peace");
        }

        string Respawn() => $"{Saved.LastSpawnArea!.SceneName}>{Saved.LastSpawnLetter}";

        string Enter(string level, char letter)
        {
            TransitionLevelManager.ChangeScene(Area(level), letter);
            scene.Game.RunUntil(() => !LoadingManager.IsBusy, 4);
            scene.Game.Run(0.1f);
            return Respawn();
        }
    }

    [Theory]
    [InlineData("1_2 Camp City 1_3", "City")]
    [InlineData("1_2 Camp 1_3", "Camp")]
    [InlineData("1_2 1_3", null)]
    public void The_hub_is_the_city_or_else_the_camp(string known, string? hub)
    {
        using var scene = new PlayedScene("gallery things");
        Saved.KnownWaypoints = [.. known.Split(' ').Select(Area)];
        Assert.Equal(hub, WaypointInteractable.Hub?.SceneName);
    }

    [Fact]
    public void A_task_in_the_hub_is_brought_to_mind_once_in_half_an_hour()
    {
        using var scene = Peaceful("1_2");
        Saved.ActiveQuestProgresses.Clear();
        Assert.False(WaypointInteractable.CheckForHubQuests(out _));
        Saved.AddQuest(new(Quest("B3_Swordfish")));
        Assert.True(WaypointInteractable.CheckForHubQuests(out _));
        Saved.HubReminderLastPlayed -= TimeSpan.FromMinutes(29);
        Assert.False(WaypointInteractable.CheckForHubQuests(out _));
        Saved.HubReminderLastPlayed -= TimeSpan.FromMinutes(2);
        Assert.True(WaypointInteractable.CheckForHubQuests(out _));
    }

    [Fact]
    public void The_portal_asks_takes_the_hero_in_and_is_shut_when_he_comes_back_as_the_winner()
    {
        using var scene = Peaceful("1_2");
        var game = scene.Game;
        GoTo(scene, game.Find<ChallengePortal>(), -130);
        game.Run(0.2f);
        game.Press("TALK");
        TalkUntil(game, () => !DialogManager.IsDialogHappening);
        game.Run(1);
        ConfirmationView.Instance.CallConfirm();
        game.RunUntil(() => game.World.SceneName == "1_2_C1", 10);

        bool hasArrived = false;
        game.Find<ChallengePortal>().PlayerArrived += () => hasArrived = true;
        game.RunUntil(() => scene.Hero.StateMachine.CurrentState is VudOverState_WaypointArriving, 1);
        game.RunUntil(() => hasArrived, 10);
        Assert.IsNotType<VudOverState_WaypointArriving>(scene.Hero.StateMachine.CurrentState);

        Saved.CompletedQuests.Add(Area("1_2_C1").ChallengeQuest!);
        TransitionLevelManager.ChangeScene(Area("1_2"), 'P');
        game.RunUntil(() => game.World.SceneName == "1_2", 10);
        game.RunUntil(() => scene.Hero.StateMachine.CurrentState is VudOverState_Idle, 0.5f);
        var portal = game.Find<ChallengePortal>();
        Assert.True(portal.Object.Descendant("closed")!.Active);
        Assert.False(portal.InteractableObject.TryBeginInteraction());
    }

    [Theory]
    [InlineData("1_2")]
    [InlineData("1_5")]
    [InlineData("3_1")]
    [InlineData("3_3")]
    [InlineData("4_4")]
    public void Every_wall_sends_the_hero_out_of_itself_until_its_quest_is_done(string level)
    {
        using var scene = Peaceful(level);
        var game = scene.Game;
        Saved.SeenTutorials.AddRange(Enum.GetValues<GameState.TutorialIDs>());
        while (game.World.Find<AbstractGate>() is { } gate) gate.Object.Active = false;      // whoever gets to a wall has opened those before it
        var walls = new List<InvisibleWall>();
        game.World.FindAll(walls);
        Assert.NotEmpty(walls);
        foreach (var wall in walls)
        {
            GoTo(scene, wall);
            Assert.True(DialogManager.IsDialogHappening, wall.Name);
            TalkUntil(game, () => scene.Hero.StateMachine.CurrentState is VudOverState_AutoWalking);
            game.RunUntil(() => scene.Hero.StateMachine.CurrentState is not VudOverState_AutoWalking, 10);
            Assert.False(wall.Find<Collider>()!.Bounds.IntersectsXAndZOnly(scene.Hero.Bounds), wall.Name);
        }

        Saved.CompletedQuests.AddRange(GameConfigurations.Instance.AllQuests);
        Assert.All(walls, wall => Assert.True(wall.LetsPass));
    }
}
