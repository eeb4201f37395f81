namespace Corvane.Engine;

/// <summary>Shows one sprite. Upright pictures stand below an object stretched by 1.4142 in height, which undoes the camera's pitch.</summary>
public sealed class SpriteRenderer : Renderer
{
    [Content] public Sprite? Sprite { get; set; }
    [Content] public bool FlipX { get; set; }
    [Content] public bool FlipY { get; set; }

    public override Bounds Bounds
    {
        get
        {
            ref readonly var here = ref Object.Placement;
            if (Sprite is null) return new(here.Place, here.Place);
            var middle = Sprite.Corner + Sprite.Size / 2;
            if (FlipX) middle.X = -middle.X;
            if (FlipY) middle.Y = -middle.Y;
            var reach = Vector3.Abs(here.Right) * (Sprite.Size.X / 2) + Vector3.Abs(here.Up) * (Sprite.Size.Y / 2);
            var center = here.Point(new(middle, 0));
            return new(center - reach, center + reach);
        }
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        if (Sprite is null) return;
        list.Add(view, this, Sprite);
    }
}
