namespace Corvane.Benchmarks;

public static class HeroBenchmarks
{
    private const int FRAMES = 600;

    [Measures("the hero runs through a level")]
    public static void Run(Report report)
    {
        using var game = GameHost.InScene("gallery hero");
        game.Run(3);                                         // the name of the place comes and goes
        report.Say("hero stands: allocated in each frame", 0, Report.Bytes(FRAMES, game.Step), "bytes");
        game.Hands.Hold("RIGHT");
        game.Run(0.5f);
        report.Say("hero runs: a frame", 0.5, Report.Median(FRAMES, game.Step), "ms");
        report.Say("hero runs: allocated in each frame, steps and dust included", 10, Report.Bytes(FRAMES, game.Step), "bytes");
    }

    [Measures("the minimap")]
    public static void PaintMiniMap(Report report)
    {
        using var game = GameHost.InScene("1_2");
        game.Run(4);
        var map = MiniMap.Instance!;
        var brush = new MiniMap_PaintBrush(map.MiniMapMesh, 330);
        var place = map.MiniMapMesh.Bounds.Min + new Vector3(0, 0, 800);
        report.Say("the brush over new ground and all icons, as if each frame painted", 0.2, Report.Median(FRAMES, PaintAndShow), "ms");
        report.Say("allocated meanwhile", 0, Report.Bytes(FRAMES, PaintAndShow), "bytes");

        void PaintAndShow()
        {
            brush.PaintBrush(place += new Vector3(3, 0, 3));
            map.MiniMapIconsController.Reveal();
            map.MiniMapIconsController.Show(map.MiniMapCamera.Current, MapViewsMode.Rectracted);
        }
    }

    [Measures("a store opens")]
    public static void OpenStore(Report report)
    {
        using var game = GameHost.InScene("gallery stores");
        game.Run(3);
        report.Say("the enchanter's store, 20 gems: opened, a frame, closed, a frame", 8, Report.Median(50, OpenAndClose), "ms");
        ControllerHUD.Instance.OpenStoreMenuByType(AbstractNPC_Merchant.StoreTypes.Item);
        game.Run(1);
        report.Say("turning to the sell page with every material, and a frame", 8, Report.Median(50, () => { MenuView.Instance.SetPageToStoreSell(); game.Step(); }), "ms");
        game.Run(1);
        report.Say("an open store: allocated in each frame", 0, Report.Bytes(FRAMES, game.Step), "bytes");

        void OpenAndClose()
        {
            ControllerHUD.Instance.OpenStoreMenuByType(AbstractNPC_Merchant.StoreTypes.Enchantment);
            game.Step();
            MenuView.Instance.CloseMenu(checkDifficultyOrGraphicsChanges: false);
            game.Step();
        }
    }
}
