/// <summary>The smith. While the first sword is to be made, her store opens with the lesson about crafting.</summary>
public sealed class NPC_SwordMerchant : AbstractNPC_Merchant
{
    [Content("the lesson is due once this is completed")] public QuestData? QuestReturnMaterials { get; private set; }
    [Content("and while this runs")] public QuestData? QuestCollectSword { get; private set; }

    public override StoreTypes StoreType => StoreTypes.Weapon;

    private bool IsLessonDue => !GameConfigurations.Instance.SkipTutorials
        && QuestReturnMaterials?.GetQuestState() == QuestStates.Completed && QuestCollectSword?.GetQuestState() == QuestStates.Running;

    protected override void OpenStore()
    {
        base.OpenStore();
        if (IsLessonDue) CraftingLesson.Begin();
    }
}

public sealed class QuestGiver_SwordMerchant : AbstractQuestGiver_Interactable
{
    protected override void ActionPosDialogQuestRunning() => OpenStore();
    protected override void ActionPosDialogQuestCompleted() => OpenStore();

    private void OpenStore() => ControllerHUD.Instance.OpenStoreMenuFromNPC(Find<NPC_SwordMerchant>()!);
}
