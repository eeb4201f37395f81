using Corvane.Game.Tests.Quests;
using vorel.Corvane.Props;
using static Achievements;

namespace Corvane.Game.Tests.Online;

public sealed class AchievementTests : QuestFixture
{
    public AchievementTests() : base("1_2") => AchievementManager.Initialize();

    private static int ProgressOf(Achievements id) => State.GetAchievementProgress(id)?.Progress ?? 0;

    private static void Continue(int slot, int brokenCheckpoints = 0, int difficulty = 1)
    {
        GameStateManager.AssignGameState(GameStateManager.NewGame(slot, difficulty));
        string[] ids = [.. IEnumerableExtensions.Range(0, brokenCheckpoints).Select(i => $"slot {slot}>{i}")];
        State.AchievementsInProgress.Add(new AchievementSerializableWithData(Achievement10, brokenCheckpoints, ids));
        AchievementManager.Initialize();
    }

    [Fact]
    public void Items_quests_and_the_city_count_until_the_total_or_the_end_of_the_session()
    {
        for (int i = 0; i < 4; i++) InventoryManager.ReceiveItem(GameConfigurations.Instance.AllItems.First(item => item is Item_Upgrade_Energy)!, 1);
        Do("receive Armor_1_PaperBoat 1");
        Assert.Equal([3, 1, 1, 0], [ProgressOf(Achievement16), ProgressOf(Achievement07), ProgressOf(Achievement17), ProgressOf(Achievement18)]);

        Do("quest B3_Swordfish running");
        Assert.Equal(0, ProgressOf(Achievement02));
        Assert.True(QuestSystemManager.IsQuestAlreadyRunning(Quest("B3_Swordfish"), out var progress));
        foreach (var task in progress.Data.Tasks)
        {
            if (task is TaskCollectData collect) InventoryManager.ReceiveItem(collect.ItemToCollect.Item, task.GetAmount());
            else QuestSystemManager.IncrementTaskByAmount(progress, task, task.GetAmount());
        }
        ReadAll();
        Assert.Equal((1, 0), (ProgressOf(Achievement02), ProgressOf(Achievement09)));

        LoadingManager.LoadAnotherScene("City");
        Game.RunUntil(() => ProgressOf(Achievement09) == 1, 10);
        GameStateManager.EndPlaySession();
        Do("receive Armor_2_Diver 1");
        Assert.Equal(1, ProgressOf(Achievement17));
    }

    [Fact]
    public void A_slot_counts_only_its_own_checkpoints_and_each_of_them_once()
    {
        var checkpoint = Game.Find<CheckpointInteractable>();
        Continue(1, brokenCheckpoints: 7);
        Continue(2, brokenCheckpoints: 2);                       // and nothing has ended the first session
        AchievementManager.ValidateBrokenCheckpoint(checkpoint);
        AchievementManager.Initialize();
        AchievementManager.ValidateBrokenCheckpoint(checkpoint);
        var record = (AchievementSerializableWithData)State.GetAchievementProgress(Achievement10)!;
        Assert.Equal(3, record.Progress);
        Assert.Equal(["slot 2>0", "slot 2>1", CheckpointSerializable.GetId(checkpoint)], record.CheckpointIDs);
    }

    [Theory]
    [InlineData(typeof(Boss_Shaman), 1, "Achievement11")]
    [InlineData(typeof(Enemy_Parasite_Regular), 1, "")]
    [InlineData(typeof(Enemy_Parasite_Regular_BossDarkHook), 1, "Achievement13")]
    [InlineData(typeof(Boss_Diver), 1, "Achievement14")]
    [InlineData(typeof(Boss_Diver), 2, "Achievement14 Achievement23")]
    public void A_death_counts_for_exactly_its_class_and_difficulty(Type enemy, int difficulty, string unlocked)
    {
        Continue(1, difficulty: difficulty);
        AchievementManager.ValidateEnemy((AbstractEnemy)System.Runtime.CompilerServices.RuntimeHelpers.GetUninitializedObject(enemy));
        Assert.Equal(unlocked, string.Join(' ', State.AchievementsInProgress.FindAll(record => record.Progress > 0).ConvertAll(record => record.GameID)));
    }

    [Fact]
    public void An_unlock_that_the_service_has_missed_is_sent_when_the_slot_is_loaded_and_announced_once()
    {
        State.AchievementsInProgress.Add(new(Achievement11, 1));
        AchievementManager.Initialize();
        Game.RunUntil(() => Game.World.Find<AchievementSign>(), 2);
        PhysicsPauseManager.Instance.Pause(this);                    // a quest card opens: the sign goes on
        Game.Run(4.5f);
        AchievementManager.Initialize();
        Game.Run(1);
        Assert.False(Game.Find<AchievementSign>().Enabled);
    }
}

public sealed class AchievementReportTests : ServiceTestBase
{
    private sealed class Collection(int total) : AchCollect(Achievement17, typeof(Item_Armor), total);

    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "ReportProgress achievement_17")]
    public void A_tracker_with_nothing_to_collect_reports_nothing(int total, string reported)
    {
        Play(1).AchievementsInProgress.Add(new(Achievement17, total));
        Games.Requests.Clear();
        new Collection(total).Initialize();
        Game.Run(0.2f);
        Assert.Equal(reported, string.Concat(Games.Requests.Where(request => request.Contains("achievement"))));
    }
}
