using vorel.Corvane.Characters;

/// <summary>Cheats for those who make the game: put the template "debug window" into a scene. "gallery debugging" has it.</summary>
public sealed class DebugWindow : Behaviour
{
    private const int DEADLY_DAMAGE = 10000;
    private const string NO_HERO = "ERRO - MainCharacter.Instance é null";

    [Content("where the window reports")] private UiText _logText = null!;
    [Content("what the enchantress gets to sell")] private List<ItemAmount> _itemsToAdd = [];

    // Far above the level, where the camera of the game never looks.
    protected override void OnCreated() => Object.Position = new(0, 10000, 20000);

    protected override void OnFirstFrame() => _logText.Text = "";

    public void OnClickClose()
    {
        _logText.Text = "";
        Object.SetActiveCustom(false);
    }

    public void OnClickResetAchievements() => _logText.Text = "ERRO - Não é IOS";

    public void OnClickAddStoreItems()
    {
        if (GameStateManager.ActiveGameState is { } state) state.EnchantmentStore = [.. _itemsToAdd];
        _logText.Text = GameStateManager.ActiveGameState is null ? "ERRO - GameStateManagar.ActiveGameState é null" : "Add Store Items";
    }

    public void OnClickFillEnergyBar() => WithHero("Fill Energy Bar", hero => hero.EnergyBarController.CompleteFillSpecialAttackBar());

    /// <summary>Unless nothing can hurt the hero now.</summary>
    public void OnClickSuicide() => WithHero("Suicide", hero =>
        hero.OnHitTook(Vector3.Zero, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = DEADLY_DAMAGE }, hitFeedback: true, forceDamage: false));

    private void WithHero(string report, Action<MainCharacter> cheat)
    {
        var hero = MainCharacter.Instance;
        if (hero) cheat(hero);
        _logText.Text = hero ? report : NO_HERO;
    }
}

/// <summary>An empty debug screen, to be filled for an experiment.</summary>
public sealed class CanvasDebug : Behaviour
{
    public void OnClickClose() => Object.Active = false;

    public void OnClickResetAchievements() { }
}
