/// <summary>Asks the player before something can't be taken back.</summary>
public static class ConfirmationView
{
    public static void Initialize() { }
}
