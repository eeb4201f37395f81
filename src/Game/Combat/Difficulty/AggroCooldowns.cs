using static AggroCategories;

/// <summary>The kinds of attacks that wait for each other.</summary>
public enum AggroCategories
{
    SmallMelee, SmallRanged, Support, MassiveMelee, MassiveRanged, Lobster_Projectile, Parasited, ISpecial,
    Boss_VovOza_Shaman, Boss_Dravek, Boss_DarkHook_FreeFight_Sword, Boss_DarkHook_FreeFight_Polearm, Boss_DarkHook_FreeFight_Hammer,
    Boss_Diver, Boss_BronnsHand_DrainLife, Boss_BronnsHand_Projectile, Boss_BronnsHand_SmashingPunch, Boss_BronnsCompanion,
    GnomeZombie, ExplosiveLureChallenge, Daved, Daved_Capsule, Daved_Capsule_LongerCooldown,
}

/// <summary>The kinds of attacks that a token serves, and how many seconds each kind must wait after an attack of that kind.</summary>
public sealed class AggroCooldowns : Dictionary<AggroCategories, Dictionary<AggroCategories, float>>
{
    /// <summary>Each of them waits after its own attacks, and after those of the others.</summary>
    public AggroCooldowns Among(float own, float others, params AggroCategories[] categories)
    {
        foreach (var category in categories)
        {
            var waiting = this[category] = [];
            foreach (var other in categories) waiting[other] = other == category ? own : others;
        }
        return this;
    }

    public AggroCooldowns Alone(float seconds, AggroCategories category) => Among(seconds, seconds, category);

    /// <summary>The next attack may follow at once.</summary>
    public AggroCooldowns None(AggroCategories category)
    {
        this[category] = [];
        return this;
    }

    /// <summary>The same on every difficulty.</summary>
    public static AggroCooldowns OfTheRival() => new()
    {
        [Daved] = new() { [Daved] = 0, [Daved_Capsule] = 0, [Daved_Capsule_LongerCooldown] = 0 },
        [Daved_Capsule] = new() { [Daved] = 0, [Daved_Capsule] = 15 },
        [Daved_Capsule_LongerCooldown] = new() { [Daved] = 0, [Daved_Capsule_LongerCooldown] = 25 },
    };
}
