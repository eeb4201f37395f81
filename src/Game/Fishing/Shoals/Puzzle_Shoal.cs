using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using static PropStateMachine.eStateMachineMessage;

/// <summary>
/// A fishing spot. It shows one fish at a time, counts them down in its saved record, and takes one chum. Without a record from the scene's
/// <see cref="ShoalsController"/> it is absent.
/// </summary>
public sealed partial class Puzzle_Shoal : BaseGroundProp, IInteractable
{
    private const float BETWEEN_FISH = 2;                        // seconds
    private const int LOCAL_ABUNDANCE = 2;                       // fish that such a chum adds to a local shoal
    private const int QUALITY_STEPS = 2;                         // grades

    private static readonly (Type First, Type Second)[] sFishByRegion =
        [(typeof(ForestFish), typeof(TropicalFish)), (typeof(MudFish), typeof(SwampFish)), (typeof(DarkFish), typeof(ShadowFish)), (typeof(SandFish), typeof(DesertFish))];

    private static readonly Type[] sGemCarps = [typeof(RubyCarp), typeof(SapphireCarp), typeof(EmeraldCarp), typeof(TopazCarp)];

    private readonly PropStateKey mUninitialized = new("UNINITIALIZED"), mCreatingFish = new("CREATING_FISH"), mIdleWithFish = new("IDLE_WITH_FISH"),
        mIdleWithoutFish = new("IDLE_WITHOUT_FISH"), mEnded = new("ENDED"), mDisabled = new("DISABLED");

    [Content("among the local shoals of its scene, or among those of the tournament; from 0")] public int Index { get; private set; }
    [Content("the one at which fishing is taught")] public bool IsTutorialSpot { get; private set; }
    [Content] public bool IsTournamentSpot { get; private set; }
    [Content("where the rival stands on the days when it is his")] public Vector3 DavedSpawnPoint { get; private set; }

    /// <summary>The same object as in the game's state; null while it is absent.</summary>
    public ShoalData? ShoalData { get; private set; }
    public AbstractFish? ActualFish { get; private set; }
    public NPC_Enemy_Controller? DavedController { get; private set; }
    public MapRegion MapRegion { get; private set; }
    public WaterLook Water => WaterLook.Of(MapRegion);

    /// <summary>Its key in the game's state.</summary>
    public string Id => $"{(IsTournamentSpot ? "T_" : "")}{World.SceneName}_{Index}";

    public bool IsOfTournament => ShoalData?.shoalType is ShoalType.TournamentNormal or ShoalType.TournamentSpecial;

    /// <summary>There, and not yet ended.</summary>
    public bool IsAlive => ShoalData is not null && !StateMachine.IsIn(mEnded) && !StateMachine.IsIn(mDisabled);

    public override bool ShouldStopProjectiles => false;
    protected override bool ShouldAnimatorStartEnabled => true;

    private ShoalData Data => ShoalData!;
    private InteractableGameObject Interaction => Find<InteractableGameObject>()!;

    // Looping: the little fish swim on when a state's time is up.
    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mUninitialized;
        return
        [
            State(mUninitialized).Looping()
                .On(WaitTimeFinished, () => ShoalData is null ? null : mCreatingFish)
                .On(Minigame_Disable, mDisabled),
            State(mCreatingFish).Looping().OnEnter(CreateFish)
                .On(WaitTimeFinished, mIdleWithFish)
                .On(Minigame_Disable, mDisabled),
            State(mIdleWithFish).Endless()
                .On(Minigame_FishEscaped, mIdleWithoutFish)
                .On(Minigame_FishHooked, mIdleWithoutFish)
                .On(Minigame_EndShoal, mEnded)
                .On(Minigame_Disable, mDisabled),
            State(mIdleWithoutFish).Looping().Lasting(BETWEEN_FISH)
                .On(WaitTimeFinished, mCreatingFish)
                .On(Minigame_Disable, mDisabled),
            State(mEnded).Endless().OnEnter(EndShoal),
            State(mDisabled).Endless().OnEnter(Vanish),
        ];
    }

    public void Configure(MapRegion mapRegion, ShoalData shoalData)
    {
        RemoveFish();
        ReturnEffects();
        RemoveDaved();
        (MapRegion, ShoalData) = (mapRegion, shoalData);
        StateMachine.StartMachine(mUninitialized);
        LifetimeController.SetAbsent(false);
        if (LifetimeController.CurrentState == ObjectLifetimeState.Activated) OnActivate();
        if (LifetimeController.SubAreaAwoken) SpawnDaved();
    }

    protected override Snapshot InternalAwake()
    {
        LifetimeController.OnSubAreaAwake += SpawnDaved;         // he is there while the room slides into the picture
        return base.InternalAwake();
    }

    /// <summary>The rival stays until the room sleeps, also when the shoal ends during his fight.</summary>
    private void SpawnDaved()
    {
        if (!DavedController && ShoalData is { hasDaved: true } && IsAlive) DavedController = NPC_Enemy_Controller.SpawnAt(this);
    }

    private void RemoveDaved()
    {
        Return(DavedController);
        DavedController = null;
    }

    protected override void OnActivate()
    {
        ShowFloater();
        if (!IsAlive) return;
        ShowEffects();
        CheckInteraction();
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        ReturnEffects();
        RemoveDaved();
        if (!IsAlive) return;
        RemoveFish();
        if (!GetShoalState()) StateMachine.SetState(mEnded);
        else StateMachine.SetState(mUninitialized);
    }

    /// <summary>Fish are left.</summary>
    public bool GetShoalState() => ShoalData is { fishesAmount: > 0 };

    /// <summary>A copy that shares its lists; null when there is nothing to fish.</summary>
    public ShoalData? GetShoalData() => IsAlive && GetShoalState() ? Data.Copy() : null;

    public void DisableShoal() => StateMachine.InterpretMessage(Minigame_Disable);

    private void RemoveFish()
    {
        if (ActualFish) ActualFish.DisableFish();
        ActualFish = null;
    }

    // ---- its fish

    private void CreateFish()
    {
        if (!(ActualFish = GetRandomFish())) return;
        ActualFish.Object.Position = Object.Position;
        var fish = IsOfTournament ? Data.fishData?[^Data.fishesAmount] : null;
        ActualFish.Configure(this, OnFishEscaped, OnFishHooked, OnFishCatch, fish?.fishGraduation ?? FishGraduation.None, fish?.isRare ?? false);
    }

    private AbstractFish? GetRandomFish() => ChooseSpecies() is { } species ? PoolManager.Instance.PopWithoutPoolElement(species)?.Find<AbstractFish>() : null;

    /// <summary>Null when none is left.</summary>
    internal Type? ChooseSpecies()
    {
        var (first, second) = sFishByRegion[Math.Max(0, (int)MapRegion)];
        var left = Data.specialShoalFishesList;
        return Data.shoalType switch
        {
            _ when !GetShoalState() => null,
            ShoalType.Normal => ShoalsManager.DrawIndex(ShoalsManager.SIMPLE_PERCENTAGES) switch { 0 => first, 1 => second, _ => AnyOf(sGemCarps) },
            ShoalType.Special => left.Count == 0 ? null : AnyOf(left) ? AnyOf(sGemCarps) : AnyOf([first, second]),
            ShoalType.Tutorial => Data.fishesAmount % 2 == 1 ? typeof(ForestFish) : typeof(TropicalFish),
            _ => typeof(TournamentFish),
        };

        static T AnyOf<T>(IReadOnlyList<T> choices) => choices[RandomSource.Range(0, choices.Count)];
    }

    /// <summary>Everybody who hooks this fish of the tournament gets the same dial.</summary>
    public int SeedOfNextFish(DateTime endDate) =>
        endDate.Day * 1000000 + (endDate.Month + (int)MapRegion) * 10000 + int.Parse(Id.Split('_')[2]) * 1000 + Index * 100 + endDate.Year + Data.fishesAmount + 10000;

    private void OnFishHooked()
    {
        SetCalm(true);
        if (DavedController && DavedController.IsWaiting)        // he spoils this catch, so it doesn't count
        {
            DavedController.StartFight();
            return;
        }
        Data.fishesAmount--;
        if (Data.shoalType == ShoalType.Special) Data.specialShoalFishesList.Remove(ActualFish!.Species.IsGemCarp);
        if (!Data.hasDaved) MarkAsUsed();
    }

    private void OnFishCatch()
    {
        if (GameStateManager.ActiveGameState is { needToSeeFishTutorial: true } game) game.SetNeedToSeeFishTutorial(false);
        GoOn(Minigame_FishHooked);
    }

    private void OnFishEscaped()
    {
        if (ActualFish!.WasHooked && Data.shoalType == ShoalType.Tutorial) Data.fishesAmount++;
        GoOn(Minigame_FishEscaped);
    }

    private void GoOn(PropStateMachine.eStateMachineMessage message)
    {
        ActualFish = null;
        if (GetShoalState()) SetCalm(false);
        StateMachine.InterpretMessage(GetShoalState() ? message : Minigame_EndShoal);
    }

    private void MarkAsUsed()
    {
        if (!IsOfTournament) return;
        if (!Data.isUsed) GameStateManager.ActiveGameState!.tournamentUsedShoalsAmount++;
        Data.isUsed = true;
        ShoalsController.Instance!.CheckReachMaxUsedShoals();
    }

    // ---- its end

    private void EndShoal()
    {
        LetEffectsFade();
        Forget();
        if (IsOfTournament) ShoalsController.Instance!.AddShoalOnFinishedList(this);
        QuestSystemManager.ValidateShoal(this);
        MainCharacter.Instance.Alive()?.ResetAndCheckInteractables();
    }

    private void Vanish()
    {
        RemoveFish();
        Forget();
        LifetimeController.SetAbsent(true);
    }

    private void Forget()
    {
        var game = GameStateManager.ActiveGameState!;
        if (IsOfTournament) game.tournamentShoals?.Remove(Id);
        else if (!IsTutorialSpot) game.localShoals.Remove(Id);   // the lesson's shoal has the id of the first local one
        RemoveInteraction();
    }

    // ---- chum

    private List<ItemAmount> FittingChums() => (InventoryManager.PlayerInventory ?? []).FindAll(entry =>
        entry is { Item: Item_Chum chum, Amount: > 0 } && chum.ChumUsage == (IsOfTournament ? ChumUsage.Tournament : ChumUsage.Normal));

    /// <summary>It can be fed once, by a hero who has learnt to fish and has a chum for it.</summary>
    public void CheckInteraction()
    {
        if (IsAlive && Data is { chums: [], shoalType: not ShoalType.Tutorial } && !GameStateManager.ActiveGameState!.needToSeeFishTutorial && FittingChums().Count > 0) RestoreInteraction();
        else RemoveInteraction();
    }

    public void RestoreInteraction() => Interaction.RestoreInteraction();

    public void RemoveInteraction()
    {
        Interaction.RemoveInteraction();
        ObjectFocusOut();
    }

    public int GetPriority() => 1;

    public bool TryPlayerInteracted()
    {
        if (MainCharacter.Instance!.StateMachine.IsPauseBlocked()) return false;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        if (FittingChums() is { Count: > 0 } chums) ChooseItemView.Instance.OpenView(chums, OnChooseChum, null);
        else ConfirmationView.Instance.OpenView(GameTexts.UI("FISH_SPOT"), GameTexts.UI("FEED_FISH_SPOT_DIALOG_1"), GameTexts.UI("BUTTON_OK"), null, returnCallFirstButtonAction: true);
        return true;
    }

    public void OnChooseChum(AbstractItem item)
    {
        if (item is not Item_Chum { ChumType: var kind } || Data.chums.Contains(kind)) return;
        Data.chums.Add(kind);
        InventoryManager.LoseItem(item, 1);
        if (kind == ChumType.Quality) FeedQuality();
        else if (kind == ChumType.Abundance) FeedAbundance();
        ShowFeeding(kind);
        MarkAsUsed();
        CheckInteraction();
    }

    private void FeedQuality()
    {
        AudioManager.Play(AudioID.Interface_MinigameFishing_QualityChum);
        if (Data.shoalType != ShoalType.TournamentNormal) return;
        Data.shoalType = ShoalType.TournamentSpecial;
        foreach (var fish in Data.fishData ?? [])
            if (!fish.isRare) fish.fishGraduation += QUALITY_STEPS;
    }

    private void FeedAbundance()
    {
        AudioManager.Play(AudioID.Interface_MinigameFishing_QuantityChum);
        if (Data.fishData is { } fishes)
        {
            var again = fishes.FindAll(fish => !fish.isRare);
            fishes.AddRange(again);
            Data.fishesAmount += again.Count;
            return;
        }
        Data.fishesAmount += LOCAL_ABUNDANCE;
        if (Data.shoalType == ShoalType.Special) Data.specialShoalFishesList.AddRange(new bool[LOCAL_ABUNDANCE]);
    }
}
