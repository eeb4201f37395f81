namespace vorel.Corvane.Views;

/// <summary>A hand that shows a gesture in a lesson and leaves a trail behind.</summary>
public sealed class TutorialHand : Behaviour
{
    private TrailRenderer mTrail = null!;

    protected override void OnCreated()
    {
        mTrail = FindBelow<TrailRenderer>(inactiveToo: true) ?? throw new InvalidOperationException($"\"{Name}\" needs a TrailRenderer below it");
        mTrail.SortingOrder = short.MinValue;
    }

    public void ActivateTrail() => ShowTrail(true);
    public void DeactivateTrail() => ShowTrail(false);

    private void ShowTrail(bool isShown)
    {
        mTrail.Clear();
        mTrail.Enabled = isShown;
    }
}

/// <summary>Marks the icon of a button on the HUD, for lessons that point at it.</summary>
public sealed class HUDButtonTutorialIcon : Behaviour;
