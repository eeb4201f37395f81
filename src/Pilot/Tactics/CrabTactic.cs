namespace Corvane.Pilot;

/// <summary>King Sideways is struck whenever he can be hurt. From his special attacks the hero keeps away, and he never stands where the ground heaves.</summary>
internal sealed class CrabTactic(Crew crew) : Tactic
{
    private const float BLOW_REACH = 240, CLEAR_OF_HEAVE = 300;  // units
    private const float CIRCLES_AT = 520;

    /// <summary>From the middle of the arena: beyond his rings, and between two of his lines.</summary>
    private static readonly Vector3 sShelter = new(980, 0, -330);

    private static Boss_Crab? King => Sight.Enemies.OfType<Boss_Crab>().FirstOrDefault();

    public override bool Spares(AbstractEnemy enemy) => enemy is Boss_Crab && enemy.StateMachine.CurrentState!.IsHitInvulnerable();

    public override Frames? NextMove()
    {
        if (King.Alive() is not { } king || !Spares(king) || Sight.Hero.IsImmobilized) return null;
        var way = Sight.WayTo(king.Position);
        switch (king.StateMachine.CurrentState)
        {
            case BossCrabState_FollowAttack:
                return WalkTo(king.Position - Vector3.Transform(Vector3.Normalize(way), Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.5f)) * CIRCLES_AT);
            case BossCrabState_CardinalAttack or BossCrabState_PreRadialAttack or BossCrabState_RadialAttack:
                return WalkTo(king.Position + sShelter with { X = way.X > 0 ? -sShelter.X : sShelter.X });
            case BossCrabState_ClawAttack or BossCrabState_LookPositionToRise when way.Length() < CLEAR_OF_HEAVE:
                return WalkTo(Sight.Hero.Position + AwayFrom(king) * CLEAR_OF_HEAVE);
            default:
                crew.Pad.Stand();
                return [default];
        }
    }

    /// <summary>His body is so wide that a blow lands from afar.</summary>
    public override Frames? Attack(SceneObject target) => target.Find<Boss_Crab>() && Sight.DistanceTo(target.Position) < BLOW_REACH ? crew.Fighter.Blow(target.Position) : null;

    /// <summary>From right above him, the way with most room leads along the arena, through its middle.</summary>
    private static Vector3 AwayFrom(Boss_Crab king)
    {
        var away = -Sight.WayTo(king.Position);
        if (away.Length() > CLEAR_OF_HEAVE / 10) return Vector3.Normalize(away);
        return king.Position.X < SubAreaManager.Instance!.CurrentSubArea!.Bounds.Center.X ? Vector3.UnitX : -Vector3.UnitX;
    }

    private Frames WalkTo(Vector3 place)
    {
        crew.Walker.SteerTowards(place);
        return [default];
    }
}
