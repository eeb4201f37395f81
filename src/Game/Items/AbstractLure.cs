/// <summary>The head of the hook, which decides what a throw does.</summary>
public abstract class AbstractLure : AbstractItem_Equipable
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_LURE";
    public override int MaxAmount => 10;
    public override bool IsStoreInfinite => true;
}

public sealed class Lure_Hook : AbstractLure
{
    public override int MaxAmount => 1;
}

public sealed class Lure_Bomb : AbstractLure;

public sealed class Lure_Saw : AbstractLure;
