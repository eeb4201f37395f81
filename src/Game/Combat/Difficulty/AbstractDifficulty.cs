using static AggroCategories;

/// <summary>One of the difficulties. Their numbers stand side by side in <see cref="DifficultyManager"/>.</summary>
public abstract class AbstractDifficulty(string nameKey)
{
    public DifficultyPublicData PublicData { get; } = new(nameKey, $"{nameKey}_DESCRIPTION");

    internal abstract T Pick<T>(T easy, T normal, T hard);

    public abstract List<AggroMinion> CreateAggroMinionsList();
}

/// <summary>One enemy attacks at a time, and the hero hits harder.</summary>
public sealed class Difficulty_Easy() : AbstractDifficulty("DIFFICULTY_EASY")
{
    internal override T Pick<T>(T easy, T normal, T hard) => easy;

    public override List<AggroMinion> CreateAggroMinionsList() =>
    [
        new(new AggroCooldowns()
            .Among(4, 3, SmallMelee, SmallRanged, MassiveMelee, MassiveRanged, Parasited)
            .Alone(5, Support)
            .Alone(8, Lobster_Projectile)),
        new(new AggroCooldowns().Alone(3, ISpecial)),
        new(new AggroCooldowns().Alone(1.5f, GnomeZombie)),
        new(new AggroCooldowns().Alone(3, Boss_VovOza_Shaman)),
        new(new AggroCooldowns().None(Boss_Dravek)),
        new(new AggroCooldowns().Among(3, 2, Boss_DarkHook_FreeFight_Sword, Boss_DarkHook_FreeFight_Polearm, Boss_DarkHook_FreeFight_Hammer)),
        new(new AggroCooldowns
        {
            [AggroCategories.Boss_Diver] = new() { [AggroCategories.Boss_Diver] = 3, [Boss_BronnsCompanion] = 2 },
            [Boss_BronnsCompanion] = new() { [AggroCategories.Boss_Diver] = 2, [Boss_BronnsCompanion] = 8 },
        }),
        new(new AggroCooldowns().Alone(5, Boss_BronnsHand_DrainLife)),
        new(new AggroCooldowns
        {
            [Boss_BronnsHand_Projectile] = new() { [Boss_BronnsHand_Projectile] = 3.5f, [Boss_BronnsHand_SmashingPunch] = 2.5f },
            [Boss_BronnsHand_SmashingPunch] = new() { [Boss_BronnsHand_SmashingPunch] = 2.5f, [Boss_BronnsHand_Projectile] = 3.5f },
        }),
        new(new AggroCooldowns().None(ExplosiveLureChallenge)),
        new(AggroCooldowns.OfTheRival()),
    ];
}

/// <summary>The game as it is meant.</summary>
public sealed class Difficulty_Normal() : AbstractDifficulty("DIFFICULTY_NORMAL")
{
    internal override T Pick<T>(T easy, T normal, T hard) => normal;

    public override List<AggroMinion> CreateAggroMinionsList() =>
    [
        new(new AggroCooldowns()
            .Among(2.5f, 2, SmallMelee, SmallRanged)
            .Among(2.5f, 2, MassiveMelee, MassiveRanged)
            .Alone(4, Support)
            .Alone(5, Lobster_Projectile)
            .Alone(2, Parasited)),
        new(new AggroCooldowns().Alone(2, ISpecial)),
        new(new AggroCooldowns().Alone(1, GnomeZombie)),
        new(new AggroCooldowns().Alone(3, Boss_VovOza_Shaman)),
        new(new AggroCooldowns().None(Boss_Dravek)),
        new(new AggroCooldowns().Among(2.5f, 1.5f, Boss_DarkHook_FreeFight_Sword, Boss_DarkHook_FreeFight_Polearm, Boss_DarkHook_FreeFight_Hammer)),
        new(new AggroCooldowns().Alone(2, AggroCategories.Boss_Diver)),
        new(new AggroCooldowns().Alone(3, Boss_BronnsHand_DrainLife).Alone(6, Boss_BronnsCompanion)),
        new(new AggroCooldowns().Among(2, 2, Boss_BronnsHand_Projectile, Boss_BronnsHand_SmashingPunch)),
        new(new AggroCooldowns().None(ExplosiveLureChallenge)),
        new(AggroCooldowns.OfTheRival()),
    ];
}

/// <summary>Small and large enemies attack at the same time, and every blow costs more.</summary>
public sealed class Difficulty_Hard() : AbstractDifficulty("DIFFICULTY_HARD")
{
    internal override T Pick<T>(T easy, T normal, T hard) => hard;

    public override List<AggroMinion> CreateAggroMinionsList() =>
    [
        new(new AggroCooldowns().Among(2, 1.5f, SmallMelee, SmallRanged).Alone(5, Lobster_Projectile)),
        new(new AggroCooldowns().Alone(3, Support)),
        new(new AggroCooldowns().Among(2, 1.5f, MassiveMelee, MassiveRanged)),
        new(new AggroCooldowns().Alone(2, Parasited)),
        new(new AggroCooldowns().Alone(1.5f, ISpecial)),
        new(new AggroCooldowns().Alone(0.5f, GnomeZombie)),
        new(new AggroCooldowns().Alone(2, Boss_VovOza_Shaman)),
        new(new AggroCooldowns().None(Boss_Dravek)),
        new(new AggroCooldowns().Alone(2, Boss_DarkHook_FreeFight_Sword).Alone(2, Boss_DarkHook_FreeFight_Polearm).Alone(2, Boss_DarkHook_FreeFight_Hammer)),
        new(new AggroCooldowns().Alone(2, AggroCategories.Boss_Diver)),
        new(new AggroCooldowns().Alone(1, Boss_BronnsHand_DrainLife).Alone(4, Boss_BronnsCompanion)),
        new(new AggroCooldowns().Among(1, 1, Boss_BronnsHand_Projectile, Boss_BronnsHand_SmashingPunch)),
        new(new AggroCooldowns().None(ExplosiveLureChallenge)),
        new(AggroCooldowns.OfTheRival()),
    ];
}
