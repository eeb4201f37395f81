using Corvane.Game.Tests.Levels;
using vorel.Corvane.Props;
using static AbstractAttackInfo;

namespace Corvane.Game.Tests.Bosses;

/// <summary>In his real arena, from the moment that the hero has control.</summary>
public sealed class KingCrabTests : IDisposable
{
    private const string ROOM = "the flattest kingdom/";

    private readonly PlayedScene mScene = new("2_3_1");
    private readonly Boss_Crab mCrab;

    public KingCrabTests()
    {
        mCrab = mScene.Get<Boss_Crab>(ROOM + "King Sideways");
        mScene.Place(ROOM + "audience", -400);
        ReadUntil(() => State is not (null or AbstractBossState_Cinematic));
        mScene.Protect();
    }

    private AbstractCharacterState? State => mCrab.StateMachine?.CurrentState;
    private int Hearts => mScene.Game.FindAll<ItemBehaviour_Base>().Count;

    private void ReadUntil(Func<bool> isSo) => mScene.Game.RunUntil(() =>
    {
        if (DialogManager.IsDialogHappening && Clock.Frame % 10 == 0) mScene.Game.Press("TALK");
        return isSo();
    }, 60);

    private bool Hit(int damage) => mCrab.OnHitTook(Vector3.UnitX, new AttackInfo_MainCharWeapons(DazeTypes.Daze) { BaseDamage = damage });

    private List<Type> StatesUntil(Func<bool> isSo, float seconds)
    {
        List<Type> states = [];
        mScene.Game.RunUntil(() =>
        {
            if (states.Count == 0 || states[^1] != State!.GetType()) states.Add(State!.GetType());
            return isSo();
        }, seconds);
        return states;
    }

    [Fact]
    public void A_broken_shell_sends_him_on_three_runs_and_grows_again_under_the_ground()
    {
        int life = mCrab.CurrentLife;
        Hit(10_000);
        Assert.Equal((false, life), (mCrab.HasShell(), mCrab.CurrentLife));

        var states = StatesUntil(mCrab.HasShell, 30);
        Assert.Equal(3, states.FindAll(state => state == typeof(BossCrabState_RunningAway)).Count);
        Assert.Equal(4, states.FindAll(state => state == typeof(BossCrabState_WaitToRunningAway)).Count);
        Assert.IsType<BossCrabState_WaitBuriedInGround>(State);
    }

    [Theory]
    [InlineData(typeof(Difficulty_Easy), 4, 1)]
    [InlineData(typeof(Difficulty_Normal), 7, 2)]
    [InlineData(typeof(Difficulty_Hard), 11, 4)]
    public void The_difficulty_says_how_many_hits_break_a_shell_and_how_many_shells_drop_a_heart(Type difficulty, int hitsPerShell, int shellsPerHeart)
    {
        DifficultyManager.INSTANCE.SetDifficulty(difficulty);
        Hit(10_000);                                             // the first one has grown on Normal
        for (int broken = 2; broken <= 5; broken++)
        {
            mScene.Game.RunUntil(() => State is BossCrabState_WaitToRunningAway, 3);
            mCrab.TryRestoreShield();
            mScene.Game.RunUntil(mCrab.HasShell, 1);
            int hits = 0, hearts = Hearts;
            for (; mCrab.HasShell() && hits < 20; hits++) Hit(100);
            Assert.Equal((hitsPerShell, broken % shellsPerHeart == 0 ? 1 : 0), (hits, Hearts - hearts));
        }
    }

    [Fact]
    public void The_cardinal_attack_sends_eight_lines_in_four_waves_and_the_first_where_he_faces()
    {
        mCrab.StateMachine.SetState(typeof(BossCrabState_CardinalAttack), mCrab.GetNextAttackStarterDatapack(typeof(BossCrabState_CardinalAttack)));
        mCrab.CurrentLookingDirection = Direction.West;
        int frame = 0;
        foreach (var (at, lines) in new[] { (193, 1), (237, 1), (298, 2), (350, 4) })
        {
            var before = mScene.Game.FindAll<Attack_ReleaseGroundSequence>();
            List<Attack_ReleaseGroundSequence> sent = [];
            for (; sent.Count == 0 && frame < 400; frame++)
            {
                before.RemoveAll(line => !line.Object.Active);
                mScene.Game.Step();
                sent = mScene.Game.FindAll<Attack_ReleaseGroundSequence>().FindAll(line => !before.Contains(line));
            }
            Assert.InRange(frame, at, at + 2);
            Assert.Equal(lines, sent.Count);
            Assert.All(sent, line => Assert.Equal(1, line.Direction.Length(), 0.001f));
            if (at == 193) Assert.Equal(-Vector3.UnitX, sent[0].Direction);
        }
    }

    [Fact]
    public void Every_attack_comes_and_behind_a_wall_he_keeps_his_place_and_takes_no_hit()
    {
        HashSet<Type> missing =
        [
            typeof(BossCrabState_SequenceGroundAttack), typeof(BossCrabState_ShockwaveAttack), typeof(BossCrabState_CardinalAttack), typeof(BossCrabState_FollowAttack),
            typeof(BossCrabState_PosRadialAttack), typeof(BossCrabState_BubbleAttack), typeof(BossCrabState_ClawAttack),
        ];
        var walls = mScene.Game.FindAll<Boss_MudShield>();
        mScene.Game.RunUntil(() =>
        {
            mScene.Hero.LifeHeartController.RefillLife();
            missing.Remove(State!.GetType());
            if (State is BossCrabState_CardinalAttack or AbstractBossCrabState_SpecialEnd)
            {
                Assert.InRange(Vector3.Distance(Assert.Single(walls, wall => wall.IsShieldActivated).Object.Position, mCrab.Position), 0, 40);
                Assert.False(Hit(1));
            }
            if (State is BossCrabState_PosAttackWait) Assert.DoesNotContain(walls, wall => wall.IsShieldActivated);
            return missing.Count == 0;
        }, 300);
    }

    [Fact]
    public void Hits_after_the_killing_blow_do_not_count_and_he_leaves_the_chest()
    {
        Hit(10_000);
        mScene.Game.RunUntil(() => Hit(100_000), 2);
        Assert.False(Hit(100));
        ReadUntil(() => mCrab.IsDead && OnScreenController.IsShowing);
        Assert.True(mScene.Get<Chest>(ROOM + "crown jewels").Object.Active);
    }

    public void Dispose() => mScene.Dispose();
}
