using System.Globalization;
using Corvane.Game.Tests.Levels;

namespace Corvane.Game.Tests.Puzzles;

/// <summary>The levels' timed gates, coloured gates and altars can be solved by a player with keys and a mouse, who needs a moment to aim.</summary>
public sealed class WalkthroughTests
{
    private const float AIMING = 0.3f;                   // seconds
    private const float NEAR = 14;                       // units

    private PlayedScene mScene = null!;
    private string mRoom = "";
    private Vector3 mCorner;

    private HeadlessGame Game => mScene.Game;

    /// <param name="way">In the tiles of the room: the first step puts the hero there, the last lies behind the gate.</param>
    [Theory]
    [InlineData("1_2_C1", "the last second", "last gate", "at 19 9; hook hourglass; walk 17 11.5; walk 12.5 11.5")]
    [InlineData("1_4_1", "the visitors’ book", "east gate", "at 18 13; wait 1; at 10 13; strike hourglass; walk 25.5 13.5")]
    [InlineData("2_1", "planks save", "east gate", "at 5.6 9.6; strike hourglass; walk 7.5 13; walk 7.5 16.4; walk 15.5 16.4; walk 15.5 6.4; walk 21.5 6.4; walk 21.5 10.5; walk 23.5 11.5; walk 26.5 11.5")]
    [InlineData("2_2", "five seconds", "south gate", "at 22 16.5; cut coral; hook hourglass; walk 22 21.5")]
    [InlineData("4_1", "the harbour light", "wall of fire", "at 10 12; strike pole; walk 3.5 12")]
    [InlineData("4_1", "customs", "wall of fire", "at 7.5 11; hook pole; walk 6 12; walk 1.8 12")]
    [InlineData("4_2", "the wishbone", "wall of fire", "at 8 11.8; open button; strike pole; walk 5 9; hook moon ring; walk 24 6; walk 27.3 6")]
    [InlineData("4_3", "the bottom step", "wall of fire", "at 5.6 10.4; strike pole; walk 7 12; walk 24.5 12")]
    [InlineData("4_3_1", "three pots", "wall of fire", "at 23.4 9.6; strike the patient pot; walk 18.6 17; strike the middling pot; walk 14 16; walk 10 15.5; walk 9.5 9; hook the hasty pot; walk 7 6.5; walk 7 3.5")]
    [InlineData("4_4", "from far away", "wall of fire",
        "at 25.4 12; hook ring of the raft; hook first pole; ride 16.5; hook second pole; ride 11.5; hook third pole; hook ring of the west; walk 1.8 12")]
    [InlineData("4_4_1", "the boiler room", "wall of fire",
        "at 25 13; strike pole of the hall; hook ring of the hall; walk 4.8 20; strike pole of the closet; hook way on; walk 6 11; walk 6 8")]
    [InlineData("3_3", "the lock", "yellow gate", "at 8.5 10; hook lever; walk 9 12; walk 14.6 12; hook lever; wait 0.5; walk 20 12")]
    [InlineData("3_3", "the window", "yellow gate", "at 15.2 18; strike lever; wait 1; walk 15 16.4; hook north ring; hook lever; walk 15 3.5")]
    [InlineData("3_3_1", "the foot of the stairs", "north gate", "at 12 9; wait 2; hook spring of sap; walk 17 9; hook thirsty shell; wait 3; walk 15 8; walk 15 3")]
    [InlineData("3_3_1", "sap does not swim", "south gate",
        "at 20 9; wait 2; hook spring of sap; hook shell in the canal; walk 19 14; hook west ring; walk 11 10; hook shell in the canal; hook thirsty shell; wait 3; walk 9 15; walk 9 21")]
    [InlineData("3_3_1", "the churn", "south gate", "at 24.6 8.6; strike lever; at 5.8 11; wait 2; hook spring of sap; walk 7 13.6; walk 22 13.6; hook thirsty shell; wait 3; walk 24 17; walk 24 21")]
    [InlineData("3_3_1", "cross first", "gate of the lodge", "at 19.8 15; hook west ring; walk 12.6 9; wait 1; hook spring of sap; hook thirsty shell; wait 3; walk 6 13; walk 6 17")]
    [InlineData("3_3_1", "the dynamo", "gate of the compass",
        "at 40.4 9.6; wait 2; hook spring of sap; walk 43 13; walk 52 13; hook starter; wait 3; walk 40.4 14; raft 35; hook ring of raft; hook spring of sap; ride 17; hook shell by the quay; hook west ring; " +
        "walk 10.4 10; hook shell by the quay; walk 8 16; hook thirsty shell; wait 3; walk 8 6")]
    [InlineData("3_5", "a glass of water", "north gate",
        "at 21 19.5; wait 2; hook spring of sap; walk 11 19; walk 11 17.5; hook shell in the well; walk 16 19; hook south lever; walk 22 19; walk 22 12; hook lever in the lock; walk 22 7; " +
        "hook north lever; walk 11 7; hook shell in the well; hook thirsty shell; wait 3; walk 14 6; walk 14 1.5")]
    public void The_hero_gets_through_the_gate(string scene, string room, string gate, string way)
    {
        using var played = mScene = new("Camp");
        mScene.GoTo(scene);
        Game.World.State.Do("peace");
        Game.World.State.Do("equip Hook");
        Game.Run(1);
        mScene.Protect();
        mRoom = room;
        var plan = PlayDeeds.FindObject($"{room}/{gate}").FindAbove<RoomPlan>()!;
        mCorner = plan.Object.Position + new Vector3(0, 0, LevelGrid.CELL_DEPTH);
        foreach (string step in way.Split("; "))
        {
            mScene.WaitForControl();
            Take(step.Split(' ', 2)[0], step.Split(' ', 2)[1], gate);
        }
    }

    private void Take(string verb, string what, string gate)
    {
        switch (verb)
        {
            case "at":
                var offset = Tile(what) - PlayDeeds.FindObject($"{mRoom}/{gate}").Position;
                mScene.Place($"{mRoom}/{gate}", offset.X, offset.Z);
                Game.Run(0.5f);
                break;
            case "walk":
                WalkTo(Tile(what));
                break;
            case "wait":
                Game.Run(Number(what));
                Game.RunUntil(() => mScene.Hero.StateMachine.CurrentState is VudOverState_Idle, 15);
                break;
            case "raft":
                Game.RunUntil(() => PlayDeeds.FindObject($"{mRoom}/raft").Position.X >= Tile(what + " 0").X, 20);
                break;
            case "ride":
                Game.RunUntil(() => mScene.Hero.Position.X <= Tile(what + " 0").X, 10);
                break;
            case "hook":
                Game.World.State.Do($"aim {mRoom}/{what}");
                Game.Hold("mouse.Right", AIMING);
                Game.Run(0.1f);
                Game.RunUntil(() => mScene.Hero.StateMachine.CurrentState is VudOverState_Idle, 5);
                break;
            case "open":
                Warner.Of(PlayDeeds.FindObject($"{mRoom}/{what}")).ChangeClearState(true);
                Game.Run(6);
                break;
            default:
                mScene.Strike($"{mRoom}/{what}", verb == "cut" ? Interactors.CutSpikeUnbreakable : Interactors.LeverInteractor);
                Game.Run(AIMING);                        // the rest of the swing
                break;
        }
    }

    private static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);

    private Vector3 Tile(string text)
    {
        float[] tile = Array.ConvertAll(text.Split(' '), Number);
        return mCorner + LevelGrid.Size(new(tile[0] + 0.5f, -tile[1] - 0.5f));
    }

    private void WalkTo(Vector3 goal)
    {
        double until = Clock.Now + 15;
        Game.RunUntil(() =>
        {
            if (DialogManager.IsDialogHappening && Clock.Frame % 10 == 0) Game.Press("TALK");
            var way = goal - mScene.Hero.Position;
            (string, bool)[] keys = [("RIGHT", way.X > NEAR), ("LEFT", way.X < -NEAR), ("UP", way.Z > NEAR), ("DOWN", way.Z < -NEAR)];
            foreach (var (key, isDown) in keys)
                if (isDown) Game.Hands.Hold(key);
                else Game.Hands.Release(key);
            Assert.True(Clock.Now < until, $"he is stuck {way} from his goal, in {mScene.Hero.StateMachine.CurrentState}");
            return !Array.Exists(keys, key => key.Item2);
        }, 20);
    }
}
