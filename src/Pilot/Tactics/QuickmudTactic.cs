namespace Corvane.Pilot;

/// <summary>No roll leads out of quickmud, only a cast at a ring.</summary>
internal sealed class QuickmudTactic(Crew crew) : Tactic
{
    public override Frames? Escape()
    {
        if (Sight.Hero.StateMachine.CurrentState is not VudOverState_ImmobilizedQuickmud) return null;
        if (InventoryManager.SelectedLure is not Lure_Hook) return crew.Pad.Press(Commands.SETTINGS_COMMAND);
        foreach (var ring in Sight.InRoom<HatchRegular>().OrderBy(ring => Sight.DistanceTo(ring.Object.Position)))
            if (Angler.AngleTo(ring.Object) is { } angle) return crew.Angler.Cast(ring.Object, angle);
        return [default];
    }
}
