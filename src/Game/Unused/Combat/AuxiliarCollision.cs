/// <summary>A collider whose picture is only there for whoever builds the level.</summary>
public sealed class AuxiliarCollision : Behaviour
{
    [Content("its picture goes when the game begins")] private bool _hideMeshOnPlay = true;

    protected override void OnFirstFrame()
    {
        if (_hideMeshOnPlay) FindBelow<Renderer>()?.Destroy();
    }
}
