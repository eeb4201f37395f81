/// <summary>How far an achievement has come. Saved under these names.</summary>
public class AchievementSerializable
{
    public Achievements GameID;
    public int Progress;

    public AchievementSerializable() { }

    public AchievementSerializable(Achievements id, int progress) => (GameID, Progress) = (id, progress);

    public virtual void UpdateProgress(AchAbstract achievement) => Progress = achievement.Progress;
}

/// <summary>Of the achievement that counts every checkpoint once.</summary>
public sealed class AchievementSerializableWithData : AchievementSerializable
{
    /// <summary>Null only while it is read.</summary>
    public List<string>? CheckpointIDs;

    public AchievementSerializableWithData() => Progress = -1;

    public AchievementSerializableWithData(Achievements id, int progress, IEnumerable<string> checkpoints) : base(id, progress) => CheckpointIDs = [.. checkpoints];

    public override void UpdateProgress(AchAbstract achievement)
    {
        base.UpdateProgress(achievement);
        CheckpointIDs ??= [];
        foreach (string id in achievement is Ach10 checkpoints ? checkpoints.BrokenCheckpointIDs : [])
            if (!CheckpointIDs.Contains(id)) CheckpointIDs.Add(id);
    }
}
