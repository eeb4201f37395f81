/*
 * Lets a developer choose a species, a tier and a difficulty and place such enemies, or leaf
 * through all species in a line-up. The choices are kept as indices, which Report turns into text.
 * The tier takes effect only when Place copies an enemy, while a new difficulty goes to the
 * DifficultyManager at once. Placing closes the line-up, and turning its page removes the placed
 * enemies, so the two don't mix. Play scripts reach the same methods through deeds that are
 * registered in the first frame.
 */
using System.Globalization;
using vorel.Corvane.Characters;

/// <summary>
/// Any enemy against the hero, at any tier and difficulty, or all species side by side on a few pages. Play scripts say
/// "do foe TEMPLATE EAST NORTH" (units from the hero), "do tier Tier3" and "do difficulty Easy".
/// </summary>
public sealed class FoeGallery : Behaviour
{
    /// <summary>
    /// mTier is an index into this. Null leaves an enemy the configuration of its template; the
    /// type names of the others are what scripts write.
    /// </summary>
    private static readonly Type?[] sTiers = [null, typeof(Tier1), typeof(Tier1_5), typeof(Tier2), typeof(Tier2_5), typeof(Tier3), typeof(Tier3_5), typeof(Tier4)];

    private const int ROWS = 3;                                          // on a page of the line-up
    private const float WIDTH = 2520, FIRST_ROW = 330, ROW = 410;        // units before its camera; the first row is above the middle
    private const float GAP = 25;                                        // units from one to the next

    [Content("its first text tells what is chosen")] private Template _screen = null!;
    [Content("a camera of its own; the species stand before it")] private Template _lineUp = null!;
    [Content("stands below each of them")] private Template _name = null!;

    /// <summary>
    /// Only what Place has made. Those of the line-up are children of mPage and go with it.
    /// </summary>
    private readonly List<AbstractEnemy> mFoes = [];
    private UiText mReport = null!;
    private SceneObject? mPage;                                          // of the line-up, while that is shown
    /// <summary>
    /// The first species that the shown page had no room for, or the count of species after the
    /// last page.
    /// </summary>
    private int mNextInLine;
    private int mSpecies, mTier, mDifficulty = 1;

    private static MainCharacter Hero => MainCharacter.Instance!;

    /// <summary>
    /// Looked up at first use and then kept. It must not be empty, since the choosing divides by
    /// its count.
    /// </summary>
    private List<Template> Species => field ??= World.Content.TemplatesWith<AbstractEnemy>();

    protected override void OnCreated()
    {
        GameStateManager.BeginUnsavedGame();
        // Needs at least one hook among the assets, as an empty list has no first element.
        var hook = World.Content.Assets<Lure_Hook>()[0];
        InventoryManager.SetItemOnInventory(new(hook, 1));
        InventoryManager.SelectedLure = hook;
    }

    protected override void OnFirstFrame()
    {
        var screen = _screen.Copy();
        screen.Find<Canvas>()!.Camera = ControllerHUD.Instance.RenderCamera;
        mReport = screen.FindBelow<UiText>()!;
        World.State.AddDeed("foe", PlaceByScript);
        // A name that isn't found gives -1, which Known turns into a failure of the script before
        // it can serve as an index.
        World.State.AddDeed("tier", name => ChooseTier(Known(Array.FindIndex(sTiers, tier => tier?.Name == name), name)));
        // The place in this list is the index for ChooseDifficulty, so the order must be that of
        // DIFFICULTIES_PUBLIC_DATA.
        World.State.AddDeed("difficulty", name => ChooseDifficulty(Known(Array.IndexOf(["Easy", "Normal", "Hard"], name), name)));
        Report();
    }

    private static int Known(int index, string name) => index >= 0 ? index : throw new PlayFailure($"there is no \"{name}\"");

    protected override void OnFrame()
    {
        // One step back without going below zero: with 20 species, 0 + 19 stays 19, and 5 + 19 =
        // 24 wraps to 4.
        if (IsAsked(InputDeviceActions.ArrowOnlyLeft)) ChooseSpecies(mSpecies + Species.Count - 1);
        if (IsAsked(InputDeviceActions.ArrowOnlyRight)) ChooseSpecies(mSpecies + 1);
        if (IsAsked(InputDeviceActions.ArrowOnlyUp)) ChooseTier(mTier + 1);
        if (IsAsked(InputDeviceActions.ArrowOnlyDown)) ChooseDifficulty(mDifficulty + 1);
        if (ControllerManager.TestCommandDown(Commands.TALK)) Place(Species[mSpecies], Object.Position);
        if (ControllerManager.TestCommandDown(Commands.TAB_BACK)) TurnLineUp();
        if (ControllerManager.TestCommandDown(Commands.TAB_NEXT)) BeginAnew();
    }

    private bool IsAsked(int action) => World.Input.IsActionPressed(action);

    private void ChooseSpecies(int index)
    {
        mSpecies = index % Species.Count;
        Report();
    }

    private void ChooseTier(int index)
    {
        mTier = index % sTiers.Length;
        Report();
    }

    private void ChooseDifficulty(int index)
    {
        mDifficulty = index % DifficultyManager.DIFFICULTIES_PUBLIC_DATA.Count;
        DifficultyManager.INSTANCE.SetDifficulty(DifficultyManager.DifficultyAt(mDifficulty));
        Report();
    }

    private void Report() =>
        mReport.Text = $"{Species[mSpecies].Name}      {sTiers[mTier]?.Name ?? "its own tier"}      {DifficultyManager.DIFFICULTIES_PUBLIC_DATA[mDifficulty].Value.Name}";

    /// <summary>The next page of all species side by side, asleep; after the last comes the first.</summary>
    private void TurnLineUp()
    {
        // Must be read before BeginAnew, which sets mNextInLine to zero. After the last page it
        // equals the count, and the remainder leads back to the first species.
        int first = mNextInLine % Species.Count;
        BeginAnew();
        mPage = _lineUp.Copy();
        OnScreenController.HideStacked(mPage);
        float east = 0;
        int row = 0;
        for (mNextInLine = first; mNextInLine < Species.Count; mNextInLine++)
        {
            var foe = Species[mNextInLine].Copy(parent: mPage);
            var name = _name.Copy(parent: mPage).Find<UiText>()!;
            name.Text = Path.GetFileName(Species[mNextInLine].Name);
            // Measured before the foe gets its place, and without its inactive parts.
            var drawn = foe.GetBounds(recursive: true, includeInactive: false);
            // The wider of drawing and name decides, so that neither runs into its neighbour.
            float width = MathF.Max(drawn.Size.X, name.TextSize.X) + GAP;
            if (east + width > WIDTH) (east, row) = (0, row + 1);
            // A fourth row would begin here. The copy just made is thrown away and the return
            // skips the increment, so this same species opens the next page.
            if (row == ROWS)
            {
                foe.Destroy();
                name.Object.Destroy();
                return;
            }
            // The middle of its share of the row, counted from the middle of the page: a first foe
            // of width 320 stands at (320 - 2520) / 2 = -1100, which is the left edge, -1260, plus
            // half its width.
            name.Object.LocalPosition = new(east + (width - WIDTH) / 2, 0, (FIRST_ROW - row * ROW) * LevelGrid.STRETCH);
            // Puts the middle of the drawing above the name, even where the origin of the foe lies
            // off its middle.
            foe.LocalPosition = name.Object.LocalPosition + new Vector3(foe.Position.X - drawn.Center.X, 0, 0);
            east += width;
        }
    }

    private void CloseLineUp()
    {
        if (mPage) mPage.Destroy();
        mNextInLine = 0;
    }

    private void BeginAnew()
    {
        CloseLineUp();
        foreach (var foe in mFoes) foe.Object.Destroy();
        mFoes.Clear();
        Hero.LifeHeartController.RefillLife();
    }

    private void PlaceByScript(string text)
    {
        // Exactly three parts, so a second blank between them is refused too.
        if (text.Split(' ') is not [var template, var east, var north]) throw new PlayFailure("write: do foe TEMPLATE EAST NORTH");
        // The invariant culture reads "1.5" alike under any language of the system.
        Place(World.Content.Template(template), Hero.Position + new Vector3(float.Parse(east, CultureInfo.InvariantCulture), 0, float.Parse(north, CultureInfo.InvariantCulture)));
    }

    /// <summary>An enemy like those that stand in levels, at the chosen tier.</summary>
    public AbstractEnemy Place(Template template, Vector3 position)
    {
        CloseLineUp();
        var foe = template.Copy(position).Find<AbstractEnemy>()!;
        // The changed configuration is handed back through ReplaceConfiguration, and before the
        // activation below, so that the foe wakes with the chosen tier.
        if (sTiers[mTier] is { } tier)
        {
            foe.EnemyConfiguration.TierType = tier;
            foe.ReplaceConfiguration(foe.EnemyConfiguration);
        }
        foe.LifetimeController.InvokeOnActivate();
        // Noted so that BeginAnew can remove it.
        mFoes.Add(foe);
        return foe;
    }
}
