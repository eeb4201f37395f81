using static PropStateMachine.eStateMachineMessage;

/// <summary>Leads through a chain of rooms in which all bamboo must fall to a counted stock of saws. A room's buttons start it over.</summary>
public sealed class BambooGenerator : Behaviour
{
    private const float BUTTON_REST = 1;                         // seconds

    private readonly List<CuttedBambooChecker> mRooms = [];      // in the order of the scene's file
    private bool mHasEnabledRecently;

    protected override void OnFirstFrame()
    {
        World.FindAll(mRooms);
        foreach (var room in mRooms)
        {
            room.AllCut += ResetNextRoom;
            foreach (var button in room.Buttons)
            {
                button.SetActivationTarget(Puzzle_Button.eSwitchActivationTargets.None);
                button.Warner.ClearStateChanged += (_, isPressed) => HandleButton(room, isPressed);
            }
        }
        if (mRooms is [var first, ..]) ResetRoom(first);
    }

    private void HandleButton(CuttedBambooChecker room, bool isPressed)
    {
        if (!isPressed || mHasEnabledRecently) return;
        mHasEnabledRecently = true;
        this.After(BUTTON_REST, () => mHasEnabledRecently = false);
        ResetRoom(room);
        var saws = new List<Attack_Saw>();
        World.FindAll(saws);
        foreach (var saw in saws) saw.Remove(false);
    }

    private void ResetNextRoom(CuttedBambooChecker room)
    {
        int next = mRooms.IndexOf(room) + 1;
        if (next < mRooms.Count) ResetRoom(mRooms[next]);
        foreach (var button in room.Buttons)
        {
            ParticleRetriever.Emit(ParticleAlias.ParticleButtonFake, button.Object.Position);
            button.Object.Active = false;
        }
    }

    private static void ResetRoom(CuttedBambooChecker room)
    {
        room.ResetBamboos();
        if (InventoryManager.PlayerInventory?.Find(entry => entry.Item is Lure_Saw) is not { Item: var saw, Amount: var stock }) return;
        InventoryManager.LoseItem(saw, stock);
        InventoryManager.ReceiveItem(saw, room.LureSawAmount);
        ControllerHUD.Instance.ItemPopup.AddToPopupQueue(new(saw, 1));
        AudioManager.Play(AudioID.Interface_Inventory_Lure_Equip);
    }
}

/// <summary>A room of the bamboo challenge: clear when all its bamboo is cut.</summary>
public sealed class CuttedBambooChecker : Behaviour, IWarnableElement
{
    [Content] private List<Puzzle_BambooChallenge> _bamboos = [];

    public event Action<CuttedBambooChecker>? AllCut;

    [Content("the stock that the hero gets for it")] public int LureSawAmount { get; private set; }
    [Content("they start it over")] public List<Puzzle_Button> Buttons { get; private set; } = [];

    public eGateOpeningMode GateOpeningMode => eGateOpeningMode.LeverNormal;

    protected override void OnCreated()
    {
        foreach (var bamboo in _bamboos) bamboo.PropDidDestroyed += _ => IncrementCuttedBamboos();
    }

    private void IncrementCuttedBamboos()
    {
        if (!_bamboos.TrueForAll(bamboo => bamboo.GetIsDestroyed())) return;
        Warner.Of(Object).ChangeClearState(true);
        AllCut?.Invoke(this);
    }

    public void ResetBamboos()
    {
        foreach (var bamboo in _bamboos) bamboo.Regrow();
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (_bamboos.Count == 0 || LureSawAmount < 1) complain("needs bamboo, and saws to cut it with");
    }
}

/// <summary>Bamboo that grows back when its room starts over.</summary>
public sealed class Puzzle_BambooChallenge : Puzzle_Bamboo
{
    public void Regrow()
    {
        ResetStatus();
        StateMachine.InterpretMessage(Reset);
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        var states = base.InitializePropStates(out initialState);
        foreach (var state in states) state.On(Reset, initialState);
        return states;
    }
}
