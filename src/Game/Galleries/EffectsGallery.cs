/// <summary>
/// Shows everything that flashes, sparks and flies. Right and left leaf through it: first a blow and what happens to drawings, then all
/// effects made of particles, with their names.
/// </summary>
public sealed class EffectsGallery : Behaviour
{
    private const int COLUMNS = 5, ROWS = 3, ON_A_PAGE = COLUMNS * ROWS;
    private const float COLUMN = 270, ROW = 230 * LevelGrid.STRETCH;             // units on the ground, from one effect to the next
    private const float AGAIN_AFTER = 1.5f;                                       // seconds

    [Content("the first page")] private SceneObject _looks = null!;
    [Content("stands below each effect")] private Template _name = null!;
    [Content("they lie around the middle of its picture")] private Camera _camera = null!;

    /// <summary>
    /// Enum values come sorted, and the lowest is left out.
    /// </summary>
    private static readonly ParticleAlias[] sEffects = Enum.GetValues<ParticleAlias>()[1..];

    private readonly UiText[] mNames = new UiText[ON_A_PAGE];
    /// <summary>
    /// Runs parallel to mNames: the same index is the same place on the page. Null where nothing
    /// has been emitted since the last turn.
    /// </summary>
    private readonly ParticleEmitter?[] mPlaying = new ParticleEmitter?[ON_A_PAGE];
    private int mPage;
    private float mAge;

    protected override void OnCreated() => ParticleRetriever.CreatePools(null);

    protected override void OnFirstFrame()
    {
        for (int i = 0; i < ON_A_PAGE; i++) mNames[i] = _name.Copy(PlaceOf(i)).Find<UiText>()!;
        // Zero pages on: fills in the present page. The names must have been copied before, since
        // Turn writes into them.
        Turn(0);
        World.State.Add("gallery", () => new { Page = mPage, First = mNames[0].Text, Playing = mPlaying.Count(effect => effect && effect.IsAnyAlive) });
    }

    protected override void OnFrame()
    {
        if (World.Input.IsActionPressed(InputDeviceActions.Right)) Turn(1);
        if (World.Input.IsActionPressed(InputDeviceActions.Left)) Turn(-1);
        mAge += Clock.Delta;
        if (mAge >= AGAIN_AFTER && mPage > 0) PlayAll();
    }

    private void Turn(int pages)
    {
        // Rounds up and adds the page of looks: 31 effects would need (31 + 14) / 15 = 3 pages, so
        // 4 in all.
        int count = 1 + (sEffects.Length + ON_A_PAGE - 1) / ON_A_PAGE;
        // Adding the count keeps the sum from going below zero: with 4 pages, left from page 0
        // gives 3.
        mPage = (mPage + pages + count) % count;
        _looks.Active = mPage == 0;
        for (int i = 0; i < ON_A_PAGE; i++)
        {
            // What still plays is finished here, or it would go on under the names of the next
            // page.
            if (mPlaying[i] is { } old && old.Object.Active) old.Find<PoolElement>()!.OnPoolElementActionFinished();
            mPlaying[i] = null;
            mNames[i].Text = EffectAt(i)?.ToString() ?? "";
        }
        if (mPage > 0) PlayAll();
    }

    private ParticleAlias? EffectAt(int place)
    {
        // Page 2, place 3 gives 18. Page 0 gives only negative numbers, hence null and empty
        // names.
        int at = (mPage - 1) * ON_A_PAGE + place;
        return at >= 0 && at < sEffects.Length ? sEffects[at] : null;
    }

    /// <summary>
    /// Whole-number division centres the grid: place 0 lies two columns west and one row north,
    /// place 7 in the middle.
    /// </summary>
    private Vector3 PlaceOf(int place) => _camera.Object.Position + new Vector3((place % COLUMNS - COLUMNS / 2) * COLUMN, 0, (ROWS / 2 - place / COLUMNS) * ROW);

    private void PlayAll()
    {
        mAge = 0;
        for (int i = 0; i < ON_A_PAGE; i++)
        {
            // Effects longer than 1.5 seconds play to their end; only places that have fallen idle
            // get a new one.
            bool stillPlays = mPlaying[i] is { } old && old.Object.Active;
            if (!stillPlays && EffectAt(i) is { } effect) mPlaying[i] = ParticleRetriever.Emit(effect, PlaceOf(i));
        }
    }
}
