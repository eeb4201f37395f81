using vorel.Corvane.Configurations;

namespace vorel.Corvane;

public enum MainCharacterSkins { Default, Armor, Disguise, Speed }

public enum HookSkins { Default, Speed, Area, Range }

/// <summary>What each skin of the hero and of the hook changes, once it is applied to the <see cref="StatChanger"/>.</summary>
public static class ItemsConfigurations
{
    private static readonly Dictionary<MainCharacterSkins, StatConfiguration> sMainCharacterSkinsConfigurations = new()
    {
        [MainCharacterSkins.Default] = new(_ => { }),
        [MainCharacterSkins.Armor] = new(stats => stats.MainCharLifeIncrement = 1),
        [MainCharacterSkins.Disguise] = new(stats => stats.EnemyRangeMultiplier = 0.75f),
        [MainCharacterSkins.Speed] = new(stats => stats.MainCharVelocityMultiplier = 1.2f),
    };

    private static readonly Dictionary<HookSkins, StatConfiguration> sHookSkinsConfigurations = new()
    {
        [HookSkins.Default] = new(_ => { }),
        [HookSkins.Area] = new(stats => stats.HookColliderSizeMultiplier = new(1.8f, 2.1f)),
        [HookSkins.Range] = new(stats => stats.HookDistanceMultiplier = 1.25f),
        [HookSkins.Speed] = new(stats => stats.HookTravelTimeMultiplier = 0.75f),
    };

    public static StatConfiguration GetStatConfiguration(MainCharacterSkins skin) => sMainCharacterSkinsConfigurations[skin];
    public static StatConfiguration GetStatConfiguration(HookSkins skin) => sHookSkinsConfigurations[skin];
}
