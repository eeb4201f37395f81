// STUB: the fight of the Dark Hooks is to come.
/// <summary>Three who fight as one.</summary>
public abstract class Boss_DarkHook : AbstractEnemy;
