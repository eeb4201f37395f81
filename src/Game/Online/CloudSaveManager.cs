/// <summary>Keeps a copy of each slot with the platform's games service. No service is configured on a desktop: nothing is stored.</summary>
public static class CloudSaveManager
{
    public static void SaveData(SaveParam saveParam, Action<bool>? callback) => callback?.Invoke(false);

    public static void DeleteData(int slot, Action<bool>? callback) => callback?.Invoke(false);
}
