namespace Corvane.Game.Tests.Enemies;

public sealed class SlugAndWarriorTests
{
    private const float FRAME = 1 / 60f, TWO_FRAMES = 2.1f * FRAME;              // seconds

    private static Enemy_Slug_Regular DecidingSlug(Ring ring, float east)
    {
        var slug = ring.Place<Enemy_Slug_Regular>(east);
        slug.IsCurrentlyPassive = true;
        ring.Game.Run(0.1f);
        slug.StateMachine.SetState(typeof(SlugState_WaitAndDecide), null);
        return slug;
    }

    [Fact]
    public void A_slug_in_reach_pauses_and_lunges()
    {
        using var ring = new Ring();
        var slug = DecidingSlug(ring, 240);
        float from = slug.Position.X;
        Assert.Equal(0.5f, ring.RunUntil<SlugState_Attack>(slug), TWO_FRAMES);
        Assert.Equal(40 * FRAME, ring.SecondsUntil(() => slug.IsMovingToPosition), TWO_FRAMES);
        ring.Hero.Position += new Vector3(0, 0, 200);
        Assert.Equal(26 * FRAME, ring.SecondsUntil(() => !slug.IsMovingToPosition), TWO_FRAMES);
        Assert.Equal(250, from - slug.Position.X, 1f);
    }

    [Fact]
    public void A_slug_out_of_reach_hops_first()
    {
        using var ring = new Ring();
        var slug = DecidingSlug(ring, 260);
        float from = slug.Position.X;
        Assert.Equal(16 * FRAME, ring.SecondsUntil(() => slug.IsMovingToPosition), TWO_FRAMES);
        Assert.Equal(25 * FRAME, ring.RunUntil<SlugState_WaitAndDecide>(slug), TWO_FRAMES);
        ring.Game.Run(0.1f);
        Assert.Equal(100, from - slug.Position.X, 1f);
    }

    [Fact]
    public void A_slug_that_is_hit_in_its_lunge_hurts_no_more()
    {
        using var ring = new Ring();
        var slug = DecidingSlug(ring, 240);
        ring.SecondsUntil(() => slug.FindBelow<Attack_ImmovableInvisible>() is not null);
        ring.Hit(slug, 10);
        Assert.Null(slug.FindBelow<Attack_ImmovableInvisible>());
    }

    [Theory]
    [InlineData(typeof(Enemy_Slug_Regular), 25)]
    [InlineData(typeof(Enemy_Slug_Regular_Tutorial), 100)]
    public void Only_the_tutorial_slug_hurts_as_much_on_easy(Type species, int damage)
    {
        using var ring = new Ring(typeof(Difficulty_Easy));
        int life = ring.Hero.CurrentLife;
        ring.Place(species, 240);
        ring.SecondsUntil(() => ring.Hero.CurrentLife < life);
        Assert.Equal(damage, life - ring.Hero.CurrentLife);
    }

    [Theory]
    [InlineData(25, true)]
    [InlineData(32, false)]
    public void The_big_warrior_aims_at_frame_30_and_strikes_at_60(int sidestepFrame, bool isHit)
    {
        using var ring = new Ring();
        var warrior = ring.Place<Enemy_VovOza_Melee_Big>(190);
        ring.RunUntil<VovOzaMeleeBigState_Attacking>(warrior);
        var strike = warrior.GetState<VovOzaMeleeBigState_Attacking>();
        int life = ring.Hero.CurrentLife;
        Assert.InRange(FrameWhen(() => warrior.IsShowingAttackWarning), 0, 1);
        FrameWhen(() => strike.GetCurrentFrame() >= sidestepFrame);
        ring.Hero.Position = warrior.Position + new Vector3(-40, 0, 230);
        Assert.InRange(FrameWhen(() => !warrior.IsShowingAttackWarning), 40, 41);
        Assert.InRange(FrameWhen(() => warrior.IsMovingToPosition), 53, 54);
        Assert.InRange(FrameWhen(() => strike.Attack), 60, 61);
        ring.RunUntil<GenericEnemyState_Surrounding>(warrior);
        Assert.Equal(isHit, ring.Hero.CurrentLife < life);

        int FrameWhen(Func<bool> isSo)
        {
            ring.Game.RunUntil(isSo, 2);
            return strike.GetCurrentFrame();
        }
    }

    [Theory]
    [InlineData(typeof(Enemy_VovOza_Melee_Small), 70)]
    [InlineData(typeof(Enemy_VovOza_Melee_Small), 290)]
    [InlineData(typeof(Enemy_VovOza_Melee_Big), 80)]
    [InlineData(typeof(Enemy_VovOza_Melee_Big), 195)]
    public void A_warrior_hits_a_standing_hero_anywhere_in_its_range(Type species, float distance)
    {
        foreach (var side in (Vector3[])[Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
        {
            using var ring = new Ring();
            int life = ring.Hero.CurrentLife;
            var warrior = ring.Place(species, side.X * distance, side.Z * distance);
            ring.RunUntil<AbstractEnemyState_BaseAttacking>(warrior);
            ring.RunUntil<AbstractEnemyState_MoveAroundPlayer>(warrior);
            Assert.True(ring.Hero.CurrentLife < life, $"missed from {side}");
        }
    }

    [Fact]
    public void The_small_warrior_leaps_where_the_hero_was_30_frames_before_and_runs_away()
    {
        using var ring = new Ring();
        var warrior = ring.Place<Enemy_VovOza_Melee_Small>(290);
        ring.RunUntil<VovOzaMeleeSmallState_PreAttackWait>(warrior);
        ring.Game.Run(warrior.GetState<VovOzaMeleeSmallState_PreAttackWait>().GetAnimationLength(true) - 11 * FRAME);
        var (life, line) = (ring.Hero.CurrentLife, warrior.Position.Z);
        ring.Hero.Position += new Vector3(0, 0, 250);
        ring.RunUntil<GenericEnemyState_RunningAway>(warrior);
        Assert.Equal((life, line), (ring.Hero.CurrentLife, warrior.Position.Z));
        ring.RunUntil<GenericEnemyState_WaitAndDecide>(warrior);
        Assert.InRange(warrior.GetDifferenceVectorFromCharacter(ring.Hero).Length(), 300, 451);
    }

    [Fact]
    public void A_struck_dart_warrior_runs_away()
    {
        using var ring = new Ring();
        var thrower = ring.Place<Enemy_VovOza_Ranged_Regular>(200);
        ring.Hit(thrower, 10);
        ring.RunUntil<AbstractEnemyState_DamageStagger>(thrower);
        ring.SecondsUntil(() => thrower.StateMachine.CurrentState is not AbstractEnemyState_DamageStagger);
        Assert.IsType<GenericEnemyState_RunningAway>(thrower.StateMachine.CurrentState);
    }
}
