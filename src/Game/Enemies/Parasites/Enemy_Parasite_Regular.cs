// STUB: the parasite and its states are to come.
/// <summary>Rides other foes and makes them stronger.</summary>
public abstract class Enemy_Parasite_Regular : AbstractEnemy;
