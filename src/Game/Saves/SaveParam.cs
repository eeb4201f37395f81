/// <summary>A state that is to be written: its finished document, and what the copy in the cloud needs.</summary>
/// <param name="CloudJson">All three states of the slot; only the time state brings it along.</param>
public readonly record struct SaveParam(int SaveSlot, GameStateManager.SaveNames SaveName, string Json, string? CloudJson,
    string Timestamp, int PlayTimeInSeconds, bool HideSaveIconInstantly);
