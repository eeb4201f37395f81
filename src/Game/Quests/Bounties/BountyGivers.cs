using System.Diagnostics.CodeAnalysis;
using static BalloonStatesData;

/// <summary>The two quests of a daily hunt, and when it is on offer.</summary>
public sealed class BountyData : Asset
{
    [Content("its first task is a TaskBountyKillData")] public QuestData BountyQuestData { get; private set; } = null!;
    [Content("follows the hunt; in it the reward is fetched")] public QuestData BountyRewardQuestData { get; private set; } = null!;
    [Content("all must be met before any hunt is offered")] private QuestPoint[] _questConditionsToUnlockBounty = [];

    private bool IsDue => GameStateManager.ActiveGameState is not null
        && Array.TrueForAll(_questConditionsToUnlockBounty, point => point.HasMetConditions(checkIfPassCondition: false))
        && !QuestSystemManager.IsQuestAlreadyRunning(BountyQuestData) && !QuestSystemManager.IsQuestAlreadyRunning(BountyRewardQuestData);

    /// <summary>Answers on a later frame if it has to ask the backend for the day; one hunt a day is offered.</summary>
    public void CheckBountyQuestAvailability(Action<bool> callback)
    {
        if (!IsDue) callback(false);
        else LeaderboardsManager.GetCurrentTournamentEndDate(endDate => callback(endDate is not null && IsDue && endDate != GameStateManager.ActiveGameState!.bountyDate));
    }

    /// <summary>Lets both quests run again.</summary>
    public void ForgetLastHunt()
    {
        var game = GameStateManager.ActiveGameState!;
        game.ActiveQuestProgresses.RemoveAll(progress => progress.Data == BountyQuestData);
        game.CompletedQuests.RemoveAll(quest => quest == BountyQuestData || quest == BountyRewardQuestData);
    }

    /// <summary>The first line of the hunt's quest, with leader, area and reward in its gaps.</summary>
    public DialogProperties Describe(BountyInfos hunt)
    {
        var line = BountyQuestData.Dialog[0];
        string reward = $"{hunt.specialCoinReward} {GameTexts.GetText("ITEMCATEGORY_SPECIAL_COIN", LocalizationSheets.Items)}";
        return new(hunt.PutInto(GameTexts.GetText(line.LocalizationID, LocalizationSheets.Quest)).Replace("{2}", reward), line.SpeakerType, formatText: false);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (BountyQuestData is not (null or { Dialog.Length: > 0, Tasks: [TaskBountyKillData, ..] })) complain($"{BountyQuestData} needs a line of dialog, and a TaskBountyKillData as its first task");
    }
}

/// <summary>Offers the hunt of the day, and otherwise its own quests.</summary>
public abstract class AbstractQuestGiver_Bounty : AbstractQuestGiver_Interactable
{
    [Content] private BountyData _bountyData = null!;

    /// <summary>A hunt is on offer.</summary>
    public bool CanGiveQuest { get; private set; }

    protected virtual bool OffersHunts => true;

    protected virtual DialogProperties[] Announce(DialogProperties hunt) => [hunt];

    protected override void OnFirstFrame() => CheckAvailability();

    protected override void HandleAnyQuestUpdated(QuestProgress progress)
    {
        base.HandleAnyQuestUpdated(progress);
        CheckAvailability();
    }

    private void CheckAvailability() => _bountyData.CheckBountyQuestAvailability(isAvailable =>
    {
        if (this) SetOffer(isAvailable && OffersHunts);          // the answer may come after the scene has gone
    });

    private void SetOffer(bool canGiveQuest)
    {
        CanGiveQuest = canGiveQuest;
        UpdateBalloon();
    }

    public override void UpdateBalloon()
    {
        base.UpdateBalloon();
        Balloon.Alive()?.SetState(StateNames.GiveDailyBounty, CanGiveQuest);
    }

    public override bool HasQuestToGive([NotNullWhen(true)] out QuestData? quest)
    {
        quest = _bountyData.BountyQuestData;
        return CanGiveQuest && !QuestSystemManager.IsQuestAlreadyRunning(quest) || base.HasQuestToGive(out quest);
    }

    // ---- giving the hunt

    public override bool TryPlayerInteracted()
    {
        if (!CanGiveQuest) return base.TryPlayerInteracted();
        _bountyData.ForgetLastHunt();
        WaitingServerResponseView.Instance.AskEndDate(ReceiveEndDate, WaitingServerResponseView.ShowNoAnswer);
        return true;
    }

    private void ReceiveEndDate(DateTime? endDate)
    {
        if (endDate is not { } date)
        {
            SetOffer(false);
            return;
        }
        var hunt = BountyManager.SortAllBountyData(date);
        Say(Announce(_bountyData.Describe(hunt)), () => BeginHunt(hunt, date), _bountyData.BountyQuestData.GiveQuestAtLineIndex);
    }

    private void BeginHunt(BountyInfos hunt, DateTime endDate)
    {
        var game = GameStateManager.ActiveGameState!;
        (game.bountyDate, game.bountyInfos) = (endDate, hunt);
        Give(_bountyData.BountyQuestData);
        SetOffer(false);
        BountyManager.Instance.StartHuntCountdown();
    }
}

// ---- the board

public sealed class QuestGiver_BountyBoard : AbstractQuestGiver_Bounty;

public sealed class TaskReceiver_BountyBoard : AbstractTaskReceiver;

/// <summary>What the board says while it has no hunt to give.</summary>
public sealed class BountyBoard : Behaviour, IInteractable
{
    [Content] private BountyData _bountyData = null!;

    public int GetPriority() => AbstractQuestGiver_Interactable.PRIORITY_TO_INTERACTABLE + 1;

    public bool TryPlayerInteracted()
    {
        var quest = _bountyData.BountyQuestData;
        var (line, sheet) = QuestSystemManager.IsQuestAlreadyRunning(quest) ? ("Q_C_9_0_BOUNTY_TALK_RUNN", LocalizationSheets.Quest) : ("NPC_BOUNTY_BOARD_DIALOG_1", LocalizationSheets.NPCs);
        DialogManager.StartDialog([new(line, quest.Dialog[0].SpeakerType)], sheet);
        return true;
    }
}

// ---- the captain

/// <summary>Gives hunts like the board, as long as the story leaves him the time.</summary>
public sealed class QuestGiver_SoldierCaptain : AbstractQuestGiver_Bounty
{
    [Content("when it is due, he stops giving hunts")] private QuestData _destroyedCampQuestData = null!;
    [Content("after it he gives them again")] private QuestData _findYourMasterInSwampQuestData = null!;
    [Content("after it he leaves them to the board")] private QuestData _killBossCrabQuestData = null!;
    [Content("comes before the hunt is told")] private DialogProperties _initialDialogue = null!;

    protected override bool OffersHunts =>
        (_destroyedCampQuestData.GetQuestState() == QuestStates.Blocked || _findYourMasterInSwampQuestData.GetQuestState() == QuestStates.Completed)
        && _killBossCrabQuestData.GetQuestState() != QuestStates.Completed;

    protected override DialogProperties[] Announce(DialogProperties hunt) => [_initialDialogue, hunt];
}

/// <summary>Pays for a hunt.</summary>
public sealed class TaskReceiver_SoldierCaptain : AbstractTaskReceiver
{
    [Content] private BountyData _bountyData = null!;
    [Content("is held up for the pearls")] private AbstractItem _rewardItem = null!;

    private int mPaid;                                           // pearls that are still to be held up

    private bool HasHuntToReward => HasTaskToComplete(out var progress, out _) && progress.Data == _bountyData.BountyRewardQuestData;

    public override void UpdateBalloon()
    {
        if (!Balloon) return;
        Balloon.SetState(StateNames.CompleteDailyBounty, HasHuntToReward);
        Balloon.SetState(StateNames.CompleteQuest, !HasHuntToReward && HasTaskToComplete(out _, out _));
    }

    protected override void OnTaskCompleted(TaskInteractData task)
    {
        if (task.OwnerQuest != _bountyData.BountyRewardQuestData || GameStateManager.ActiveGameState!.bountyInfos is not { } hunt) return;
        mPaid = hunt.specialCoinReward;
        InventoryManager.ReceiveSpecialCoin(mPaid);
    }

    protected override void InternalDialogViewDidClose()
    {
        if (mPaid > 0) ControllerHUD.Instance.ItemPopup.ShowNewItemWindow(_rewardItem, mPaid);
        mPaid = 0;
    }
}
