using vorel.Corvane.Props;
using vorel.Corvane.Traps;
using vorel.Corvane.Weapons;

namespace Corvane.Pilot;

internal static class DarkForestSteps
{
    private const float GATE_TIME = 1.2f, LOOKS_EVERY = 0.1f;    // seconds
    private const float CLEAR_OF_THE_DAM = 70, LEVER_REACH = 110, AT_THE_CORNER = 200;       // units

    /// <summary>"FLOWER at TARGET": one bomb; at what breaks, as many as it takes. With "by PLACE" it is first walked there, round a corner.</summary>
    [Step("serve")]
    public static Frames Serve(Crew crew, string text)
    {
        string[] parts = text.Split(" by ");
        var (source, target) = Pair(parts[0], " at ", "serve FLOWER at TARGET");
        var corner = parts is [_, var place] ? Sight.FindPlace(place) : target.Position;
        var flower = source.Find<Puzzle_BombFlower>().Alive() ?? throw new PlayFailure("that is no bomb flower");
        var rock = target.Find<Rock>();
        bool hasServed = false;
        while (rock ? !rock.GetIsDestroyed() : !hasServed || flower.ActiveBomb.Alive()?.IsFake() == true)
        {
            BaseGroundProp bomb = flower.ActiveBomb ? flower.ActiveBomb : flower;
            var aim = Vector3.Distance(bomb.Object.Position, corner) > AT_THE_CORNER ? corner : target.Position;
            var move = crew.Errands.Distraction() ?? (((IHookPullable)bomb).IsFake() ? crew.Pad.ReadOn() : BombTactic.Serve(crew, bomb.Object, aim));
            foreach (var frame in move) yield return frame;
            hasServed |= flower.ActiveBomb;
        }
    }

    /// <summary>"ALTAR to ALTAR": fetches a new one whenever it bursts.</summary>
    [Step("carry sap from")]
    public static Frames CarrySap(Crew crew, string text)
    {
        var (source, target) = Pair(text, " to ", "carry sap from ALTAR to ALTAR");
        var altar = target.Find<AbstractSapAltar>().Alive() ?? throw new PlayFailure("that is no altar");
        while (!altar.HasSap)
            foreach (var frame in crew.Errands.Distraction() ?? crew.Angler.CastOrApproach(Sight.Hero.MagicSap ? target : source)) yield return frame;
        foreach (var frame in altar is Puzzle_MagicSap_Altar_Target ? Pad.Wait(GATE_TIME).Concat(crew.Pad.Read()) : []) yield return frame;
    }

    /// <summary>"LEVER for GATE": red and yellow are not saved, so he looks before he casts.</summary>
    [Step("switch")]
    public static Frames Switch(Crew crew, string text)
    {
        var (lever, target) = Pair(text, " for ", "switch LEVER for GATE");
        var gate = target.Find<IGate>().Alive() ?? throw new PlayFailure("that is no gate");
        while (!gate.IsOpened())
            foreach (var frame in crew.Errands.Hook(lever).Concat(Pad.Wait(GATE_TIME))) yield return frame;
    }

    /// <summary>Until all that the lever drives stand still, beside the first leg of their routes.</summary>
    [Step("park urchins with")]
    public static Frames ParkUrchins(Crew crew, string name)
    {
        var lever = Sight.Find(name).Find<LeverNormal>().Alive() ?? throw new PlayFailure("that is no lever");
        var urchins = Sight.InRoom<MovingSpikedBlock>().Where(urchin => urchin.Warnable.ElementsNeededToClear.Contains(lever.Object)).ToArray();
        bool AreParked() => urchins.All(urchin => MathF.Abs(urchin.Object.Position.Z - urchin.TargetPositions[0].Z) > CLEAR_OF_THE_DAM);

        foreach (var frame in crew.Errands.Approach(() => lever.Object.Position, LEVER_REACH)) yield return frame;
        while (lever.IsLeverOn || !AreParked())
        {
            bool isDue = !lever.IsLeverOn || AreParked();
            foreach (var frame in isDue ? crew.Fighter.Blow(lever.Object.Position).Concat(crew.Pad.Read()) : Pad.Wait(LOOKS_EVERY)) yield return frame;
        }
    }

    /// <summary>On a raft: throws the lure at whoever is in reach, until the challenge is decided.</summary>
    [Step("ride")]
    public static Frames Ride(Crew crew, string _)
    {
        while (Puzzle_ChallengePortalManager.Instance.Alive() is { IsResultFound: false })
        {
            var enemy = Sight.IsHeroIdle ? Sight.Enemies.FirstOrDefault(enemy => Angler.AngleTo(enemy.Object) is not null) : null;
            foreach (var frame in enemy ? crew.Angler.CastOrApproach(enemy.Object) : crew.Pad.ReadOn()) yield return frame;
        }
    }

    private static (SceneObject, SceneObject) Pair(string text, string between, string usage) =>
        text.Split(between) is [var first, var second] ? (Sight.Find(first), Sight.Find(second)) : throw new PlayFailure($"write: {usage}");
}
