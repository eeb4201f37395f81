/// <summary>Puts everything on and below its object into one band of the picture.</summary>
public sealed class ChangeSortingOrder : Behaviour
{
    private const int INTERVAL_ORDER = 100;                       // from one sub-layer of a band to the next

    private static readonly Dictionary<SortingOrderEnum, int> sSortingOrders = StackBands(
        (SortingOrderEnum._00_Water, 1), (SortingOrderEnum._01_WaterDecal, 1), (SortingOrderEnum._02_Ground, 1), (SortingOrderEnum._03_InaccessibleArea, 1),
        (SortingOrderEnum._04_Shadow_Horizontal, 1), (SortingOrderEnum._05_Puzzle, 5), (SortingOrderEnum._06_Hatch, 5), (SortingOrderEnum._07_Shadow_Vertical, 2),
        (SortingOrderEnum._08_GroundAttack, 5), (SortingOrderEnum._09_Default, 1), (SortingOrderEnum._10_Above, 5));

    [Content] private SortingOrderEnum _layer;

    [Content("place in the band, from 1")] public int SubLayer { get; set; } = 1;

    protected override void OnCreated() => Apply();

    public void SetLayer(SortingOrderEnum sortingLayer)
    {
        _layer = sortingLayer;
        Apply();
    }

    private void Apply()
    {
        var renderers = new List<Renderer>();
        Object.FindAllBelow(renderers, inactiveToo: true);
        foreach (var renderer in renderers) renderer.SortingOrder = sSortingOrders[_layer] + (SubLayer - 1) * INTERVAL_ORDER;
    }

    /// <summary>One upon the other, so that whoever stands on the ground has order 0.</summary>
    private static Dictionary<SortingOrderEnum, int> StackBands(params ReadOnlySpan<(SortingOrderEnum Band, int SubLayers)> bands)
    {
        var orders = new Dictionary<SortingOrderEnum, int>();
        int order = 0;
        foreach (var (band, subLayers) in bands)
        {
            orders[band] = order;
            order += subLayers * INTERVAL_ORDER;
        }
        int zero = orders[SortingOrderEnum._09_Default];
        foreach (var (band, _) in bands) orders[band] -= zero;
        return orders;
    }
}
