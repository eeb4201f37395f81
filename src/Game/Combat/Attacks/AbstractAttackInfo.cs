using vorel.Corvane.Characters;

public enum AttackType { None, Ranged, Melee }

/// <summary>What an attack can do to things: levers, bamboo, rocks and bushes each answer to some of these only.</summary>
[Flags]
public enum Interactors
{
    LeverRustInteractor = 1,
    BombInteractor = 2,
    FireInteractor = 4,
    ShockInteractor = 8,
    CutBambooInteractor = 16,
    BrokenRockInteractor = 32,
    CutSpikeUnbreakable = 64,
    CutBushInteractor = 128,
    CutPropInteractor = 256,
    LeverInteractor = 512,
    PropInteractor = 1024,
    RollInteractor = 2048,
}

/// <summary>
/// What an attack does to whom it hits. A weapon, an enemy or a trap has one of these for all its attacks, so only its owner may change it.
/// What belongs to one attack, such as whose it is, stands on <see cref="AbstractAttack"/>; whoever is hit learns it from <see cref="AttackHit"/>.
/// </summary>
public abstract class AbstractAttackInfo
{
    /// <summary>How a hit shakes whoever gets it.</summary>
    public enum DazeTypes { None, Daze, Knockdown }

    private readonly Interactors mInteractor;
    private Type mTierType = typeof(Tier1);

    protected AbstractAttackInfo(DazeTypes dazeType, params Interactors[]? interactors)
    {
        DazeType = dazeType;
        foreach (var interactor in interactors ?? []) mInteractor |= interactor;
    }

    // ---- damage

    /// <summary>Before tier, difficulty and buffs.</summary>
    public int BaseDamage { get; set; }
    /// <summary>To things on the ground that break.</summary>
    public int PropDamage { get; init; } = 1;
    /// <summary>The difficulty changes how much it hurts the hero.</summary>
    public bool IsAttackAffectedByDifficulty { get; set; } = true;
    public AbstractTier TierInformation { get; private set; } = TiersManager.GetTierInformation(typeof(Tier1));

    public Type TierType
    {
        get => mTierType;
        set => (mTierType, TierInformation) = (value, TiersManager.GetTierInformation(value));
    }

    /// <summary>A copy; this one stays as it is.</summary>
    public AbstractAttackInfo WithBaseDamage(int damage)
    {
        var copy = (AbstractAttackInfo)MemberwiseClone();
        copy.BaseDamage = damage;
        return copy;
    }

    // ---- the attack itself

    public float AttackInitialSize { get; set; } = 1;            // times that of its template
    public float AttackEndSize { get; set; } = 1;                // for those that grow
    public float BaseAttackTranslation { get; set; }             // units that it travels
    public float AttackDuration { get; set; }                    // seconds; 0: until somebody ends it
    public float DistanceOfOwner { get; set; }                   // units between its owner and where it begins

    /// <summary>Placed, but not let loose yet.</summary>
    public bool StartStopped { get; init; }
    /// <summary>A charged blow of the hero.</summary>
    public bool IsSpecial { get; set; }
    public AudioID AudioHit { get; init; } = AudioID.Attack_Slash_Light_Weapon_Hit;

    /// <summary>Units that it travels when this character makes it.</summary>
    public float RealAttackTranslation(Character? owner) => BaseAttackTranslation * GetTranslationMultiplier(owner);

    public virtual float GetTranslationMultiplier(Character? owner) => owner ? 1 + owner.BuffController.AttackRangePercentage : 1;

    // ---- whom it hits

    public DazeTypes DazeType { get; private set; }
    public float AttackReceiverTranslation { get; set; } = 30;   // units that he is pushed
    public float AttackReceiverTranslationDuration { get; init; } = 0.3f;     // seconds
    public float PosTranslationStunningDuration { get; set; } = 0.4f;        // seconds, after the push; the hero is never stunned by it
    /// <summary>Goes through guards and shells, and pushes farther.</summary>
    public bool IsSpecialProtectionBreakingAttack { get; init; }
    /// <summary>Real seconds that the whole game stands still when it hits a character; for the last blow of a heavy combo.</summary>
    public float HitStopDuration { get; init; }

    public void SetDazeType(DazeTypes dazeType) => DazeType = dazeType;

    /// <summary>True if it can do all of these.</summary>
    public bool HasFlag(Interactors interactors) => (mInteractor & interactors) == interactors;
}

/// <summary>One hit of an attack. An info alone is a hit that nobody dealt: by a fall, a parry or a broken shell.</summary>
/// <param name="Owner">Who dealt it.</param>
/// <param name="BuffDamagePercentage">From his buffs when the attack began.</param>
/// <param name="IsAttackHitSomeone">The attack has hit a character before.</param>
public readonly record struct AttackHit(AbstractAttackInfo Info, Character? Owner = null, float BuffDamagePercentage = 1, bool IsAttackHitSomeone = false)
{
    /// <summary>What arrives at whom it hits; his own defence comes after it. Halves go to the even number.</summary>
    public int RealDamage
    {
        get
        {
            var tier = Info.TierInformation;
            float extra = DifficultyManager.INSTANCE.GetTierExtraEnemy_Damage_MultiplierToCounterBalanceEnchantments(tier.GetType());
            return (int)MathF.Round(BuffDamagePercentage * ((tier.TierRateAttackMultiplier + extra) * Info.BaseDamage));
        }
    }

    public static implicit operator AttackHit(AbstractAttackInfo info) => new(info);
}

public sealed class AttackInfo_Enemy(AbstractAttackInfo.DazeTypes dazeType, params Interactors[]? interactors) : AbstractAttackInfo(dazeType, interactors);

/// <summary>Buffs against traps reduce its damage.</summary>
public sealed class AttackInfo_Trap(AbstractAttackInfo.DazeTypes dazeType, params Interactors[]? interactors) : AbstractAttackInfo(dazeType, interactors);

public sealed class AttackInfo_MainCharWeapons(AbstractAttackInfo.DazeTypes dazeType, params Interactors[]? interactors) : AbstractAttackInfo(dazeType, interactors)
{
    // For blows that foes get without a weapon: by a parry, a parasite, a broken shell.
    public static readonly AttackInfo_MainCharWeapons DEFAULT_SPECIAL_PROTECTION_BREAKING_ATTACK_INFO =
        Push(DazeTypes.Knockdown, 30, 0.5f, 0.5f, isProtectionBreaking: true);
    public static readonly AttackInfo_MainCharWeapons DEFAULT_PARASITING_KNOCKBACK_ATTACK_INFO = Push(DazeTypes.Daze, 150, 0.6f, 0.75f);
    public static readonly AttackInfo_MainCharWeapons DEFAULT_GIVE_PARRY_KNOCKBACK_ATTACK_INFO = Push(DazeTypes.Daze, 20, 0.1f, 0);
    public static readonly AttackInfo_MainCharWeapons DEFAULT_RECEIVE_PARRY_KNOCKBACK_ATTACK_INFO = Push(DazeTypes.Daze, 37.5f, 0.15f, 0);

    private static AttackInfo_MainCharWeapons Push(DazeTypes dazeType, float distance, float duration, float stun, bool isProtectionBreaking = false) => new(dazeType)
    {
        AttackReceiverTranslation = distance,
        AttackReceiverTranslationDuration = duration,
        PosTranslationStunningDuration = stun,
        IsSpecialProtectionBreakingAttack = isProtectionBreaking,
    };

    /// <summary>How far the hero lunges with it; whoever he hits is pushed as far.</summary>
    public float OwnerTranslation
    {
        get;
        set => field = AttackReceiverTranslation = value;
    }
}
