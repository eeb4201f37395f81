using System.Runtime.CompilerServices;
using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Rooms;

public sealed class SceneChangeTests
{
    private const string HERE = "gallery foundation", THERE = "gallery drawing";

    [Theory]
    [InlineData(false, 1, 3.05f)]                 // the first time, the logo stays for 2.5 s whatever one presses
    [InlineData(true, 1, 1.55f)]
    [InlineData(true, 9, 3.05f)]
    public void The_splash_leads_to_the_title(bool wasSeen, float keyAfter, float titleAfter)
    {
        using var game = new HeadlessGame(() => GameHost.Begin());
        if (wasSeen) game.World.Settings.Set("IsSplashScreenFirstRun", 1);
        while (game.World.SceneName != "MainMenu" && Clock.UnscaledNow < 5)
        {
            if (Clock.UnscaledNow >= keyAfter) game.Press("Space");
            else game.Step();
        }
        Assert.Equal(titleAfter, Clock.UnscaledNow, 0.05);
        Assert.Equal(1, game.World.Settings.GetInt("IsSplashScreenFirstRun"));
        Assert.False(game.World.IsSceneFitToShow);                        // all menus of the title still lie on one another
        game.Step();
        Assert.True(game.World.IsSceneFitToShow);
    }

    [Theory]
    [InlineData(1440, 1080, "4-3")]
    [InlineData(1500, 1080, "10-7")]
    [InlineData(1280, 800, "16-10")]
    [InlineData(1920, 1080, "16-9")]
    [InlineData(2560, 1080, "wide")]
    public void The_splash_shows_the_logo_for_the_shape_of_the_screen(float width, float height, string logo)
    {
        using var game = new HeadlessGame(() => GameHost.Begin());
        game.Run(0.5f);
        Screen.Fit(new(width, height));
        game.Step();
        var shown = new List<Animator>();
        game.Find<SplashScreenController>().Object.FindAllBelow(shown);
        Assert.Equal(logo, Assert.Single(shown).Name);
        Assert.Equal(0.2f, shown[0].NormalizedTime, 0.02f);               // it goes on where the last one was
    }

    [Fact]
    public void The_game_starts_once()
    {
        using var game = GameHost.InScene(HERE);
        var kept = game.World.Roots.Where(root => root.KeptAcrossScenes).ToArray();
        game.World.NewObject("again").Add<StartScript>();
        Assert.Equal(kept, game.World.Roots.Where(root => root.KeptAcrossScenes));
    }

    [Fact]
    public void Everything_stands_still_until_the_new_scene_is_there()
    {
        using var game = GameHost.InScene(HERE);
        var seen = new List<(string, string, float, bool)>();
        void See(string what) => seen.Add((what, game.World.SceneName, Clock.Scale, PhysicsPauseManager.Instance.IsPaused));
        LoadingManager.OnBeginLoadingLevel += _ => throw new InvalidOperationException("one who fails");
        LoadingManager.OnBeginLoadingLevel += _ => See("begins");
        LoadingManager.OnLevelDidLoad += _ => See("loaded");

        LoadingManager.LoadAnotherScene(THERE, () => See("over"), customParameter: 7);
        LoadingManager.LoadAnotherScene("MainMenu");                      // one at a time
        game.Run(1.95f);
        Assert.Equal(HERE, game.World.SceneName);
        Assert.InRange(game.Find<LoadingView>().FindBelow<Animator>()!.NormalizedTime, 0.9f, 1);       // all but the fish on the cover
        game.Run(0.15f);
        Assert.Equal([("begins", HERE, 1, true), ("loaded", THERE, 0, true), ("over", THERE, 1, false)], seen);
        Assert.Equal((7, false, 0), (LoadingManager.CustomParameter, LoadingManager.IsBusy, PoolManager.Instance.FindPool("Prefabs/Views/LoadingView")!.HandedOutCount));
        Assert.Single(game.TakeErrors());
    }

    [Fact]
    public void The_new_scene_waits_until_it_is_released()
    {
        using var game = GameHost.InScene(HERE);
        var asked = new List<int>();
        int opened = 0;
        LoadingManager.SetCanReleaseLoadingFunc(() =>
        {
            asked.Add(Clock.Frame);
            return asked.Count > 3;
        });
        game.World.SceneLoaded += _ => opened = Clock.Frame;
        LoadingManager.LoadAnotherScene(THERE);
        game.Run(2.2f);
        Assert.Equal(3, opened - asked[0]);
        Assert.Equal(4, asked.Count);
    }

    [Fact]
    public void A_way_out_leads_through_the_dark_to_where_it_says()
    {
        using var game = GameHost.InScene("Camp");
        game.Step();
        var bay = AreaData.FindAreaBySceneName("1_1")!;
        TransitionLevelManager.ChangeSceneThroughWaypoint(bay);
        TransitionLevelManager.ChangeScene(null);                          // somebody presses something on the way
        game.Run(0.5f);
        LoadingManager.LoadAnotherScene("MainMenu");
        Assert.True(TransitionLevelManager.IsWaypointing);
        game.RunUntil(() => !LoadingManager.IsBusy, 3.2f);
        Assert.Equal(("1_1", false), (game.World.SceneName, TransitionLevelManager.IsWaypointing));

        TransitionLevelManager.ChangeScene(null);
        game.RunUntil(() => !LoadingManager.IsBusy, 3.2f);
        Assert.Equal("Tutorial", game.World.SceneName);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(10000, false)]                    // or he would come alive in the next level
    public void A_blow_can_drive_the_hero_out_unless_it_kills_him(int damage, bool leaves)
    {
        using var game = GameHost.InScene("1_1");
        game.RunUntil(() => OnScreenController.IsShowing && MainCharacter.Instance is { CurrentLife: > 0 }, 9);
        var hero = MainCharacter.Instance!;
        hero.Position -= Vector3.UnitZ * 100;
        Assert.True(hero.OnHitTook(-Vector3.UnitZ, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = damage }));
        game.Run(0.5f);
        Assert.Equal(leaves, TransitionLevelManager.IsFading);
    }

    [Fact]
    public void A_place_that_nobody_has_built_yet_leads_to_the_title()
    {
        using var game = GameHost.InScene(HERE);
        GameStateManager.BeginUnsavedGame();
        LoadingManager.LoadAnotherSceneWithAlias("no such cover", "9_9");
        game.Run(2.2f);
        Assert.Equal(("MainMenu", false), (game.World.SceneName, GameStateManager.HasGameAssigned));
        Assert.Contains("9_9", Assert.Single(game.TakeErrors()));
    }

    [Theory]
    [InlineData("1_2")]                           // with fish in its waters
    [InlineData("2_1_C1")]                        // with a clock
    public void An_ended_level_leaves_the_memory(string scene)
    {
        using var game = GameHost.InScene(scene);
        var level = Leave(game);
        game.Run(5);                              // what it has begun may still go on for a while
        game.World.Navigation.NearestGround(default);                     // only a question makes it look at what has changed
        GC.Collect();
        Assert.Equal([], level.FindAll(part => part.Target is Behaviour { IsDestroyed: true }).ConvertAll(part => part.Target!.GetType().Name));
    }

    // Apart, or the caller's frame would hold the level.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static List<WeakReference> Leave(HeadlessGame game)
    {
        game.Run(1);
        game.World.Find<Challenge_Timer>()?.OnChallengeStarted();
        var level = game.FindAll<Behaviour>().ConvertAll(part => new WeakReference(part));
        LoadingManager.LoadAtOnce("Camp");
        return level;
    }
}
