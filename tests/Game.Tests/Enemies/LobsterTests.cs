using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Enemies;

public sealed class LobsterTests : IDisposable
{
    private readonly Ring mRing = new();

    public LobsterTests() => mRing.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);

    public void Dispose() => mRing.Dispose();

    // ---- the knight

    [Fact]
    public void The_knights_guard_recovers_when_left_alone_and_breaks_at_the_third_blow()
    {
        var knight = mRing.Place<Enemy_Lobster_Melee_Regular>(600);
        var stamina = knight.Stamina!;
        Assert.False(mRing.Hit(knight, 100));
        Assert.InRange(mRing.SecondsUntil(() => stamina.GetStamina() == 270), 2.9f, 3.2f);

        knight.StateMachine.SetState(typeof(LobstermanRegularState_WaitAndDecide), null);
        foreach (int left in new[] { 170, 70, 270 }) Assert.Equal((false, left), (mRing.Hit(knight, 100), (int)stamina.GetStamina()));
        Assert.IsType<LobstermanRegularState_FinishedStamina>(knight.StateMachine.CurrentState);
        Assert.True(mRing.Hit(knight, 10));

        var shield = knight.FindBelow<FigureTree>()!.Part("claw-shell")!;
        mRing.RunUntil<LobstermanState_Damage>(knight);
        Assert.False(shield.Active);
        mRing.RunUntil<LobstermanRegularState_WaitAndDecide>(knight);
        Assert.True(shield.Active);

        mRing.RunUntil<LobstermanRegularState_Attacking>(knight);
        Assert.Equal((true, 270), (mRing.Hit(knight, 10), (int)stamina.GetStamina()));
    }

    [Fact]
    public void One_hook_breaks_the_recruits_guard_and_leaves_the_weapon_as_it_was()
    {
        var recruit = mRing.Place<Enemy_Lobster_Melee_Regular_1HitBomb>(400);
        recruit.OnDidHitByHook(recruit.Position);
        Assert.IsType<LobstermanRegularState_FinishedStamina>(recruit.StateMachine.CurrentState);
        Assert.All(InventoryManager.SelectedWeapon!.AttackInfoDic.Values, attack => Assert.InRange(attack.AttackInfo.BaseDamage, 0, 1000));
    }

    // ---- the assassin

    [Theory]
    [InlineData(0f, -100)]
    [InlineData(MathF.PI, 100)]
    public void The_assassin_is_untouchable_under_the_sand_and_comes_up_behind_the_hero(float heroLooks, float east)
    {
        var assassin = mRing.Place<Enemy_Lobster_Melee_Assassin>(500);
        mRing.Hero.LookingAngleInRadians = heroLooks;
        mRing.RunUntil<LobstermanAssassinState_Backstab>(assassin);
        mRing.Game.Run(0.6f);
        Assert.False(mRing.Hit(assassin, 10));
        mRing.RunUntil<LobstermanAssassinState_BackstabAttack>(assassin, 1);
        mRing.Game.Run(0.1f);
        Assert.Equal(east, assassin.Position.X - mRing.Hero.Position.X, 1f);
        Assert.True(assassin.IsShowingAttackWarning && mRing.Hit(assassin, 10));
    }

    [Fact]
    public void The_assassin_comes_up_on_the_heros_side_of_a_wall()
    {
        const int AWAY = 60;                                     // units west of the hero, who looks east
        mRing.Game.World.NewObject("gate").Add<NavObstacle>(bars => (bars.Center, bars.Size) = (mRing.Hero.Position - new Vector3(AWAY, 0, 0), new(20, 100, 4000)));
        var assassin = mRing.Place<Enemy_Lobster_Melee_Assassin>(500);
        mRing.Hero.LookingAngleInRadians = 0;
        mRing.RunUntil<LobstermanAssassinState_BackstabAttack>(assassin);
        Assert.InRange(assassin.Position.X - mRing.Hero.Position.X, -AWAY, 100);
    }

    // ---- the leaper

    [Theory]
    [InlineData(300, 400)]
    [InlineData(600, 650)]
    public void The_leaper_flies_over_the_hero(float distance, float flight)
    {
        var leaper = mRing.Place<Enemy_Lobster_Melee_Leap>(distance);
        leaper.StateMachine.SetState(typeof(LobstermanLeapState_PreLeapAttack), null);
        mRing.RunUntil<LobstermanLeapState_Leap>(leaper);
        float start = leaper.Position.X;
        Assert.False(mRing.Hit(leaper, 10));
        Assert.Equal(flight / 700, mRing.SecondsUntil(() => leaper.AttacksInScene.Count > 0), 0.04f);
        Assert.Equal(flight, start - leaper.Position.X, 20f);
        mRing.RunUntil<AbstractEnemyState_WaitAndDecide>(leaper, 0.3f);
        Assert.Equal(leaper.Position.Y, leaper.JumpingGameObject.Position.Y, 0.1f);
    }

    // ---- the illusionist

    private Enemy_Lobster_Spellcaster_Ilusionist Split(Type kind)
    {
        var master = (Enemy_Lobster_Spellcaster_Ilusionist)mRing.Place(kind, 400);
        mRing.RunUntil<LobstermanSpellcasterState_WaitAndDecide>(master);
        return master;
    }

    [Theory]
    [InlineData(typeof(Enemy_Lobster_Spellcaster_Ilusionist), 5)]
    [InlineData(typeof(Enemy_Lobster_Spellcaster_Ilusionist_Special_A), 3)]
    public void One_blow_of_each_round_makes_him_warp_unhurt_with_his_copies(Type kind, int round)
    {
        var master = Split(kind);
        for (int rounds = 0; rounds < 3; rounds++)
        {
            int warps = 0;
            for (int i = 0; i < round; i++)
            {
                bool isHit = mRing.Hit(master, 10);
                if (!isHit)
                {
                    warps++;
                    Assert.All(master.Copies, copy => Assert.IsType<LobstermanSpellcasterState_PreWarp>(copy.StateMachine.CurrentState));
                    mRing.RunUntil<LobstermanSpellcasterState_Warp>(master, 1);
                    Assert.InRange(master.GetDifferenceVectorFromCharacter(mRing.Hero).Length(), 270, 330);
                    Assert.False(mRing.Hit(master, 10));         // in his warp: it doesn't count
                }
                mRing.RunUntil<LobstermanSpellcasterState_WaitAndDecide>(master, 2);
            }
            Assert.Equal(1, warps);
        }
    }

    [Fact]
    public void Copies_take_no_damage_cast_with_him_and_drop_their_spells_when_he_is_staggered()
    {
        var master = Split(typeof(Enemy_Lobster_Spellcaster_Ilusionist));
        var copy = Assert.Single(master.Copies);
        Assert.False(mRing.Hit(copy, 100_000));
        mRing.Game.RunUntil(() => master.AttacksInScene.Count == 1 && copy.AttacksInScene.Count == 1, 10);
        mRing.Hit(master, 10);
        mRing.Game.Run(0.2f);
        Assert.Equal((0, 0), (master.AttacksInScene.Count, copy.AttacksInScene.Count));
        mRing.RunUntil<LobstermanSpellcasterState_PreWarp>(master, 20);
    }

    [Fact]
    public void He_splits_anew_after_each_sleep_and_his_copies_end_with_him()
    {
        var master = Split(typeof(Enemy_Lobster_Spellcaster_Ilusionist_Special_Area_4_4));
        foreach (var state in new[] { typeof(LobstermanSpellcasterState_PreSplit), typeof(LobstermanSpellcasterState_WaitAndDecide) })
        {
            master.LifetimeController.InvokeOnSleep();           // the second time in the middle of his split
            Assert.Empty(SpawnerManager.SpawnedEnemies);
            mRing.Game.Step();
            master.LifetimeController.InvokeOnActivate();
            mRing.Game.RunUntil(() => master.StateMachine.CurrentStateType == state, 5);
        }
        Assert.Equal(3, master.Copies.Count);
        mRing.Game.RunUntil(() =>
        {
            mRing.Hit(master, 100_000);
            return master.IsDead;
        }, 10);
        Assert.Empty(SpawnerManager.SpawnedEnemies);
    }
}
