/// <summary>Knows what falls out of whom.</summary>
public static class DropItemManager
{
    public static void Initialize() { }
}
