namespace vorel.Utils.UpdateSystem;

/// <summary>A step that brings old data forward to one version.</summary>
public interface IUpdate
{
    void Run();
}

public interface IVersionFetcher<TVersion>
{
    /// <summary>Of the data, now.</summary>
    TVersion GetActualVersion();
    /// <summary>That the data should reach: the program's.</summary>
    TVersion GetUpdatedVersion();
    void SetVersion(TVersion version);
}

/// <summary>Brings data of an older program forward, version by version.</summary>
public sealed class UpdateSystemManager<TVersion>(IVersionFetcher<TVersion> versionFetcher) where TVersion : IComparable<TVersion>
{
    private readonly SortedDictionary<TVersion, IUpdate> mUpdates = [];

    /// <summary>One step for each version.</summary>
    public void AddUpdate(TVersion version, IUpdate update) => mUpdates.Add(version, update);

    public TVersion[] GetOrderedVersions() => [.. mUpdates.Keys];

    /// <summary>Every finished step is remembered at once: after a failure the next run goes on from there.</summary>
    public void RunUpdates()
    {
        TVersion updated = versionFetcher.GetUpdatedVersion(), actual = versionFetcher.GetActualVersion();
        foreach (var (version, update) in mUpdates)
        {
            if (actual.CompareTo(version) >= 0) continue;
            update.Run();
            actual = version;
            versionFetcher.SetVersion(version);
        }
        if (actual.CompareTo(updated) < 0) versionFetcher.SetVersion(updated);
    }
}
