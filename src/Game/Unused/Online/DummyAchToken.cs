/// <summary>A developer's stand-in for the sign: a text that removes itself.</summary>
public sealed class DummyAchToken : Behaviour
{
    [Content] public UiText? TextMesh { get; private set; }
    [Content("seconds")] private float _lifetime = 3;

    protected override void OnFrame()
    {
        if ((_lifetime -= Clock.UnscaledDelta) <= 0) Object.Destroy();
    }
}
