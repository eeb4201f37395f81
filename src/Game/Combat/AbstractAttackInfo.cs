/// <summary>What an attack does to whom it hits.</summary>
public abstract class AbstractAttackInfo
{
    /// <summary>The difficulty changes how much it hurts the hero.</summary>
    public bool IsAttackAffectedByDifficulty { get; set; } = true;
}
