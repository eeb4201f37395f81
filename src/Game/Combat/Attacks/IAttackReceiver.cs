using vorel.Corvane.Characters;

/// <summary>Whatever an attack can hit: characters, things, shields, levers.</summary>
public interface IAttackReceiver : IEngineObject
{
    /// <summary>What flies against it ends there.</summary>
    bool ShouldStopProjectiles { get; }

    /// <summary>How it sounds when it is hit; null leaves that to the attack.</summary>
    AudioID? GetAudioID_AttackReceiveHit { get; }

    /// <summary>False when the hit was evaded, blocked or of no effect. That is for the receiver alone to decide.</summary>
    bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult);

    /// <summary>It is done for, and not to be hit again.</summary>
    bool GetIsDestroyed();
}

/// <summary>Lies in wait for somebody who can't be hurt now.</summary>
public interface IWaitVulnerableMoment : IEngineObject
{
    /// <summary>Told while it still touches him.</summary>
    void OnTargetIsVulnerable(ColliderContainer container);
}

/// <summary>An attack that also hurts whoever touches it with the hook.</summary>
public interface IAttack_DamageToHook : IEngineObject
{
    /// <summary>Only shows it; the damage is dealt by the hook.</summary>
    void OnHitByAttackThroughHook(Character damaged);
}

/// <summary>What became of a hit.</summary>
/// <param name="HasStagger">Hits throw the receiver off his balance.</param>
public readonly record struct AttackResult(bool Killed, IAttackReceiver AttackReceiver, bool HasStagger);
