/// <summary>Something that only a quest wants.</summary>
public class Item_Quest : AbstractItem
{
    public enum QuestCategories { Quest, Recipe }

    [Content] public QuestCategories Category { get; private set; }

    public override string ItemCategoryLocalizationID => Category == QuestCategories.Recipe ? "ITEMCATEGORY_RECIPE" : "ITEMCATEGORY_QUEST";
    public override int MaxAmount => 99;
}

public sealed class Item_Quest_Recipe : Item_Quest
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_BLUEPRINT";
    public override int MaxAmount => 1;
}

public sealed class Item_Key : Item_Quest
{
    [Content("how it looks on the gate it opens; its icon, unless set")] private Sprite? _onGate;

    public Sprite OnGateSprite => _onGate ?? MenuIcon;
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_KEY";
    public override int MaxAmount => 1;
}
