public enum Achievements
{
    None,
    Achievement00, Achievement01, Achievement02, Achievement03, Achievement04, Achievement05, Achievement06, Achievement07,
    Achievement08, Achievement09, Achievement10, Achievement11, Achievement12, Achievement13, Achievement14, Achievement15,
    Achievement16, Achievement17, Achievement18, Achievement19, Achievement20, Achievement21, Achievement22, Achievement23,
}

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
