/// <summary>Knows what falls out of whom.</summary>
public static class DropItemManager
{
    public static void Initialize() { }
}

/// <summary>An enemy or a prop: its class chooses its drop table.</summary>
public interface IDropOwner;
