/// <summary>A shoal that can be fished empty.</summary>
public sealed class Puzzle_Shoal : Behaviour
{
    public MapRegion MapRegion => MapRegion.Tropical;
    public bool IsOfTournament => false;

    /// <summary>Something has changed that decides whether one can fish here.</summary>
    public void CheckInteraction() { }
}
