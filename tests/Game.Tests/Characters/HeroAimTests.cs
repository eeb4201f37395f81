using Corvane.Game.Tests.Enemies;
using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;
using static LastInputOrigin;

namespace Corvane.Game.Tests.Characters;

/// <summary>Where blows go: each rule of the hero's aim, in open ground.</summary>
public sealed class HeroAimTests : IDisposable
{
    private readonly Ring mRing = new();

    public void Dispose() => mRing.Dispose();

    private HeadlessGame Game => mRing.Game;
    private MainCharacter Hero => mRing.Hero;

    /// <summary>The rule that the latest blow followed.</summary>
    private string? Rule => Game.World.State.Find("hero.blow")?.ToString();

    private float CosineTo(Component target) => Vector3.Dot(Hero.LookingAngleInRadians.Build3DDirection(), (target.Object.Position - Hero.Position).NormalizedIgnoringY());

    private void Walk(eInputOrigin device, float east, float seconds = 0.05f)
    {
        LastInputOrigin.Instance.SetLastInput(device);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, east);
        Game.Run(seconds);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, 0);
    }

    private void Strike(eStateMachineMessage blow = InputAttack)
    {
        Hero.StateMachine.InterpretMessage(blow);
        Game.Run(0.2f);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, 0);
        Game.Run(0.3f);
    }

    [Theory]
    [InlineData(eInputOrigin.Touch, InputAttack, "AtEnemyInReach")]
    [InlineData(eInputOrigin.Touch, ReleaseSpecialAttack, "AtEnemyInReach")]
    [InlineData(eInputOrigin.Mouse, InputAttack, "AtEnemyInReach")]
    [InlineData(eInputOrigin.Gamepad, InputAttack, "AtEnemyInReach")]
    [InlineData(eInputOrigin.Gamepad, InputAttack, "AtEnemyInReach", 0, -310)]           // seen as near as 220 to the east
    [InlineData(eInputOrigin.Touch, InputAttack, "AtEnemyBesideHim", 1)]
    [InlineData(eInputOrigin.Gamepad, InputAttack, "", 1)]               // its stick is exact
    public void A_blow_that_would_strike_nothing_turns_to_the_enemy_beside_him(eInputOrigin device, eStateMachineMessage blow, string rule, float east = 0, float north = 135)
    {
        if (blow == ReleaseSpecialAttack) InventoryManager.EquipItem(Game.World.Content.Asset<AbstractItem_Equipable>("Weapon_Axe_Tier2_5"));
        InventoryManager.SetItemOnInventory(new(Hero.EnergyBarController.ItemUpgradeEnergy!, 3));
        Hero.EnergyBarController.CompleteFillSpecialAttackBar();
        Game.Press("ATTACK");                                            // he knows the key
        Game.Run(1);
        Walk(device, 1, 0.5f);
        Game.Run(0.3f);
        var slug = mRing.Place<Enemy_Slug_Regular>(-20, north);
        Walk(device, 1);
        if (east == 0) Game.Run(0.1f);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, east);
        int life = slug.CurrentLife;
        Strike(blow);
        Assert.Equal((rule, rule != ""), (Rule ?? "", slug.CurrentLife < life));
    }

    [Theory]
    [InlineData(eInputOrigin.Touch, ReleaseSpecialAttack, 0, "AtEnemyInReach")]
    [InlineData(eInputOrigin.Gamepad, ReleaseSpecialAttack, 0, "AtEnemyInReach")]
    [InlineData(eInputOrigin.Gamepad, ReleaseSpecialAttack, 1, "")]      // he says where
    [InlineData(eInputOrigin.Touch, InputAttack, 0, "AtEnemyInReach")]
    [InlineData(eInputOrigin.Gamepad, ReleaseSpecialAttack, 0, "", -500)]                        // he couldn't reach him
    public void A_blow_turns_to_whom_he_has_rolled_away_from(eInputOrigin device, eStateMachineMessage blow, float east, string rule, float foe = -300)
    {
        InventoryManager.EquipItem(Game.World.Content.Asset<AbstractItem_Equipable>("Weapon_Sword_2_Tier1_5"));
        InventoryManager.SetItemOnInventory(new(Hero.EnergyBarController.ItemUpgradeEnergy!, 1));
        Hero.EnergyBarController.CompleteFillSpecialAttackBar();
        Walk(device, 1, 0.5f);
        Game.Run(0.5f);
        mRing.Place<Enemy_Slug_Regular>(foe);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, east);
        Game.Run(0.05f);
        Strike(blow);
        Assert.Equal(rule, Rule ?? "");
    }

    /// <summary>Until all of them change places: then nobody knows which one it is.</summary>
    [Fact]
    public void An_illusion_that_a_blow_has_shown_up_draws_no_more_blows()
    {
        Walk(eInputOrigin.Touch, 1);
        var copy = mRing.Place<Enemy_Lobster_Spellcaster_Copy>(-20, 135);
        string?[] rules = ["AtEnemyBesideHim", null, null, "AtEnemyBesideHim"];
        for (int i = 0; i < rules.Length; i++)
        {
            if (i == 3) copy.StartPreWarpState(new(copy.Position));
            Game.Run(2);
            copy.Position = Hero.Position + new Vector3(-20, 0, 135);
            Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, 1);
            Game.Step();
            Strike();
            Assert.Equal((i, rules[i]), (i, Rule));
        }
    }

    /// <summary>He has walked east and then turned to whom he strikes.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void A_roll_without_a_direction_goes_where_he_looks(float stick, bool isWest)
    {
        Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, true);
        Walk(eInputOrigin.Gamepad, 1);
        mRing.Place<Enemy_VovOza_Melee_Big>(-150);
        Game.Run(0.5f);
        Strike();
        Game.Run(0.3f);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, stick);
        float from = Hero.Position.X;
        Game.Run(0.05f);
        Hero.StateMachine.InterpretMessage(InputRoll);
        Game.Run(0.2f);
        Assert.Equal(isWest, Hero.Position.X < from);
    }

    [Fact]
    public void A_roll_that_is_asked_for_in_a_hit_goes_where_the_player_steered_then()
    {
        Game.Click(400, 540);
        Game.Run(0.3f);
        Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 1 });
        Game.Hands.Hold("UP");
        Game.Press("ROLL");
        Game.Run(0.1f);
        Game.Hands.Release("UP");
        Game.RunUntil(() => Hero.StateMachine.CurrentState is VudOverState_Rolling, 1);
        var from = Hero.Position;
        Game.Run(0.2f);
        Assert.True(Vector3.Dot((Hero.Position - from).NormalizedIgnoringY(), Vector3.UnitZ) > 0.9f);
    }

    [Theory]
    [InlineData(200, 0, true)]
    [InlineData(200, 1, true)]
    [InlineData(600, 0, false)]
    public void A_blow_that_strikes_somebody_goes_to_nobody_else(float distance, float east, bool isHit)
    {
        Walk(eInputOrigin.Touch, 1);
        var ahead = mRing.Place<Enemy_VovOza_Melee_Small>(distance);
        mRing.Place<Enemy_Slug_Regular>(10, 130);
        Walk(eInputOrigin.Touch, 1);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, east);
        Strike();
        Assert.Equal(isHit, CosineTo(ahead) > 0.9f);
    }

    /// <summary>Each blow pushes him a little aside, and the hero takes a step: he must stay face to face with him, not walk past.</summary>
    [Fact]
    public void A_combo_without_a_direction_follows_who_stands_half_beside_him()
    {
        Walk(eInputOrigin.Gamepad, 1);
        var crab = mRing.Place<Enemy_Crab_Big>(130, 50);
        for (int i = 0; i < 6; i++) Strike();
        Assert.InRange(CosineTo(crab), 0.95f, 1.01f);
    }

    [Fact]
    public void A_combo_without_a_direction_stays_with_whom_it_has_pushed_away_though_another_is_nearer()
    {
        Walk(eInputOrigin.Gamepad, 1);
        var struck = mRing.Place<Enemy_VovOza_Melee_Big>(150);
        Game.Run(0.3f);
        Strike();
        struck.Position = Hero.Position + new Vector3(280, 0, 0);
        mRing.Place<Enemy_Slug_Regular>(-150);
        Strike();
        Assert.True(CosineTo(struck) > 0.9f);
    }

    /// <summary>A blow has pushed him out of touch, and no thumb is exact.</summary>
    [Theory]
    [InlineData(eInputOrigin.Touch)]
    [InlineData(eInputOrigin.Gamepad)]
    public void A_direction_that_points_roughly_at_an_enemy_in_reach_means_him(eInputOrigin device)
    {
        Walk(device, 1);
        mRing.Place<Enemy_Crab_Big>(180, 165);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, 1);
        Strike();
        Assert.Equal("AtEnemyBesideHim", Rule);
    }

    /// <summary>Heads are seen north of the feet, and the arc lies flat.</summary>
    [Theory]
    [InlineData(-150, true)]
    [InlineData(150, false)]
    public void A_blow_strikes_whose_face_its_arc_is_seen_to_cross(float north, bool isStruck)
    {
        Walk(eInputOrigin.Gamepad, 1);
        var zombie = mRing.Place<Enemy_Zombie_Melee_Big>(100, north);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, 1);
        int life = zombie.CurrentLife;
        Strike();
        Assert.Equal(isStruck, zombie.CurrentLife < life);
    }

    /// <summary>A heavy weapon takes half a second until it strikes, and no thumb waits for that.</summary>
    [Theory]
    [InlineData(0, 0.1f, true)]
    [InlineData(0.3f, 0, false)]                                         // he has let go before, and means whom he touches
    public void A_direction_counts_that_was_held_as_he_asked_for_the_blow(float before, float after, bool isAhead)
    {
        InventoryManager.EquipItem(Game.World.Content.Asset<AbstractItem_Equipable>("Weapon_Hammer_Tier2_5"));
        Walk(eInputOrigin.Gamepad, 1, 0.1f);
        Game.Run(before);
        var (ahead, behind) = (mRing.Place<Enemy_VovOza_Melee_Big>(290), mRing.Place<Enemy_VovOza_Melee_Big>(-110));
        if (after > 0) Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, 1);
        Hero.StateMachine.InterpretMessage(InputAttack);
        Game.Run(after);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, 0);
        Game.Run(0.7f);
        Assert.True(CosineTo(isAhead ? ahead : behind) > 0.9f);
    }

    [Fact]
    public void Who_runs_past_an_enemy_lets_go_and_strikes_means_that_one()
    {
        Walk(eInputOrigin.Touch, 1, 0.4f);
        mRing.Place<Enemy_Zombie_Melee_Small>(-110);
        Game.Step();
        Strike();
        Assert.Equal("AtEnemyInReach", Rule);
    }

    [Theory]
    [InlineData(0, false, 0)]
    [InlineData(1, false, 15)]
    [InlineData(0, true, 15)]
    public void A_blow_is_a_step_forward_for_who_walks_or_strikes_somebody(float stick, bool hasFoe, float least)
    {
        Walk(eInputOrigin.Gamepad, 1);
        if (hasFoe) mRing.Place<Enemy_VovOza_Melee_Big>(150);
        Game.Run(0.5f);
        float from = Hero.Position.X;
        Hero.StateMachine.InterpretMessage(InputAttack);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, stick);
        Game.Run(0.25f);
        Assert.InRange(Hero.Position.X - from, least, least == 0 ? 1 : 60);
    }

    /// <summary>The mouse lies where it was left. In a fight he keeps an eye on what it points at.</summary>
    [Theory]
    [InlineData(false, 0.9f, 1)]
    [InlineData(true, -1, -0.9f)]
    public void In_peace_nobody_strolls_backwards(bool isFight, float from, float to)
    {
        Game.Click(300, 540);
        Game.Run(2);
        if (isFight) mRing.Place<Enemy_VovOza_Melee_Big>(-350, 0);
        Walk(eInputOrigin.Mouse, 1, 0.3f);
        Assert.InRange(Hero.LookingAngleInRadians.Build3DDirection().X, from, to);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]                                                   // into the air; then nobody thinks of that combo any more
    public void A_click_on_a_head_strikes_whom_it_belongs_to(bool hasClickedBefore)
    {
        if (hasClickedBefore) Game.Click(960, 443);
        Game.Run(1.5f);
        if (hasClickedBefore) mRing.Place<Enemy_VovOza_Melee_Big>(0, 120);
        var warrior = mRing.Place<Enemy_VovOza_Melee_Big>(0, -130);
        Game.Click(960, 443);
        Game.Run(0.2f);
        Assert.Equal(("AtWhatMouseShows", true), (Rule, CosineTo(warrior) > 0.9f));
    }

    [Fact]
    public void A_click_strikes_the_lever_he_has_walked_up_to_though_the_mouse_was_left_elsewhere()
    {
        const string LEVER = "the top/lever of the hill";
        using var played = new PlayedScene("1_2");
        played.WaitForControl();
        played.Place(LEVER, 120);
        played.Game.Click(1500, 540);
        played.Game.Run(1);
        played.Game.Hold("LEFT", 0.4f);
        played.Game.Run(0.1f);
        played.Game.Press("mouse.Left");
        played.Game.Run(0.5f);
        Assert.True(played.Get<LeverNormal>(LEVER).IsLeverOn || played.Get<LeverNormal>(LEVER).IsChanging);
    }

    /// <summary>After a step down he is still drawn from the side.</summary>
    [Theory]
    [InlineData("the foot of the hill/barrel 2", "ATTACK")]
    [InlineData("the foot of the hill/barrel 2", "mouse.Left")]
    [InlineData("the box that wanted to be a key/east gate", "ATTACK", false)]
    public void A_blow_strikes_what_he_is_seen_to_face(string thing, string blow, bool isWest = true)
    {
        using var played = new PlayedScene("1_2");
        played.WaitForControl();
        played.Place(thing, isWest ? 90 : -90);
        played.Game.Click(1500, 540);
        played.Game.Run(1);
        played.Game.Hold(isWest ? "LEFT" : "RIGHT", 0.15f);
        played.Game.Hold("DOWN", 0.03f);
        played.Game.Run(0.1f);
        played.Game.Press(blow);
        played.Game.Run(0.3f);
        Assert.True(MathF.Abs(played.Hero.LookingAngleInRadians.Build3DDirection().X) > 0.9f);
    }

    /// <summary>He has knocked them out of reach, and they come back.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(7)]                                                      // the click shifts it
    public void With_a_mouse_that_was_left_elsewhere_the_next_blow_stays_with_whom_he_has_struck(float shift)
    {
        Game.Click(1500, 540);
        Game.Run(0.5f);
        Game.Hold("LEFT", 0.3f);
        var zombie = mRing.Place<Enemy_Zombie_Melee_Small>(-150);
        Game.Run(0.8f);
        zombie.Position = Hero.Position + new Vector3(-150, 0, 0);
        Game.Hands.Point(1500 + shift, 540);
        Game.Press("mouse.Left");
        Game.Run(0.4f);
        Assert.True(CosineTo(zombie) > 0.9f);
        zombie.Position = Hero.Position + new Vector3(-600, 0, 0);
        Game.Run(0.2f);
        Game.Press("mouse.Left");
        Game.Run(0.3f);
        Assert.True(CosineTo(zombie) > 0.9f);
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(1.2f)]
    public void With_a_mouse_that_was_left_elsewhere_a_held_direction_counts(float pause)
    {
        Game.Click(1300, 100);
        Game.Hold("LEFT", 0.5f);
        Game.Run(pause);
        Game.Hands.Hold("LEFT");
        Game.Step();
        var (ahead, _) = (mRing.Place<Enemy_Slug_Regular>(-200), mRing.Place<Enemy_Slug_Regular>(130, -60));
        int life = ahead.CurrentLife;
        Game.Press("mouse.Left");
        Game.Run(0.3f);
        Assert.True(ahead.CurrentLife < life);
    }

    [Fact]
    public void With_a_mouse_that_was_left_elsewhere_he_strikes_where_he_walks()
    {
        Game.Click(1500, 540);
        Game.Run(1);
        Game.Hold("LEFT", 0.3f);
        Game.Run(0.3f);
        Assert.True(Hero.LookingAngleInRadians.Build3DDirection().X < -0.9f);            // and looks there, too
        Game.Press("mouse.Left");
        Game.Run(0.2f);
        Assert.True(Hero.LookingAngleInRadians.Build3DDirection().X < -0.9f);
    }

    [Fact]
    public void A_resting_mouse_still_means_the_foe_on_its_line_and_not_a_nearer_one_behind_him()
    {
        Game.Click(1700, 540);
        Game.Run(0.2f);
        AbstractEnemy ahead = mRing.Place<Enemy_VovOza_Melee_Big>(250), behind = mRing.Place<Enemy_VovOza_Melee_Big>(-180);
        for (int i = 0; i < 3; i++)
        {
            (ahead.Position, behind.Position) = (Hero.Position + new Vector3(250, 0, 0), Hero.Position + new Vector3(-180, 0, 0));
            Game.Press("mouse.Left");
            Game.Run(0.3f);
            Assert.True(CosineTo(ahead) > 0.9f, $"blow {i}: {Rule}");
        }
    }

    /// <summary>Whoever keeps the mouse on a foe who comes nearer doesn't want to be carried to another one.</summary>
    [Theory]
    [InlineData(-250, true)]
    [InlineData(-130, false)]                                            // he bites
    public void A_resting_mouse_waits_for_a_foe_out_of_reach_unless_another_touches_him(float other, bool isWaiting)
    {
        Game.Click(1450, 540);
        Game.Run(1);
        var (far, near) = (mRing.Place<Enemy_VovOza_Melee_Big>(450), mRing.Place<Enemy_Slug_Regular>(other));
        for (int i = 0; i < 3; i++)
        {
            (far.Position, near.Position) = (Hero.Position + new Vector3(450, 0, 0), Hero.Position + new Vector3(other, 0, 0));
            Game.Press("mouse.Left");
            Game.Run(0.3f);
            Assert.Equal(isWaiting, CosineTo(far) > 0.9f);
        }
    }

    /// <summary>A menu leaves the mouse where its last button was.</summary>
    [Theory]
    [InlineData(false, "AtEnemyInReach")]
    [InlineData(true, "")]
    public void A_mouse_that_has_only_been_moved_in_a_menu_does_not_lead_a_blow_into_the_air(bool isMovedAfterwards, string rule)
    {
        Game.Click(1300, 540);
        Game.Run(1);
        mRing.Place<Enemy_Slug_Regular>(-20, 180);
        Hero.PausableBehaviour.Pause(true);
        Game.Hands.Point(700, 900);
        Game.Run(0.5f);
        Hero.PausableBehaviour.Pause(false);
        Game.Run(0.1f);
        if (isMovedAfterwards) Game.Hands.Point(600, 800);
        Game.Run(0.05f);
        Strike();
        Assert.Equal(rule, Rule ?? "");
    }

    /// <summary>At the end of the world, where the picture stands still.</summary>
    [Theory]
    [InlineData(0.2f, -75, "AtEnemyInReach")]
    [InlineData(0.2f, -75, "BackAtWhatMouseShows", true)]
    [InlineData(1.4f, 120, "AtEnemyInReach")]
    public void Blows_past_a_resting_mouse_turn_to_the_side_where_somebody_stands(float pause, float east, string rule, bool isSafe = false)
    {
        Game.Hold("LEFT", 6);
        Game.Hold("RIGHT", 0.6f);
        Game.Run(0.4f);
        for (int i = 0; i < 3; i++)
        {
            Game.Run(0.4f);
            Game.Click(560, 530);
            Hero.Position += new Vector3(45, 0, 0);                      // as after a blow that strikes somebody
        }
        Game.Run(0.25f);
        Assert.Null(Rule);
        Assert.True(Hero.LookingAngleInRadians.Build3DDirection().X > 0);
        Game.Run(pause);
        mRing.Place<Enemy_Slug_Regular>(east).SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, isSafe);
        Game.Click(560, 530);
        Game.Run(0.25f);
        Assert.Equal(rule, Rule);
    }

    /// <summary>Whoever runs towards an enemy as he hooks him goes on pushing the stick, while the catch flies past.</summary>
    [Theory]
    [InlineData(eInputOrigin.Gamepad, 1, "AtWhatHasLanded")]
    [InlineData(eInputOrigin.Touch, 1, "AtWhatHasLanded")]
    [InlineData(eInputOrigin.Gamepad, -1, "")]                           // he has steered elsewhere since
    public void A_blow_strikes_what_the_hook_has_brought_though_the_stick_is_still_held(eInputOrigin device, float east, string rule)
    {
        var slug = mRing.Place<Enemy_Slug_Regular>(380);
        LastInputOrigin.Instance.SetLastInput(device);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, 1);
        Game.Run(0.05f);
        Hero.FishingRod.Fish(Vector3.UnitX, null);
        Game.RunUntil(() => !Hero.FishingRod.IsFishing, 3);
        Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, east);
        Game.Run(0.1f);
        int life = slug.CurrentLife;
        Strike();
        Assert.Equal((rule, rule != ""), (Rule ?? "", slug.CurrentLife < life));
    }

    /// <summary>He has walked away since he moved the mouse.</summary>
    [Theory]
    [InlineData(true, true)]                                             // the mouse lies on the foe in the east
    [InlineData(false, false)]                                           // somewhere; he has just struck the one in the west
    public void A_throw_goes_to_the_foe_under_the_mouse_or_else_to_whom_he_fights(bool isOnFoe, bool isEast)
    {
        var (east, west) = (mRing.Place<Enemy_VovOza_Melee_Small>(300), mRing.Place<Enemy_VovOza_Melee_Small>(isOnFoe ? -300 : -170));
        Vector3 eastOfHim = east.Position - Hero.Position, westOfHim = west.Position - Hero.Position;
        void Hold(float seconds)
        {
            for (int i = 0; i < seconds * 60; i++)
            {
                (east.Position, west.Position) = (Hero.Position + eastOfHim, Hero.Position + westOfHim);
                Game.Step();
            }
        }
        Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, true);
        var point = GameCamera.Instance!.WorldToScreenPoint(east.Position + new Vector3(0, 0, 40));
        Game.Hands.Point(isOnFoe ? point.X : 960, isOnFoe ? 1080 - point.Y : 60);
        Hold(0.5f);
        Game.Hands.Hold(isOnFoe ? "LEFT" : "RIGHT");
        Hold(0.05f);
        if (!isOnFoe)
        {
            Game.Hands.Release("RIGHT");
            Hold(1);
            Game.Press("mouse.Left");
            Hold(1);
        }
        else Hold(0.1f);
        Game.Press("mouse.Right");
        Hold(0.1f);
        Assert.Equal(isEast, CosineTo(east) > 0.9f);
    }

    /// <summary>He has walked away from it. A click throws where he walks; whoever holds the button sees the line, and it must go to the mouse.</summary>
    [Theory]
    [InlineData(0.1f, false)]
    [InlineData(0.4f, true)]
    public void An_aim_that_is_held_goes_to_the_mouse_wherever_he_has_walked(float seconds, bool isAtMouse)
    {
        Game.Click(1700, 540);
        Game.Run(1);
        Game.Hold("LEFT", 0.3f);
        Game.Run(0.2f);
        Game.Hands.Hold("mouse.Right");
        Game.Run(seconds);
        Assert.Equal(isAtMouse, Hero.LookingAngleInRadians.Build3DDirection().X > 0.9f);
    }

    [Fact]
    public void He_looks_at_whom_the_hook_has_brought_until_the_mouse_moves()
    {
        var slug = mRing.Place<Enemy_Slug_Regular>(380);
        var point = GameCamera.Instance!.WorldToScreenPoint(slug.Position);
        Game.Hands.Point(point.X, 1080 - point.Y);
        Game.Step();
        Game.Hold("mouse.Right", 0.15f);
        Game.RunUntil(() => Hero.FishingRod.IsFishing, 1);
        Game.RunUntil(() => !Hero.FishingRod.IsFishing, 3);
        Game.Run(0.1f);
        Assert.InRange(CosineTo(slug), 0.95f, 1.01f);
        Game.Hands.Point(point.X, 1080 - point.Y + 60);
        Game.Run(0.05f);
        Assert.True(CosineTo(slug) < 0.9f);
        int life = slug.CurrentLife;
        Game.Click(point.X, 1080 - point.Y + 60);                        // there is nobody any more
        Game.Run(0.4f);
        Assert.Equal(("AtWhatHasLandedBesideMouse", true), (Rule, slug.CurrentLife < life));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]                                                      // frames; nobody presses and lets go in the same moment
    public void Who_runs_at_an_enemy_with_a_resting_mouse_strikes_that_one(int letsGoBefore)
    {
        Game.Hands.Point(500, 540);
        Game.Run(0.3f);
        Game.Hands.Point(400, 540);
        Game.Step();
        Game.Hands.Hold("RIGHT");
        Game.Run(0.65f);
        mRing.Place<Enemy_VovOza_Melee_Big>(260);
        mRing.Place<Enemy_VovOza_Melee_Big>(10, 205);
        Game.Run(0.05f);
        if (letsGoBefore > 0) Game.Hands.Release("RIGHT");
        for (int i = 0; i < letsGoBefore; i++) Game.Step();
        Game.Hands.Hold("mouse.Left");
        Game.RunUntil(() => Rule is not null, 0.5f);
        Assert.True(Hero.LookingAngleInRadians.Build3DDirection().X > 0.9f);
    }
}
