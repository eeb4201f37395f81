/// <summary>The grid of a store.</summary>
// STUB: becomes an ItemListModule.
public static class StoreItemModule
{
    public static AbstractNPC_Merchant.StoreTypes StoreType { get; set; }

    public static void SetStoreContent(AbstractNPC_Merchant merchant) => StoreType = merchant.StoreType;
}
