using vorel.Corvane.Characters;

/// <summary>Sells gems once a quest has come far enough.</summary>
public abstract class AbstractNPC_EnchantMerchant : AbstractNPC_Merchant
{
    [Content] private QuestPoint _questConditionToOpenStore = null!;

    public override StoreTypes StoreType => StoreTypes.Enchantment;

    protected bool IsStoreOpen => GameStateManager.ActiveGameState is not null && _questConditionToOpenStore.HasMetConditions(checkIfPassCondition: true);

    protected override void InternalActionPosDialog() => CheckStoreOrTravel(isStoreAllowed: true, isTravelAllowed: true);

    public virtual void CheckStoreOrTravel(bool isStoreAllowed, bool isTravelAllowed)
    {
        if (isStoreAllowed && IsStoreOpen) base.InternalActionPosDialog();
    }
}

/// <summary>At her pond.</summary>
public sealed class NPC_EnchantMerchant_1_2 : AbstractNPC_EnchantMerchant;

/// <summary>In camp and city. Until her store opens, she offers to take the hero along to the pond.</summary>
public sealed class NPC_EnchantMerchant_CampCity : AbstractNPC_EnchantMerchant
{
    [Content] private QuestPoint _questConditionToTravel = null!;

    [Content] public AreaData AreaDataDestination { get; private set; } = null!;
    [Content] public char LetterDestination { get; private set; } = 'A';

    public override void CheckStoreOrTravel(bool isStoreAllowed, bool isTravelAllowed)
    {
        if (IsStoreOpen) base.CheckStoreOrTravel(isStoreAllowed, isTravelAllowed);
        else if (isTravelAllowed && World.SceneName is "City" or "Camp" && _questConditionToTravel.HasMetConditions(checkIfPassCondition: true))
            ConfirmationView.Instance.OpenView(GameTexts.GetText("NPC_LALO_NAME", LocalizationSheets.NPCs), GameTexts.GetText("NPC_LALO_DIALOG_2", LocalizationSheets.NPCs),
                GameTexts.UI("BUTTON_NO"), null, GameTexts.UI("BUTTON_YES"), Travel, price: 0, returnCallFirstButtonAction: true, specialPrice: 0);
    }

    private void Travel()
    {
        MainCharacter.Instance.Alive()?.RemovePlayerControl();
        TransitionLevelManager.ChangeScene(AreaDataDestination, LetterDestination);
    }
}

public sealed class QuestGiver_EnchantMerchant : AbstractQuestGiver_Interactable
{
    protected override void ActionPosDialogQuestInitiate() => NewQuestView.Instance.EventDidClose += OnQuestCardClosed;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (NewQuestView.Instance) NewQuestView.Instance.EventDidClose -= OnQuestCardClosed;
    }

    private void OnQuestCardClosed(NewQuestView card)
    {
        card.EventDidClose -= OnQuestCardClosed;
        Find<NPC_EnchantMerchant_CampCity>()?.CheckStoreOrTravel(isStoreAllowed: false, isTravelAllowed: true);
        ShoalsController.Instance.Alive()?.EnableLocalShoals();
    }
}

public sealed class TaskReceiver_EnchantMerchant : AbstractTaskReceiver
{
    private const float POLL_INTERVAL = 0.1f;                    // seconds

    private SchedulePayload? mPolling;

    protected override void InternalDialogViewDidClose()
    {
        mPolling?.Stop();
        mPolling = this.Every(POLL_INTERVAL, OpenStoreWhenFree);
    }

    /// <summary>The rewards are shown first.</summary>
    private void OpenStoreWhenFree()
    {
        if (Clock.Scale == 0 || QuestSystemManager.IsSequenceRunning) return;
        mPolling!.Stop();
        Find<AbstractNPC_EnchantMerchant>()?.CheckStoreOrTravel(isStoreAllowed: true, isTravelAllowed: false);
    }
}
