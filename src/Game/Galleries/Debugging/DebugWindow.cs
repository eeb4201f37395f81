/// <summary>
/// Cheats for those who make the game; players never see it. What is done to the hero his own code gives to <see cref="FillEnergyBar"/>
/// and <see cref="Suicide"/>.
/// </summary>
public sealed class DebugWindow : Behaviour
{
    private const string NO_HERO = "ERRO - MainCharacter.Instance é null";

    [Content("where the window reports")] private UiText _logText = null!;
    [Content("what the enchantress gets to sell")] private List<ItemAmount> _itemsToAdd = [];

    static DebugWindow() => ProcessState.OnReset(() => FillEnergyBar = Suicide = () => false);

    /// <summary>False when there is no hero.</summary>
    public static Func<bool> FillEnergyBar { get; set; } = () => false;

    /// <summary>Strikes the hero down, unless nothing can hurt him now. False when there is none.</summary>
    public static Func<bool> Suicide { get; set; } = () => false;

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

    public void OnClickFillEnergyBar() => _logText.Text = FillEnergyBar() ? "Fill Energy Bar" : NO_HERO;

    public void OnClickSuicide() => _logText.Text = Suicide() ? "Suicide" : NO_HERO;
}
