// STUB: the rival's duel is to come.
/// <summary>The rival, in each of his shapes. Whom he kills loses fish and bait to him.</summary>
public abstract class AbstractEnemy_Daved : AbstractEnemy;
