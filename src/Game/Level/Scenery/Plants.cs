namespace vorel.Corvane.Props;

/// <summary>A tree. It sleeps and wakes with its room, and answers to nothing.</summary>
public class TreeProp : BaseAnimatorProp;

public sealed class CyanTreeProp : TreeProp;

/// <summary>The looks of one kind of bush.</summary>
[ContentData]
public sealed class BushCategoryPack
{
    [Content("with leaves")] public Sprite[] BushSprites { get; private set; } = [];
    [Content("once cut")] public Sprite TrunkSprite { get; private set; } = null!;
    [Content("scale of its shadow")] public float ShadowSize { get; private set; } = 1;
}

/// <summary>Gives a bush with a <see cref="PropCut"/>, a <see cref="PropUncut"/> and a <see cref="PropShadow"/> part one of several looks.</summary>
public sealed class ChooseRandomBush : Behaviour
{
    [Content] private BushCategoryPack[] _bushCategoryPacks = [];

    protected override void OnFirstFrame()
    {
        var category = RandomLook.OneOf(_bushCategoryPacks);
        FindBelow<PropCut>()!.Find<SpriteRenderer>()!.Sprite = category.TrunkSprite;
        FindBelow<PropShadow>()!.Object.LocalScale = DistortedScaleSetter.Upright(category.ShadowSize);
        FindBelow<PropUncut>()!.Find<SpriteRenderer>()!.Sprite = RandomLook.OneOf(category.BushSprites);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (_bushCategoryPacks.Length == 0 || _bushCategoryPacks.Any(pack => pack.BushSprites.Length == 0)) complain("ChooseRandomBush needs categories, each with bushSprites");
        if (!FindBelow<PropCut>()?.Find<SpriteRenderer>() || !FindBelow<PropUncut>()?.Find<SpriteRenderer>() || !FindBelow<PropShadow>())
            complain("ChooseRandomBush needs a picture with PropCut, one with PropUncut, and a PropShadow");
    }
}

public sealed class Grass_RandomizeSprite : Behaviour
{
    [Content] private Sprite[] _possibleSprites = [];

    protected override void OnCreated() => FindBelow<SpriteRenderer>()!.Sprite = RandomLook.OneOf(_possibleSprites);

    protected override void OnAuthored(Action<string> complain)
    {
        if (_possibleSprites.Length == 0 || !FindBelow<SpriteRenderer>()) complain("Grass_RandomizeSprite needs possibleSprites, and a SpriteRenderer to show one");
    }
}

public sealed class SidewalkSpriteChooser : Behaviour
{
    [Content] private Sprite[] _sprites = [];
    [Content("the one that is shown, from 1, unless it is chosen by chance")] private int _spriteIndexSelector = 1;
    [Content] private bool _randomizeOnGameStart = true;

    protected override void OnCreated()
    {
        if (_randomizeOnGameStart) SelectRandomSprite();
        else SelectSprite(Math.Clamp(_spriteIndexSelector, 1, _sprites.Length) - 1);
    }

    public void SelectRandomSprite() => SelectSprite(RandomSource.Range(0, _sprites.Length));

    public void SelectSprite(int index) => FindBelow<SpriteRenderer>()!.Sprite = _sprites[index];

    protected override void OnAuthored(Action<string> complain)
    {
        if (_sprites.Length == 0 || !FindBelow<SpriteRenderer>()) complain("SidewalkSpriteChooser needs sprites, and a SpriteRenderer to show one");
    }
}

internal static class RandomLook
{
    public static T OneOf<T>(T[] looks) => looks[RandomSource.Range(0, looks.Length)];
}
