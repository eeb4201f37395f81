/*
 * Polls three commands each frame to put a set of cards on LayerManager or take them off again,
 * destroyed or kept. The gallery holds one slot for each template in mCards: Open fills the slots
 * that have no living card and adds each card that is not yet a layer, while Close passes its flag
 * on and leaves the slots as they are. Each card then handles input for its own buttons and can
 * also remove itself, so the gallery checks a card's state before it uses it again.
 */
using static SelectableUtils;

/// <summary>Opens and closes screens in all the ways in which their parts can come and go.</summary>
public sealed class LayersGallery : Behaviour
{
    [Content("one for each effect")] private Template[] _cards = [];

    private SceneObject?[] mCards = [];

    protected override void OnCreated() => mCards = new SceneObject?[_cards.Length];

    protected override void OnFrame()
    {
        if (ControllerManager.TestCommandDown("SETTINGS")) Open();
        if (ControllerManager.TestCommandDown("SWAP_WEAPON")) Close(destroy: false);
        if (ControllerManager.TestCommandDown("CANCEL_CAST")) Close(destroy: true);
    }

    private void Open()
    {
        for (int i = 0; i < mCards.Length; i++)
        {
            // A card closed with destroy: false is taken up again here, while a destroyed one
            // counts as null and is copied anew from its template.
            var card = mCards[i] = mCards[i].Alive() ?? _cards[i].Copy();
            if (!LayerManager.Instance.IsLayerAdded(card)) LayerManager.Instance.AddLayerOnTop(card, inputShallNotPass: true);
        }
    }

    private void Close(bool destroy)
    {
        foreach (var card in mCards)
            if (card) LayerManager.Instance.RemoveLayer(card, destroy);
    }
}

/// <summary>A small screen with two buttons, as all screens are made: keys and gamepads choose, the pointer does so by itself.</summary>
public sealed class LayersGalleryCard : IInputReceivable
{
    [Content("from left to right")] private SelectableButton[] _buttons = [];

    private int mChosen;

    public override void OnStart() { }

    public override void OnLayerEffectFinished(bool removing)
    {
        // Waits until the card has come in, and chooses a button only for gamepads; with other
        // input nothing is marked beforehand.
        if (!removing && LastInputOrigin.IsGamepad()) Choose(0);
    }

    public override bool OnTestGenericInput()
    {
        if (ControllerManager.TestCommandDown("LEFT")) Choose(0);
        if (ControllerManager.TestCommandDown("RIGHT")) Choose(_buttons.Length - 1);
        // Press and lift go to the button as separate messages. mChosen starts at 0, so COMMIT
        // reaches the first button even before a choice.
        if (ControllerManager.TestCommandDown("COMMIT")) InterpretMessage(_buttons[mChosen], SelectableMessages.Pressed);
        if (ControllerManager.TestCommandUp("COMMIT")) InterpretMessage(_buttons[mChosen], SelectableMessages.Lifted);
        if (ControllerManager.TestCommandUp("BACK")) Hide();
        return true;
    }

    private void Choose(int button)
    {
        mChosen = button;
        InterpretMessage(_buttons[button], SelectableMessages.Entered);
    }

    public void Hide() => LayerManager.Instance.RemoveLayer(Object, destroy: false);
    public void End() => LayerManager.Instance.RemoveLayer(Object, destroy: true);
}
