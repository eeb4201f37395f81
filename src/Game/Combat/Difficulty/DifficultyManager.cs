/// <summary>Knows how hard the game is, and answers with the numbers of that difficulty. Another one that is chosen during a game waits for the next scene.</summary>
public sealed partial class DifficultyManager
{
    // In the order of the menus. Saves know a difficulty by its place here.
    private static readonly AbstractDifficulty[] sDifficulties = [new Difficulty_Easy(), new Difficulty_Normal(), new Difficulty_Hard()];

    private AbstractDifficulty mCurrent = null!;
    private int? mNewDifficultyIndex;

    static DifficultyManager() => ProcessState.OnReset(() => INSTANCE = new());

    private DifficultyManager() => SetDifficulty(DefaultDifficulty);

    public static DifficultyManager INSTANCE { get; private set; } = new();

    public static Type DefaultDifficulty => typeof(Difficulty_Normal);

    public static IReadOnlyList<KeyValuePair<Type, DifficultyPublicData>> DIFFICULTIES_PUBLIC_DATA { get; } =
        [.. sDifficulties.Select(difficulty => KeyValuePair.Create(difficulty.GetType(), difficulty.PublicData))];

    public event Action? DifficultyChanged;

    /// <summary>At once, as when a game begins or is loaded.</summary>
    public void SetDifficulty(Type difficultyType)
    {
        mCurrent = sDifficulties.First(difficulty => difficulty.GetType() == difficultyType) ?? throw new ArgumentException($"{difficultyType.Name} is no difficulty");
        DifficultyChanged?.Invoke();
        ResetDifficultyIndex();
    }

    public void SetDifficulty<T>() where T : AbstractDifficulty => SetDifficulty(typeof(T));

    /// <summary>The one that a save names; Normal where a damaged one names none.</summary>
    public static Type DifficultyAt(int index) => (uint)index < (uint)sDifficulties.Length ? sDifficulties[index].GetType() : DefaultDifficulty;

    /// <summary>With the next scene, so that no enemy's life changes in the middle of a fight.</summary>
    public void SetDifficultyToUpdateOnSceneLoadings(int newDifficultyIndex) => mNewDifficultyIndex = newDifficultyIndex;

    public void ResetDifficultyIndex() => mNewDifficultyIndex = null;

    public void CheckDifficultyUpdates()
    {
        if (mNewDifficultyIndex is { } index) SetDifficulty(DifficultyAt(index));
    }
}

/// <summary>What menus show of a difficulty.</summary>
public sealed class DifficultyPublicData(string nameKey, string descriptionKey)
{
    public string Name => GameTexts.GetText(nameKey, LocalizationSheets.UI);
    public string Description => GameTexts.GetText(descriptionKey, LocalizationSheets.UI);
}
