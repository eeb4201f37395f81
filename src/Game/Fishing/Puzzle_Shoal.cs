/// <summary>A shoal that can be fished empty.</summary>
public sealed class Puzzle_Shoal : Behaviour
{
    /// <summary>Something has changed that decides whether one can fish here.</summary>
    public void CheckInteraction() { }
}
