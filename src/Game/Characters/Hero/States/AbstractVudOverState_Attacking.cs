using vorel.Corvane.Characters;

/// <summary>One blow of a weapon. Each knows which one follows.</summary>
public abstract class AbstractVudOverState_Attacking(Character character, Type? nextAttack, AttackInfo_MainCharWeapons? attackInfo) : AbstractVudOverState(character)
{
    /// <summary>Null for the last.</summary>
    public Type? NextAttack { get; } = nextAttack;
    public AttackInfo_MainCharWeapons? AttackInfo { get; } = attackInfo;

    // STUB: the steps of the combos are to come.
    public float CalculateStaggerDuration() => 0;
}

/// <summary>The big blow, for which he must hold the button and spend energy.</summary>
public abstract class VudOverState_SpecialAttacking(Character character, Type? nextAttack, AttackInfo_MainCharWeapons? attackInfo)
    : AbstractVudOverState_Attacking(character, nextAttack, attackInfo);
