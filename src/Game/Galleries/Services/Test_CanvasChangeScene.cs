/// <summary>"gallery scene jump": three buttons that stay on the screen and lead into levels.</summary>
public sealed class Test_CanvasChangeScene : Behaviour
{
    [Content] private AreaData _campAreaData = null!;
    [Content] private AreaData _firstAreaData = null!;
    [Content] private AreaData _secondAreaData = null!;

    protected override void OnFirstFrame()
    {
        Object.KeptAcrossScenes = true;
        Object.Position = new(0, 10000, 20000);                  // where the camera of the game never looks
    }

    public void OnClickGoToCamp() => GoTo(_campAreaData);
    public void OnClickGoTo1_1() => GoTo(_firstAreaData);
    public void OnClickGoTo1_2() => GoTo(_secondAreaData);

    private static void GoTo(AreaData area)
    {
        TransitionLevelManager.ChangeScene(area, 'A');
        OnScreenController.Hide();
        if (MenuView.Instance.IsOpen) MenuView.Instance.CloseMenu(checkDifficultyOrGraphicsChanges: true);
    }
}
