using SkiaSharp;

namespace Corvane.Content.Art;

/// <summary>Effects made of particles, moment after moment: one row for each.</summary>
internal static class EffectSheet
{
    private const float SCALE = 1.35f;                    // the game's own size on the reference screen
    private const int CELL = 200;                         // pixels
    private static readonly float[] sMoments = [0.034f, 0.067f, 0.1f, 0.15f, 0.2f, 0.3f, 0.4f, 0.6f, 1f];       // seconds
    private static readonly SKColor sGrass = SKColor.Parse("#84c15c");

    /// <param name="name">Of a template, or of several: whatever begins like this.</param>
    /// <returns>False if there is none.</returns>
    public static bool TrySave(ContentLibrary content, string name, string file)
    {
        Template[] effects = [.. content.AllTemplates.Names.Where(other => other.StartsWith(name, StringComparison.Ordinal)).Select(other => content.FindTemplate(other)!)
            .Where(template => template.Root.FindBelow<ParticleEmitter>() is not null)];
        if (effects.Length == 0) return false;

        using var surface = SKSurface.Create(new SKImageInfo(CELL * sMoments.Length, CELL * effects.Length));
        surface.Canvas.Clear(sGrass);
        QuadPainter painter = new();
        for (int row = 0; row < effects.Length; row++)
        {
            Paint(content, effects[row], painter, surface.Canvas, row);
            Console.WriteLine($"row {row + 1}: {effects[row].Name}, after {string.Join(' ', sMoments)} seconds");
        }
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
        return true;
    }

    private static void Paint(ContentLibrary content, Template effect, QuadPainter painter, SKCanvas canvas, int row)
    {
        Log.Writer = _ => { };                            // components of the game ask for what only its start-up makes
        using World world = new(content);
        var camera = world.NewObject("camera").Add<Camera>(c => c.Pitch = 45);
        effect.Copy();
        DrawList list = new();
        int frame = 0;
        for (int column = 0; column < sMoments.Length; column++)
        {
            for (; frame < sMoments[column] * Clock.FRAMES_PER_SECOND; frame++) world.Step(1f / Clock.FRAMES_PER_SECOND);
            world.Cameras.Draw(camera, list);
            painter.Paint(list, canvas, new((column + 0.5f) * CELL, (row + 0.6f) * CELL), SCALE);
        }
    }
}
