/// <summary>Follows the game for one achievement.</summary>
public abstract class AchAbstract
{
    /// <summary>-1 until it is loaded.</summary>
    public int Progress { get; protected internal set; } = -1;
    public abstract Achievements GameID { get; }

    /// <summary>What a save remembers of it.</summary>
    public virtual AchievementSerializable GenerateSerializable() => new(GameID, Progress);
}

/// <summary>Break many checkpoints; each counts once.</summary>
public sealed class Ach10 : AchAbstract
{
    public override Achievements GameID => Achievements.Achievement10;

    public List<string> BrokenCheckpointIDs { get; } = [];

    public override AchievementSerializable GenerateSerializable() => new AchievementSerializableWithData(GameID, Progress, BrokenCheckpointIDs);
}
