using static GameStateManager;

/// <summary>What a fetch has found: the states of each kind, slot 1 first; null where a slot has no readable one.</summary>
public sealed class CloudGames : Dictionary<SaveNames, AbstractGameState?[]>
{
    // Of each slot, what can be said of a copy that holds no sound game.
    private readonly GameCondition[] mOtherwise = new GameCondition[SAVE_SLOT_AMOUNT];

    public CloudGames()
    {
        foreach (var name in Enum.GetValues<SaveNames>()) Add(name, new AbstractGameState?[SAVE_SLOT_AMOUNT]);
    }

    /// <summary>It needs only its gameplay state: a lost configuration or play time takes its defaults.</summary>
    public SlotGame GameOf(int slot)
    {
        if (this[SaveNames.SAVE_GAMEPLAY][slot - 1] is null) return new(mOtherwise[slot - 1]);
        var states = NewGame(slot);
        foreach (var name in Keys) states[name] = this[name][slot - 1] ?? states[name];
        return new(GameCondition.Sound, states);
    }

    internal static GameCondition ConditionOf(int slot, string copy)
    {
        var games = new CloudGames();
        games.Take(slot, copy);
        return games.GameOf(slot).Condition;
    }

    /// <param name="copy">The slot's document; empty when there is none.</param>
    internal void Take(int slot, string copy)
    {
        mOtherwise[slot - 1] = copy == "" ? GameCondition.Absent : IsFromNewerBuild(copy) ? GameCondition.Newer : GameCondition.Damaged;
        foreach (var (name, state) in DeserializeCloudSingleJson(copy)) this[name][slot - 1] = IfOfSlot(state, slot);
    }

    /// <summary>A state is written to the slot that it names: one that names another would replace a game that it has nothing to do with.</summary>
    internal static AbstractGameState? IfOfSlot(AbstractGameState? state, int slot) => state?.SaveSlot == slot ? state : null;
}
