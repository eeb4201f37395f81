// STUB: comes with the games service.
/// <summary>The button of the platform's own game centre. No desktop has one.</summary>
public static class GameCenterAccessPoint
{
    public static void Initialize() { }
}
