/// <summary>So many of one item. Two are equal when they hold the same item, however many.</summary>
[ContentData]
public sealed class ItemAmount
{
    [Content] private AbstractItem _item = null!;
    [Content] private int _amount;

    public ItemAmount() { }

    /// <summary>Takes the amount as it is, even above what the hero can carry.</summary>
    public ItemAmount(AbstractItem item, int amount) => (_item, _amount) = (item, amount);

    public AbstractItem Item => _item;

    /// <summary>Kept between 0 and what the hero can carry.</summary>
    public int Amount
    {
        get => _amount;
        set => _amount = Math.Clamp(value, 0, _item.MaxAmount);
    }

    public ItemAmount Copy() => new(_item, _amount);

    public override bool Equals(object? other) => other is ItemAmount amount && amount._item == _item;

    public override int GetHashCode() => _item?.GetHashCode() ?? 0;

    public override string ToString() => $"{_amount} {_item}";
}
