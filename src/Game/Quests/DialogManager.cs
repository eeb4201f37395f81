/// <summary>Lets people talk.</summary>
public static class DialogManager
{
    public static void Initialize() { }
}
