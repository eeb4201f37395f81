using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Views.LayerSystemViews;

namespace vorel.Corvane;

/// <summary>Brings a level to life: divides it into rooms, lets the hero in, and plays its music.</summary>
public class Level : Behaviour
{
    private const string PREFAB_PATH = "Prefabs/MainCharacter";
    private const float MUSIC_FADE = 0.5f;               // seconds
    private const float TRY_INTRO_EVERY = 0.0001f;       // seconds: at every chance

    private SubAreaManager mAreaManager = null!;
    private MainCharacter mMainCharacter = null!;
    private SchedulePayload? mIntroViewPayload;
    private bool mHidesControls;

    static Level() => ProcessState.OnReset(() => AfterLevelAwake = AfterLevelStart = null);

    /// <summary>The rooms are known, and the hero exists.</summary>
    public static event Action? AfterLevelAwake;
    /// <summary>The hero has found his place.</summary>
    public static event Action? AfterLevelStart;

    /// <summary>Until it has gone.</summary>
    public LevelIntroView? IntroView { get; private set; }

    /// <summary>From the hero's arrival until the player has the controls.</summary>
    public bool IsIntroRunning => mHidesControls;

    protected override void OnCreated()
    {
        mAreaManager = Find<SubAreaManager>()!;
        mAreaManager.CacheSubAreas();
        mMainCharacter = World.Content.Template(PREFAB_PATH).Copy().Find<MainCharacter>()!;
        PrepareIntro();
        if (GameStateManager.ActiveGameState is { } game) RepairQuests(game);
        AfterLevelAwake?.Invoke();
    }

    protected override void OnFirstFrame()
    {
        var entry = mAreaManager.GetFirstSpawnPoint();
        TransitionLevelManager.SetCurrentLevel(this);
        mMainCharacter.Position = entry.NormalizedPosition(mAreaManager.CurrentSubArea!);
        mMainCharacter.CreateNavMeshAgent();
        OnScreenController.HideStacked(this);
        mHidesControls = true;
        mMainCharacter.AttachToCamera(attachInstantly: true);
        LetHeroArrive(entry.SpawnPointType);
        AfterLevelStart?.Invoke();
        GameStateManager.ActiveGameState?.MarkCurrentAreaAsVisited();
        if (mAreaManager.AreaDataFile is { } area) SoundLike(area);
    }

    /// <summary>A waypoint or portal releases the hero when it has played his arrival.</summary>
    private void LetHeroArrive(SpawnPointTypes entry)
    {
        AbstractTravelProp? way = entry switch
        {
            SpawnPointTypes.Waypoint => World.Find<WaypointInteractable>(),
            SpawnPointTypes.ChallengePortal => World.Find<ChallengePortal>(),
            _ => null,
        };
        if (way) way.ForceArrive();
        else mMainCharacter.StateMachine.InterpretMessage(eStateMachineMessage.InitializationFinished);
    }

    private static void SoundLike(AreaData area)
    {
        var arenas = new List<Puzzle_ChallengeRoom_Boss>();
        World.Current.FindAll(arenas);
        if (arenas.TrueForAll(arena => arena.IsSolved)) AudioManager.PlayMusic(area.BgmId);
        else AudioManager.StopMusic(MUSIC_FADE);         // the silence before a boss
        if (area.AmbienceId != AudioID.Default) AudioManager.PlayAmbience(area.AmbienceId);
        else AudioManager.StopAmbience(MUSIC_FADE);
        if (area.IsSceneADungeon()) AudioManager.Instance.SetSnapshotDungeon();
        else AudioManager.Instance.SetSnapshotDefault();
    }

    // ---- out of the dark

    private void PrepareIntro()
    {
        IntroView = ViewLoader.LoadView(ViewsNames.LevelIntroView).Find<LevelIntroView>()!;
        IntroView.OnDataPackReceived(new LevelIntroDatapack(mAreaManager.AreaDataFile));
        IntroView.Closed += OnLevelIntroViewClosed;
        IntroView.ClosedAnimationEnded += _ => IntroView = null;
        IntroView.Object.Active = false;
        ShowWhiteFadeOut();
    }

    private void ShowWhiteFadeOut()
    {
        var fade = AbstractFadeView.CreateAndShow<BlackFadeView>(AbstractFadeView.Mode.FadeOut, withSaveSymbol: false);
        if (fade) fade.FadeEnded += HanldeFadeOutEnded;
    }

    private void HanldeFadeOutEnded()
    {
        if (!this) return;                               // another scene came meanwhile
        QuestSystemManager.BeginAutomaticQuests();
        mIntroViewPayload = this.Every(TRY_INTRO_EVERY, TryStartIntroView);
        TryStartIntroView();
    }

    /// <summary>Whatever is open goes first.</summary>
    private void TryStartIntroView()
    {
        if (LayerManager.Instance.LayerCount > 0) return;
        mIntroViewPayload!.Stop();
        IntroView!.Object.Active = true;
        LayerManager.Instance.AddLayerOnTop(IntroView.Object, inputShallNotPass: true);
    }

    protected virtual void OnLevelIntroViewClosed(LevelIntroView view) => GiveControlsBack();

    private void GiveControlsBack()
    {
        if (!mHidesControls) return;
        mHidesControls = false;
        OnScreenController.ShowStacked(this);
    }

    protected override void OnDestroyed()
    {
        GiveControlsBack();                              // whoever turns round at once leaves before the intro has closed
    }

    // ---- the quest items of a saved game

    /// <summary>What a quest counts and what the hero has in his bag must fit together, or he could never finish it.</summary>
    private static void RepairQuests(GameState game)
    {
        foreach (var progress in game.ActiveQuestProgresses.ToArray())
            foreach (var task in progress.Data.Tasks)
                if (task is TaskCollectData collect) RepairTask(progress, collect);
        foreach (var progress in game.ActiveQuestProgresses.ToArray())          // completing one takes it off the list
        {
            if (progress.IsQuestComplete()) QuestSystemManager.CompleteQuest(progress);
            else
                foreach (var given in progress.Data.ItemsGivenWhenQuestStarts) GiveBack(given, progress);
        }
    }

    private static void RepairTask(QuestProgress progress, TaskCollectData task)
    {
        if (!progress.IsCurrentTaskComplete(task))
        {
            if (InventoryManager.AmountOfItem(task.ItemToCollect.Item) >= task.ItemToCollect.Amount) QuestSystemManager.IncrementTask(progress, task);
        }
        else if (task.ItemToCollect.Item is not Item_Key) GiveBack(task.ItemToCollect, progress);       // a key that came back would shut the gate that took it
    }

    private static void GiveBack(ItemAmount item, QuestProgress progress)
    {
        int owed = item.Amount - progress.HandedOver(item.Item);
        if (InventoryManager.AmountOfItem(item.Item) < owed) InventoryManager.SetItemOnInventory(new(item.Item, owed));
    }
}
