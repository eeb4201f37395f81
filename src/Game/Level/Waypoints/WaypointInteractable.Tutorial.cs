namespace vorel.Corvane.Props;

// STUB: the lesson that leads through the travel page is to come.
public sealed partial class WaypointInteractable
{
    private IEnumerator<Wait> Tutorial()
    {
        yield return Wait.For(World.Tasks.Start(Showcase(), this));
        yield return ScriptedSequence.Say(_dialog);
        Game.MarkTutorialAsSeen(GameState.TutorialIDs.Waypoint);
        ScriptedSequence.GiveControlBack(this);
        ScriptedSequence.ShowHero();
    }
}
