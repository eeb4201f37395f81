/// <summary>Rides other foes and makes them stronger.</summary>
public abstract class Enemy_Parasite_Regular : AbstractEnemy;
