/// <summary>Also the place of a local fish's item in <see cref="FishItemsData"/>.</summary>
public enum FishType { Forest, Tropical, Mud, Swamp, Dark, Shadow, Desert, Sand, Ruby, Sapphire, Emerald, Topaz, Tournament }

/// <summary>All in which one kind of fish differs from the others.</summary>
/// <param name="MapRegion">Where it lives. Its dial and its item go by the region of the shoal.</param>
/// <param name="MinTimeShowing">Seconds, as the next. It shows itself for as long as its jump lasts, so nothing asks for them.</param>
/// <param name="ClipSuffix">Behind "Jumping" and "Hooked" in its drawing.</param>
/// <param name="Arcs">The grey parts of its dial; degrees.</param>
public sealed record FishSpecies(FishType FishType, MapRegion MapRegion, float MinTimeShowing, float MaxTimeShowing, string ClipSuffix, params (int From, int To)[] Arcs)
{
    public string JumpAnimationName { get; } = "Jumping" + ClipSuffix;
    public string HookedAnimationName { get; } = "Hooked" + ClipSuffix;
    public bool IsGemCarp => FishType >= FishType.Ruby;

    public List<MinigameArcData> CreateArcs() => [.. Arcs.Select(arc => new MinigameArcData(0, arc.From, arc.To))];
}

[PoolElementDescriptor("Prefabs/Puzzles/ForestFish", 8)]
public sealed class ForestFish() : AbstractFish(new(FishType.Forest, MapRegion.Tropical, 4, 5, "", (45, 90), (135, 225), (270, 315)));

[PoolElementDescriptor("Prefabs/Puzzles/TropicalFish", 8)]
public sealed class TropicalFish() : AbstractFish(new(FishType.Tropical, MapRegion.Tropical, 2, 3, "_03", (45, 135), (225, 315)));

[PoolElementDescriptor("Prefabs/Puzzles/MudFish", 8)]
public sealed class MudFish() : AbstractFish(new(FishType.Mud, MapRegion.Swamp, 4, 5, "_04", (60, 120), (195, 240), (300, 345)));

[PoolElementDescriptor("Prefabs/Puzzles/SwampFish", 8)]
public sealed class SwampFish() : AbstractFish(new(FishType.Swamp, MapRegion.Swamp, 2, 3, "_03", (45, 135), (165, 195), (225, 315)));

[PoolElementDescriptor("Prefabs/Puzzles/DarkFish", 8)]
public sealed class DarkFish() : AbstractFish(new(FishType.Dark, MapRegion.DarkForest, 4, 5, "", (90, 180), (225, 330)));

[PoolElementDescriptor("Prefabs/Puzzles/ShadowFish", 8)]
public sealed class ShadowFish() : AbstractFish(new(FishType.Shadow, MapRegion.DarkForest, 2, 3, "_02", (60, 90), (135, 195), (240, 330)));

[PoolElementDescriptor("Prefabs/Puzzles/DesertFish", 8)]
public sealed class DesertFish() : AbstractFish(new(FishType.Desert, MapRegion.Desert, 4, 5, "_04", (45, 105), (150, 180), (225, 315)));

[PoolElementDescriptor("Prefabs/Puzzles/SandFish", 8)]
public sealed class SandFish() : AbstractFish(new(FishType.Sand, MapRegion.Desert, 2, 3, "_02", (30, 90), (150, 210), (270, 330)));

[PoolElementDescriptor("Prefabs/Puzzles/RubyCarp", 3)]
public sealed class RubyCarp() : AbstractFish(new(FishType.Ruby, MapRegion.All, 4, 5, "Ruby", (30, 60), (90, 135), (165, 225), (255, 330)));

[PoolElementDescriptor("Prefabs/Puzzles/SapphireCarp", 3)]
public sealed class SapphireCarp() : AbstractFish(new(FishType.Sapphire, MapRegion.All, 2, 3, "Sapphire", (30, 90), (120, 150), (210, 240), (270, 330)));

[PoolElementDescriptor("Prefabs/Puzzles/EmeraldCarp", 3)]
public sealed class EmeraldCarp() : AbstractFish(new(FishType.Emerald, MapRegion.All, 4, 5, "Emerald", (30, 150), (180, 210), (240, 270), (300, 330)));

[PoolElementDescriptor("Prefabs/Puzzles/TopazCarp", 3)]
public sealed class TopazCarp() : AbstractFish(new(FishType.Topaz, MapRegion.All, 2, 3, "Topaz", (30, 75), (105, 150), (210, 255), (275, 330)));

[PoolElementDescriptor("Prefabs/Puzzles/TournamentFish", 8)]
public sealed class TournamentFish() : AbstractFish(new(FishType.Tournament, MapRegion.All, 4, 5, "_04", (45, 90), (120, 150), (225, 270), (300, 330)));
