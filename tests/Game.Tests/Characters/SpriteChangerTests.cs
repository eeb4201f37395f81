using Corvane.Game.Tests.Enemies;

namespace Corvane.Game.Tests.Characters;

public sealed class SpriteChangerTests
{
    [Fact]
    public void Another_shape_covers_what_clips_choose_and_goes_without_a_trace()
    {
        using var ring = new Ring();
        var figure = ring.Hero.FindBelow<FigureTree>()!;
        SpriteRenderer[] parts = [figure.Part("face")!.Find<SpriteRenderer>()!, figure.Part("cape")!.Find<SpriteRenderer>()!];       // his clips choose the face at each step
        Sprite?[] usual = Array.ConvertAll(parts, part => part.Sprite);
        var others = Array.ConvertAll(usual, sprite => new Sprite(sprite!.Name, sprite.Texture, sprite.Uv, sprite.Size, sprite.Corner));
        var changer = ring.Hero.Object.Add<SpriteChanger>(one => (one.SpriteRenderers, one.Sprites) = (parts, others));

        changer.StartScheduleChangeSpriter();
        changer.RefreshSprites();
        ring.Game.Run(0.1f);
        Assert.Equal(others, Array.ConvertAll(parts, part => part.Sprite));

        changer.StopScheduleChangeSpriter(crossfadeTime: 0.2f);
        ring.Game.Run(0.1f);
        Assert.Equal(others, Array.ConvertAll(parts, part => part.Sprite));
        ring.Game.Run(0.15f);
        Assert.Equal(usual, Array.ConvertAll(parts, part => part.Sprite));
    }
}
