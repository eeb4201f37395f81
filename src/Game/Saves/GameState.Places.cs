using static CheckpointSerializable.States;

// Where the hero was, where he begins again, and what he has solved there.
public sealed partial class GameState
{
    public void SetLastSpawn(AreaData? area, char letter)
    {
        Set(ref LastSpawnArea, area);
        Set(ref LastSpawnLetter, letter);
    }

    public void AddWaypoint(AreaData area) => AddOnce(KnownWaypoints, area);

    public void MarkCurrentAreaAsVisited() => AddOnce(VisitedAreas, AreaData.CurrentArea());

    // ---- checkpoints

    public CheckpointSerializable? TryGetCheckpointInformation(ICheckpoint checkpoint)
    {
        string id = CheckpointSerializable.GetId(checkpoint);
        return Checkpoints.Find(known => known.Id == id);
    }

    /// <summary>True when the hero is there for the first time.</summary>
    public bool TryInitializeCheckpointInformation(ICheckpoint checkpoint)
    {
        if (TryGetCheckpointInformation(checkpoint) is not null) return false;
        Checkpoints.Add(new(checkpoint, AreaData.CurrentArea()));
        return true;
    }

    /// <summary>From now on, the hero begins here.</summary>
    public void ActiveChosenCheckpoint(ICheckpoint checkpoint, bool canSave)
    {
        RemoveCheckpointsInvisible();
        if (!checkpoint.IsInvisible) AudioManager.Play(AudioID.Interface_CheckpointOrWaypoint_UnlockedOrActivated);
        bool isNew = TryInitializeCheckpointInformation(checkpoint);
        var chosen = TryGetCheckpointInformation(checkpoint)!;
        if (!isNew)
        {
            Checkpoints.Remove(chosen);
            Checkpoints.Add(chosen);
        }
        TryDisableCheckpointChosen();
        InternalActiveChosenCheckpoint(chosen);
        if (SubAreaManager.Instance) SubAreaManager.Instance.OnCheckpointActivated();
        if (canSave) GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);
    }

    /// <summary>The one before it takes its place.</summary>
    public void BreakCheckpoint(ICheckpoint checkpoint)
    {
        RemoveCheckpointsInvisible();
        TryInitializeCheckpointInformation(checkpoint);
        TryDisableCheckpointChosen();
        TryGetCheckpointInformation(checkpoint)!.State = Broken;
        if (Checkpoints.FindLast(known => known.State == Active) is { } before) InternalActiveChosenCheckpoint(before);
        else (LastSpawnArea, LastSpawnLetter) = (null, 'C');
        if (SubAreaManager.Instance) SubAreaManager.Instance.OnCheckpointDestroyed();
        GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);
    }

    public void RemoveCheckpointsInvisible() => Checkpoints.RemoveAll(known => known.IsInvisible);

    /// <summary>Whether there was a chosen one.</summary>
    public bool TryDisableCheckpointChosen()
    {
        if (Checkpoints.FindLast(known => known.State == Active_Chosen) is not { } chosen) return false;
        chosen.State = Active;
        return true;
    }

    private void InternalActiveChosenCheckpoint(CheckpointSerializable checkpoint)
    {
        SetLastSpawn(checkpoint.AreaData, checkpoint.PointLetter);
        checkpoint.State = Active_Chosen;
    }

    // ---- what stays solved

    public ObjectProgressionSerializable? GetObjectProgressionSerializable(string id) => ObjectsProgression.Find(known => known.ProgressionID == id);

    public void UpdateObjectProgression(string id, bool completed)
    {
        if (GetObjectProgressionSerializable(id) is { } known) known.UpdateProgression(completed);
        else ObjectsProgression.Add(new(id, completed));
        HasChanged = true;
    }

    // ---- maps

    public MiniMapSerializable? TryGetMiniMapInformation(AreaData area) => MiniMapsInfo.Find(known => known.AreaData == area);

    public MiniMapSerializable SetMiniMapInformation(AreaData area, string textureBytes)
    {
        HasChanged = true;
        if (TryGetMiniMapInformation(area) is { } known)
        {
            known.SetTextureBytes(textureBytes);
            return known;
        }
        var added = new MiniMapSerializable(area, textureBytes);
        MiniMapsInfo.Add(added);
        return added;
    }

    public void SetMapViewMode(MapViewsMode mode)
    {
        _currentMapViewMode = mode;
        HasChanged = true;
    }

    public void AddPlatformRevealed(string id) => AddOnce(MovingPlatformsRevealed, id);
}
