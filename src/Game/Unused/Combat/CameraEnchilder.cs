/// <summary>Hangs its object onto the game's camera, in the middle of the picture, as soon as there is one.</summary>
public sealed class CameraEnchilder : Behaviour
{
    protected override void OnFirstFrame() => World.Tasks.Start(WaitForCamera(), this);

    private IEnumerator<Wait> WaitForCamera()
    {
        while (!GameCamera.Instance) yield return Wait.Frame;
        Object.SetParent(GameCamera.Instance.Object);
        Object.Position = GameCamera.Instance.ScreenToWorldPoint((Screen.Size - Vector2.One) / 2);
    }
}
