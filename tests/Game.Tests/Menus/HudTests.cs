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
        Game.Run(0.042f);
        Assert.Equal(357, Bar.BarGhostRectTrans.Width);

        Bar.AnimateLifeChange(1, 1000);
        Assert.Equal(71, Bar.BarRectTrans.Width);                    // he lives, and that can be seen
        Bar.AnimateLifeChange(0, 1000);
        Game.Run(1);
        Assert.Equal((57, 357), (Bar.BarRectTrans.Width, Bar.BarGhostRectTrans.Width));
        Bar.AnimateLifeChange(1000, 1000);
        Assert.Equal(657, Bar.BarGhostRectTrans.Width);
    }

    [Fact]
    public void A_part_is_faint_while_the_hero_is_below_it_and_solid_again_soon_after()
    {
        var (camera, hero) = (GameCamera.Instance!, MainCharacter.Instance!);
        camera.Detach();
        var way = hero.Position - camera.ScreenToWorldPoint(new(420, 880));
        camera.Object.Position += way;
        Game.Run(0.5f);
        Assert.Equal((1, MustBeSeen.GONE), (AlphaOf("bag"), AlphaOf("purse")));
        InventoryManager.CoinAmount += 10;
        Game.Run(0.5f);
        Assert.Equal(MustBeSeen.LEGIBLE, AlphaOf("purse"));         // what has just changed
        Game.Run(4);
        Assert.Equal(MustBeSeen.GONE, AlphaOf("purse"));
        var lesson = ControllerHUD.Instance.Focus.Object;
        lesson.Active = true;
        Game.Run(1.5f);
        Assert.Equal(1, AlphaOf("purse"));                           // the lesson may speak of it
        lesson.Active = false;
        Game.Run(0.5f);
        camera.Object.Position -= way;
        Game.Run(1);
        Assert.Equal(MustBeSeen.GONE, AlphaOf("purse"));                        // or it would flicker over a fight
        Game.Run(1);
        Assert.Equal(1, AlphaOf("purse"));
    }

    [Fact]
    public void A_faded_part_stays_calm_in_a_fight_and_tells_its_news_afterwards()
    {
        var (camera, hero) = (GameCamera.Instance!, MainCharacter.Instance!);
        camera.Detach();
        var way = hero.Position - camera.ScreenToWorldPoint(new(420, 880));
        Fight.BeginIn(hero.Object);
        camera.Object.Position += way;
        Game.Run(0.5f);
        camera.Object.Position -= way;
        InventoryManager.CoinAmount += 10;
        Game.Run(2);
        Assert.Equal(MustBeSeen.GONE, AlphaOf("purse"));
        camera.Object.Position += way;
        Fight.EndIn(hero.Object);
        Game.Run(3);
        Assert.Equal(MustBeSeen.LEGIBLE, AlphaOf("purse"));
    }

    [Fact]
    public void What_the_large_map_has_covered_comes_back_at_once_also_in_a_fight()
    {
        GoTo("1_2");
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        Fight.BeginIn(MainCharacter.Instance!.Object);
        var map = ControllerHUD.Instance.MiniMapImage;
        map.ButtonMiniMapPressed();
        Game.Run(1);
        var (camera, box) = (GameCamera.Instance!, ScreenBox.Of(map.LargeWindow!));
        camera.Detach();
        camera.Object.Position += MainCharacter.Instance.Position - camera.ScreenToWorldPoint((box.LowerLeft + box.UpperRight) / 2);
        Game.Run(0.5f);
        Assert.Equal(0.12f, AlphaOf("hook"));           // the stick for throws
        Assert.True(map.TryPutLargeMapAway());
        Game.Run(1);
        Assert.True(AlphaOf("hook") >= 0.7f, $"{AlphaOf("hook")}");
        Assert.Equal(1, AlphaOf("window"));                          // it has shrunk past the hero
    }

    [Theory]
    [InlineData(1350, 400)]
    [InlineData(1720, 600)]                                              // where the stick for throws lies below it
    public void A_tap_on_the_large_map_puts_it_away(float x, float y)
    {
        GoTo("1_2");
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        var map = ControllerHUD.Instance.MiniMapImage;
        map.ButtonMiniMapPressed();
        Game.Run(0.5f);
        Assert.True(map.IsLarge);
        Game.Hands.Touch(x, y);
        Game.Run(0.1f);
        Game.Hands.LiftFinger();
        Game.Run(0.1f);
        Assert.False(map.IsLarge);
    }

    /// <summary>The entrance shows the name of the area first.</summary>
    [Fact]
    public void News_from_before_the_HUD_appears_can_still_be_read()
    {
        var (camera, hero) = (GameCamera.Instance!, MainCharacter.Instance!);
        camera.Detach();
        camera.Object.Position += hero.Position - camera.ScreenToWorldPoint(new(420, 880));
        InventoryManager.CoinAmount += 10;
        Game.Step();
        OnScreenController.Hide();
        Game.Run(6);
        OnScreenController.Show();
        Game.Run(1);
        Assert.Equal(MustBeSeen.LEGIBLE, AlphaOf("purse"));
    }

    [Fact]
    public void Parts_make_room_for_an_enemy_where_it_is_drawn_and_for_its_warning()
    {
        var enemy = Game.World.Content.Template("warrior").Copy(MainCharacter.Instance!.Position - new Vector3(0, 0, 1500)).Find<AbstractEnemy>()!;
        enemy.LifetimeController.InvokeOnActivate();
        Assert.Equal((1, 1), AlphasOver(enemy));
        enemy.ActivateAttackWarning(10);
        Assert.Equal((MustBeSeen.GONE, 1), AlphasOver(enemy));
        enemy.DeactivateAttackWarning();
        Assert.Equal((1, 1), AlphasOver(enemy));
        enemy.Object.Child("figure")!.LocalPosition += new Vector3(0, 200, 0);               // thrown, or in a jump
        Assert.Equal((MustBeSeen.GONE, 0.8f), AlphasOver(enemy));
        Fight.BeginIn(enemy.Object);
        Assert.Equal((MustBeSeen.GONE, 0.9f), AlphasOver(enemy));                           // how many hearts are left counts now

        (float Purse, float Hearts) AlphasOver(AbstractEnemy enemy) => (AlphaOfPurseOver(enemy.Position, 250), AlphaOf("hearts"));
    }

    [Fact]
    public void Over_people_a_part_stays_readable_and_over_a_closed_chest_half_of_it()
    {
        GoTo("Camp");
        Assert.Equal(MustBeSeen.READABLE, AlphaOfPurseOver(Game.World.FindObject("girl")!.Position));
        GoTo("2_3");
        Game.World.State.Do("place the bandstand/the collection 0 -500");
        Assert.Equal(MustBeSeen.LEGIBLE, AlphaOfPurseOver(PlayDeeds.FindObject("the bandstand/the collection").Position));
    }

    [Fact]
    public void Of_a_note_over_a_lever_only_the_paper_goes()
    {
        QuestTracker.Instance.TrackQuest(State.ActiveQuestProgresses[0]);
        Game.Run(8);
        var paper = QuestTracker.Instance.Object.FindBelow<UIHeightMirroring>()!.Object.Parent!.Child("paper")!.Find<UiImage>()!;
        float solid = paper.Color.A;
        var box = ScreenBox.Of(QuestTracker.Instance.ButtonObj.Find<UiRect>()!);
        Game.World.Content.Template("lever").Copy(GameCamera.Instance!.ScreenToWorldPoint((box.LowerLeft + box.UpperRight) / 2).RemoveY());
        Game.Run(0.5f);
        Assert.Equal((0.9f, 0.25f * solid), (AlphaOf("panel"), paper.Color.A));
    }

    [Fact]
    public void A_part_makes_room_for_a_lever_and_its_gate_until_they_are_done_with_and_a_little_for_loot()
    {
        const string LEVER = "levers/lever";
        GoTo("gallery gates");
        Game.World.State.Do($"place {LEVER} 300 -300");
        var place = PlayDeeds.FindObject(LEVER).Position;
        var gate = PlayDeeds.FindObject("levers/gate").Position;
        Assert.Equal((MustBeSeen.LEGIBLE, MustBeSeen.LEGIBLE), (AlphaOfPurseOver(gate), AlphaOfPurseOver(place)));
        PlayDeeds.Strike(LEVER, Interactors.LeverInteractor);
        Game.RunUntil(() => Clock.Scale == 0, 5);
        Game.RunUntil(() => Clock.Scale == 1 && OnScreenController.IsShowing, 20);           // its gates have been shown
        Assert.Equal((1, 1), (AlphaOfPurseOver(gate), AlphaOfPurseOver(place)));

        var loot = Game.World.NewObject("loot");
        loot.Position = place;
        DropItemManager.Instance.TryDropItems([new(Asset<AbstractItem>("Item_Coin_1"), 1)], loot, callDropItemEvent: false);
        Assert.Equal(MustBeSeen.READABLE, AlphaOfPurseOver(place, 30));
    }

    [Fact]
    public void A_banner_leaves_the_place_to_which_the_camera_brings_the_hero()
    {
        QuestStatus.Instance.AddNewStatus(new(Asset<QuestData>("B1_LowWater")), QuestStatus.QuestStatusTypes.QUEST_UPDATED);
        Game.Run(1);
        var banner = Game.Find("note").Find<UiRect>()!;
        var box = ScreenBox.Of(banner);
        var camera = GameCamera.Instance!;
        camera.Detach();
        camera.Object.Position += MainCharacter.Instance!.Position - camera.ScreenToWorldPoint((box.LowerLeft + box.UpperRight) / 2);
        Game.Run(0.1f);
        Assert.True(QuestStatus.IsShowing);
        Assert.False(MustBeSeen.Below(banner).IsHero);
    }

    private void GoTo(string scene)
    {
        Game.World.GoTo(scene);
        Game.Run(0.5f);
        Game.RunUntil(() => OnScreenController.IsShowing, 10);
    }

    private float AlphaOfPurseOver(Vector3 place, float below = 70)
    {
        var camera = GameCamera.Instance!;
        camera.Detach();
        camera.Object.Position += place - camera.ScreenToWorldPoint(new(420, 910 - below));
        Game.Run(1.8f);
        return AlphaOf("purse");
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

    [Fact]
    public void Holding_the_attack_without_energy_shakes_the_energy_bar_once()
    {
        var bar = EnergyBar.Instance.Object.Child("bar")!.Find<UiRect>()!;
        var rest = bar.AnchoredPosition;
        InventoryManager.SetItemOnInventory(new(Asset<Item_Upgrade_Energy>("Item_Upgrade_Energy"), 1));
        InventoryManager.EquipItem(Asset<AbstractWeapon>("Weapon_Hammer_Tier2_5"));
        Game.Hold("ATTACK", 0.2f);
        Game.Run(0.3f);
        Assert.Equal(rest, bar.AnchoredPosition);
        Game.Hands.Hold("ATTACK");
        Game.Run(0.5f);
        Assert.NotEqual(rest, bar.AnchoredPosition);
        Game.Run(1);
        Assert.Equal(rest, bar.AnchoredPosition);
    }

    [Fact]
    public void A_charge_that_fails_says_why_until_the_player_knows()
    {
        var energy = MainCharacter.Instance!.EnergyBarController;
        InventoryManager.SetItemOnInventory(new(energy.ItemUpgradeEnergy!, 1));
        InventoryManager.EquipItem(Asset<AbstractWeapon>("Weapon_Sword_2_Tier1_5"));

        Assert.Equal("", HintAfterHolding(0.5f));                            // a blow like any other
        Assert.Equal("HINT_CHARGE_NO_ENERGY", HintAfterHolding(1));
        energy.CompleteFillSpecialAttackBar();
        Assert.Equal("", HintAfterHolding(0.5f));
        Assert.Equal("HINT_CHARGE_TOO_SOON", HintAfterHolding(1));
        Assert.Equal("", HintAfterHolding(1.6f, brokenAfter: 0.6f));
        Assert.Equal("HINT_CHARGE_TOO_SOON", HintAfterHolding(1));

        Assert.Equal("", HintAfterHolding(1.5f));
        Assert.True(energy.CurrentEnergyBarValueFilled < energy.CurrentTotalEnergyBarValue);
        Assert.Equal("", HintAfterHolding(1));
        energy.CompleteFillSpecialAttackBar();
        Assert.Equal("", HintAfterHolding(1));
    }

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 1)]                                                    // who comes back may have forgotten
    public void Who_fails_again_and_again_is_told_a_few_times(bool hasLearntItBefore, int times)
    {
        if (hasLearntItBefore) Game.World.Settings.Set("KnowsSpecialAttack", 1);
        InventoryManager.SetItemOnInventory(new(Asset<Item_Upgrade_Energy>("Item_Upgrade_Energy"), 1));
        InventoryManager.EquipItem(Asset<AbstractWeapon>("Weapon_Sword_2_Tier1_5"));
        for (int i = 0; i < times; i++) Assert.Equal("HINT_CHARGE_NO_ENERGY", HintAfterHolding(1));
        Assert.Equal("", HintAfterHolding(1));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_lets_energy_run_over_is_reminded_when_nobody_hunts_him_but_never_beside_another_hint(bool isTrapped)
    {
        var (hero, hud) = (MainCharacter.Instance!, ControllerHUD.Instance);
        InventoryManager.SetItemOnInventory(new(hero.EnergyBarController.ItemUpgradeEnergy!, 1));
        InventoryManager.EquipItem(Asset<AbstractWeapon>("Weapon_Sword_2_Tier1_5"));
        hero.EnergyBarController.CompleteFillSpecialAttackBar();
        var enemy = Game.World.Content.Template("warrior").Copy(hero.Position + new Vector3(400, 0, 0)).Find<AbstractEnemy>()!;
        if (isTrapped) hud.ToggleTutorial(ControllerHUD.HudTutorialIds.EscapeTraps, true);
        else
        {
            enemy.LifetimeController.InvokeOnActivate();
            Game.RunUntil(() => Fight.IsHeroHunted, 3);
        }
        for (int i = 0; i < 10; i++) hero.EnergyBarController.FillSpecialAttackBar();
        Game.Run(0.1f);
        Assert.False(Reminder.Active);
        hud.ToggleTutorial(ControllerHUD.HudTutorialIds.EscapeTraps, false);
        enemy.Object.Destroy();
        Game.Run(0.1f);
        Assert.True(Reminder.Active);
    }

    /// <summary>For fingers, both lie beside the buttons.</summary>
    [Fact]
    public void A_hint_moves_off_the_card_of_a_new_thing()
    {
        var (hud, hint) = (ControllerHUD.Instance, Reminder.Find<UiRect>()!);
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        hud.ChargeHint.Tell(ChargeHint.Reasons.TooHeavy);
        Game.Run(0.1f);
        hud.ItemPopup.AddToPopupQueue(new(Asset<Item_Upgrade_Energy>("Item_Upgrade_Energy"), 1));
        Game.Run(1.5f);
        Assert.True(Reminder.Active && hud.ItemPopup.Object.Child("card")!.Active);
        Assert.False(hud.ItemPopup.LiesBelow(hint));
    }

    [Fact]
    public void A_hint_stays_where_it_is_read_also_when_the_hero_comes_below_it()
    {
        var (hint, camera) = (Reminder.Find<UiRect>()!, GameCamera.Instance!);
        ControllerHUD.Instance.ChargeHint.Tell(ChargeHint.Reasons.TooHeavy);
        Game.Run(0.1f);
        var (place, box) = (hint.AnchoredPosition, ScreenBox.Of(hint));
        camera.Detach();
        camera.Object.Position += MainCharacter.Instance!.Position - camera.ScreenToWorldPoint((box.LowerLeft + box.UpperRight) / 2);
        Game.Run(0.5f);
        Assert.Equal((true, true, place), (Reminder.Active, MustBeSeen.Below(hint).IsHero, hint.AnchoredPosition));
    }

    [Fact]
    public void A_card_comes_up_where_nobody_is()
    {
        var (popup, camera) = (ControllerHUD.Instance.ItemPopup, GameCamera.Instance!);
        var enemy = Game.World.Content.Template("warrior").Copy(camera.ScreenToWorldPoint(new(1700, 160)).RemoveY()).Find<AbstractEnemy>()!;
        Game.Run(0.1f);
        popup.AddToPopupQueue(new(Asset<AbstractItem>("Material_Rope"), 1));
        Game.Run(1.5f);
        Assert.Contains(enemy, ActiveEnemiesManager.VisibleEnemies);
        Assert.Equal(1, MustBeSeen.Below(popup.Object.Child("card")!.Find<UiRect>()!).Opacity);
    }

    private static SceneObject Reminder => ControllerHUD.Instance.ChargeHint.Object;

    private string HintAfterHolding(float seconds, float brokenAfter = 0)
    {
        Game.Hands.Hold("ATTACK");
        Game.Run(brokenAfter);
        if (brokenAfter > 0) MainCharacter.Instance!.ResetChargeSpecialAttack();             // as a hit does
        Game.Run(seconds - brokenAfter);
        Game.Hands.Release("ATTACK");
        Game.Run(0.1f);
        string key = Reminder.Active ? Reminder.Child("text")!.Find<LocalizedUIText>()!.LocalizationKey : "";
        Game.Run(5);
        Assert.False(Reminder.Active);
        return key;
    }

    [Fact]
    public void A_full_energy_bar_looks_full()
    {
        InventoryManager.SetItemOnInventory(new(Asset<Item_Upgrade_Energy>("Item_Upgrade_Energy"), 2));
        InventoryManager.EquipItem(Asset<AbstractWeapon>("Weapon_Hammer_Tier2_5"));
        MainCharacter.Instance!.EnergyBarController.CompleteFillSpecialAttackBar();
        Assert.Equal(1, EnergyBar.Instance.Object.Descendant("fill")!.Find<UiImage>()!.FillAmount);
    }

    [Fact]
    public void A_lure_that_has_run_out_makes_room_for_one_that_is_left()
    {
        var bomb = Asset<AbstractLure>("Lure_Bomb");
        InventoryManager.SetItemOnInventory(new(bomb, 0));
        InventoryManager.EquipItem(bomb);
        Game.Run(0.8f);
        Assert.IsType<Lure_Saw>(InventoryManager.SelectedLure);
    }

    [Fact]
    public void Loot_gets_one_card_for_each_kind_and_what_the_hero_cannot_carry_gets_none_as_gained()
    {
        var (wood, rope, bomb) = (Asset<AbstractItem>("Material_Driftwood"), Asset<AbstractItem>("Material_Rope"), Asset<AbstractItem>("Lure_Bomb"));
        InventoryManager.SetItemOnInventory(new(bomb, bomb.MaxAmount));
        var popup = ControllerHUD.Instance.ItemPopup;
        foreach (var item in new[] { wood, rope, wood, bomb, rope, wood, bomb }) popup.AddPickedUp(item);
        Game.Run(0.3f);
        popup.AddPickedUp(wood);

        var (card, seen) = (popup.Object.Child("card")!, new List<string>());
        for (float time = 0; time < 6.5f; time += Clock.Delta)
        {
            string text = $"{card.Child("name")!.Find<UiText>()!.Text}, {card.Child("class")!.Find<UiText>()!.Text}";
            if (!seen.Contains(text)) seen.Add(text);
            Game.Step();
        }
        Assert.Equal([$"{wood.ItemName} x4, {wood.ItemCategory}", $"{rope.ItemName} x2, {rope.ItemCategory}", $"{bomb.ItemName}, {GameTexts.UI("STORE_MAX_REACHED")}"], seen);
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

    [Fact]
    public void A_card_of_loot_leaves_a_hint_free_though_foes_stand_in_both_corners()
    {
        ControllerHUD.Instance.ToggleTutorial(ControllerHUD.HudTutorialIds.Attack, true);
        foreach (int x in (int[])[1700, 400]) Game.World.Content.Template("warrior").Copy(GameCamera.Instance!.ScreenToWorldPoint(new(x, 160)).RemoveY());
        Game.Run(0.1f);
        ControllerHUD.Instance.ItemPopup.AddToPopupQueue(new(Asset<AbstractItem>("Material_Rope"), 1));
        Game.Run(1.5f);
        Assert.False(ControllerHUD.Instance.ItemPopup.LiesBelow(Game.Find("hints").Child("attack")!.Find<UiRect>()!));
    }
}
