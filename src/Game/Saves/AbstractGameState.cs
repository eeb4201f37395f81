/// <summary>One of the three things that a slot remembers. Every change sets <see cref="HasChanged"/>, and the next save writes it.</summary>
public abstract class AbstractGameState
{
    // Saved under these names.
    public int SaveSlot;                                         // 1 to 3
    public string? saveCreationDateTime;
    public string? _serializedStateVersion;

    protected AbstractGameState() { }

    protected AbstractGameState(int slot) => (SaveSlot, _serializedStateVersion, HasChanged) = (slot, CurrentStateVersion, true);

    protected AbstractGameState(GameStateData preset) =>
        (SaveSlot, _serializedStateVersion, HasChanged) = (preset.Slot, string.Join('.', preset.StateVersion.Select(number => (int)number)), true);

    public bool HasChanged { get; set; }

    /// <summary>The build that wrote the state.</summary>
    public string? SerializedStateVersion { get => _serializedStateVersion; set => _serializedStateVersion = value; }

    public static string CurrentStateVersion => GameConfigurations.Instance.BuildVersionData.VersionComplete;

    /// <summary>Whether a later build than this one is meant. Fails on what is no version.</summary>
    public static bool IsNewerBuild(string? version) => version is not null && version != CurrentStateVersion && Version.Parse(version) > Version.Parse(CurrentStateVersion);

    /// <summary>Brings a state that an older build wrote up to this one.</summary>
    public void VerifyVersion()
    {
        if (_serializedStateVersion == CurrentStateVersion) return;
        UpgradeVersion(_serializedStateVersion?.Split('.').Select(uint.Parse).ToArray());
        HasChanged = true;
    }

    /// <param name="version">The numbers of the build that wrote the state.</param>
    public void UpgradeVersion(uint[]? version)
    {
        InternalUpgradeVersion(version);
        _serializedStateVersion = CurrentStateVersion;
    }

    protected virtual void InternalUpgradeVersion(uint[]? version) { }

    /// <summary>The state now belongs to the game that is played.</summary>
    public virtual void OnGameStateAssigned() { }

    /// <summary>The title menu has read the state.</summary>
    public virtual void OnStateDeserialized() { }
}
