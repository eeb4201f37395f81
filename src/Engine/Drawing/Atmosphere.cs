namespace Corvane.Engine;

/// <summary>What hangs between the camera and the land: a breath of colour over all, and beams of sun that fall in from above.</summary>
public sealed class Atmosphere : Renderer
{
    private const float BEAM_EVERY = 420;                // units from one place for a beam to the next
    private const int MISSING_IN_EIGHT = 3;              // beams
    private const float LEAN = -0.45f;                   // radians
    private const float THINNEST = 24, THICKEST = 90, LENGTH = 430;     // half of their size, in units
    private const float DRIFT = 0.85f;                   // they move less than the land, for they are nearer to the sky
    private const float PULSE = 0.35f;                   // radians a second

    private static Texture? sGlow;

    [Content("laid over everything; its opacity should be small")] public Color Haze { get; set; } = Color.Clear;
    [Content("of the beams; without opacity there are none")] public Color Beams { get; set; } = Color.Parse("#fff6b870");

    /// <summary>Everywhere.</summary>
    public override Bounds Bounds => new(new(-1e9f), new(1e9f));

    protected internal override bool ChangesShapeAnytime => false;
    protected internal override bool FollowsObject => false;

    protected internal override void Draw(in View view, DrawList list)
    {
        if (view.Depth <= 0) return;                     // a screen in front of the land, seen from the front itself
        var screen = new Frame(Vector2.Zero, Vector2.UnitX, Vector2.UnitY);
        if (Haze.A > 0)
        {
            ref Quad haze = ref list.Add(view, this, Texture.White);
            haze.Color = Haze;
            haze.Uv = new(0, 0, 1, 1);
            haze.Place(screen, -view.HalfWidth, -view.HalfHeight, view.HalfWidth, view.HalfHeight);
        }
        if (Beams.A > 0) DrawBeams(view, list);
    }

    private void DrawBeams(in View view, DrawList list)
    {
        sGlow ??= RoundPicture.Paint(128, Color.White, distance => MathF.Pow(Math.Max(0, 1 - distance), 1.6f) * 1.4f);
        var (sin, cos) = MathF.SinCos(LEAN);
        double middle = view.X * DRIFT;
        int first = (int)Math.Floor((middle - view.HalfWidth - LENGTH) / BEAM_EVERY), last = (int)Math.Floor((middle + view.HalfWidth + LENGTH) / BEAM_EVERY);
        for (int i = first; i <= last; i++)
        {
            uint chance = GroundSprites.ChanceAt(i, 0);
            if (chance % 8 < MISSING_IN_EIGHT) continue;
            float thickness = THINNEST + (THICKEST - THINNEST) * (chance / 8 % 64 / 63f);
            float x = (float)(i * (double)BEAM_EVERY - middle) + chance / 512 / 127f * BEAM_EVERY;
            ref Quad beam = ref list.Add(view, this, sGlow);
            beam.Color = Beams.WithAlpha(Beams.A * (0.7f + 0.3f * (float)Math.Sin(Clock.Now * PULSE + i)));
            beam.Uv = new(0, 0, 1, 1);
            beam.Place(new(new(x, view.HalfHeight - LENGTH / 3), new(cos, sin), new(-sin, cos)), -thickness, -LENGTH, thickness, LENGTH);
        }
    }
}
