using vorel.Corvane.Characters;

/// <summary>Poisons the hero while he stands in it. Puddles may overlap: each holds a lock of its own on him.</summary>
public sealed class SlimyGround : Behaviour
{
    private MainCharacter? mHero;

    protected override void OnTriggerInside(Touch touch) => OnTriggerEntered(touch);

    protected override void OnTriggerEntered(Touch touch)
    {
        if (mHero || !Enabled || touch.Other.Hero() is not { } hero || !IsIn(hero)) return;
        mHero = hero;
        hero.ApplySlimyGroundPoisonEffect();
    }

    protected override void OnFrame()
    {
        if (mHero && !IsIn(mHero)) LetGo();
    }

    protected override void OnDisabled() => LetGo();

    private bool IsIn(MainCharacter hero) => Find<BoxCollider>()!.Bounds.IntersectsXAndZOnly(hero.Bounds);

    private void LetGo()
    {
        if (mHero) mHero.RemoveSlimyGroundPoisonEffect();
        mHero = null;
    }
}
