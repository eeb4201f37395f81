namespace vorel.Corvane.Characters;

/// <summary>Keeps the hero's life in the game state, so that he takes it from level to level and finds it again tomorrow.</summary>
public sealed class LifeHeartController : Behaviour
{
    private MainCharacter mMainChar = null!;

    [Content("each that he owns is one heart more")] public Item_Upgrade_Life? ItemUpgradeLife { get; private set; }

    private int ExtraHearts => ItemUpgradeLife is { } upgrade ? InventoryManager.AmountOfItem(upgrade) : 0;

    /// <summary>In points; a heart holds 100.</summary>
    public int CurrentMaximumLife
    {
        get
        {
            var configuration = mMainChar.MainCharacterConfiguration;
            int heart = configuration.InitialHearts == 0 ? 0 : configuration.StartingLife / configuration.InitialHearts;
            return configuration.StartingLife + heart * ExtraHearts;
        }
    }

    public int CurrentHearts => mMainChar.MainCharacterConfiguration.InitialHearts + ExtraHearts;

    public int CurrentLife
    {
        get => GameStateManager.ActiveGameState?.CurrentLifeValue ?? mMainChar.CurrentLife;
        private set => GameStateManager.ActiveGameState?.SetCurrentLife(Math.Clamp(value, 0, CurrentMaximumLife));
    }

    /// <summary>A hero who was saved dead begins with full life.</summary>
    public void Initialize(MainCharacter mainCharacter)
    {
        mMainChar = mainCharacter;
        int saved = GameStateManager.ActiveGameState?.CurrentLifeValue ?? 0;
        mMainChar.LifeChanged += OnLifeChanged;
        HeartContainer.Instance.Initialize(this);
        HeartContainer.Instance.TryActivateLifeHearts();
        mMainChar.CurrentLife = saved > 0 ? Math.Min(saved, CurrentMaximumLife) : CurrentMaximumLife;
        if (SubAreaManager.Instance) SubAreaManager.Instance.CheckpointActivated += RefillLife;
    }

    private void OnLifeChanged(Character character)
    {
        CurrentLife = character.CurrentLife;
        HeartContainer.Instance.OnMainCharacterLifeChanged();
    }

    public void RefillLife()
    {
        AudioManager.Play(AudioID.Interface_Life_Fill);
        mMainChar.CurrentLife = CurrentMaximumLife;
    }

    /// <summary>As many hearts as the difficulty grants for one that he picks up.</summary>
    public void IncreaseLifeBy1()
    {
        AudioManager.Play(AudioID.Interface_Life_Fill);
        mMainChar.CurrentLife = Math.Clamp(mMainChar.CurrentLife + DifficultyManager.INSTANCE.GetLifeRefillRestoreAmount() * HeartContainer.Instance.LifeByHeart, 0, CurrentMaximumLife);
    }

    public bool HasFullLife() => CurrentLife == CurrentMaximumLife;
}
