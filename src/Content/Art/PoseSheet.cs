using SkiaSharp;

namespace Corvane.Content.Art;

/// <summary>Frames of a figure's clips side by side, drawn as the game draws them: to judge an animation without playing.</summary>
internal static class PoseSheet
{
    private const int COLUMNS = 9;
    private const float SCALE = 1.35f;                    // the game's own size on the reference screen
    private const float ROOM = 1.2f;                      // limbs and weapons reach further than the figure at rest
    private const float HELD_REACH = 60;
    private static readonly SKColor sGrass = SKColor.Parse("#84c15c");

    /// <param name="frames">Of one clip; empty for nine of each.</param>
    /// <param name="held">Other drawings by the part that they hang on.</param>
    public static void Save(ContentLibrary content, string name, string? clip, int[] frames, Dictionary<string, string> held, string file)
    {
        var figure = content.FindFigure(name) ?? throw new ArgumentException($"there is no drawing \"{name}\"{Spelling.Suggest(name, content.FigureNames)}");
        var clips = clip is null ? figure.Clips.Values : figure.Clips.TryGetValue(clip, out var one) ? [one]
            : throw new ArgumentException($"{name} has no clip \"{clip}\", but {string.Join(", ", figure.Clips.Keys)}");
        (Clip? Clip, int[] Frames)[] rows = [.. clips.Select(c => ((Clip?)c, frames.Length > 0 ? frames : Enumerable.Range(0, COLUMNS).Select(i => c.Length * i / COLUMNS).ToArray()))];
        if (rows.Length == 0) rows = [(null, [0])];

        Log.Writer = _ => { };                            // clips call methods of characters, and nobody is here but pictures
        using World world = new(content);
        var camera = world.NewObject("camera").Add<Camera>(c => c.Pitch = 45);
        var owner = world.NewObject(name);
        var tree = FigureTree.Build(owner, figure);
        foreach (var (part, drawing) in held) tree.Hold(part, content.FindFigure(drawing) ?? throw new ArgumentException($"there is no drawing \"{drawing}\" to hang on {part}"));
        var animator = owner.Add<Animator>();

        var (left, right, below, above) = Reach(figure, held.Count > 0 ? HELD_REACH : 0);
        float width = (left + right) * SCALE, height = (below + above) * SCALE;
        using var surface = SKSurface.Create(new SKImageInfo((int)(width * rows.Max(r => r.Frames.Length)), (int)(height * rows.Length)));
        surface.Canvas.Clear(sGrass);
        QuadPainter painter = new();
        DrawList list = new();
        for (int row = 0; row < rows.Length; row++)
            for (int column = 0; column < rows[row].Frames.Length; column++)
            {
                if (rows[row].Clip is { } playing) animator.Play(playing.Name, rows[row].Frames[column] / (float)playing.Length);
                world.Step(0);
                world.Cameras.Draw(camera, list);
                painter.Paint(list, surface.Canvas, new(column * width + left * SCALE, row * height + above * SCALE), SCALE);
            }
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
        for (int row = 0; row < rows.Length; row++) Console.WriteLine($"row {row + 1}: {rows[row].Clip?.Name ?? "at rest"}, frames {string.Join(' ', rows[row].Frames)}");
    }

    /// <summary>How far the figure needs room around its 0 0.</summary>
    private static (float Left, float Right, float Below, float Above) Reach(Figure figure, float more)
    {
        float left = 40, right = 40, below = 20, above = 40;
        for (int i = 0; i < figure.Parts.Count; i++)
        {
            if (figure.Parts[i].Sprite is not { } sprite) continue;
            Vector2 joint = default;
            for (int part = i; part >= 0; part = figure.Parts[part].Parent) joint += figure.Parts[part].Joint;
            Vector2 low = joint + sprite.Corner, high = low + sprite.Size;
            (left, right, below, above) = (Math.Max(left, -low.X), Math.Max(right, high.X), Math.Max(below, -low.Y), Math.Max(above, high.Y));
        }
        return (left * ROOM, right * ROOM + more, below * ROOM + more / 2, above * ROOM);
    }
}
