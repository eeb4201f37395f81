using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Menus;

public sealed class HudTests : MenuTestBase
{
    private static BigLifeBar Bar => BigLifeBar.Instance;

    [Fact]
    public void The_white_bar_of_a_boss_waits_three_seconds_from_the_first_hit_and_never_for_a_gain()
    {
        Bar.AnimateLifeChange(800, 1000);
        Game.Run(2);
        Bar.AnimateLifeChange(500, 1000);
        Game.Run(0.9f);
        Assert.Equal((357, 657), (Bar.BarRectTrans.Width, Bar.BarGhostRectTrans.Width));
        Game.RunUntil(() => Bar.BarGhostRectTrans.Width < 657, 0.15f);
        Assert.True(Bar.BarGhostRectTrans.Width > 357);
        Game.Run(0.1f);
        Assert.Equal(357, Bar.BarGhostRectTrans.Width);

        Bar.AnimateLifeChange(0, 1000);
        Game.Run(1);
        Assert.Equal((57, 357), (Bar.BarRectTrans.Width, Bar.BarGhostRectTrans.Width));
        Bar.AnimateLifeChange(1000, 1000);
        Assert.Equal(657, Bar.BarGhostRectTrans.Width);
    }

    [Theory]
    [InlineData("hero")]
    [InlineData("enemy")]
    public void A_part_is_half_transparent_while_somebody_is_below_it(string who)
    {
        var camera = GameCamera.Instance!;
        camera.Detach();
        var belowPurse = camera.ScreenToWorldPoint(new(420, 880));
        Character somebody = who == "hero" ? MainCharacter.Instance! : SpawnerManager.SpawnEnemy<Enemy_Slug_Regular>(belowPurse)!;
        var way = somebody.Position - belowPurse;
        camera.Object.Position += way;
        Game.Run(0.5f);
        Assert.Equal((1, 0.5f), (AlphaOf("bag"), AlphaOf("purse")));
        camera.Object.Position += new Vector3(0, 0, 3000);
        Game.Run(0.5f);
        Assert.Equal(1, AlphaOf("purse"));
    }

    [Fact]
    public void A_banner_does_not_bring_the_map_back_into_the_fight_with_a_boss()
    {
        GoTo("2_3_1");
        ControllerHUD.Instance.CheckpointIndicator.Show("CHECKPOINT");
        Game.World.State.Do("place the flattest kingdom/audience -400 0");
        Game.RunUntil(() => !OnScreenController.IsShowing, 2);
        for (int presses = 0; presses < 100 && !OnScreenController.IsShowing; presses++)
        {
            Game.Press("COMMIT");
            Game.Run(0.3f);
        }
        Game.Run(3);
        Assert.False(ControllerHUD.Instance.MiniMapHolder.Active);
        Assert.StartsWith("Puzzle_ChallengeRoom_Boss", Game.World.State.Find("held.map")!.GetValue<string>());
        GoTo("1_2");
        Assert.True(ControllerHUD.Instance.MiniMapHolder.Active);
    }

    [Fact]
    public void A_tap_on_the_large_map_puts_it_away()
    {
        GoTo("1_2");
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        var map = ControllerHUD.Instance.MiniMapImage;
        map.ButtonMiniMapPressed();
        Game.Run(0.5f);
        Assert.Equal(MapViewsMode.Expanded, State._currentMapViewMode);
        Game.Hands.Touch(1350, 400);
        Game.Run(0.1f);
        Game.Hands.LiftFinger();
        Game.Run(0.1f);
        Assert.Equal(MapViewsMode.Minimized, State._currentMapViewMode);
    }

    private void GoTo(string scene)
    {
        Game.World.GoTo(scene);
        Game.Run(0.5f);
        Game.RunUntil(() => OnScreenController.IsShowing, 10);
    }

    private float AlphaOf(string part)
    {
        var veils = new List<HudVeil>();
        Game.World.FindAll(veils);
        return veils.Find(veil => veil.Name == part)!.Find<CanvasGroup>()!.Alpha;
    }

    [Fact]
    public void A_small_life_bar_goes_home_a_while_after_the_last_hit_and_tells_its_owner_once()
    {
        var bar = PoolManager.Instance.PopWithoutPoolElement<TemporaryLifeBar>()!;
        int told = 0;
        bar.EventBarDied += () => told++;
        Game.Run(2);
        bar.SetNewPercentage(0.5f);
        Game.Run(2);
        Assert.Equal(0, told);
        Game.Run(1.1f);
        bar.OnOwnerDied();
        Assert.Equal((1, false), (told, bar.IsRunning));
    }

    private sealed record Sign(string InteractSubtitle) : IHasInteractSubtitle;

    [Fact]
    public void A_prompt_goes_with_its_scene()
    {
        var prompt = ControllerHUD.Instance.Subtitles;
        var hidden = prompt.Holder.AnchoredPosition;
        foreach (var leave in new[] { () => Game.World.GoTo("1_2"), () => TransitionLevelManager.ChangeScene(AreaData.CurrentArea()) })      // the second fades for a second
        {
            prompt.ShowMessage(new Sign("Read"));
            Game.Run(0.5f);
            leave();
            Game.Run(0.5f);
            Assert.Equal(hidden, prompt.Holder.AnchoredPosition);
        }
    }

    [Fact]
    public void An_empty_heart_says_so_and_an_upgrade_that_unlocks_no_heart_still_ends()
    {
        var hero = MainCharacter.Instance!;
        hero.CurrentLife = 300;
        hero.CurrentLife = 200;
        Assert.Equal("Empty", HeartContainer.Instance.Object.Child("heart 5")!.Find<Animator>()!.CurrentState);
        bool hasEnded = false;
        HeartContainer.Instance.UpgradeStats(() => hasEnded = true);
        Assert.True(hasEnded);
    }

    [Fact]
    public void A_press_on_the_weapon_button_swaps_without_striking_or_charging_and_challenges_have_no_such_button()
    {
        var (hero, first) = (MainCharacter.Instance!, InventoryManager.SelectedWeapon);
        InventoryManager.SetItemOnInventory(new(Asset<Item_Upgrade_Energy>("Item_Upgrade_Energy"), 3));
        hero.EnergyBarController.CompleteFillSpecialAttackBar();
        InventoryManager.EquipItem(Asset<AbstractWeapon>("Weapon_Hammer_Tier2_5"));
        Game.Step();
        Game.Hands.Point(92, 90);
        Game.Hands.Hold("mouse.Left");
        Game.Run(0.5f);
        Assert.False(hero.IsSpecialAttackTriggered);
        Game.Hands.Release("mouse.Left");
        Game.Run(0.1f);
        Assert.Same(first, InventoryManager.SelectedWeapon);
        Assert.IsType<VudOverState_Idle>(hero.StateMachine.CurrentState);

        Game.World.GoTo("1_4_C1");
        Game.Run(0.1f);
        OnScreenController.Show();
        Game.Step();
        Assert.False(SwapWeaponButton.Instance.Object.Child("button")!.Active);
    }

    [Theory]
    [InlineData(0.4f)]
    [InlineData(1)]
    [InlineData(1.6f)]                                                        // more than fits
    public void The_energy_bar_shows_how_much_is_stored(float share)
    {
        var energy = MainCharacter.Instance!.EnergyBarController;
        InventoryManager.SetItemOnInventory(new(Asset<Item_Upgrade_Energy>("Item_Upgrade_Energy"), 2));
        var weapon = Asset<AbstractWeapon>("Weapon_Hammer_Tier2_5");
        InventoryManager.EquipItem(weapon);
        float capacity = energy.CurrentTotalEnergyBarValue, cost = weapon.EnergyCostToSpecialAttack;
        energy.CurrentEnergyBarValueFilled = share * capacity;
        Assert.Equal(Math.Min(1, share), FillOf("fill"), 0.001f);
        Assert.Equal(MathF.Floor(energy.CurrentEnergyBarValueFilled / cost) * cost / capacity, FillOf("ready"), 0.001f);

        static float FillOf(string part) => EnergyBar.Instance.Object.Descendant(part)!.Find<UiImage>()!.FillAmount;
    }

    [Fact]
    public void A_lure_that_has_run_out_makes_room_for_one_that_is_left()
    {
        InventoryManager.EquipItem(Game.World.Content.Assets<Lure_Hook>()[0]);
        var bomb = Asset<AbstractLure>("Lure_Bomb");
        InventoryManager.SetItemOnInventory(new(bomb, 0));
        InventoryManager.EquipItem(bomb);
        Game.Run(0.8f);
        Assert.IsType<Lure_Saw>(InventoryManager.SelectedLure);
    }

    [Fact]
    public void Everything_that_is_picked_up_gets_a_card_for_a_second_one_after_the_other()
    {
        var (wood, rope) = (Asset<AbstractItem>("Material_Driftwood"), Asset<AbstractItem>("Material_Rope"));
        var popup = ControllerHUD.Instance.ItemPopup;
        foreach (var item in new ItemAmount[] { new(wood, 1), new(rope, 3), new(wood, 1) }) popup.AddToPopupQueue(item);
        var (card, seen) = (popup.Object.Child("Content")!, new List<string>());
        for (float time = 0; time < 6.5f; time += Clock.Delta)
        {
            Game.Step();
            string text = card.Child("ItemName")!.Find<UiText>()!.Text;
            if (card.Active && (seen.Count == 0 || seen[^1] != text)) seen.Add(text);
        }
        Assert.Equal([wood.ItemName, $"{rope.ItemName} x3", wood.ItemName], seen);
        Assert.True(card.Find<UiRect>()!.AnchoredPosition.Y < 0);            // the last one has gone
    }

    [Fact]
    public void A_hint_for_fingers_shows_the_weapon_that_is_on_the_attack_button()
    {
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        var hud = ControllerHUD.Instance;
        foreach (string weapon in (string[])["Weapon_Sword_1_Tier1", "Weapon_Polearm_Tier2"])
        {
            InventoryManager.EquipItem(Asset<AbstractWeapon>(weapon));
            hud.ToggleTutorial(ControllerHUD.HudTutorialIds.Attack, true);
            Game.Step();
            string shown = hud.MobileAttackButton.Child("sign")!.Find<UiImage>()!.Sprite!.Name;
            Assert.Equal($"<sprite name={shown}>", hud.AttackTutorial.Child("picture")!.Find<UiText>()!.Text);
            hud.ToggleTutorial(ControllerHUD.HudTutorialIds.Attack, false);
        }
    }
}
