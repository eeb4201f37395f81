using static BalloonStatesData;

/// <summary>Somebody whose store opens after his dialog.</summary>
public abstract class AbstractNPC_Merchant : AbstractNPC_Interactable
{
    public enum StoreTypes { Weapon, Item, Armor, Enchantment, TradeTokens, Transmute }

    [Content("he only talks")] public bool HideStore { get; set; }

    public abstract StoreTypes StoreType { get; }

    /// <summary>Whoever is sold out still buys, but calls nobody to his store.</summary>
    public override void UpdateBalloon()
    {
        base.UpdateBalloon();
        if (!Balloon) return;
        var game = HideStore ? null : GameStateManager.ActiveGameState;
        Balloon.SetState(StateNames.StoreNormal, game?.IsSoldOut(StoreType) == false);
        Balloon.SetState(StateNames.StoreWithUpdates, game?.HasNewRecipe(StoreType) == true);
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
