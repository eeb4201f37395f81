namespace vorel.Corvane;

/// <summary>Marks where the hint at the movement keys is no longer needed.</summary>
public sealed class HideMovementTutorialTrigger : Behaviour;

/// <summary>A trigger below a highlight point: the companion shows the point each time the hero stands in it.</summary>
public sealed class ZynkCollider : Behaviour
{
    private TinyFishHighlightable_Empty mHighlightable = null!;

    protected override void OnFirstFrame() => mHighlightable = FindAbove<TinyFishHighlightable_Empty>() ?? (Object.Parent.Alive() ?? Object).Add<TinyFishHighlightable_Empty>();

    protected override void OnTriggerEntered(Touch touch) => touch.Other.HeroFeet()?.OnCollidedWithTinyFishHighlightable(mHighlightable);

    protected override void OnTriggerLeft(Touch touch)
    {
        if (touch.Other.HeroFeet()) mHighlightable.FinishTinyFish();
    }
}
