using vorel.Corvane.Characters;

/// <summary>Nothing is saved while the hero stands in it.</summary>
public sealed class NoSaveArea : Behaviour
{
    protected override void OnTriggerEntered(Touch touch)
    {
        if (IsHero(touch)) GameStateManager.isOnNoSaveArea = true;
    }

    protected override void OnTriggerLeft(Touch touch)
    {
        if (IsHero(touch)) GameStateManager.isOnNoSaveArea = false;
    }

    protected override void OnDisabled() => GameStateManager.isOnNoSaveArea = false;

    private static bool IsHero(Touch touch) => touch.OtherObject.FindAbove<MainCharacter>() is not null;
}
