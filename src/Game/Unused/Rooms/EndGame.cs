/// <summary>The very last picture: it comes over everything, says its farewell, and ends the program when the player has read it.</summary>
public sealed class EndGame : Behaviour
{
    [Content("the farewell")] public SceneObject ExitMessage { get; set; } = null!;

    public void Begin() => World.Tasks.Start(CoverAll(FindBelow<UiImage>()!), this);

    private IEnumerator<Wait> CoverAll(UiImage cover)
    {
        while (cover.Color.A < 1)
        {
            cover.Color = cover.Color.WithAlpha(cover.Color.A + Clock.Delta);
            yield return Wait.Frame;
        }
        ExitMessage.Active = true;
        yield return Wait.Until(() => ControllerManager.TestCommandDown("TALK"));
        Log.Info("Deu Quit");
        World.Quit();
    }
}
