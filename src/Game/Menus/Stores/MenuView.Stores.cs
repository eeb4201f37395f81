using static TabHolderModule;

// The pages of the merchants.
// STUB: before the tabs are set up, each page builds its lists; then Open<grid>(Anchors.Left) and Open<panel>(Anchors.Middle), before the portrait;
// the grid selects its first element; InputReceiverStore joins mInputReceivers.
public sealed partial class MenuView
{
    public void SetPageToStoreBuy() => SetPageToStore(TabTypes.StoreBuy);
    public void SetPageToStoreSell() => SetPageToStore(TabTypes.StoreSell);
    public void SetPageToEnchant() => SetPageToEnchanting(TabTypes.Enchant);
    public void SetPageToTransmute() => SetPageToEnchanting(TabTypes.Transmute);
    public void SetPageToEnchantSell() => SetPageToEnchanting(TabTypes.EnchantSell);

    private void SetPageToStore(TabTypes tab)
    {
        BeginPage().OpenModule_Store(tab);
        Open<NPCLookModule>(Anchors.Right);
        EndPage(InputReceiver.InputReceiverModules.Store);
    }

    private void SetPageToEnchanting(TabTypes tab)
    {
        BeginPage().OpenModule_Enchant(tab);
        Open<NPCLookModule>(Anchors.Right);
        EndPage(InputReceiver.InputReceiverModules.Store);
    }
}
