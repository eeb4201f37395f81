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

    private static bool Hurt() => MainCharacter.Instance!.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 10 });

    /// <summary>A hit would give control back in the middle of it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_hurts_him_in_a_cinematic(bool isOnItsWay)
    {
        if (isOnItsWay) Send(eStateMachineMessage.StartHatchTeleport);
        mHero.RemovePlayerControl();
        Assert.False(Hurt());
        if (isOnItsWay) Send(eStateMachineMessage.EndHatchTeleport);
        Assert.Equal((false, true, typeof(VudOverState_WaitingCinematics)), (Hurt(), mHero.IsInvulnerable, mHero.StateMachine.CurrentStateType));      // traps go by the second
        mHero.ReturnPlayerControl();
        Assert.True(Hurt());
    }

    /// <summary>A roll protects him only until it ends, and the scene ends it.</summary>
    [Fact]
    public void A_blow_that_lies_over_him_doesnt_strike_as_a_scene_begins_nor_as_another_joins_in()
    {
        Send(eStateMachineMessage.InputRoll);
        mGame.Run(0.1f);
        var blow = new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 10, AttackDuration = 3 };
        AbstractAttack.Create<Attack_BoxCollider>(new(blow, mHero.Position, default, null, NewConstants.LayerNumbers.ENEMY_ATTACK));
        mGame.Run(0.1f);
        int life = mHero.CurrentLife;
        mHero.RemovePlayerControl();
        mGame.Run(0.1f);
        mHero.RemovePlayerControl();
        mGame.Run(0.1f);
        Assert.Equal((life, typeof(VudOverState_WaitingCinematics)), (mHero.CurrentLife, mHero.StateMachine.CurrentStateType));
        mHero.ReturnPlayerControl();
        mGame.Run(0.1f);
        Assert.NotEqual(life, mHero.CurrentLife);
    }

    [Fact]
    public void Who_is_struck_in_a_talk_gets_no_control_before_its_end()
    {
        DialogManager.StartDialog([new("COMPANION_DEAD_BY_DAVED_FISH", typeof(NPC_Companion))], LocalizationSheets.Other);
        mGame.Run(1);
        Assert.True(Hurt());
        mGame.RunUntil(() => mHero.StateMachine.CurrentState is VudOverState_Idle, 2);
        Assert.False(mHero.IsFree);
        mGame.RunUntil(() =>
        {
            if (Clock.Frame % 20 == 0) mGame.Press("TALK");
            return mHero.IsFree;
        }, 10);
    }
}
