/// <summary>The parts of the world by which pools, drops and shoals are grouped.</summary>
public enum MapRegion
{
    All = -1,
    Tropical = 0,
    Swamp = 1,
    DarkForest = 2,
    Desert = 3,
}
