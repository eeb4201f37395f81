/// <summary>Whether something in a level has been solved for good.</summary>
public sealed class ObjectProgressionSerializable
{
    public ObjectProgressionSerializable() { }

    public ObjectProgressionSerializable(string progressionID, bool isCompleted) => (ProgressionID, IsCompleted) = (progressionID, isCompleted);

    public string? ProgressionID { get; set; }
    public bool IsCompleted { get; set; }

    public void UpdateProgression(bool completed) => IsCompleted = completed;
}
