using Corvane.Game.Tests.Levels;
using vorel.Corvane.Props;
using static AbstractAttackInfo;

namespace Corvane.Game.Tests.Bosses;

/// <summary>In his real arena, from the moment that the hero has control.</summary>
public sealed class ShamanTests : IDisposable
{
    private const string ROOM = "the thunder patch/";

    private readonly PlayedScene mScene = new("1_5_1");
    private readonly Boss_Shaman mShaman;

    public ShamanTests()
    {
        mShaman = mScene.Get<Boss_Shaman>(ROOM + "the gardener of thunder");
        mScene.Place(ROOM + "storm");
        ReadUntil(() => mShaman.StateMachine.CurrentState is BossShamanState_WaitAndDecide);
        mScene.Protect();
    }

    private AbstractCharacterState? State => mShaman.StateMachine.CurrentState;
    private List<Boss_ShamanTotem> Totems => mScene.Game.FindAll<Boss_ShamanTotem>().FindAll(totem => totem.PropLife > 0);

    private void ReadUntil(Func<bool> isSo) => mScene.Game.RunUntil(() =>
    {
        if (DialogManager.IsDialogHappening && Clock.Frame % 10 == 0) mScene.Game.Press("TALK");
        return isSo();
    }, 60);

    private bool Hit(int damage) => mShaman.OnHitTook(Vector3.UnitX, new AttackInfo_MainCharWeapons(DazeTypes.Daze) { BaseDamage = damage });

    private void BreakShield()
    {
        mScene.Game.RunUntil(() => mShaman.IsShieldShockActivated, 60);
        mScene.Game.Run(1.5f);
        foreach (var totem in Totems) totem.TryReceiveDamage(totem.Object.Position, Vector3.UnitZ, totem.PropLife);
        mScene.Game.Step();
    }

    private HashSet<Type> AttacksWithin(float seconds)
    {
        HashSet<Type> seen = [];
        for (int frame = 0; frame < seconds * Clock.FRAMES_PER_SECOND; frame++)
        {
            mScene.Game.Step();
            if (State is IAttackStarterState) seen.Add(State.GetType());
        }
        return seen;
    }

    [Fact]
    public void The_shield_falls_with_the_last_totem_and_is_raised_again_after_the_free_fight()
    {
        Assert.Equal((6187, 4), (mShaman.CurrentLife, Totems.Count));
        Assert.True(Hit(500));
        Assert.Equal(6187, mShaman.CurrentLife);

        BreakShield();
        Assert.IsType<BossShamanState_ShieldDestroyed>(State);
        float acted = 0;                                         // seconds; each of his hits holds him and his timer for a moment
        mScene.Game.RunUntil(() =>
        {
            if (mShaman.CanMove) acted += Clock.Delta;
            return mShaman.CanRestartCycle;
        }, 40);
        Assert.InRange(acted, 24.8f, 25.2f);
        mScene.Game.RunUntil(() => mShaman.IsShieldShockActivated, 30);
        Assert.Equal((4, mShaman.CastShieldPosition), (Totems.Count, mShaman.Position));
    }

    [Fact]
    public void Shielded_he_only_thunders_at_a_hero_on_his_own_island()
    {
        Assert.Equal([typeof(BossShamanState_ElectricTurret), typeof(BossShamanState_LightningStorm), typeof(BossShamanState_ThunderStrike)], AttacksWithin(45));
        mScene.Place(ROOM + "middle ring west", 100);
        mScene.Game.RunUntil(() => State is BossShamanState_WaitAndDecide, 15);
        Assert.Equal([typeof(BossShamanState_ThunderStrike)], AttacksWithin(30));
    }

    [Theory]
    [InlineData("west ring", -384, -223)]
    [InlineData("west ring", -250, 180)]
    [InlineData("east ring", 384, -223)]
    [InlineData("east ring", 250, 180)]
    public void Thunder_strikes_the_whole_island(string place, float east, float north)
    {
        mScene.Hero.SetInvulnerabilityValue(vorel.Corvane.Characters.CharacterDamageInvulnerabilitySources.Buff, false);
        mScene.Place(ROOM + place, east, north);
        var home = mScene.Hero.Position;
        mScene.Game.RunUntil(() =>
        {
            mScene.Hero.LifeHeartController.RefillLife();
            return State is BossShamanState_ThunderStrike;
        }, 60);
        mScene.Hero.Position = home;
        int life = mScene.Hero.CurrentLife;
        mScene.Game.RunUntil(() => mScene.Hero.CurrentLife < life, 5);
    }

    [Fact]
    public void A_blow_at_the_shield_shocks_the_hero()
    {
        mScene.Hero.SetInvulnerabilityValue(vorel.Corvane.Characters.CharacterDamageInvulnerabilitySources.Buff, false);
        int life = mScene.Hero.CurrentLife;
        var blow = new AttackInfo_MainCharWeapons(DazeTypes.Daze) { BaseDamage = 100, AttackDuration = 0.2f };
        AbstractAttack.Create<Attack_Slash>(new AttackDataPack(blow, mShaman.Position + new Vector3(0, 30, 0), Vector3.UnitX, mScene.Hero.Object, NewConstants.LayerNumbers.PLAYER_ATTACK));
        mScene.Game.Run(0.3f);
        Assert.True(mScene.Hero.CurrentLife < life);
        Assert.Equal(mShaman.EnemyConfiguration.MaxLife, mShaman.CurrentLife);
    }

    [Fact]
    public void One_hit_in_a_bag_sends_him_to_another_island_from_where_he_throws_lightning()
    {
        BreakShield();
        mScene.Place(ROOM + "middle ring west", 100);
        int hits = 0;
        while (Hit(1) && hits < 100) hits++;
        Assert.InRange(hits, 0, 10);
        Assert.IsType<BossShamanState_Teleporting>(State);
        mScene.Game.RunUntil(() => State is BossShamanState_AttackingRange, 3);
        Assert.Equal(PathStatus.Partial, mShaman.VerifyPathIsValid(mScene.Hero.Position));
    }

    [Theory]
    [InlineData("west ring", -600, -350)]
    [InlineData("east ring", 700, -350)]
    public void Hurt_he_summons_a_warrior_and_an_archer_on_islands_of_their_own(string place, float east, float north)
    {
        DifficultyManager.INSTANCE.SetDifficulty(typeof(Difficulty_Hard));
        mShaman.CurrentLife = 100;
        mScene.Place(ROOM + place, east, north);
        mScene.Game.RunUntil(() => mShaman.CurrentlySummonedEnemies.Count == 2, 120);
        Assert.Equal((true, PathStatus.Partial), (mShaman.CurrentlySummonedEnemies.Exists(minion => minion is Enemy_VovOza_Melee_Small_Corrupted),
            mShaman.CurrentlySummonedEnemies.Find(minion => minion is Enemy_VovOza_Ranged_Regular_Corrupted)!.VerifyPathIsValid(mScene.Hero.Position)));
    }

    [Fact]
    public void Beaten_he_takes_his_minions_along_and_leaves_the_chest()
    {
        BreakShield();
        mShaman.CurrentLife = 100;
        mScene.Game.RunUntil(() => mShaman.CurrentlySummonedEnemies.Count == 1, 120);

        BreakShield();
        mScene.Game.RunUntil(() => Hit(10_000), 10);
        Assert.Empty(mShaman.CurrentlySummonedEnemies);
        ReadUntil(() => mShaman.IsDead && OnScreenController.IsShowing);
        Assert.True(mScene.Get<Chest>(ROOM + "spoils").Object.Active);
    }

    [Fact]
    public void What_he_cast_last_cannot_hurt_the_hero_during_the_ending()
    {
        BreakShield();
        mScene.Game.RunUntil(() => Hit(10_000), 10);
        mScene.Hero.SetInvulnerabilityValue(vorel.Corvane.Characters.CharacterDamageInvulnerabilitySources.Buff, false);
        Assert.False(mScene.Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(DazeTypes.Knockdown) { BaseDamage = 100 }));
        ReadUntil(() => mShaman.IsDead && OnScreenController.IsShowing);
        Assert.False(mScene.Hero.IsInvulnerable);
    }

    public void Dispose() => mScene.Dispose();
}
