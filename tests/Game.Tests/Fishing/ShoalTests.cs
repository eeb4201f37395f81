namespace Corvane.Game.Tests.Fishing;

public sealed class ShoalTests() : ShoalFixture("the lady with the jellyfish/first shoal", -120, 330)
{
    [Fact]
    public void Every_hooked_fish_counts_and_those_that_only_jump_do_not()
    {
        var record = Fill(ShoalType.Normal, 5);
        Game.Run(15);
        for (int left = 5; left > 0; left--)
        {
            Assert.Equal(left, record.fishesAmount);
            Hook();
            Reel(well: left % 2 == 0);
        }
        Assert.False(Shoal.IsAlive);
    }

    [Fact]
    public void The_lesson_s_shoal_ends_with_two_catches_only()
    {
        Fill(ShoalType.Tutorial, 2);
        foreach (bool well in (bool[])[false, true, false, true])
        {
            Assert.True(Shoal.IsAlive);
            Hook();
            Reel(well);
        }
        Assert.False(Shoal.IsAlive);
    }

    [Fact]
    public void The_arrow_starts_after_the_countdown()
    {
        Fill(ShoalType.Normal, 5);
        Hook();
        Assert.InRange(Scene.TimeUntil(() => Ask("reel.turns") == "true"), 3.4, 3.8);
    }

    [Fact]
    public void A_finger_that_rests_on_the_attack_button_since_the_countdown_must_press_anew()
    {
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        Fill(ShoalType.Normal, 5);
        Hook();
        Game.Run(2);
        foreach (bool reels in (bool[])[false, true])
        {
            Game.Hands.Touch(1720, 890);
            Game.RunUntil(() => Ask("reel.turns") == "true", 3);
            Game.Run(0.4f);
            Assert.Equal((true, reels), (TouchButton_Attack.Instance.IsPressed, Ask("reel.line") != "72"));
            Game.Hands.LiftFinger();
            Game.Run(0.1f);
        }
    }

    [Fact]
    public void Whatever_covers_the_dial_stops_the_countdown()
    {
        Fill(ShoalType.Normal, 5);
        Hook();
        Game.Run(2);
        ConfirmationView.Instance.OpenView("?", "", "OK", null, true);
        Game.Run(5);
        Assert.Equal("false", Ask("reel.turns"));
        ConfirmationView.Instance.CallOkCancel();
        Assert.InRange(Scene.TimeUntil(() => Ask("reel.turns") == "true"), 1, 2.2);
    }

    [Fact]
    public void The_minimap_stays_away_from_the_dial()
    {
        Fill(ShoalType.Normal, 5);
        Game.RunUntil(() => Jumps, 8);
        Throw();
        Game.Run(3);
        Assert.Equal((true, false), (IsFishing, ControllerHUD.Instance.MiniMapHolder.Active));
        Game.Press("PAUSE");
        Game.Run(0.5f);
        Assert.True(ControllerHUD.Instance.MiniMapHolder.Active);
    }

    [Fact]
    public void A_hook_that_is_thrown_while_the_fish_hides_catches_nothing()
    {
        var record = Fill(ShoalType.Normal, 5);
        for (int i = 0; i < 8; i++)
        {
            Game.RunUntil(() => Shoal.ActualFish && !Jumps, 8);
            Game.Run(0.05f * i);                                     // longer, and it may jump before the hook is there
            if (!Jumps) Throw();
            Game.RunUntil(() =>
            {
                // the companion has a word on fish that don't bite
                if (DialogManager.IsDialogHappening && Clock.Frame % 10 == 0) Game.Press("TALK");
                return !Shoal.ActualFish;
            }, 8);
        }
        Assert.Equal(5, record.fishesAmount);
    }

    [Theory, InlineData("Lure_Bomb"), InlineData("Lure_Saw")]
    public void Other_heads_pass_through(string head)
    {
        Do($"receive {head} 5");
        Do($"equip {head}");
        var record = Fill(ShoalType.Normal, 5);
        Game.RunUntil(() => Jumps, 8);
        Throw();
        Game.Run(2);
        Assert.Equal(5, record.fishesAmount);
    }

    [Theory, InlineData("PAUSE"), InlineData("CANCEL_CAST"), InlineData("ROLL"), InlineData("hit")]
    public void Breaking_off_loses_the_fish_and_the_next_can_be_hooked(string how)
    {
        var record = Fill(ShoalType.Normal, 5);
        Hook();
        Game.Run(4);
        if (how == "hit") Scene.Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 1 }, hitFeedback: true, forceDamage: true);
        else Game.Press(how);
        Game.Run(0.2f);
        Assert.False(IsFishing);
        Game.Run(2);
        Assert.Equal(("player", false, 4), (Ask("control"), Scene.Hero.FishingRod.IsFishing, record.fishesAmount));
        Scene.Place("the lady with the jellyfish/first shoal", -120, 330);
        Hook();
    }

    [Theory, InlineData("F"), InlineData("pad.South"), InlineData("mouse.Left"), InlineData("finger")]
    public void A_press_leads_on_from_each_page_of_the_lesson_after_a_second(string hand)
    {
        State.SetNeedToSeeFishTutorial(true);
        Fill(ShoalType.Normal, 5);
        Hook();
        Game.RunUntil(() => Ask("reel.teaches") == "true", 5);
        for (int pages = 0; pages < 4; pages++)
        {
            Game.Press("F");
            Game.Run(1);
            Assert.Equal("true", Ask("reel.teaches"));
            if (hand != "finger") Game.Press(hand);
            else
            {
                Game.Hands.Touch(960, 540);
                Game.Step();
                Game.Hands.LiftFinger();
            }
        }
        Game.Run(0.1f);
        Assert.Equal("false", Ask("reel.teaches"));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_scene_may_end_under_the_open_dial(bool inLesson)
    {
        State.SetNeedToSeeFishTutorial(inLesson);
        Fill(ShoalType.Normal, 5);
        Hook();
        Game.Run(2);
        Scene.Reload();
        Game.Run(3);
        Assert.Equal(("player", false, false), (Ask("control"), IsFishing, PhysicsPauseManager.Instance.IsPaused));
    }

    [Fact]
    public void No_game_inherits_the_shoals_of_another()
    {
        Do("clock 2024-06-01T03:00:00");
        ShoalsManager.Instance.CheckLocalShoalDate();
        State.localShoals.Remove(State.localShoals.Keys.First()!);
        GameStateManager.BeginUnsavedGame();
        ShoalsManager.Instance.CheckLocalShoalDate();
        Assert.Equal(32, State.localShoals.Count);
    }

    [Fact]
    public void Chum_is_chosen_from_a_list_and_adds_two_fish_once()
    {
        Do("receive Chum_Abundance 2");
        var record = Fill(ShoalType.Normal, 5);
        Game.Run(1);
        foreach (string layer in (string[])["ChooseItemView", "ChooseItemView", "", ""])
        {
            Game.Press("F");
            Game.Run(1);
            Assert.Equal(layer, Ask("layers[0].name"));
        }
        Assert.Equal(7, record.fishesAmount);
    }

    [Fact]
    public void A_table_lasts_half_a_day()
    {
        Do("clock 2024-06-01T03:00:00");
        ShoalsManager.Instance.CheckLocalShoalDate();
        var morning = State.localShoals;
        foreach (char region in "1234") Assert.Equal(8, morning.Keys.Count(id => id[0] == region));
        Do("clock 2024-06-01T11:59:00");
        ShoalsManager.Instance.CheckLocalShoalDate();
        Assert.Same(morning, State.localShoals);
        Do("clock 2024-06-01T12:00:01");
        ShoalsManager.Instance.CheckLocalShoalDate();
        Assert.NotSame(morning, State.localShoals);
        Assert.Equal(new DateTime(2024, 6, 1, 12, 0, 0), State.localShoalDate);
    }

    [Fact]
    public void A_table_does_not_outlast_a_wrong_clock()
    {
        Do("clock 2031-06-01T13:00:00");
        ShoalsManager.Instance.CheckLocalShoalDate();
        var ofTheFuture = State.localShoals;
        Do("clock 2024-06-01T13:00:00");
        ShoalsManager.Instance.CheckLocalShoalDate();
        Assert.NotSame(ofTheFuture, State.localShoals);
        Assert.Equal(new DateTime(2024, 6, 1, 12, 0, 0), State.localShoalDate);
    }

    [Fact]
    public void A_local_shoal_that_is_fished_empty_leaves_the_table()
    {
        var local = Scene.Get<Puzzle_Shoal>("the lady with the jellyfish/shoal");
        local.Configure(MapRegion.Tropical, State.localShoals[local.Id] = new() { fishesAmount = 1 });
        Game.RunUntil(() => local.ActualFish && local.ActualFish.IsAboveWater, 8);
        local.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.Minigame_EndShoal);
        Assert.DoesNotContain(local.Id, State.localShoals.Keys);
    }
}

public sealed class ShoalSpotTests
{
    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(3)]
    public void Every_area_has_the_spots_that_are_drawn_from(int region)
    {
        foreach (var (area, spots) in ShoalsManager.LOCAL_SHOAL_AMOUNT_PER_AREA_PER_REGION[region])
        {
            using var game = GameHost.InScene(area);
            game.Run(0.1f);
            List<int> numbers = [.. ShoalsController.Instance!.Shoals.Where(shoal => !shoal.IsTutorialSpot && !shoal.IsTournamentSpot).Select(shoal => shoal.Index)];
            Assert.Equal((area, spots), (area, numbers.Count));
            for (int spot = 0; spot < spots; spot++) Assert.Contains(spot, numbers);
        }
    }
}
