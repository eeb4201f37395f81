// STUB: the parasite and its states are to come.
/// <summary>Rides other foes and makes them stronger.</summary>
public abstract class Enemy_Parasite_Regular : AbstractEnemy
{
    /// <summary>Towards its host, when it last dived at one.</summary>
    public Vector3 LastMovingToParasiteDirection { get; set; }
}
