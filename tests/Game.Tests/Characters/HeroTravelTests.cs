using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Characters;

/// <summary>The hero goes where others send him, and is his own master again afterwards.</summary>
public sealed class HeroTravelTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery hero");
    private readonly MainCharacter mHero;

    public HeroTravelTests()
    {
        mGame.RunUntil(() => MainCharacter.Instance is { IsFree: true, StateMachine.CurrentState: VudOverState_Idle }, 10);
        mHero = MainCharacter.Instance!;
    }

    public void Dispose() => mGame.Dispose();

    private void Send(eStateMachineMessage message, AbstractCharacterStateDataPack? data = null) => mHero.StateMachine.InterpretMessage(message, data);

    private (Type?, bool, bool, bool, bool) Freedom =>
        (mHero.StateMachine.CurrentStateType, mHero.CanUpdateInternally, OnScreenController.IsShowing, mHero.IsFree, mHero.FishingRod.CanAimWithHook && mHero.CanChangeLure);

    private static (Type?, bool, bool, bool, bool) Free => (typeof(VudOverState_Idle), true, true, true, true);

    [Fact]
    public void He_walks_to_a_place_by_himself_and_nothing_stops_him()
    {
        var to = mHero.Position + new Vector3(-400, 0, 200);
        int arrivals = 0;
        Send(eStateMachineMessage.StartAutoWalk, new StateDataPack_VudOver_AutoWalk(to, () => arrivals++));
        mGame.Run(0.5f);
        Send(eStateMachineMessage.TookDamage);
        Assert.Equal((typeof(VudOverState_AutoWalking), true, false, false, false), Freedom);
        Assert.InRange(Vector3.Distance(mHero.Position, to), 100, 400);
        mGame.Run(1.5f);
        Assert.Equal((to, 1), (mHero.Position, arrivals));
        Assert.Equal(Free, Freedom);
    }

    [Fact]
    public void Sent_into_something_solid_he_stops_beside_it()
    {
        mGame.World.GoTo("1_1");
        mGame.Run(0.1f);
        mGame.RunUntil(() => OnScreenController.IsShowing, 10);
        var hero = MainCharacter.Instance!;
        var solids = new List<vorel.Corvane.Props.BaseGroundProp>();
        mGame.World.FindAll(solids);
        var room = SubAreaManager.Instance!.CurrentSubArea!.Bounds;
        solids.RemoveAll(solid => !room.ContainsXAndZOnly(solid.Object.Position) || hero.VerifyPathIsValid(solid.Object.Position) != PathStatus.Complete);
        Assert.NotEmpty(solids);
        foreach (var solid in solids)
        {
            hero.StateMachine.InterpretMessage(eStateMachineMessage.StartAutoWalk, new StateDataPack_VudOver_AutoWalk(solid.Object.Position));
            mGame.RunUntil(() => hero.StateMachine.CurrentState is VudOverState_Idle, 15);
        }
    }

    [Fact]
    public void Out_of_a_whirlpool_he_comes_after_a_second()
    {
        Send(eStateMachineMessage.StartWaypointArriving);
        mGame.Run(0.9f);
        Assert.All(mHero.Sprites, sprite => Assert.False(sprite.Enabled));
        mGame.Run(0.2f);
        Assert.All(mHero.Sprites, sprite => Assert.True(sprite.Enabled));
        Assert.Equal("WaypointArriving", mHero.CharacterAnimator!.CurrentClip);
        Send(eStateMachineMessage.EndWaypointArriving);
        Assert.Equal(Free, Freedom);
    }

    [Fact]
    public void In_a_hatch_nothing_finds_him()
    {
        Send(eStateMachineMessage.StartHatchTeleport);
        Send(eStateMachineMessage.FinishedHookTravel);
        Assert.Equal((false, true, false), (mHero.DetectCollisions, mHero.IsInvulnerable, mHero.CanUpdateInternally));
        Send(eStateMachineMessage.EndHatchTeleport);
        Assert.Equal((true, false, true), (mHero.DetectCollisions, mHero.IsInvulnerable, mHero.CanUpdateInternally));
    }

    [Fact]
    public void A_cinematic_takes_him_and_gives_him_back()
    {
        mGame.Hands.Hold("RIGHT");
        mGame.Run(0.2f);
        mHero.RemovePlayerControl();
        var here = mHero.Position;
        mGame.Run(0.5f);
        Send(eStateMachineMessage.InputInteract);
        Assert.Equal((here, typeof(VudOverState_WaitingCinematics)), (mHero.Position, mHero.StateMachine.CurrentStateType));
        mHero.ReturnPlayerControl();
        Assert.Equal(Free, Freedom);
        mGame.Run(0.2f);
        Assert.True(mHero.Position.X > here.X + 30);
    }

    [Fact]
    public void Nothing_hurts_him_until_the_player_has_control_again()
    {
        static bool IsHurt() =>
            MainCharacter.Instance!.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 10 }, hitFeedback: false, forceDamage: false);

        foreach (var (take, giveBack) in new (Action, Action)[]
        {
            (() => mHero.LockInput = true, () => mHero.LockInput = false),
            (() => mHero.StateMachine.SetState(typeof(VudOverState_TakingInvisibleHit), null), () => mGame.RunUntil(() => mHero.StateMachine.CurrentState is VudOverState_Idle, 2)),
            (() => Send(eStateMachineMessage.StartWaypointArriving), () => Send(eStateMachineMessage.EndWaypointArriving)),
            (() => mHero.RemovePlayerControl(), () => mHero.ReturnPlayerControl()),
            (() => mGame.World.GoTo("1_1"), () => mGame.RunUntil(() => OnScreenController.IsShowing, 10)),       // its name is shown first
        })
        {
            take();
            mGame.Step();
            Assert.False(IsHurt());
            giveBack();
            Assert.True(IsHurt());
        }
    }
}
