namespace Corvane.Game.Tests.Quests;

public sealed class QuestTests : IDisposable
{
    private readonly SmallContent mContent = new("""
        {
          "is": "QuestData",
          "first": { "text": "FIRST", "questGiver": "TaskData", "tasks": [{ "is": "TaskCollectData", "item": "rope", "amount": 3 }, { "is": "TaskTriggerData", "areas": ["1_1_C1"] }] },
          "second": { "text": "SECOND", "after": ["first"], "tasks": [{ "is": "TaskTriggerData" }] },
          "third": { "text": "THIRD", "after": ["second"], "tasks": [{ "is": "TaskTriggerData" }], "ignoreGameProgress": true },

          "rope": { "is": "Item_Material" },
          "Tropical": { "is": "RegionData", "regionCode": 1 },
          "Camp": { "is": "AreaData", "areaType": "Camp" },
          "City": { "is": "AreaData", "areaType": "City" },
          "1_1": { "is": "AreaData", "region": "Tropical", "areaCode": 1 },
          "1_1_C1": { "is": "AreaData", "areaType": "Challenge", "challengeOf": "1_1", "challengeCode": 1 },
          "GameConfigurations": { "is": "GameConfigurations" },
        }
        """);

    private readonly GameState mGame = new();
    private readonly QuestData mFirst, mSecond, mThird;

    public QuestTests()
    {
        (mFirst, mSecond, mThird) = (mContent.Get<QuestData>("first"), mContent.Get<QuestData>("second"), mContent.Get<QuestData>("third"));
        GameStateManager.ActiveGameState = mGame;
    }

    public void Dispose() => mContent.Dispose();

    private void Bring(QuestData quest, QuestStates state)
    {
        if (state == QuestStates.Running) mGame.ActiveQuestProgresses.Add(new(quest));
        if (state == QuestStates.Completed) mGame.CompletedQuests.Add(quest);
        if (state == QuestStates.Failed) mGame.FailedQuests.Add(quest);
    }

    [Fact]
    public void A_quest_waits_for_those_before_it_and_what_is_completed_stays_so()
    {
        Assert.Equal((QuestStates.Available, QuestStates.Blocked), (mFirst.GetQuestState(), mSecond.GetQuestState()));
        Bring(mFirst, QuestStates.Running);
        Assert.Equal((QuestStates.Running, QuestStates.Blocked), (mFirst.GetQuestState(), mSecond.GetQuestState()));
        Bring(mFirst, QuestStates.Failed);
        Assert.Equal(QuestStates.Failed, mFirst.GetQuestState());
        Bring(mFirst, QuestStates.Completed);
        Assert.Equal((QuestStates.Completed, QuestStates.Available), (mFirst.GetQuestState(), mSecond.GetQuestState()));
    }

    [Fact]
    public void The_whole_chain_before_a_quest_can_be_asked_for()
    {
        Bring(mSecond, QuestStates.Completed);                  // although the first was never done
        Assert.True(mThird.ArePrerequisitesMet(false));
        Assert.False(mThird.ArePrerequisitesMet(true));
    }

    [Theory]
    [InlineData(QuestStates.Completed, QuestStates.Running, false, false)]
    [InlineData(QuestStates.Completed, QuestStates.Completed, true, true)]
    [InlineData(QuestStates.Running, QuestStates.Completed, false, true)]
    [InlineData(QuestStates.Running, QuestStates.Blocked, false, false)]
    public void A_quest_point_wants_just_its_state_or_also_what_comes_after(QuestStates wanted, QuestStates actual, bool isMet, bool isPassed)
    {
        var point = new QuestPoint(wanted, mSecond);
        Bring(mSecond, actual);
        Assert.Equal((isMet, isPassed), (point.HasMetConditions(false), point.HasMetConditions(true)));
    }

    [Fact]
    public void Whoever_spends_what_he_collected_must_collect_again()
    {
        var (collect, reach) = (mFirst.Tasks[0], mFirst.Tasks[1]);
        Assert.Equal(QuestStates.Blocked, collect.GetTaskState());
        var progress = new QuestProgress(mFirst);
        mGame.ActiveQuestProgresses.Add(progress);
        mGame.PlayerInventory.Add(new(mContent.Get<AbstractItem>("rope"), 5));

        progress.ProgressPerTask = [collect.IncrementProgressByAmount(0, 1), reach.IncrementProgressByAmount(0, 4)];
        Assert.Equal([3, 1], progress.ProgressPerTask);
        Assert.True(progress.IsQuestComplete());
        Assert.Equal((QuestStates.Running, QuestStates.Completed), (mFirst.GetQuestState(), collect.GetTaskState()));

        mGame.PlayerInventory[0].Amount = 2;
        progress.ProgressPerTask[0] = collect.IncrementProgressByAmount(3, 0);
        Assert.False(progress.IsCurrentTaskComplete(collect));
    }

    [Fact]
    public void Tasks_that_came_later_than_the_save_are_still_to_do()
    {
        var old = new QuestProgress(mFirst, [3]);
        Assert.True(old.IsCurrentTaskComplete(0));
        Assert.False(old.IsCurrentTaskComplete(1));
        Assert.False(old.IsQuestComplete());
    }

    [Fact]
    public void Tasks_are_shown_where_their_challenge_lies_and_else_in_the_hub()
    {
        Assert.Equal("1_1", mFirst.Tasks[1].TaskAreas.Single().SceneName);
        var hub = mSecond.Tasks[0];
        Assert.Equal("Camp", hub.TaskAreas.Single().SceneName);
        mGame.VisitedAreas.Add(mContent.Get<AreaData>("City"));
        Assert.Equal("City", hub.TaskAreas.Single().SceneName);
    }

    [Fact]
    public void Quests_without_a_giver_begin_by_themselves()
    {
        Assert.Equal([mSecond, mThird], QuestData.GetAutomaticQuests());
        Assert.Equal(2, QuestData.MainQuestCount);
    }

    [Fact]
    public void Quests_that_wait_for_each_other_are_named()
    {
        Log.TakeErrors();
        using var circle = new SmallContent("""{ "is": "QuestData", "a": { "text": "A", "after": ["b"] }, "b": { "text": "B", "after": ["a"] }, "c": { "text": "C", "after": ["a"] } }""");
        circle.Get<QuestData>("c");
        Assert.Equal(["a", "b"], Log.TakeErrors().Where(error => error.Contains("waits for itself")).Select(error => error.Split("waits")[0].Trim(' ', ':')[^1..]).NewOrderBy(name => name));
    }
}
