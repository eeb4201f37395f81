using vorel.Corvane.PushableObject;

namespace Corvane.Game.Tests.Levels;

public sealed class GateTests : IDisposable
{
    private const float ABOUT = 0.06f;                   // seconds: each timer may end a frame late

    private readonly PlayedScene mScene = new("gallery gates");

    private HeadlessGame Game => mScene.Game;

    private bool IsOpen(string gate) => mScene.Get<IGate>(gate).IsOpened();

    public void Dispose() => mScene.Dispose();

    [Fact]
    public void A_showcase_keeps_its_times_and_is_shown_once()
    {
        var gate = mScene.Get<Puzzle_Gate>("levers/gate");
        var bars = new List<Animator>();
        gate.Object.FindAllBelow(bars);
        var camera = GameCamera.Instance!;
        var lamp = mScene.Get<LeverNormal>("levers/lever").Object.Descendant("lamp-on")!.Find<SpriteRenderer>()!;
        bool isRefreshed = false;
        AbstractGate.NavMeshRefreshed += () => isRefreshed = true;

        mScene.Strike("levers/lever");
        Game.RunUntil(() => Clock.Scale == 0, 1);
        Assert.False(OnScreenController.IsShowing);
        float now = 0;
        (float Time, Func<bool> IsSo)[] steps =
        [
            (0.2f, () => lamp.Sprite is not null), (0.3f, () => camera.IsMoving), (0.5f, gate.IsOpened), (1.3f, () => !camera.IsMoving), (1.4f, () => bars[0].CurrentState == "GateOpen"),
            (1.7f, () => bars[3].CurrentState == "GateOpen"), (2.3f, () => camera.IsMoving), (3.3f, () => Clock.Scale == 1),
        ];
        foreach (var (time, isSo) in steps) Assert.Equal(time, now += mScene.TimeUntil(isSo), ABOUT);
        Assert.True(OnScreenController.IsShowing && camera.IsAttached && !isRefreshed);
        Assert.Equal(0.05f, mScene.TimeUntil(() => isRefreshed), ABOUT);

        mScene.Strike("levers/lever");                           // the blow that the showcase has interrupted
        Game.Run(0.7f);
        Assert.True(gate.IsOpened());
        mScene.Strike("levers/lever");
        Game.RunUntil(() => !gate.IsOpened(), 1);
        Assert.Equal(1, Clock.Scale);
    }

    [Fact]
    public void A_hidden_gate_stands_open_and_fades_in_before_its_bars_rise()
    {
        var gate = mScene.Get<Puzzle_Gate>("crystals/hidden gate");
        var bar = gate.FindBelow<GateAnimationBridge>()!;
        var picture = bar.FindBelow<SpriteRenderer>()!;
        mScene.Place("crystals/hidden gate", 0, -120);
        Assert.Equal((true, 0f), (gate.IsOpened(), picture.Color.A));

        gate.ForceClose();
        Game.RunUntil(() => picture.Color.A == 1, 2);
        Assert.Equal((false, "GateOpen"), (gate.IsOpened(), bar.Find<Animator>()!.CurrentState));
        mScene.WatchShowcase();
        Assert.Equal("GateClose", bar.Find<Animator>()!.CurrentState);
    }

    [Fact]
    public void A_gate_that_waits_for_a_task_opens_with_it_and_stays_open()
    {
        var quest = GameConfigurations.Instance.AllQuests.First(quest => quest.Tasks.Any(task => task is TaskInteractData { Target.Name: nameof(TaskReceiver_VudOverTrail1) }))!;
        Game.World.State.Do($"quest {quest.Name} running");
        mScene.Place("crystals/tide mark", 0, -90);
        Game.Run(0.2f);
        for (int presses = 0; presses < 100 && !(IsOpen("crystals/quest gate") && Clock.Scale == 1); presses++)
        {
            Game.Press("F");
            Game.Run(0.3f);
        }
        Assert.Equal((true, 1f), (IsOpen("crystals/quest gate"), Clock.Scale));
        mScene.Reload();
        Assert.True(IsOpen("crystals/quest gate"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_showcase_and_the_window_of_a_new_item_take_turns(bool isGateFirst)
    {
        var gate = mScene.Get<Puzzle_Gate>("levers/gate");
        var window = ControllerHUD.Instance.ItemPopup.NewItem.Object;
        if (isGateFirst) gate.ForceAnimatedOpen();
        QuestSystemManager.EnqueueItem(new(Game.World.Content.Asset<AbstractItem>("Material_Rope"), 1), null);
        QuestSystemManager.RunQuestUpdatedSequence();
        Game.RunUntil(() => LayerManager.Instance.IsLayerAdded(window), 5);
        gate.ForceAnimatedOpen();
        for (int presses = 0; presses < 40; presses++)
        {
            Game.Press("F");
            Game.Run(0.25f);
            Assert.False(Clock.Scale == 0 && window.Find<Camera>()!.Enabled, "the window hangs over the showcase");
        }
        Assert.Equal((true, 1f, false), (gate.IsOpened(), Clock.Scale, QuestSystemManager.IsSequenceRunning));
    }

    [Fact]
    public void Two_gates_of_one_lever_are_shown_one_after_the_other()
    {
        var shown = new List<string>();
        foreach (string name in new[] { "twin gate", "other twin" }) mScene.Get<Puzzle_Gate>($"levers/{name}").GateCameraMovementFinished += () => shown.Add(name);
        mScene.Strike("levers/twin lever");
        mScene.WatchShowcase();
        Assert.Equal(["twin gate", "other twin"], shown);
        Assert.True(OnScreenController.IsShowing);
    }

    [Fact]
    public void A_gate_in_another_room_is_shown_and_stays_open_in_the_saved_game()
    {
        var sleeper = mScene.Get<AreaObjectLifetimeController>("locks/far gate");
        mScene.Strike("levers/far lever");
        Game.RunUntil(() => sleeper.CurrentState == ObjectLifetimeState.Activated, 3);
        mScene.WatchShowcase();
        Assert.Equal(ObjectLifetimeState.Slept, sleeper.CurrentState);

        mScene.Reload();
        Assert.True(IsOpen("locks/far gate") && mScene.Get<LeverNormal>("levers/far lever").IsLeverOn);
        Assert.False(IsOpen("levers/gate"));
    }

    [Fact]
    public void A_scene_that_ends_during_a_showcase_gives_time_and_controls_back()
    {
        mScene.Strike("levers/twin lever");
        Game.RunUntil(() => Clock.Scale == 0, 1);
        mScene.Reload();
        Assert.Equal(1, Clock.Scale);
    }

    [Fact]
    public void A_hero_who_dies_while_a_gate_is_shown_comes_back()
    {
        mScene.KillHero();
        mScene.Strike("levers/lever");
        mScene.WatchShowcase();
        Game.RunUntil(() => !mScene.Hero.IsDying && OnScreenController.IsShowing, 15);
        Assert.Equal(1, Clock.Scale);
    }

    [Theory]
    [InlineData(Interactors.LeverInteractor, false)]
    [InlineData(Interactors.LeverRustInteractor, true)]
    public void Only_heavy_blows_move_a_rusty_lever(Interactors blow, bool moves)
    {
        mScene.Strike("levers/rusty lever", blow, Interactors.LeverInteractor);
        Assert.Equal(moves ? "ACTIVATING" : "FAIL_ACTIVATE", mScene.Get<LeverRust>("levers/rusty lever").StateMachine.CurrentState!.StateKey.StateName);
    }

    [Fact]
    public void A_gate_that_remembers_stays_open_when_its_lever_goes_back()
    {
        var lever = mScene.Get<LeverRust>("levers/rusty lever");
        foreach (bool isOn in new[] { true, false })
        {
            mScene.Strike("levers/rusty lever", Interactors.LeverRustInteractor);
            Game.RunUntil(() => lever.IsLeverOn == isOn && Clock.Scale == 1, 10);
            Game.Run(2);
            Assert.True(IsOpen("levers/rusty gate"));
        }
    }

    [Fact]
    public void A_spring_button_rises_when_its_visitor_leaves_or_vanishes()
    {
        mScene.Place("levers/spring");
        Game.RunUntil(() => IsOpen("levers/spring gate"), 1);
        mScene.Place("levers/spring", 0, -150);
        Assert.False(IsOpen("levers/spring gate"));

        mScene.Place("levers/spring");
        Game.RunUntil(() => IsOpen("levers/spring gate"), 1);
        mScene.Hero.SceneColliderContainer.Collider.Enabled = false;
        Game.RunUntil(() => !IsOpen("levers/spring gate"), 0.2f);
    }

    [Fact]
    public void A_box_goes_back_when_the_hero_leaves_its_room_unless_it_holds_a_button()
    {
        const string ROOM = "the box that wanted to be a key";
        mScene.GoTo("1_2");
        var (box, button) = (mScene.Get<PushableStatue>($"{ROOM}/idle box"), mScene.Get<Puzzle_Button>($"{ROOM}/button"));
        var home = box.Object.Position;
        mScene.Place($"{ROOM}/signpost", 0, -100);
        box.Object.Position = button.Object.Position;
        Game.RunUntil(() => button.IsActivated, 1);
        mScene.WatchShowcase();
        box.Find<Collider>()!.Enabled = false;           // as long as a hook pulls it
        Game.Run(0.2f);
        box.Object.Position += new Vector3(-100, 0, 100);
        box.Find<Collider>()!.Enabled = true;
        Visit();
        Assert.Equal(home, box.Object.Position);

        box.Object.Position = button.Object.Position;
        Game.RunUntil(() => button.IsActivated, 1);
        Visit();
        Assert.True(button.IsActivated && Vector3.Distance(box.Object.Position, button.Object.Position) < 1);

        mScene.Reload();                                 // the press is saved, the box isn't
        Game.Run(0.5f);
        Assert.Equal((true, home), (mScene.Get<Puzzle_Button>($"{ROOM}/button").IsActivated, mScene.Get<PushableStatue>($"{ROOM}/idle box").Object.Position));

        void Visit()
        {
            mScene.Place("the foot of the hill/slug 2", -300);
            Game.Run(0.5f);
            mScene.Place($"{ROOM}/signpost", 0, -100);
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void A_box_that_the_hero_pushes_through_a_door_goes_back()
    {
        const string ROOM = "the box that wanted to be a key";
        mScene.GoTo("1_2");
        var box = PlayDeeds.FindObject($"{ROOM}/idle box");
        var home = box.Position;
        mScene.Place($"{ROOM}/signpost", -64, -900);
        box.Position = mScene.Hero.Position + new Vector3(0, 0, -60);
        Game.Hands.Hold("DOWN");
        Game.RunUntil(() => SubAreaManager.Instance!.CurrentSubArea!.Identification.Name != ROOM, 5);
        Assert.Equal(home, box.Position);
    }

    [Fact]
    public void Ordered_buttons_rise_after_a_wrong_press_and_clear_after_the_right_ones()
    {
        var (first, third) = (mScene.Get<Puzzle_Button>("levers/first"), mScene.Get<Puzzle_Button>("levers/third"));
        mScene.Place("levers/first");
        mScene.Place("levers/third");
        Assert.Equal(0.5f, mScene.TimeUntil(() => !first.IsActivated), ABOUT);
        Game.Run(1);
        Assert.False(third.IsActivated);                 // though the hero still stands on it

        foreach (string button in new[] { "first", "second", "third" })
        {
            Game.Run(1);
            mScene.Place($"levers/{button}");
        }
        Assert.Equal(0.5f, mScene.TimeUntil(() => Clock.Scale == 0), ABOUT);
        mScene.WatchShowcase();
        mScene.Reload();
        Game.Run(0.5f);
        Assert.True(IsOpen("levers/ordered gate"));
    }

    [Fact]
    public void A_timed_gate_shows_each_change_and_shuts_unless_the_hero_is_through()
    {
        mScene.Strike("levers/hourglass");
        mScene.WatchShowcase();
        Game.Run(2);
        mScene.Strike("levers/hourglass");               // winds it up again, without shutting the gate
        Assert.Equal(3.2f, mScene.TimeUntil(() => !IsOpen("levers/timed gate")), 0.1f);
        mScene.WatchShowcase();

        mScene.Strike("levers/hourglass");
        mScene.WatchShowcase();
        mScene.Place("levers/timed gate");
        Game.Run(5);
        Assert.True(IsOpen("levers/timed gate"));
    }

    [Fact]
    public void Coloured_levers_turn_together_and_swap_the_gates()
    {
        mScene.Place("locks/colour lever", 0, -100);
        foreach (var (lever, isRed) in new[] { ("other colour lever", true), ("colour lever", false) })
        {
            Assert.Equal((!isRed, isRed), (IsOpen("locks/red gate"), IsOpen("locks/yellow gate")));
            mScene.Strike($"locks/{lever}");
            Assert.Equal(0.3f, mScene.TimeUntil(() => IsOpen("locks/red gate") == isRed), ABOUT);
        }
    }

    [Fact]
    public void A_wall_of_fire_burns_comes_back_and_stays_out_once_passed()
    {
        int life = mScene.Hero.CurrentLife;
        mScene.Place("locks/wall of fire", 0, -55);
        Game.RunUntil(() => mScene.Hero.CurrentLife < life, 0.5f);
        Game.Run(3);

        foreach (float seconds in new[] { 3f, 3.5f })    // each failed run gives half a second more
        {
            mScene.Strike("locks/pole");
            mScene.WatchShowcase();
            Assert.Equal(seconds + 0.5f, mScene.TimeUntil(() => Clock.Scale == 0), 0.1f);         // with the time that the pole takes to go down
            mScene.WatchShowcase();                      // of the fire that comes back
            Assert.False(IsOpen("locks/wall of fire"));
        }

        mScene.Strike("locks/pole");
        mScene.WatchShowcase();
        mScene.Place("locks/wall of fire");
        Game.Run(8);
        Assert.True(IsOpen("locks/wall of fire"));
        mScene.Reload();
        Assert.True(IsOpen("locks/wall of fire") && !mScene.Get<Puzzle_Firewall_Switch>("locks/pole").IsHittable);
    }

    [Fact]
    public void A_pattern_of_linked_levers_takes_one_hit_at_a_time()
    {
        bool IsOn(string lever) => mScene.Get<LeverNormal>($"locks/{lever}").IsLeverOn;
        mScene.Place("locks/middle", 0, -100);
        mScene.Strike("locks/left");
        mScene.Strike("locks/right");
        Game.Run(0.35f);
        mScene.Strike("locks/left");                             // the end of the same combo
        Game.Run(0.6f);
        Assert.Equal((true, true, false), (IsOn("left"), IsOn("middle"), IsOn("right")));

        mScene.Place("locks/again");
        Game.Run(0.6f);
        mScene.Strike("locks/middle");
        mScene.WatchShowcase();
        Assert.True(IsOpen("locks/pattern gate"));
    }

    [Theory]
    [InlineData("locks/key gate", true)]
    [InlineData("locks/locked gate", false)]
    public void A_key_gate_takes_its_key_and_knows_by_that_that_it_is_open(string gate, bool hasKey)
    {
        mScene.Place(gate, 0, -90);
        mScene.Get<Gate_Key>(gate).TryPlayerInteracted();
        Assert.True(DialogManager.IsDialogHappening);
        mScene.Reload();
        mScene.Place(gate, 0, -90);
        Assert.Equal(hasKey, IsOpen(gate));
    }

    [Fact]
    public void The_crystals_turn_their_flames_outwards_and_go_back_to_their_pools()
    {
        var crystal = Game.Find<RotatoryCrystal>();
        Game.RunUntil(() => crystal.StateMachine.CurrentState!.StateKey.StateName == "ROTATING", 10);
        var flames = new List<Attack_RotatoryCrystal>();
        Game.World.FindAll(flames);
        Assert.Equal(3, flames.Count);
        Game.RunUntil(() => !crystal.Object.ActiveInHierarchy, 10);
        Assert.Null(Game.World.Find<RotatoryCrystalMini>());
        Assert.Null(Game.World.Find<Attack_RotatoryCrystal>());

        Game.Run(1.5f);
        var ring = new List<RotatoryCrystalMini>();
        Game.World.FindAll(ring);
        Assert.Equal(4, ring.Count);
    }
}

public sealed class SluiceTests
{
    [Fact]
    public void Each_lever_flips_its_gates_and_a_saved_game_finds_them_so()
    {
        using var scene = new PlayedScene("2_3");
        (bool, bool, bool) Gates() => (IsOpen("first"), IsOpen("second"), IsOpen("third"));
        bool IsOpen(string gate) => scene.Get<IGate>($"the sluices/{gate} gate").IsOpened();

        scene.Place("the sluices/lever on the bank", 0, -80);
        scene.Protect();
        scene.Strike("the sluices/lever in the water");
        scene.WatchShowcase();
        Assert.Equal((true, false, true), Gates());
        scene.Strike("the sluices/lever on the bank");
        scene.WatchShowcase();
        Assert.Equal((true, true, false), Gates());
        scene.Reload();
        Assert.Equal((true, true, false), Gates());
    }
}
