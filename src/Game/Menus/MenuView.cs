/// <summary>The menu of the running game.</summary>
public static class MenuView
{
    public static bool IsOpen => false;

    public static void CloseMenu(bool checkDifficultyOrGraphicsChanges) { }
}
