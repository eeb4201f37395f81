// The people of the story. Speakers, quests and tasks name them by class, so most add nothing to their base.

// ---- who talks

public sealed class NPC_Bo : AbstractNPC_Interactable;
public sealed class NPC_Bob1 : AbstractNPC_Interactable;
public sealed class NPC_Bob2 : AbstractNPC_Interactable;
public sealed class NPC_Bob3 : AbstractNPC_Interactable;
public sealed class NPC_Bob4 : AbstractNPC_Interactable;
public sealed class NPC_CaronteSign1 : AbstractNPC_Interactable;
public sealed class NPC_CaronteSign2 : AbstractNPC_Interactable;
public sealed class NPC_CaronteSign3 : AbstractNPC_Interactable;
public sealed class NPC_Companion : AbstractNPC_Interactable;
public sealed class NPC_CookInky : AbstractNPC_Interactable;
public sealed class NPC_Diver : AbstractNPC_Interactable;
public sealed class NPC_Eel : AbstractNPC_Interactable;
public sealed class NPC_Ferryman : AbstractNPC_Interactable;
public sealed class NPC_Fisherman : AbstractNPC_Interactable;
public sealed class NPC_GrannyPurr : AbstractNPC_Interactable;
public sealed class NPC_Hermit : AbstractNPC_Interactable;
public sealed class NPC_LordCantontini : AbstractNPC_Interactable;
public sealed class NPC_Master : AbstractNPC_Interactable;
public sealed class NPC_MercenaryChief : AbstractNPC_Interactable;
public sealed class NPC_MercenaryHuge_Joseph : AbstractNPC_Interactable;
public sealed class NPC_MercenaryHuge_Variant1 : AbstractNPC_Interactable;
public sealed class NPC_MercenaryHuge_Variant2 : AbstractNPC_Interactable;
public sealed class NPC_MercenarySmall_John : AbstractNPC_Interactable;
public sealed class NPC_MercenarySmall_Variant1 : AbstractNPC_Interactable;
public sealed class NPC_Oracle : AbstractNPC_Interactable;
public sealed class NPC_SalSuds : AbstractNPC_Interactable;
public sealed class NPC_Soldier : AbstractNPC_Interactable;
public sealed class NPC_SoldierCaptain : AbstractNPC_Interactable;
public sealed class NPC_TaskMaster : AbstractNPC_Interactable;
public sealed class NPC_WaypointBroken : AbstractNPC_Interactable;

// ---- who gives quests

public sealed class QuestGiver_ArmorMerchant : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_ItemMerchant : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_Diver : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_Ferryman : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_Hermit : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_Mandy : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_Master : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_MercenaryChief : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_MercenaryHuge_Joseph : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_MercenaryHuge_Variant2 : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_MercenaryJackes : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_MercenarySmall_John : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_Oracle : AbstractQuestGiver_Interactable;
public sealed class QuestGiver_WarriorDunna : AbstractQuestGiver_Interactable;

// ---- who receives tasks

public sealed class TaskReceiver_ArmorMerchant : AbstractTaskReceiver;
public sealed class TaskReceiver_ItemMerchant : AbstractTaskReceiver;
public sealed class TaskReceiver_SwordMerchant : AbstractTaskReceiver;
public sealed class TaskReceiver_Bob1 : AbstractTaskReceiver;
public sealed class TaskReceiver_Bob2 : AbstractTaskReceiver;
public sealed class TaskReceiver_Bob3 : AbstractTaskReceiver;
public sealed class TaskReceiver_Bob4 : AbstractTaskReceiver;
public sealed class TaskReceiver_Diver : AbstractTaskReceiver;
public sealed class TaskReceiver_Ferryman : AbstractTaskReceiver;
public sealed class TaskReceiver_Fisherman : AbstractTaskReceiver;
public sealed class TaskReceiver_Hermit : AbstractTaskReceiver;
public sealed class TaskReceiver_Mandy : AbstractTaskReceiver;
public sealed class TaskReceiver_Master : AbstractTaskReceiver;
public sealed class TaskReceiver_MercenaryChief : AbstractTaskReceiver;
public sealed class TaskReceiver_MercenaryHuge_Joseph : AbstractTaskReceiver;
public sealed class TaskReceiver_MercenaryHuge_Variant1 : AbstractTaskReceiver;
public sealed class TaskReceiver_MercenaryHuge_Variant2 : AbstractTaskReceiver;
public sealed class TaskReceiver_MercenaryJackes : AbstractTaskReceiver;
public sealed class TaskReceiver_MercenarySmall_John : AbstractTaskReceiver;
public sealed class TaskReceiver_MercenarySmall_Variant1 : AbstractTaskReceiver;
public sealed class TaskReceiver_Oracle : AbstractTaskReceiver;
public sealed class TaskReceiver_Oracle_DesertEntrance : AbstractTaskReceiver;
public sealed class TaskReceiver_WarriorDunna : AbstractTaskReceiver;

// ---- who does a little more

/// <summary>The hermit on his travels, with one tip for the place where he stands.</summary>
public sealed class NPC_Hermit_Tip : AbstractNPC_Interactable
{
    [Content("key in the sheet NPCs")] public string Tip { get; private set; } = null!;

    protected override IReadOnlyList<DialogProperties> NpcDialogs => [new(Tip, GetType())];
}

/// <summary>The rival at a shoal. He has one line, whatever the story.</summary>
public sealed class NPC_Daved : AbstractNPC_Interactable
{
    protected override void OnEnabled()
    {
        RefreshRunningDialogs();
        UpdateBalloon();
    }

    public override bool TryPlayerInteracted()
    {
        DialogManager.StartDialog([new("NPC_DAVED_DIALOG", GetType())], LocalizationSheets.NPCs);
        return true;
    }
}

/// <summary>An NPC whose looks change with the story.</summary>
public abstract class AbstractNPC_Changing : AbstractNPC_Interactable
{
    protected abstract void RefreshLooks();

    protected override void OnCreated()
    {
        RefreshLooks();
        base.OnCreated();
    }

    protected override void HandleAnyQuestUpdated(QuestProgress progress)
    {
        RefreshLooks();
        base.HandleAnyQuestUpdated(progress);
    }
}

/// <summary>The carpenter holds his hammer until he has given it away.</summary>
public sealed class NPC_MercenaryJackes : AbstractNPC_Changing
{
    [Content] private SceneObject _hammer = null!;
    [Content("while this is met, the hammer is gone")] private QuestPoint _questPointOne = null!;
    [Content("or this")] private QuestPoint? _questPointTwo;

    protected override void RefreshLooks()
    {
        _hammer.Active = !_questPointOne.HasMetConditions(false) && _questPointTwo?.HasMetConditions(false) != true;
        if (!_hammer.Active) Find<Gestures>()?.Destroy();        // his is a blow on the thumb
    }
}

/// <summary>The girl whose balloon is a fish, and leaves her for a while.</summary>
public sealed class NPC_Mandy : AbstractNPC_Changing
{
    [Content("with its string")] private SceneObject _balloonFish = null!;
    [Content("from here on he is away")] private QuestPoint _hasLeft = null!;
    [Content("and from here on he is back")] private QuestPoint _isBack = null!;

    protected override void RefreshLooks()
    {
        _balloonFish.Active = !_hasLeft.HasMetConditions(true) || _isBack.HasMetConditions(true);
        if (Find<Gestures>() is { } gestures) gestures.Enabled = _balloonFish.Active;            // hers is a flight on its string
        Balloon.Alive()?.RiseAboveFigure();
    }
}

/// <summary>The warrior who gets a mouth.</summary>
public sealed class NPC_WarriorDunna : AbstractNPC_Changing
{
    [Content] private SpriteRenderer _headSpriteRenderer = null!;
    [Content] private Sprite _dunnaWithMouth = null!;
    [Content] private Sprite _dunnaWithoutMouth = null!;
    [Content("while this is met, he has it")] private QuestPoint _questPoint = null!;

    protected override void RefreshLooks() => _headSpriteRenderer.Sprite = _questPoint.HasMetConditions(false) ? _dunnaWithMouth : _dunnaWithoutMouth;
}
