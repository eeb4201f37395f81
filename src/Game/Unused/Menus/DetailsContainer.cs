namespace vorel.Corvane.Views.LayerSystemViews;

public enum MainCharacterSkins { Default, Armor, Disguise, Speed }
public enum HookSkins { Default, Speed, Area, Range }
public enum FishingRodSkins { Default, FishSword, BetterShockwave, Poisoner, Stunner, NewDefault }

/// <summary>The pictures of one cosmetic variant.</summary>
public abstract class VariantDetails<TSkin> : Behaviour where TSkin : struct, Enum
{
    [Content] public TSkin TargetSkin { get; private set; }
}

public sealed class SkinDetails : VariantDetails<MainCharacterSkins>
{
    [Content] public Sprite? Body { get; private set; }
    [Content] public Sprite? Cape { get; private set; }
    [Content] public Sprite? Head { get; private set; }
}

public sealed class HookDetails : VariantDetails<HookSkins>
{
    [Content] public Sprite? Line { get; private set; }
    [Content] public Sprite? Lure { get; private set; }
}

public sealed class FishingRodDetails : VariantDetails<FishingRodSkins>
{
    [Content] public Sprite? FishingRod { get; private set; }
}

/// <summary>Finds the records below it by their variant. Of two for the same one, the later counts.</summary>
public sealed class DetailsContainer : Behaviour
{
    public SkinDetails GetSkinRecipe(MainCharacterSkins skin) => Get<SkinDetails, MainCharacterSkins>(skin);
    public HookDetails GetHookRecipe(HookSkins skin) => Get<HookDetails, HookSkins>(skin);
    public FishingRodDetails GetFishingRodRecipe(FishingRodSkins skin) => Get<FishingRodDetails, FishingRodSkins>(skin);

    private T Get<T, TSkin>(TSkin skin) where T : VariantDetails<TSkin> where TSkin : struct, Enum
    {
        var records = new List<T>();
        Object.FindAllBelow(records);
        return records.FindLast(record => record.TargetSkin.Equals(skin)) ?? throw new KeyNotFoundException($"\"{Name}\" has no {typeof(T).Name} for {skin}: add one below it");
    }
}

/// <summary>The pictures of the hero that variants are shown on.</summary>
public sealed class MainCharacterModel : Behaviour
{
    [Content] public SpriteRenderer? Body { get; private set; }
    [Content] public SpriteRenderer? Cape { get; private set; }
    [Content] public SpriteRenderer? Head { get; private set; }
    [Content] public SpriteRenderer? Line { get; private set; }
    [Content] public SpriteRenderer? Lure { get; private set; }
    [Content] public SpriteRenderer? FishingRod { get; private set; }

    public DetailsContainer? RecipeContainer { get; private set; }

    public void Initialize(DetailsContainer container) => RecipeContainer = container;
}
