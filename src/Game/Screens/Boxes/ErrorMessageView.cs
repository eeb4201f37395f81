/// <summary>Tells the player what went wrong.</summary>
public static class ErrorMessageView
{
    public static void Initialize() { }
}
