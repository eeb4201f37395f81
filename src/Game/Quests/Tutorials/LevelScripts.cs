using vorel.Corvane.Props;
using static vorel.Corvane.TinyFlyingFish;

/// <summary>The first foam comes out of a chest, and is tried on a dummy at once.</summary>
public sealed class Level_1_1 : AbstractLesson
{
    private const float REFILL_EVERY = 2, APPLAUSE_DELAY = 0.8f;         // seconds
    private const float INSIDE = 0.75f;                                  // of the way from the dummy to the wall

    [Content] private Chest _targetChest = null!;
    [Content("of the sheet Other")] private DialogProperties[] _dialog = [];
    [Content] private QuestData _chargeTutorialQuest = null!;
    [Content] private Dummy _targetDummy = null!;
    [Content("keeps the hero at the dummy")] private SceneObject _wall = null!;

    private bool IsHeroInside => Vector3.Distance(Hero.Position, _targetDummy.Object.Position) < INSIDE * Vector3.Distance(_wall.Position, _targetDummy.Object.Position);

    protected override void OnFirstFrame()
    {
        if (!IsCompleted(_chargeTutorialQuest)) Run(ChargeTutorial());
    }

    protected override void OnDestroyed() => ShowHint(ControllerHUD.HudTutorialIds.Charge, false);

    private IEnumerator<Wait> ChargeTutorial()
    {
        bool isOpen = IsRunningQuest(_chargeTutorialQuest) || _targetChest.Find<ObjectProgressionConfiguration>() is { IsCompleted: true }, isBeaten = false;
        _targetChest.EventOpened += () => isOpen = _wall.Active = true;          // or he could leave the foam on the ground
        yield return Wait.Until(() => isOpen && Hero.EnergyBarController.CurrentTotalEnergyBarValue > 0 && _targetChest.Find<BaseObjectLifetimeController>() is { CurrentState: ObjectLifetimeState.Activated });
        yield return Wait.Seconds(0.5f);                 // the window of the new item opens
        yield return UntilNothingIsShown;
        if (!IsRunningQuest(_chargeTutorialQuest)) yield return Say(_dialog);

        QuestSystemManager.StartQuest(_chargeTutorialQuest);
        ShowHint(ControllerHUD.HudTutorialIds.Charge, true);
        PointAt(_targetDummy, eBalloonIconTypes.Charged);
        _targetDummy.HitVolume.Enabled = true;
        _targetDummy.EventReceivedLastSlash += () => isBeaten = true;
        var refill = this.Every(REFILL_EVERY, RefillEnergy);
        yield return Wait.Until(() => isBeaten || IsHeroInside);         // a continued game begins on the other side of the wall
        _wall.Active = !isBeaten;
        if (!CanCharge(InventoryManager.SelectedWeapon))
            InventoryManager.EquipItem(InventoryManager.PlayerInventory!.FindLast(static entry => entry.Amount > 0 && CanCharge(entry.Item))?.Item as AbstractWeapon);
        yield return Wait.Until(() => isBeaten);

        refill.Stop();
        StopPointing();
        _wall.Active = false;
        ShowHint(ControllerHUD.HudTutorialIds.Charge, false);
        yield return Wait.Seconds(APPLAUSE_DELAY);
        Advance(_chargeTutorialQuest);
    }

    /// <summary>Rods have no big blow, and heavy weapons need more than the first foam.</summary>
    private static bool CanCharge(AbstractItem? item) =>
        item is AbstractWeapon { HasSpecialAttack: true } weapon && weapon.EnergyCostToSpecialAttack <= Hero.EnergyBarController.CurrentTotalEnergyBarValue;

    private static void RefillEnergy()
    {
        var bar = Hero.EnergyBarController;
        if (bar.CurrentEnergyBarValueFilled < bar.CurrentTotalEnergyBarValue) bar.SetBarToValueAnimated(bar.CurrentTotalEnergyBarValue);
    }
}

/// <summary>With the first saws: swapping lures, and swapping back.</summary>
public sealed class Level_1_4 : AbstractLesson
{
    private const float BUTTON_MARGIN = 20;              // canvas units

    [Content("the saws are received while it runs")] private QuestData _saveNimboQuest = null!;
    [Content] private QuestData _cutBamboosQuest = null!;
    [Content("the companion points at it")] private BaseGroundProp _bamboo = null!;
    [Content("of the sheet Other")] private DialogProperties[] _switchBackDialog = [];

    private bool mHasSwapped, mIsTeaching;

    public override bool IsTeaching => mIsTeaching || base.IsTeaching;

    private static bool HasSaw => InventoryManager.PlayerInventory!.Exists(static entry => entry is { Item: Lure_Saw, Amount: > 0 });

    protected override void OnFirstFrame()
    {
        if (!IsCompleted(_cutBamboosQuest)) Run(LureTutorial());
    }

    protected override void OnDestroyed()
    {
        if (!mIsTeaching || !Hud) return;
        Hud.Focus.FadeOut(disableAtTheEnd: true);
        SetTeaching(false);
    }

    private IEnumerator<Wait> LureTutorial()
    {
        if (!IsRunningQuest(_cutBamboosQuest))
        {
            yield return Wait.Until(() => HasSaw && (IsRunningQuest(_saveNimboQuest) || IsCompleted(_saveNimboQuest)));
            yield return UntilNothingIsShown;
            QuestSystemManager.StartQuest(_cutBamboosQuest);
            yield return UntilNothingIsShown;
            yield return Wait.For(Run(TeachSwapping()));
        }
        else yield return Wait.Seconds(2);
        if (!IsRunningQuest(_cutBamboosQuest)) yield break;
        PointAt(_bamboo, eBalloonIconTypes.LureSaw);
        yield return Wait.Until(() => !IsRunningQuest(_cutBamboosQuest));
        StopPointing();
        yield return Wait.Until(static () => Hero.StateMachine.CurrentState is VudOverState_Idle && OnScreenController.IsShowing);
        yield return Say(_switchBackDialog);
    }

    private IEnumerator<Wait> TeachSwapping()
    {
        SetTeaching(true);
        Hero.StopRunner();
        Hero.InputLock.SetLock(this, true);
        yield return Wait.Seconds(2);
        yield return UntilNothingIsShown;
        Hud.Focus.Clear();
        Hud.Focus.FadeIn();
        Hud.Focus.Focus(0, SwapLureButton.Instance.RectTrans, BUTTON_MARGIN, default, "", FocusUtils.TextPivots.Left);
        KeepWritten(static () => Hud.Focus.TextMeshes[0].Text = CommandHint.ForGamepad(Commands.SETTINGS_COMMAND) + GameTexts.UI("TUTORIAL_SWAPLURE"));
        while (!mHasSwapped)
        {
            yield return Wait.Frame;
            if (!mHasSwapped && ControllerManager.TestCommandDown(Commands.SETTINGS_COMMAND)) SwapLureButton.Instance.TryToggleLure();
        }
        Hud.Focus.FadeOut(disableAtTheEnd: true);
        yield return Wait.Seconds(0.2f);
        Hero.InputLock.SetLock(this, false);
        SetTeaching(false);
        yield return Wait.Seconds(1);
    }

    private void SetTeaching(bool isTeaching)
    {
        mIsTeaching = isTeaching;
        QuestTracker.Instance.SetLock(isTeaching, isTeaching);
        Hud.SetBagEnabled(!isTeaching);
        if (isTeaching) SwapLureButton.Instance.OnChangeLureEvent += OnSwapped;
        else
        {
            SwapLureButton.Instance.OnChangeLureEvent -= OnSwapped;
            KeepWritten(null);
        }
    }

    private void OnSwapped() => mHasSwapped = true;
}

/// <summary>Who owns the polearm is shown what it breaks.</summary>
public sealed class Level_2_2 : AbstractLesson
{
    [Content] private AbstractItem _polearmItem = null!;
    [Content("the companion points at the first")] private BaseGroundProp[] _spikes = [];

    protected override void OnFirstFrame()
    {
        if (!HasSeen(GameState.TutorialIDs.Polearm)) Run(Teach());
    }

    private IEnumerator<Wait> Teach()
    {
        yield return Wait.Until(() => InventoryManager.AmountOfItem(_polearmItem) > 0);
        PointAt(_spikes[0], eBalloonIconTypes.Polearm);
        yield return UntilAnyBreaks(_spikes);
        StopPointing();
        MarkSeen(GameState.TutorialIDs.Polearm);
    }
}
