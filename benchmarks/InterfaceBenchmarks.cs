namespace Corvane.Benchmarks;

public static class InterfaceBenchmarks
{
    private const int TEXTS = 40;

    [Measures("interface")]
    public static void Hud(Report report)
    {
        using var world = new World(ContentLibrary.Load(ContentLibrary.FindFolder()));
        var screen = world.NewObject("screen");
        var camera = screen.Add<Camera>();
        var hud = world.Content.Template("screen/hud").Copy(default, screen);
        var texts = new List<UiText>();
        hud.FindAllBelow(texts);
        for (int i = 0; texts.Count < TEXTS; i++)
        {
            var copy = Template.CopyTree(texts[i].Object);
            world.Insert(copy, hud);
            texts.Add(copy.Find<UiText>()!);
        }

        var coins = hud.Child("coins")!.Find<UiText>()!;
        var list = new DrawList();
        int amount = 0;
        void Picture()
        {
            coins.Write(++amount, 5);
            world.Step(1 / 60f);
            world.Cameras.Draw(camera, list);
            list.Sort();
        }
        for (int i = 0; i < 2000; i++) Picture();                    // every digit has stood in every place
        report.Say($"a HUD of {TEXTS} texts and a running number, laid out and drawn", 0.2, Report.Median(1000, Picture), "ms");
        report.Say("  memory for each picture", 0, Report.Bytes(1000, Picture), "B");
        report.Say("  a text of 300 letters wrapped anew", 0.1, Report.Median(1000, () =>
        {
            var text = texts[1];
            (text.Text, text.Wraps) = (amount++ % 2 == 0 ? sLong : sLong[1..], true);
            _ = text.TextSize;
        }), "ms");
    }

    [Measures("interface letters")]
    public static void Letters(Report report)
    {
        using var world = new World(ContentLibrary.Load(ContentLibrary.FindFolder()));
        var letters = new LetterTexture();
        var lettering = world.Content.Lettering;
        int size = 0;
        void Print(int pixels, int ink)
        {
            letters.MakeRoom();
            size = (size + 1) % 40;
            int steps = pixels * LetterTexture.STEPS_PER_PIXEL + size;
            foreach (char c in "Sleeping Bay")
                if (c != ' ') letters.TryFind(lettering.Find(c), new(lettering.Find(c).Index, steps, steps / 5 + ink * 8, ink / 2, 0), out _);
        }
        report.Say("eleven new letters of 20 pixels", 0.1, Report.Median(40, () => Print(20, 0)), "ms");
        report.Say("eleven new letters of 80 pixels with their outlines", 2, Report.Median(9, () => { Print(80, 0); Print(80, 10); }), "ms");
    }

    private static readonly string sLong = string.Join(' ', Enumerable.Repeat("Moored ships for forty years, now it settles arguments.", 6));
}
