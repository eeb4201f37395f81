// STUB: cloud copies are to come.
/// <summary>Keeps a copy of each slot with the platform's games service. No service is configured on a desktop: nothing is stored.</summary>
public static class CloudSaveManager
{
    /// <summary>Without a service, the player's local account is all there is to sign in to.</summary>
    public static void Authenticate(Action<bool>? callback) => callback?.Invoke(true);

    public static void SaveData(SaveParam saveParam, Action<bool>? callback) => callback?.Invoke(false);

    public static void DeleteData(int slot, Action<bool>? callback) => callback?.Invoke(false);
}
