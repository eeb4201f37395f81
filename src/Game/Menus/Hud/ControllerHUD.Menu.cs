using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using static TabHolderModule;

// Opens the in-game menu, and hears the commands that belong to the HUD.
public sealed partial class ControllerHUD
{
    private AbstractNPC_Merchant? mStoreOwner;
    private TabTypes mLastOpenedTab;
    private int mShownInFrame;

    public event Action? EvtOpenedMenu, EvtClosedMenu;

    [Content("opens the quest log for players with a pointer")] private SelectableButton _questLogButton = null!;

    [Content("opens the menu for players with a pointer")] public UiRect InventoryButton { get; private set; } = null!;

    // ---- commands

    protected override void OnEnabled() => mShownInFrame = Clock.Frame;

    protected override void OnFrame()
    {
        // The PAUSE that has closed the menu is still down in the frame in which the HUD comes back.
        if (Clock.Frame == mShownInFrame || MainCharacter.Instance.Alive() is not { LockInput: false } hero) return;
        if (ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND) && LayerManager.Instance.LayerCount == 0 && !MinigameFishingUI.Instance.IsFishing && !hero.IsDead) OpenLastOpenedMenu();
        if (ControllerManager.TestCommandDown(Commands.SELECT_COMMAND)) MiniMapPressed();
        QuestTracker.Instance.TestCommands();
    }

    /// <summary>A lesson keeps bag and quest log shut while it points at something else.</summary>
    public void SetBagEnabled(bool isEnabled)
    {
        InventoryButton.Find<SelectableButton>()!.Enabled = isEnabled;
        _questLogButton.Enabled = isEnabled;
    }

    public void MiniMapPressed() => MiniMapImage.ButtonMiniMapPressed();

    // ---- pages

    public void OnClickMenu() => OpenPlayerMenu();

    public void OpenPlayerMenu()
    {
        if (TryPause()) MenuView.Instance.SetPageToInventory();
    }

    public void OpenQuestMenu()
    {
        if (TryActivateView(considerStatePauseBlocked: false)) MenuView.Instance.SetPageToQuest();
    }

    public void OpenWaypointMenu(WaypointInteractable? waypoint)
    {
        if (TryActivateView(considerStatePauseBlocked: false)) MenuView.Instance.SetPageToWaypoint(waypoint);
    }

    public void OpenLastOpenedMenu()
    {
        if (SubAreaManager.Instance.Alive() is { IsAChallengeArea: true })
        {
            Puzzle_ChallengePortalManager.Instance.Alive()?.OpenViewQuitOrRestart();
            return;
        }
        if (!TryPause()) return;
        if (mLastOpenedTab == TabTypes.Quest) MenuView.Instance.SetPageToQuest();
        else MenuView.Instance.SetPageToInventory();
    }

    /// <summary>Only the player's own pages are remembered.</summary>
    public void SetLastOpenedTab(TabTypes tab)
    {
        if (tab is TabTypes.Inventory or TabTypes.Quest or TabTypes.Settings) mLastOpenedTab = tab;
    }

    public void OpenStoreMenuFromNPC(AbstractNPC_Merchant merchant)
    {
        if (!TryActivateView(considerStatePauseBlocked: false)) return;
        StoreItemModule.SetStoreContent(merchant);
        mStoreOwner = merchant;
        ShowStorePage(merchant.StoreType);
    }

    public void OpenStoreMenuByType(AbstractNPC_Merchant.StoreTypes storeType)
    {
        if (!TryActivateView(considerStatePauseBlocked: false)) return;
        StoreItemModule.StoreType = storeType;
        ShowStorePage(storeType);
    }

    private static void ShowStorePage(AbstractNPC_Merchant.StoreTypes storeType)
    {
        if (storeType == AbstractNPC_Merchant.StoreTypes.Enchantment) MenuView.Instance.SetPageToEnchant();
        else MenuView.Instance.SetPageToStoreBuy();
    }

    // ---- the layer

    private bool TryPause()
    {
        if (!TryActivateView(considerStatePauseBlocked: false)) return false;
        MainCharacter.Instance.Alive()?.ResetChargeSpecialAttack();
        return true;
    }

    /// <summary>Opens the empty menu; the caller chooses its page. False, and nothing changes, while any layer is up, the scene changes or the hero lies dead.</summary>
    public bool TryActivateView(bool considerStatePauseBlocked)
    {
        if (LayerManager.Instance.LayerCount > 0 || LoadingManager.IsBusy || MainCharacter.Instance.Alive() is { IsDead: true }) return false;
        if (considerStatePauseBlocked && MainCharacter.Instance.Alive()?.StateMachine.IsPauseBlocked() == true) return false;
        AudioManager.Instance.PauseAudioGameplayToOpenInterface();
        MenuView.Instance.Closed += OnClosed;
        LayerManager.Instance.AddLayerOnTop(MenuView.Instance.Object, inputShallNotPass: true);
        EvtOpenedMenu?.Invoke();
        return true;
    }

    private void OnClosed(MenuView view)
    {
        AudioManager.Instance.UnpauseAudioGameplay();
        view.Closed -= OnClosed;
        EvtClosedMenu?.Invoke();
        OnClosedStore();
    }

    private void OnClosedStore()
    {
        if (!mStoreOwner) return;
        mStoreOwner.UpdateBalloon();
        mStoreOwner = null;
    }
}
