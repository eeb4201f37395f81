using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>Tells a player who has no terminal why there is no game, until he closes it. It needs no content: that may be what is missing.</summary>
public static class MessageWindow
{
    private const int WIDTH = 720, HEIGHT = 320, MARGIN = 36, LETTERS = 20, LINE = 30;      // pixels
    private const int FRAMES_PER_SECOND = 30;
    private const string WAY_OUT = "Press Escape to close this window.";

    private static readonly Raylib_cs.Color sPaper = new(20, 44, 64, 255), sInk = new(255, 240, 207, 255), sPale = new(140, 170, 185, 255);

    /// <exception cref="NoScreenException">There is nothing to show it on.</exception>
    public static void Show(string title, string text)
    {
        LibraryLog.Begin();
        Raylib.InitWindow(WIDTH, HEIGHT, title);
        Raylib.SetTargetFPS(FRAMES_PER_SECOND);
        var lines = new List<string>();
        foreach (string line in text.ReplaceLineEndings("\n").Split('\n')) Wrap(line, lines);
        int height = Math.Max(HEIGHT, 2 * MARGIN + (lines.Count + 1) * LINE + LETTERS);
        Raylib.SetWindowSize(WIDTH, height);
        while (!Raylib.WindowShouldClose())              // Escape too: any other key may still come from the game
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(sPaper);
            for (int i = 0; i < lines.Count; i++) Raylib.DrawText(lines[i], MARGIN, MARGIN + i * LINE, LETTERS, sInk);
            Raylib.DrawText(WAY_OUT, MARGIN, height - MARGIN - LETTERS, LETTERS, sPale);
            Raylib.EndDrawing();
        }
        Raylib.CloseWindow();
    }

    /// <summary>At spaces, and within words that are too long for a line, like paths.</summary>
    private static void Wrap(string text, List<string> lines)
    {
        do
        {
            int fits = text.Length;
            while (Raylib.MeasureText(text[..fits], LETTERS) > WIDTH - 2 * MARGIN) fits--;
            int space = fits < text.Length ? text.LastIndexOf(' ', fits) : -1;
            int end = space > 0 ? space : fits;
            lines.Add(text[..end]);
            text = text[end..].TrimStart();
        }
        while (text.Length > 0);                         // an empty line stays one
    }
}
