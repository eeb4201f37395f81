/// <summary>Three who fight as one.</summary>
public abstract class Boss_DarkHook : AbstractEnemy;
