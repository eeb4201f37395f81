namespace vorel.Corvane.Views;

/// <summary>A screen whose things are chosen by their numbers.</summary>
public abstract class SelectableItemContainerView : IInputReceivable
{
    public enum Orientation { Vertical, Horizontal, Both }

    protected const float FLYING_SELECTOR_Z_OFFSET = 5;

    [Content("which keys lead from one thing to the next")] private Orientation _orientation;
    [Content("what is chosen first")] private int _startingIndex;
    [Content("what is chosen is also clicked")] private bool _autoClickUponSelection;

    private readonly SortedDictionary<int, SelectableItem> mSelectableItems = [];
    private int[] mOrderedIndexes = [];
    private IInputReceivable mInputReceivable = null!;

    public int StartingIndex => _startingIndex;
    public bool AutoClickUponSelection => _autoClickUponSelection;
    public int CurrentSelectedIndex { get; set; }

    protected IReadOnlyDictionary<int, SelectableItem> SelectableItems => mSelectableItems;

    protected override void OnCreated()
    {
        mInputReceivable = Find<IInputReceivable>()!;
        ConfigureSelectableItems();
    }

    protected virtual void OnWillConfigureSelectableItems() { }

    /// <summary>Of two with the same number, the later one counts.</summary>
    public void ConfigureSelectableItems()
    {
        OnWillConfigureSelectableItems();
        var items = new List<SelectableItem>();
        Object.FindAllBelow(items, inactiveToo: true);
        mSelectableItems.Clear();
        foreach (var item in items) mSelectableItems[item.Index] = item;
        mOrderedIndexes = [.. mSelectableItems.Keys];
    }

    public int GetLesserIndex() => GetFirstMatchingIndex(isReverse: false);
    public int GetBiggerIndex() => GetFirstMatchingIndex(isReverse: true);

    /// <summary>The first whose button can be touched; 0 when there is none.</summary>
    public int GetFirstMatchingIndex(bool isReverse, Func<int, bool>? predicate = null)
    {
        for (int i = 0; i < mOrderedIndexes.Length; i++)
        {
            int index = mOrderedIndexes[isReverse ? ^(i + 1) : i];
            if ((predicate is null || predicate(index)) && mInputReceivable.GetInputStateOnComponent(mSelectableItems[index].Name)) return index;
        }
        return 0;
    }

    public bool IsMovingBack() => IsMoving("UP", "LEFT");
    public bool IsMovingAdvancing() => IsMoving("DOWN", "RIGHT");

    private bool IsMoving(string vertical, string horizontal) =>
        _orientation != Orientation.Horizontal && ControllerManager.TestCommandUp(vertical)
        || _orientation != Orientation.Vertical && ControllerManager.TestCommandUp(horizontal);
}

public enum ItemSelectorLookDirection { Left, Right }

/// <summary>One of the things, and where the hand that points at it goes.</summary>
public sealed class SelectableItem : Behaviour
{
    [Content("lower ones come first")] private int _index;
    [Content("of the pointing hand, from here; units")] private Vector2 _offset;
    [Content("where the pointing hand looks")] private ItemSelectorLookDirection _lookTo;

    public int Index => _index;
    public ItemSelectorLookDirection LookTo => _lookTo;
    public Vector2 AnchorPosition => new Vector2(Object.Position.X, Object.Position.Y) + _offset;
}
