using System.Diagnostics;

namespace Corvane.Benchmarks;

public static class MenuBenchmarks
{
    private const int OPENINGS = 30;

    [Measures("the menu opens with a full inventory")]
    public static void Open(Report report)
    {
        GameHost.WarmUpCode().Join();
        using var game = GameHost.InScene("gallery menu");
        var state = GameStateManager.ActiveGameState!;
        game.World.GoTo("1_2");                              // a real level: the pause goes through all of it
        GameStateManager.ActiveGameState!.PlayerInventory = state.PlayerInventory;
        game.Run(4);
        var (menu, list) = (MenuView.Instance, new DrawList());

        game.World.Cameras.Draw(ControllerHUD.Instance.RenderCamera!, list);           // in a window, the HUD has been drawn before
        list.Sort();

        double Frame(Action change)
        {
            long start = Stopwatch.GetTimestamp();
            change();
            game.Step();
            game.World.Cameras.Draw(menu.ThisCamera, list);
            list.Sort();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        (string What, Action Change, List<double> Times)[] steps =
        [
            ("the frame in which it opens", ControllerHUD.Instance.OpenPlayerMenu, []),
            ("  its longest list", () => menu.GetModule<PlayerItemModule>().SetToNewItemTab(SideTabs.Misc, false), []),
            ("  the quest log", menu.SetPageToQuest, []),
            ("  the settings", menu.SetPageToSettings, []),
        ];
        for (int i = 0; i < (Report.IsQuick ? 2 : OPENINGS); i++)
        {
            foreach (var step in steps) step.Times.Add(Frame(step.Change));
            menu.CloseMenu(checkDifficultyOrGraphicsChanges: false);
            game.Run(0.1f);
        }
        foreach (var (what, _, times) in steps)
        {
            report.Say($"{what}, the first time", 8, times[0], "ms");
            times.Sort();
            report.Say($"{what}, later", 8, times[times.Count / 2], "ms");
        }

        ControllerHUD.Instance.OpenPlayerMenu();
        game.Run(1);
        report.Say("  allocated in each frame while it is open", 0, Report.Bytes(300, game.Step), "bytes");
    }
}
