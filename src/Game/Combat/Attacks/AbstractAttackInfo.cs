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
/// What an attack does to whom it hits. A weapon, a foe or a trap has one of these for all its attacks, which write into it when they begin.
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
    /// <summary>From the owner's buffs; written anew for each attack.</summary>
    public float BuffDamagePercentage { get; set; } = 1;
    /// <summary>To things on the ground that break.</summary>
    public int PropDamage { get; set; } = 1;
    /// <summary>The difficulty changes how much it hurts the hero.</summary>
    public bool IsAttackAffectedByDifficulty { get; set; } = true;
    public AbstractTier TierInformation { get; private set; } = TiersManager.GetTierInformation(typeof(Tier1));

    public Type TierType
    {
        get => mTierType;
        set => (mTierType, TierInformation) = (value, TiersManager.GetTierInformation(value));
    }

    /// <summary>What arrives at whom it hits; his own defence comes after it. Halves go to the even number.</summary>
    public int RealDamage
    {
        get
        {
            float extra = DifficultyManager.INSTANCE.GetTierExtraEnemy_Damage_MultiplierToCounterBalanceEnchantments(TierInformation.GetType());
            return (int)MathF.Round(BuffDamagePercentage * ((TierInformation.TierRateAttackMultiplier + extra) * BaseDamage));
        }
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
    public bool StartStopped { get; set; }
    /// <summary>A charged blow of the hero.</summary>
    public bool IsSpecial { get; set; }
    public Character? Owner { get; set; }
    public AudioID AudioHit { get; set; } = AudioID.Attack_Slash_Light_Weapon_Hit;
    /// <summary>Since the latest attack began.</summary>
    public bool IsAttackHitSomeone { get; set; }

    public float RealAttackTranslation => BaseAttackTranslation * GetTranslationMultiplier();

    public virtual float GetTranslationMultiplier() => Owner ? 1 + Owner.BuffController.AttackRangePercentage : 1;

    // ---- whom it hits

    public DazeTypes DazeType { get; private set; }
    public float AttackReceiverTranslation { get; set; } = 30;   // units that he is pushed
    public float AttackReceiverTranslationDuration { get; set; } = 0.3f;     // seconds
    public float PosTranslationStunningDuration { get; set; } = 0.4f;        // seconds, after the push
    /// <summary>Goes through guards and shells, and pushes farther.</summary>
    public bool IsSpecialProtectionBreakingAttack { get; set; }
    /// <summary>Real seconds that the whole game stands still when it hits a character; for the last blow of a heavy combo.</summary>
    public float HitStopDuration { get; set; }

    public void SetDazeType(DazeTypes dazeType) => DazeType = dazeType;

    /// <summary>True if it can do all of these.</summary>
    public bool HasFlag(Interactors interactors) => (mInteractor & interactors) == interactors;
}

public sealed class AttackInfo_Enemy(AbstractAttackInfo.DazeTypes dazeType, params Interactors[]? interactors) : AbstractAttackInfo(dazeType, interactors);

/// <summary>Who wears something against traps is hurt less by these.</summary>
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
