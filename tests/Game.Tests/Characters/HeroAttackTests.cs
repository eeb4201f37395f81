using Corvane.Game.Tests.Rooms;
using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;
using static Corvane.Game.Tests.Rooms.SmallLevel;

namespace Corvane.Game.Tests.Characters;

/// <summary>Combos, specials and rolls, frame by frame.</summary>
public sealed class HeroAttackTests : IDisposable
{
    private const string AXE = "Weapon_Axe_Tier2_5", SWORD = "Weapon_Sword_2_Tier1_5", GIANT = "Weapon_GiantSword_Tier4";

    private readonly SmallLevel mLevel = new([Room(0, 0, letters: "A")]);
    private readonly MainCharacter mHero;
    private readonly Vector3 mStart = Corner + new Vector3(600, 0, 700);

    public HeroAttackTests()
    {
        GameStateManager.AssignGameState(NewGame());
        mLevel.Manager.GetFirstSpawnPoint();
        mHero = mLevel.Game.World.Content.Template("Prefabs/MainCharacter").Copy().Find<MainCharacter>()!;
        mHero.Position = mStart;
        mLevel.Game.Step();
        Send(InitializationFinished);
        mHero.InputLock.SetLock(this, true);                     // or the resting pointer would turn the hero
        mHero.LookingAngleInRadians = 0;
    }

    public void Dispose() => mLevel.Dispose();

    private void Send(eStateMachineMessage message, AbstractCharacterStateDataPack? pack = null) => mHero.StateMachine.InterpretMessage(message, pack);
    private void Equip(string item) => InventoryManager.EquipItem(mLevel.Game.World.Content.Asset<AbstractItem_Equipable>(item));
    private string State => mHero.StateMachine.CurrentStateType!.Name.Split('_', 2)[1];

    /// <summary>Sends "frame:message" pairs and notes each state with the frame in which it begins, until the hero is idle after the last.</summary>
    private List<(string State, int Frame)> Play(string presses, int? frames = null)
    {
        var due = new Queue<string[]>(Array.ConvertAll(presses.Split(' '), press => press.Split(':')));
        var states = new List<(string, int)>();
        int frame = 0;
        mHero.StateMachine.OnStateDidChange += (_, _) => states.Add((State, frame));
        while (frames is null ? frame < 600 && (due.Count > 0 || State != "Idle") : frame < frames)
        {
            while (due.TryPeek(out var next) && int.Parse(next[0]) == frame) Send(Enum.Parse<eStateMachineMessage>("Input" + due.Dequeue()[1]));
            frame++;
            mLevel.Game.Step();
        }
        return states;
    }

    [Theory]
    [InlineData(AXE, "0:Attack 13:Attack", "AxeAttack01 Idle", 0)]                                        // too early
    [InlineData(AXE, "0:Attack 15:Attack", "AxeAttack01 AxeAttack02 Idle", 34)]
    [InlineData(AXE, "0:Attack 38:Attack", "AxeAttack01 AxeAttack02 Idle", 38)]
    [InlineData(AXE, "0:Attack 21:Roll 41:Attack", "AxeAttack01 Rolling AxeAttack01 Idle", 21)]           // cut off before its slash: again
    [InlineData(AXE, "0:Attack 23:Roll 60:Attack", "AxeAttack01 Rolling AxeAttack02 Idle", 40)]
    [InlineData(AXE, "0:Attack 41:Roll 60:Attack", "AxeAttack01 Rolling AxeAttack02 Idle", 41)]
    [InlineData(AXE, "0:Attack 20:Attack 30:Roll", "AxeAttack01 AxeAttack02 Idle", 34)]                   // the blow comes first
    [InlineData(SWORD, "0:Attack 33:Attack", "SwordAttack01 Idle SwordAttack02 Idle", 22)]                // within 0.2 s
    [InlineData(SWORD, "0:Attack 36:Attack", "SwordAttack01 Idle SwordAttack01 Idle", 22)]
    [InlineData(SWORD, "0:Attack 1:Attack 2:Attack", "SwordAttack01 SwordAttack02 Idle", 17)]             // only one press is kept
    [InlineData(SWORD, "0:Attack 5:Attack 25:Attack 50:Attack", "SwordAttack01 SwordAttack02 SwordAttack03 Idle", 17)]      // no step follows the last
    [InlineData(SWORD, "0:Attack 5:Attack 8:Fish", "SwordAttack01 SwordAttack02 Idle", 17)]
    [InlineData(SWORD, "0:Roll 8:Attack", "Rolling Idle", 0)]                                             // too early
    [InlineData(SWORD, "0:Roll 10:Attack", "Rolling SwordAttack01 Idle", 40)]
    [InlineData(GIANT, "0:Attack 52:Roll", "GiantSwordAttack01 Rolling Idle", 69)]
    [InlineData(GIANT, "0:Attack 20:Fish 60:Attack", "GiantSwordAttack01 Fishing Idle", 89)]               // no other blow follows
    public void Presses_are_dropped_buffered_or_taken_at_once(string weapon, string presses, string states, int secondBeginsAt)
    {
        Equip(weapon);
        var played = Play(presses);
        Assert.Equal(states, string.Join(' ', played.ConvertAll(one => one.State)));
        if (secondBeginsAt > 0) Assert.InRange(played[1].Frame, secondBeginsAt, secondBeginsAt + 1);
    }

    [Theory]
    [InlineData("0:Attack", 45, SWORD, "SwordAttack01")]                 // the next step, held while idle
    [InlineData("0:Roll 20:Attack", 25, SWORD, "Rolling")]               // a buffered attack
    [InlineData("0:Attack 24:Roll", 30, "Armor_2_Diver", "AxeAttack01")] // a buffered roll
    public void Other_equipment_makes_the_hero_forget_what_it_took_away(string presses, int frame, string item, string stateAfterAttack)
    {
        Equip(AXE);
        Play(presses, frame);
        Equip(item);
        if (State == "Idle") Send(InputAttack);
        Assert.Equal(stateAfterAttack, State);
        mLevel.Game.RunUntil(() => State == "Idle", 2);
    }

    [Fact]
    public void A_special_costs_energy_protects_for_a_while_and_the_wand_casts_three()
    {
        Equip("Weapon_Wand_Tier3");
        InventoryManager.SetItemOnInventory(new(mHero.EnergyBarController.ItemUpgradeEnergy!, 2));
        mHero.EnergyBarController.CompleteFillSpecialAttackBar();
        Send(ReleaseSpecialAttack);
        Assert.Equal((500, false), (mHero.EnergyBarController.CurrentEnergyBarValueFilled, mHero.IsInvulnerable));
        mLevel.Game.Run(37 / 60f);
        Assert.Equal((3, true), (mHero.AttacksInScene.Count, mHero.IsInvulnerable));
        Send(StartCinematics);
        Assert.False(mHero.GetInvulnerabilityValueForSource(CharacterDamageInvulnerabilitySources.CastingSpecialAttack));
    }

    [Fact]
    public void A_special_costs_its_energy_also_when_a_hit_ends_it_before_its_slash()
    {
        Equip("Weapon_Halberd_Tier3_5");
        InventoryManager.SetItemOnInventory(new(mHero.EnergyBarController.ItemUpgradeEnergy!, 3));
        mHero.EnergyBarController.CompleteFillSpecialAttackBar();
        float full = mHero.EnergyBarController.CurrentEnergyBarValueFilled;
        Send(ReleaseSpecialAttack);
        mLevel.Game.Run(10 / 60f);
        Send(TookDamage, new StateDataPack_VudOver_ToDamaged(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze)));
        mLevel.Game.Run(2);
        Assert.Equal(full - InventoryManager.SelectedWeapon!.EnergyCostToSpecialAttack, mHero.EnergyBarController.CurrentEnergyBarValueFilled);
    }

    [Fact]
    public void A_charge_ends_when_the_button_is_let_go_while_he_is_not_his_own_master()
    {
        Equip(GIANT);
        InventoryManager.SetItemOnInventory(new(mHero.EnergyBarController.ItemUpgradeEnergy!, 3));
        mHero.EnergyBarController.CompleteFillSpecialAttackBar();
        mHero.InputLock.SetLock(this, false);
        mLevel.Game.Hands.Hold("ATTACK");
        mLevel.Game.RunUntil(() => mHero.IsSpecialAttackTriggered, 1);
        Assert.Equal(150, mHero.Runner.MaxVelocity);
        mHero.Stun(0.2f);
        mLevel.Game.Run(0.1f);
        mLevel.Game.Hands.Release("ATTACK");
        mLevel.Game.Run(0.2f);
        Assert.Equal((false, 300), (mHero.IsSpecialAttackTriggered, mHero.Runner.MaxVelocity));
    }

    [Theory]
    [InlineData(AXE, "Damaged")]
    [InlineData(GIANT, "GiantSwordAttack01")]
    public void Only_the_giant_sword_swings_on_through_a_hit(string weapon, string state)
    {
        Equip(weapon);
        Send(InputAttack);
        mHero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 50 });
        Assert.Equal(state, State);
        Assert.True(mHero.CurrentLife < 500);
    }

    [Fact]
    public void Whoever_is_hit_is_stunned_until_the_next_step_has_passed()
    {
        Equip(AXE);
        var table = InventoryManager.SelectedWeapon!.AttackInfoDic;
        Assert.Equal((34 + 25 - 28 + 25) / 60f + 0.2f - 0.3f, table[typeof(VudOverState_AxeAttack01)].AttackInfo.PosTranslationStunningDuration, 0.001f);
        Assert.Equal(0.4f, table[typeof(VudOverState_AxeAttack03)].AttackInfo.PosTranslationStunningDuration);
    }

    [Theory]
    [InlineData(typeof(VudOverState_Rolling), 250)]
    [InlineData(typeof(VudOverState_Rolling_Fat), 225)]
    [InlineData(typeof(VudOverState_Rolling_SpikedArmor_Fat), 225)]
    [InlineData(typeof(VudOverState_Rolling_Ninja), 300)]
    [InlineData(typeof(VudOverState_Rolling_Wizard), 300)]
    [InlineData(typeof(VudOverState_Rolling_Ninja_Grumbold), 249)]
    public void Each_roll_goes_its_distance_and_leaves_nothing_behind(Type roll, float distance)
    {
        mHero.AddEquipableStates([new(roll)]);
        Play("0:Roll");
        Assert.Equal(distance, mHero.Position.X - mStart.X, distance * 0.08f);           // phases end between two fixed steps
        Assert.Equal((0, false, true), (mHero.AttacksInScene.Count, mHero.IsInvulnerable, mHero.ShadowSpriteRenderer.Object.Active));
    }

    [Fact]
    public void Spikes_hurt_as_the_weapon_in_hand_does()
    {
        Equip("Armor_3_Lobster");
        Equip(GIANT);
        Send(InputRoll);
        Assert.Equal(typeof(Tier4), Assert.Single(mHero.AttacksInScene).AttackInfo.TierType);
    }

    [Theory]
    [InlineData("Armor_1_PaperBoat", "Weapon_Wand_Tier3", typeof(VudOverState_Rolling_Wizard))]
    [InlineData("Armor_2_Diver", "Weapon_Hammer_Tier2_5", typeof(VudOverState_Rolling_SpikedArmor_Fat))]     // the suit alone rolls in its own way, too
    public void A_set_has_a_roll_of_its_own_until_one_part_is_changed(string armor, string weapon, Type roll)
    {
        Equip(armor);
        var without = mHero.GetStateTypeOfType<VudOverState_Rolling>();
        Equip(weapon);
        Assert.Equal(roll, mHero.GetStateTypeOfType<VudOverState_Rolling>());
        Equip(SWORD);
        Assert.Equal(without, mHero.GetStateTypeOfType<VudOverState_Rolling>());
    }

    [Fact]
    public void A_lethal_hit_during_an_automatic_walk_kills_when_the_walk_ends()
    {
        bool hasArrived = false;
        Send(StartAutoWalk, new StateDataPack_VudOver_AutoWalk(mStart + new Vector3(200, 0, 0), () => hasArrived = true));
        mHero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 9999 }, hitFeedback: true, forceDamage: true);
        Assert.Equal("AutoWalking", State);
        mLevel.Game.RunUntil(() => State != "AutoWalking", 2);
        Assert.Equal(("Dead", false), (State, hasArrived));
    }

    [Fact]
    public void A_push_that_something_else_cuts_short_is_over()
    {
        foreach (var (cut, end) in new (Action, Action)[]
        {
            (() => Send(InputInteract), () => Send(InteractionFinished)),
            (() => Send(StartCinematics), () => Send(EndCinematics)),
            (mHero.StopRunner, () => { }),                               // a lesson
        })
        {
            mHero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 1 }, hitFeedback: true, forceDamage: true);
            mLevel.Game.Run(0.05f);
            Assert.Equal("Damaged", State);
            cut();
            mLevel.Game.Run(0.5f);
            end();
            Assert.Equal(("Idle", false, true), (State, mHero.DazeReceiver!.IsTaking, mHero.CanUpdateInternally));
        }
    }

    [Fact]
    public void Gems_work_while_their_item_is_worn_and_a_weaker_one_only_until_then()
    {
        Equip(SWORD);
        var (gems, sword) = (EnchantmentManager.Instance, InventoryManager.SelectedWeapon!);
        gems.AddAndApplyEnchantment(sword, EnchantmentType.Ruby, 3);
        Assert.Equal(0.10f, mHero.BuffController.DamagePercentage);
        Assert.Equal(3, gems.AddAndApplyEnchantment(sword, EnchantmentType.Ruby, 2).level);
        Assert.Equal(0.08f, mHero.BuffController.DamagePercentage);
        Equip(AXE);
        Assert.Equal(0, mHero.BuffController.DamagePercentage);
        Equip(SWORD);
        Assert.Equal(0.10f, mHero.BuffController.DamagePercentage);
        gems.AddAndApplyEnchantment(sword, EnchantmentType.Topaz, 5);
        Assert.Equal((0, 0.75f), (mHero.BuffController.DamagePercentage, mHero.ChargeTimeSpecialAttackWeaponEquipped));
    }
}
