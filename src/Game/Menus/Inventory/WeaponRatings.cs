/// <summary>Rates a weapon's damage, speed and reach, and marks where it is better or worse than the weapon in hand.</summary>
public sealed class WeaponRatings : Behaviour
{
    [Content("damage, speed and reach; the children of each are its pips")] private SceneObject[] _pipRows = [];
    [Content] private Sprite _pipOn = null!;
    [Content] private Sprite _pipOff = null!;
    [Content("what the weapon in hand lacks")] private Sprite _pipMore = null!;
    [Content("what only the weapon in hand has")] private Sprite _pipLess = null!;

    /// <summary>Hidden for all but weapons.</summary>
    public void Show(AbstractItem item)
    {
        int[] pips = (item as AbstractWeapon)?.Pips ?? [], inHand = InventoryManager.SelectedWeapon?.Pips ?? [];
        Object.Active = pips.Length > 0;
        for (int row = 0; row < pips.Length; row++)
            for (int i = 0; i < _pipRows[row].ChildCount; i++)
                _pipRows[row].Children[i].Find<UiImage>()!.Sprite = Choose(i < pips[row], i < (inHand.Length > 0 ? inHand : pips)[row]);
    }

    private Sprite Choose(bool isOn, bool isOnInHand) => isOn ? isOnInHand ? _pipOn : _pipMore : isOnInHand ? _pipLess : _pipOff;
}
