using vorel.Corvane.Characters;

// Clips call methods on the object of their animator. Where that is a child of the character, a bridge beside the animator passes the
// calls up. A character that carries its animator itself hears them without one.

public class BaseCharacterAnimationBridge : Behaviour
{
    protected Character mCharacter = null!;

    protected override void OnCreated() => mCharacter = Object.Parent.Alive()?.FindAbove<Character>()
        ?? throw new InvalidOperationException($"the {GetType().Name} on \"{Name}\" belongs on an animated child of a character");

    public void OnEndDying() => Pass(nameof(OnEndDying));

    protected void Pass(string method)
    {
        if (!mCharacter.Object.CallByName(method)) Log.Warning($"a clip of \"{mCharacter.Name}\" calls {method}, but none of its components has such a method");
    }
}

public class SimpleFishAnimationBridge : BaseCharacterAnimationBridge
{
    public void OnAttack() => Pass(nameof(OnAttack));
    public void OnEndAttack() => Pass(nameof(OnEndAttack));
    public void OnStartSlashing() => Pass(nameof(OnStartSlashing));
    public void OnWalk() => Pass(nameof(OnWalk));
}

public sealed class BerserkerAnimationBridge : SimpleFishAnimationBridge
{
    public void OnShockWaveAttack() => Pass(nameof(OnShockWaveAttack));
    public void OnChargeAttack() => Pass(nameof(OnChargeAttack));
    public void OnChargingStep() => Pass(nameof(OnChargingStep));
}

public sealed class ShieldFishAnimationBridge : SimpleFishAnimationBridge
{
    public void OnFinishedDefenseAnimation() => Pass(nameof(OnFinishedDefenseAnimation));
    public void OnVulnerable() => Pass(nameof(OnVulnerable));
}

public sealed class VovOzaAnimationBridge : BaseEnemyAnimationBridge;

public sealed class AbyssalSwordAnimationBridge : Behaviour
{
    private Attack_AbyssalSword Attack => Object.Parent!.FindAbove<Attack_AbyssalSword>()!;

    public void OnReachStartAttackAnimationFrame() => Attack.OnReachStartAttackAnimationFrame();
    public void OnReachEndAttackAnimationFrame() => Attack.OnReachEndAttackAnimationFrame();
}
