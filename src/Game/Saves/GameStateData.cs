/// <summary>A game written down as an asset, for developers who want to begin in the middle of it.</summary>
public sealed class GameStateData : Asset
{
    [Content] public int Slot { get; set; }
    [Content("four numbers")] public float[] StateVersion { get; set; } = [1, 0, 0, 0];
    [Content("0 is easy")] public int DifficultyLevel { get; set; } = 1;
    [Content] public AreaData? LastSpawnArea { get; set; }
    [Content] public char LastSpawnLetter { get; set; } = 'A';
    [Content] public int Money { get; set; }
    [Content] public int SpecialCoin { get; set; }
    [Content] public AbstractWeapon? SelectedWeapon { get; set; }
    [Content] public Item_Armor? SelectedArmor { get; set; }
    [Content] public AbstractLure? SelectedLure { get; set; }
    [Content("what is worn is added by itself")] public List<ItemAmount> Inventory { get; set; } = [];
    [Content] public bool AllWaypoints { get; set; }
    [Content] public List<AreaData> KnownWaypoints { get; set; } = [];
    [Content] public List<ActiveQuest> ActiveQuests { get; set; } = [];
    [Content] public List<QuestData> CompletedQuests { get; set; } = [];
    [Content("counts only while it is active")] public QuestData? TrackedQuest { get; set; }
    [Content] public List<ItemAmount> WeaponStore { get; set; } = [];
    [Content] public List<ItemAmount> ArmorStore { get; set; } = [];
    [Content] public List<ItemAmount> ItemStore { get; set; } = [];
    [Content] public List<ItemAmount> EnchantmentStore { get; set; } = [];
    [Content] public List<ItemAmount> TransmuteStore { get; set; } = [];
    [Content] public List<ItemAmount> TradeTokenStore { get; set; } = [];
    [Content] public List<GameState.TutorialIDs> SeenTutorials { get; set; } = [];

    [ContentData]
    public sealed class ActiveQuest
    {
        [Content] public QuestData Quest { get; set; } = null!;
        [Content("one number for each task; otherwise none has begun")] public int[] Progress { get; set; } = [];

        public QuestProgress ToProgress() => Progress.Length == Quest.Tasks.Length ? new(Quest, [.. Progress]) : new(Quest);
    }

    /// <summary>Takes over the game that is played.</summary>
    public void GetCurrent()
    {
        var game = GameStateManager.ActiveGameState ?? throw new InvalidOperationException("no game is played that could be taken over");
        (Slot, DifficultyLevel, Money, SpecialCoin) = (game.SaveSlot, GameStateManager.ActiveGameStateConfig!.DifficultyLevel, game.Money, game.SpecialCoin);
        (LastSpawnArea, LastSpawnLetter, KnownWaypoints) = (game.LastSpawnArea, game.LastSpawnLetter, [.. game.KnownWaypoints]);
        (SelectedWeapon, SelectedArmor, SelectedLure, Inventory) = (game.SelectedWeapon, game.SelectedArmor, game.SelectedLure, Copy(game.PlayerInventory));
        ActiveQuests = game.ActiveQuestProgresses.ConvertAll(progress => new ActiveQuest { Quest = progress.Data, Progress = [.. progress.ProgressPerTask] });
        (CompletedQuests, TrackedQuest, SeenTutorials) = ([.. game.CompletedQuests], game.TrackedQuest, [.. game.SeenTutorials]);
        (WeaponStore, ArmorStore, ItemStore) = (Copy(game.WeaponStore), Copy(game.ArmorStore), Copy(game.ItemStore));
        (EnchantmentStore, TransmuteStore, TradeTokenStore) = (Copy(game.EnchantmentStore), Copy(game.TransmuteStore), Copy(game.TradeTokenStore));
    }

    internal static List<ItemAmount> Copy(List<ItemAmount> items) => items.ConvertAll(entry => entry.Copy());
}
