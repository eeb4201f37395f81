using vorel.Corvane.Props;

/// <summary>What play scripts can ask of the hero's room and belongings: "expect props[barrel 1].life == 0", "expect purse.coins > 4".</summary>
internal static class PlayFacts
{
    public static void AddTo(StateTree state)
    {
        state.Add("props", () => All<BaseGroundProp>().Where(prop => prop.LifetimeController.CurrentState == ObjectLifetimeState.Activated).Select(Describe).ToArray());
        state.Add("drops", () => All<ItemBehaviour_Base>().ConvertAll(drop => drop.Item?.Name));
        state.Add("purse", () => GameStateManager.ActiveGameState is { } game ? new { Coins = game.Money, Pearls = game.SpecialCoin } : null);
        state.Add("inventory", () => InventoryManager.PlayerInventory?.Where(entry => entry.Item is not null).Select(entry => new { entry.Item.Name, entry.Amount }).ToArray());
        state.Add("respawn", () => GameStateManager.ActiveGameState is { } game ? $"{game.LastSpawnArea?.SceneName}>{game.LastSpawnLetter}" : null);
    }

    private static object Describe(BaseGroundProp prop) => new
    {
        prop.Name,
        Class = prop.GetType().Name,
        prop.Object.Position,
        Life = prop.PropLife,
        State = prop.StateMachine.CurrentState?.StateKey.StateName,
    };

    private static List<T> All<T>() where T : class
    {
        var found = new List<T>();
        World.Current.FindAll(found);
        return found;
    }
}
