/// <summary>An enemy or a prop: its exact class chooses its drop table.</summary>
public interface IDropOwner;

/// <summary>One entry of a drop table. Entries are compared by identity.</summary>
[ContentData]
public sealed class DropDetails
{
    [Content] private AbstractItem _item = null!;
    [Content("how many fall together")] private int _amount = 1;
    [Content("chance for each draw, which builds up while it is missed; 1: always. Hearts follow the difficulty instead")] private float _rate = 1;

    public ItemAmount ItemAmount => field ??= new(_item, _amount);
    public float DropRate => _rate;
}

public abstract class AbstractDropItemAssociations : Asset
{
    [Content] private DropDetails[] _drops = [];

    public IReadOnlyList<DropDetails> DropItemsList => _drops;

    public bool ContainsItem(AbstractItem item)
    {
        foreach (var entry in _drops)
            if (entry.ItemAmount.Item == item) return true;
        return false;
    }

    protected override void OnAuthored(Action<string> complain)
    {
        AbstractItem.ComplainOfAmounts("drops", _drops.Select(entry => entry.ItemAmount), complain);
        foreach (var entry in _drops)
            if (entry.DropRate is <= 0 or > 1) complain($"{entry.ItemAmount.Item} has the rate {entry.DropRate}: write more than 0, up to 1");
    }
}

public sealed class DropItemAssociations_DefaultEnemy : AbstractDropItemAssociations;

public sealed class DropItemAssociations_DefaultProp : AbstractDropItemAssociations;

/// <summary>Comes before the default table, and replaces its entries for the same items.</summary>
public sealed class DropItemAssociations_OwnerSpecified : AbstractDropItemAssociations
{
    [Content("exactly these classes, not those derived from them; each builds up its own chances")] private ClassReference[] _owners = [];

    public IReadOnlyList<ClassReference> DropOwnerTypes => _owners;
}

[ContentData]
public sealed class PercentAndItem
{
    [Content("of the enemy's life, 0 to 1; the items fall when less is left")] public float Percentage { get; private set; }
    [Content] public ItemAmount[] Items { get; private set; } = [];

    public bool Dropped { get; set; }
}

/// <summary>Lets the enemy beside it lose items during the fight, each of them once.</summary>
public sealed class LifePercentageDrop : Behaviour
{
    [Content] public PercentAndItem[] Lifeframes { get; private set; } = [];

    protected override void OnCreated() => Find<AbstractEnemy>()!.EventTookDamage += (lifeLeft, _) => HandleDamage(lifeLeft);

    /// <param name="lifeLeft">0 to 1.</param>
    public void HandleDamage(float lifeLeft)
    {
        foreach (var frame in Lifeframes)
        {
            if (frame.Dropped || lifeLeft >= frame.Percentage) continue;
            frame.Dropped = true;
            DropItemManager.Instance.TryDropItems(frame.Items, Object, callDropItemEvent: false);
        }
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<AbstractEnemy>() is null) complain("LifePercentageDrop needs an enemy beside it");
    }
}
