using static BalloonStatesData;

/// <summary>An NPC whose store opens after the dialog.</summary>
public abstract class AbstractNPC_Merchant : AbstractNPC_Interactable
{
    public enum StoreTypes { Weapon, Item, Armor, Enchantment, TradeTokens, Transmute }

    [Content("he only talks")] public bool HideStore { get; set; }

    public abstract StoreTypes StoreType { get; }

    public override void UpdateBalloon()
    {
        base.UpdateBalloon();
        if (!Balloon) return;
        Balloon.SetState(StateNames.StoreNormal, !HideStore);
        Balloon.SetState(StateNames.StoreWithUpdates, !HideStore && GameStateManager.ActiveGameState?.HasNewRecipe(StoreType) == true);
    }

    protected override void InternalActionPosDialog()
    {
        if (!HideStore) OpenStore();
    }

    protected virtual void OpenStore() => ControllerHUD.Instance.OpenStoreMenuFromNPC(this);
}

public sealed class NPC_ArmorMerchant : AbstractNPC_Merchant
{
    public override StoreTypes StoreType => StoreTypes.Armor;
}

public sealed class NPC_ItemMerchant : AbstractNPC_Merchant
{
    public override StoreTypes StoreType => StoreTypes.Item;
}

public sealed class NPC_TokenTrader : AbstractNPC_Merchant
{
    public override StoreTypes StoreType => StoreTypes.TradeTokens;
}
