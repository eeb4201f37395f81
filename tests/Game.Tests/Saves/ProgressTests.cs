using Corvane.Game.Tests.Rooms;
using static Corvane.Game.Tests.Rooms.SmallLevel;
using static GameStateManager;

namespace Corvane.Game.Tests.Saves;

public sealed class ProgressTests : IDisposable
{
    private sealed class Chest : Behaviour, IObjectProgression
    {
        public bool IsOpen;
        public ObjectProgressionConfiguration ObjectProgression => Find<ObjectProgressionConfiguration>()!;
        public void CompleteObjectProgression() => IsOpen = true;
    }

    private sealed class Buoy : ICheckpoint
    {
        public char SpawnPointLetter { get; set; } = 'B';
        public bool IsInvisible { get; init; }
        public CheckpointSerializable? CheckpointInformation => ActiveGameState!.TryGetCheckpointInformation(this);
    }

    private readonly SmallLevel mLevel = new([Room(0, 0, letters: "A")]);
    private readonly GameState mGame;

    public ProgressTests()
    {
        AssignGameState(NewGame());
        mGame = ActiveGameState!;
    }

    public void Dispose() => mLevel.Dispose();

    private Chest Place(bool waits = false)
    {
        var o = new SceneObject("chest");
        var chest = o.Add<Chest>();
        o.Add<ObjectProgressionConfiguration>(progress => progress.WaitCheckpointToSave = waits);
        mLevel.Game.World.Insert(o);
        return chest;
    }

    [Fact]
    public void What_waits_for_a_checkpoint_is_remembered_there_once()
    {
        var chest = Place(waits: true);
        chest.ObjectProgression.CompleteProgress();
        chest.ObjectProgression.CompleteProgress();
        Assert.Empty(mGame.ObjectsProgression);
        mGame.ActiveChosenCheckpoint(new Buoy(), canSave: false);
        Assert.True(Assert.Single(mGame.ObjectsProgression).IsCompleted);

        chest.ObjectProgression.ForceCompleteProgress(false);
        Assert.False(chest.ObjectProgression.IsCompleted);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]                                  // its room sleeps from the start
    public void What_was_solved_shows_itself_solved_on_the_next_visit(bool isAwake)
    {
        var chest = Place();
        string id = chest.ObjectProgression.ProgressionIdKey;
        Assert.Matches("^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$", id);
        chest.ObjectProgression.CompleteProgress();
        chest.Object.Destroy();
        mLevel.Game.Step();

        var again = Place();
        Assert.Equal(id, again.ObjectProgression.ProgressionIdKey);
        Assert.False(again.IsOpen);
        again.Object.Active = isAwake;
        mLevel.Game.Run(0.05f);
        Assert.True(again.IsOpen);
    }

    [Fact]
    public void Nothing_is_remembered_from_behind_the_challenge_portal()
    {
        IsChallengePortalScene = true;
        Place().ObjectProgression.CompleteProgress();
        Assert.Empty(mGame.ObjectsProgression);

        mGame.SetMoney(7);
        ActiveGameStateConfig!.SetDifficultyLevel(2);
        SaveAll();
        Assert.Equal((false, false, GameCondition.Absent), (mGame.HasChanged, ActiveGameStateConfig.HasChanged, Read(1).Condition));
    }

    [Fact]
    public void Nothing_is_written_where_nothing_may_be_saved_and_all_of_it_afterwards()
    {
        var hero = mLevel.Game.World.Content.Template("Prefabs/MainCharacter").Copy();
        var area = mLevel.Game.World.NewObject("storm");
        area.Add<NoSaveArea>();
        area.Add<BoxCollider>(box => (box.IsTrigger, box.Size) = (true, new(100)));
        mLevel.Game.Run(0.1f);
        mGame.SetMoney(7);
        Save(SaveNames.SAVE_GAMEPLAY);
        Assert.Equal((true, false), (mGame.HasChanged, HasFiles(1)));

        hero.Position = new(1000, 0, 0);
        mLevel.Game.Run(0.1f);
        SaveAll();
        FinishWriting();
        Assert.Equal(7, ((GameState)Load(1)![SaveNames.SAVE_GAMEPLAY]).Money);
    }

    [Fact]
    public void The_hero_begins_again_at_the_last_checkpoint_that_stands()
    {
        Buoy first = new() { SpawnPointLetter = 'B' }, second = new() { SpawnPointLetter = 'C' }, hidden = new() { SpawnPointLetter = 'D', IsInvisible = true };
        mGame.ActiveChosenCheckpoint(hidden, canSave: false);
        foreach (var buoy in new[] { first, second, first }) mGame.ActiveChosenCheckpoint(buoy, canSave: false);
        Assert.Equal([('C', CheckpointSerializable.States.Active), ('B', CheckpointSerializable.States.Active_Chosen)], mGame.Checkpoints.ConvertAll(known => (known.PointLetter, known.State)));
        Assert.Equal('B', mGame.LastSpawnLetter);

        mGame.BreakCheckpoint(first);
        Assert.Equal(('C', CheckpointSerializable.States.Active_Chosen), (mGame.LastSpawnLetter, second.CheckpointInformation!.State));
        mGame.SetLastSpawn(null, 'A');
        mGame.BreakCheckpoint(second);
        Assert.Equal('C', mGame.LastSpawnLetter);
    }
}
