using static SelectableUtils;
using static vorel.Utils.GameTimeScheduler;

/// <summary>
/// Holds up what the hero has just got, over the paused game, and lets him wear it at once. When he has grown stronger, his hearts or his
/// energy come into the window and grow there.
/// </summary>
public sealed class NewItemView : IInputReceivable
{
    private const float LOCKED_FOR = 1, ROW_GROWS_IN = 0.27f, CLOSE_DELAY = 0.1f;       // seconds
    private const float RAYS_TURN_IN = 50;                               // seconds

    public delegate void PauseViewHandler(NewItemView view);

    [Content("stops the pointer only while the window is open")] private CanvasGroup _alphaGroup = null!;
    [Content] private UiImage _itemIconImg = null!;
    [Content] private UiText _itemNameTxt = null!;
    [Content("what kind of thing it is")] private UiText _itemClassTxt = null!;
    [Content] private UiText _itemDescTxt = null!;
    [Content("hidden with its parent when there is only one")] private UiText _itemAmountTxt = null!;
    [Content("of gems")] private UiText _itemLevel = null!;
    [Content("shows the gem in a weapon or armour")] private EnchantedItemDetails _enchantedItemDetails = null!;
    [Content("where hearts and energy grow")] private SceneObject _lifeAndEnergyContainer = null!;
    [Content("on the left; beside it in the same row the other one")] private SelectableButton _okStashButton = null!;
    [Content("on the right")] private SelectableButton _equipButton = null!;
    [Content("flies around while the window is open")] private ParticleEmitter _particle = null!;
    [Content("plays Open")] private Animator _animator = null!;
    [Content("they turn slowly")] private SceneObject _rays = null!;
    [Content("cannot be put away before it has had a gem")] private Weapon_Polearm _firstPolearm = null!;
    [Content("cannot be put away before it has had a gem")] private Weapon_Hammer _firstHammer = null!;

    private ButtonChoice mChoice = null!;
    private AbstractItem_Equipable? mEquippable;
    private SchedulePayload? mLeaving, mUnlocking;
    private bool mIsClosing, mHasCome;

    /// <summary>What it shows.</summary>
    public AbstractItem Item { get; private set; } = null!;

    /// <summary>It begins to come.</summary>
    public event PauseViewHandler? Opened;
    /// <summary>It begins to go.</summary>
    public event PauseViewHandler? Closed;
    public event PauseViewHandler? RemovedTotally;

    private SceneObject ButtonRow => _okStashButton.Object.Parent!;

    protected override void OnCreated()
    {
        Object.KeptAcrossScenes = true;
        _alphaGroup.BlocksPointers = false;
        mChoice = new(() => mIsClosing);
    }

    public override void OnStart() => World.Tweens.Turn(_rays, new(0, 0, -360), RAYS_TURN_IN).Repeated().Unscaled();

    // ---- what it says

    public void SetWindowToItem(AbstractItem item, int amount)
    {
        Item = item;
        _itemIconImg.Sprite = item.MenuIcon;
        (_itemNameTxt.Text, _itemClassTxt.Text, _itemDescTxt.Text) = (item.ItemName, item.ItemCategory, item.ItemDescription);
        _itemDescTxt.Stand = item is AbstractItem_Upgrade ? TextStand.Top : TextStand.Middle;              // over the hearts or the energy
        _itemAmountTxt.Write(amount, 2);
        _itemAmountTxt.Object.Parent!.Active = amount > 1;
        _itemLevel.Text = item is Item_Enchantment gem ? gem.Level.ToString() : "";
        _enchantedItemDetails.OnConfigureItem(item);
        SetButtons(item as AbstractItem_Equipable);
    }

    private void SetButtons(AbstractItem_Equipable? equipable)
    {
        bool canEquip = equipable is not (null or AbstractLure) && !IsLikeSelectedWeapon(equipable);
        bool mustEquip = canEquip && (equipable == _firstPolearm || equipable == _firstHammer) && EnchantmentManager.Instance.GetEnchantedItemFromList(equipable!) is null;
        mEquippable = canEquip ? equipable : null;
        _okStashButton.Object.Active = !mustEquip;
        _okStashButton.TextMesh!.Text = Text(canEquip ? "BUTTON_STASH" : "BUTTON_OK");
        _equipButton.Object.Active = canEquip;
        _equipButton.TextMesh!.Text = Text("BUTTON_EQUIP");
    }

    private static string Text(string key) => GameTexts.GetText(key, LocalizationSheets.UI);

    /// <summary>Whoever fights with a sword has no use for a second one at once.</summary>
    private static bool IsLikeSelectedWeapon(AbstractItem_Equipable item) => (item, InventoryManager.SelectedWeapon) is
        (Weapon_Sword, Weapon_Sword) or (Weapon_Polearm, Weapon_Polearm) or (Weapon_Hammer, Weapon_Hammer);

    // ---- coming

    /// <summary>The game goes on until the window is there. Hearts and energy grow in it: they are part of the HUD.</summary>
    protected internal override Holds Holds => Holds.Light | (mHasCome ? Holds.Pause : Holds.Nothing) | (Item is AbstractItem_Upgrade ? Holds.Nothing : Holds.Hud);

    public override void OnLayerEffectStarted(bool removing)
    {
        _alphaGroup.BlocksPointers = !removing;
        ControllerHUD.Instance.Subtitles.Lock.SetLock(this, !removing);
        if (removing)
        {
            GiveBack(Holds.Pause | Holds.Light);
            Closed?.Invoke(this);
            return;
        }
        AudioManager.Instance.PauseAudioGameplayToOpenInterface();
        AudioManager.Play(SoundOf(Item));
        ButtonRow.LocalScale = Vector3.Zero;
        (mIsClosing, mHasCome, mChoice.IsLocked) = (false, false, true);
        _animator.Enabled = true;                                        // somebody else may have paused the game before, and this window with it
        _animator.Play("Open");
        _particle.Speed = 1;
        Opened?.Invoke(this);
    }

    private AbstractStatsContainer Stats => Item is Item_Upgrade_Life ? HeartContainer.Instance : EnergyBar.Instance;

    private static AudioID SoundOf(AbstractItem item) => item switch
    {
        AbstractItem_Upgrade => AudioID.Interface_SuperReward_HeartUpgrade,
        AbstractWeapon => AudioID.Interface_SuperReward_CraftedWeapon,
        Item_Armor => AudioID.Interface_SuperReward_CraftedSuit,
        _ => AudioID.Interface_Loot_NewItem,
    };

    public override void OnLayerEffectFinished(bool removing)
    {
        if (removing)
        {
            AudioManager.Instance.UnpauseAudioGameplay();
            RemovedTotally?.Invoke(this);
            return;
        }
        mHasCome = true;
        RefreshHolds();
        _particle.Play();
        if (Item is not AbstractItem_Upgrade)
        {
            mUnlocking = this.After(LOCKED_FOR, LetChoose, ScheduleType.TimeScaleIndependent);
            return;
        }
        LayerManager.Instance.ForceInputBlockValue(true);
        Stats.SetOriginalPositionAndLocalScale(_lifeAndEnergyContainer);
        Stats.UpgradeStats(LetChoose);
    }

    private void LetChoose()
    {
        mChoice.IsLocked = false;
        if (Item is AbstractItem_Upgrade) LayerManager.Instance.ForceInputBlockValue(false);
        World.Tweens.Scale(ButtonRow, 1, ROW_GROWS_IN).Eased(Ease.OutBack).Unscaled();
        InterpretMessage(_okStashButton, SelectableMessages.Reset);
        InterpretMessage(_equipButton, SelectableMessages.Reset);
        mChoice.Begin(mEquippable is null ? _okStashButton : _equipButton);
    }

    // ---- what the player does

    public override bool OnTestGenericInput()
    {
        if (mChoice.IsLocked) return false;
        if (ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND)) CloseMenu();
        else if (ControllerManager.TestCommandUp(Commands.BACK_COMMAND) || ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND)) mChoice.Press();
        else if (ControllerManager.TestCommandDown(Commands.LEFT_COMMAND)) mChoice.Move(_okStashButton);
        else if (ControllerManager.TestCommandDown(Commands.RIGHT_COMMAND)) mChoice.Move(_equipButton);
        return true;
    }

    // ---- going

    public void CloseAndEquip()
    {
        if (mIsClosing) return;
        CloseMenu();
        if (mEquippable is { } item) InventoryManager.EquipItem(item);
    }

    public void CloseMenu()
    {
        if (mIsClosing) return;
        mIsClosing = mChoice.IsLocked = true;
        mLeaving = this.After(CLOSE_DELAY, Leave);
    }

    /// <summary>Each step on its own: whatever fails, the window must not stay for ever.</summary>
    private void Leave()
    {
        Exception? failure = null;
        foreach (var step in (Action[])[PlayReturn, StopParticle, RemoveLayer, GiveStatsBack])
        {
            try { step(); }
            catch (Exception e) { failure ??= e; }
        }
        if (failure is not null) ErrorMessageManager.ReportItemAndShow(Item, failure);
    }

    private static void PlayReturn() => AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);

    private void StopParticle()
    {
        _particle.Stop();
        _particle.Clear();
    }

    private void RemoveLayer() => LayerManager.Instance.RemoveLayer(Object, destroy: false);

    private static void GiveStatsBack()
    {
        HeartContainer.Instance.SetOriginalPositionAndLocalScale(null);
        EnergyBar.Instance.SetOriginalPositionAndLocalScale(null);
    }

    public override void OnHiddenBySceneChange()
    {
        mLeaving?.Stop();
        mUnlocking?.Stop();
        StopParticle();
        GiveStatsBack();
        ControllerHUD.Instance.Subtitles.Lock.SetLock(this, false);
        AudioManager.Instance.UnpauseAudioGameplay();
    }
}
