using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Rooms;

public sealed class LevelStartTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("Camp");

    public void Dispose() => mGame.Dispose();

    private static Level Level => TransitionLevelManager.CurrentLevel!;

    private sealed class Letter : IInputReceivable
    {
        public override void OnStart() { }
    }

    [Fact]
    public void The_place_is_announced_when_nothing_else_is_open_and_then_the_hero_may_go()
    {
        var letter = mGame.World.NewObject("letter");
        letter.Add<Camera>();
        letter.Add<Letter>();
        LayerManager.Instance.AddLayerOnTop(letter, inputShallNotPass: true);
        mGame.Run(3);
        Assert.False(Level.IntroView!.Object.Active);
        Assert.False(OnScreenController.IsShowing);

        LayerManager.Instance.RemoveLayer(letter, destroy: true);
        mGame.Run(0.5f);
        Assert.True(Level.IntroView.Object.Active);
        mGame.Run(2);
        Assert.Null(Level.IntroView);
        Assert.True(OnScreenController.IsShowing);
    }

    [Fact]
    public void Leaving_before_the_place_is_announced_does_not_cost_the_hearts_on_the_screen()
    {
        mGame.Run(0.1f);
        LoadingManager.LoadAtOnce("1_1");
        mGame.RunUntil(() => OnScreenController.IsShowing, 5);
    }

    [Fact]
    public void Quests_and_the_hero_s_bag_agree_again()
    {
        var game = GameStateManager.ActiveGameState!;
        var collecting = GameConfigurations.Instance.AllQuests.Where(quest => quest.Tasks is [TaskCollectData]).ToArray();
        QuestData lost = collecting[0], found = collecting[1], begun = GameConfigurations.Instance.AllQuests.First(quest => quest.Tasks is [TaskTriggerData, ..])!;
        var (lostTask, foundTask) = ((TaskCollectData)lost.Tasks[0], (TaskCollectData)found.Tasks[0]);
        var pies = GameConfigurations.Instance.AllQuests.First(quest => quest.Name == "H1_FourPies")!;
        game.ActiveQuestProgresses = [new(lost, [lostTask.GetAmount()]), new(found), new(begun), new(pies, [1, 0, 1, 0])];
        InventoryManager.SetItemOnInventory(foundTask.ItemToCollect);

        LoadingManager.LoadAtOnce("Tutorial");
        Assert.Equal([begun, pies], game.ActiveQuestProgresses.ConvertAll(progress => progress.Data));
        Assert.Equal([found, lost], game.CompletedQuests);
        Assert.Equal(2, InventoryManager.AmountOfItem(pies.ItemsGivenWhenQuestStarts[0].Item));          // two are eaten
    }

    [Fact]
    public void Nothing_of_a_room_goes_on_behind_the_hero()
    {
        LoadingManager.LoadAtOnce("1_1");
        mGame.Run(0.1f);
        var manager = SubAreaManager.Instance!;
        var old = manager.CurrentSubArea!;
        mGame.RunUntil(() => OnScreenController.IsShowing, 5);
        MainCharacter.Instance!.Position = old.Bounds.Min + new Vector3(60, 0, 640);         // before the western door
        mGame.Hands.Hold("LEFT");
        mGame.RunUntil(() => manager.CurrentSubArea != old, 5);
        Assert.Equal("driftwood", manager.CurrentSubArea!.Identification.Name);
        foreach (var thing in old.SubAreaObjects.Where(one => !manager.CurrentSubArea.SubAreaObjects.Contains(one)))
            Assert.Equal(ObjectLifetimeState.Slept, thing.CurrentState);
        Assert.All(manager.CurrentSubArea.SubAreaObjects, thing => Assert.True(thing.IsAbsent || thing.CurrentState == ObjectLifetimeState.Activated, thing.Name));
    }
}
