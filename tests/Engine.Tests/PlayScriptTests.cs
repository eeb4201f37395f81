using System.Text.Json.Nodes;

namespace Corvane.Engine.Tests;

public sealed class PlayScriptTests : IDisposable
{
    private sealed class Walker : Behaviour
    {
        public int Steps { get; private set; }

        protected internal override void OnFrame()
        {
            if (World.Input.IsActionHeld(0)) Steps++;
            if (World.Input.IsActionPressed(1)) throw new InvalidOperationException("fell over");
        }
    }

    private readonly World mWorld = new();

    public PlayScriptTests()
    {
        var walker = mWorld.NewObject("hero").Add<Walker>();
        mWorld.Input.Bindings = new Bindings().Add(0, "RIGHT", Key.D).Add(1, "FALL", Key.F);
        mWorld.State.Add("hero", () => new { walker.Steps, Position = new Vector3(1.5f, 0, 3), Self = walker, Target = (SceneObject?)null });
        mWorld.State.Add("near", () => new object[] { new { Name = "slug 4", Life = 20.1f }, new { Name = "pot", Life = 1 } });
        mWorld.State.Add("pointer", () => mWorld.Input.Pointer);
    }

    public void Dispose()
    {
        Log.TakeErrors();
        mWorld.Dispose();
    }

    private string? Play(string text) => Run(text).Failure;

    private PlayRun Run(string text)
    {
        var run = new PlayRun(new("a.play", text), mWorld, mWorld.Data.Path);
        while (run.Advance()) mWorld.Step(1 / 60f);
        return run;
    }

    [Theory]
    [InlineData("wait 0.1\nexpect hero.steps == 0", "a.play: 2 of 2 steps held")]
    [InlineData("wait 0.1\nexpect hero.steps == 2\nwait 1", "a.play: 1 of 3 steps held")]
    public void A_run_says_how_many_steps_held(string script, string summary) => Assert.Equal(summary, Run(script).Summary);

    [Fact]
    public void A_script_plays_and_looks()
    {
        Assert.Null(Play("""
            # a comment
            expect hero.steps == 0
            hold RIGHT 0.5                 # seconds of game frames
            expect hero.steps == 30
            press D
            expect hero.steps == 31
            hold RIGHT
            wait until hero.steps >= 60 1
            release RIGHT
            click 10 80
            expect pointer.y == 1000
            expect hero.position.x > 1
            expect hero.target == none
            expect hero.self == hero
            expect near[slug 4].life == 20.1
            expect near.count == 2
            press FALL
            expect error fell over
            state out/state.json
            """));
        var state = JsonNode.Parse(File.ReadAllText(mWorld.Data.In("out/state.json")))!;
        Assert.Equal(1.5, (double)state["hero"]!["position"]!["x"]!);
    }

    [Fact]
    public void Steps_find_a_button_by_its_name_wait_for_it_and_are_repeated()
    {
        var screen = mWorld.NewObject("menu");
        screen.Add<Camera>();
        screen.Add<Canvas>();
        var button = mWorld.NewObject("ok", screen);
        button.Add<UiRect>(rect => (rect.AnchoredPosition, rect.Size) = (new(100, 200), new(50, 50)));
        int clicks = 0;
        button.Add<UiImage>();
        button.Add<Clicker>(clicker => clicker.Clicked = () => clicks++);
        button.Active = false;
        mWorld.State.Add("clicks", () =>
        {
            button.Active = true;
            return clicks;
        });
        Assert.Null(Play("""
            expect clicks == 0
            tap menu/ok 10 0 until clicks == 2 1
            expect pointer.x == 1070
            expect pointer.y == 740
            """));
        Assert.StartsWith("a.play:1: tap cancel: no \"cancel\" is to be seen", Play("tap cancel"));
    }

    private sealed class Clicker : Behaviour, IPointerClick
    {
        public Action Clicked { get; set; } = () => { };
        public void OnPointerClick(PointerEvent e) => Clicked();
    }

    [Theory]
    [InlineData("wait 0.1\nexpect hero.steps == 2", "a.play:2: expect hero.steps == 2: it is 0")]
    [InlineData("wait until hero.steps > 3 0.5", "a.play:1: wait until hero.steps > 3 0.5: after 0.5 seconds it is still 0")]
    [InlineData("expect near[bat].life > 0", "a.play:1: expect near[bat].life > 0: it is none, for there are only")]
    [InlineData("expect hero.lief != 0", "a.play:1: expect hero.lief != 0: nothing is called \"lief\" there; there are")]
    [InlineData("expect here.life > 0", "a.play:1: expect here.life > 0: nothing is called \"here\" here; there are")]
    [InlineData("press RUN", "a.play:1: press RUN: there is no action \"RUN\"")]
    [InlineData("wait 1\npress FALL", "a.play:2: an error was logged that nobody expected: Walker.OnFrame on \"hero\"")]
    [InlineData("expect error fell over", "a.play:1: expect error fell over: no such error was logged")]
    public void A_failing_step_says_where_and_what_it_found(string script, string failure) => Assert.StartsWith(failure, Play(script));

    [Theory]
    [InlineData("wait 1\njump", "a.play:2: nothing is known of \"jump\"")]
    [InlineData("click 5", "a.play:1: write click X Y, not \"click 5\"")]
    [InlineData("wait soon", "a.play:1: write wait SECONDS")]
    [InlineData("expect hero.steps", "a.play:1: write expect PATH == VALUE")]
    [InlineData("press", "a.play:1: write press NAME")]
    public void An_unreadable_line_is_named_before_anything_plays(string script, string failure) =>
        Assert.StartsWith(failure, Assert.Throws<PlayFailure>(() => new PlayScript("a.play", script)).Message);

    [Theory]
    [InlineData("--frobnicate", "There is no option \"--frobnicate\"")]
    [InlineData("--window 12", "--window needs WxH")]
    [InlineData("--data --seed 4", "--data needs DIR")]
    [InlineData("--seed", "--seed needs N")]
    [InlineData("--headless", "--headless needs --play FILE")]
    [InlineData("--sound a.wav", "--sound needs --headless")]
    public void Wrong_options_get_a_sentence(string words, string sentence)
    {
        Assert.Null(StartOptions.Parse(words.Split(' '), out string complaint));
        Assert.StartsWith(sentence, complaint);
    }

    [Fact]
    public void Options_are_read()
    {
        var options = StartOptions.Parse(["--window", "640x360", "--seed", "-4", "--scene", "first picture"], out _)!;
        Assert.Equal(((640, 360), -4, "first picture", false), (options.Window, options.Seed, options.Scene, options.IsHeadless));
    }

    [Fact]
    public void A_headless_game_fails_on_errors_that_nobody_took()
    {
        var game = new HeadlessGame();
        game.World.NewObject("hero").Add<Walker>();
        game.World.Input.Bindings = new Bindings().Add(1, "FALL", Key.F);
        game.Press("FALL");
        Assert.Contains("fell over", Assert.Throws<InvalidOperationException>(game.Dispose).Message);
    }
}
