namespace Corvane.Game.Tests.Menus;

/// <summary>A game that is far advanced, with its hero standing in a meadow and the menu closed.</summary>
public abstract class MenuTestBase : IDisposable
{
    protected MenuTestBase()
    {
        Game.Run(0.1f);
        Game.RunUntil(() => OnScreenController.IsShowing && LayerManager.Instance.LayerCount == 0, 10);
        Game.Step();
    }

    protected HeadlessGame Game { get; } = GameHost.InScene("gallery menu");

    protected static MenuView Menu => MenuView.Instance;
    protected static GameState State => GameStateManager.ActiveGameState!;
    protected static TabHolderModule.TabTypes Page => Menu.GetModule<TabHolderModule>().CurrentTab;
    protected static string? TopLayer => LayerManager.Instance.GetCurrentTopLayer().Alive()?.Name;

    public void Dispose()
    {
        Game.Dispose();
        GC.SuppressFinalize(this);
    }

    protected T Asset<T>(string name) where T : Asset => Game.World.Content.Asset<T>(name);

    /// <summary>One after the other, each with time to take effect.</summary>
    protected void Press(string commands)
    {
        foreach (string command in commands.Split(' '))
        {
            Game.Press(command);
            Game.Run(0.3f);
        }
    }
}
