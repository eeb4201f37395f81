namespace Corvane.Pilot;

/// <summary>Illusions can't be hurt.</summary>
internal sealed class LobsterTactic(Crew crew) : Tactic
{
    public override bool Spares(AbstractEnemy enemy) => enemy is Enemy_Lobster_Spellcaster_Copy;

    /// <summary>Without a weapon he throws the lure.</summary>
    public override Frames? Attack(SceneObject target) =>
        Sight.IsInChallenge && Sight.All<Challenge_AttackLocked>() is not [] ? crew.Angler.CastOrApproach(target) : null;
}
