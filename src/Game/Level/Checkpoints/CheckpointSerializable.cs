/// <summary>Where the hero can begin again: a checkpoint or a waypoint.</summary>
public interface ICheckpoint
{
    /// <summary>Of the spawn point that belongs to it; no other in its scene has the same.</summary>
    char SpawnPointLetter { get; }
    bool IsInvisible { get; }

    /// <summary>Null as long as the hero has not been there.</summary>
    CheckpointSerializable? CheckpointInformation { get; }
}

/// <summary>A checkpoint that the hero has reached.</summary>
public sealed class CheckpointSerializable
{
    public enum States { Active_Chosen, Broken, Active }

    public CheckpointSerializable() { }

    public CheckpointSerializable(ICheckpoint checkpoint, AreaData area)
    {
        Id = GetId(checkpoint);
        AreaData = area;
        PointLetter = checkpoint.SpawnPointLetter;
        IsInvisible = checkpoint.IsInvisible;
        State = States.Active;
    }

    public States State { get; set; }
    public string? Id { get; set; }
    public AreaData? AreaData { get; set; }
    public char PointLetter { get; set; }
    public bool IsInvisible { get; set; }

    /// <summary>Its scene and letter: "1_5>B".</summary>
    public static string GetId(ICheckpoint checkpoint) => $"{World.Current.SceneName}>{checkpoint.SpawnPointLetter}";
}
