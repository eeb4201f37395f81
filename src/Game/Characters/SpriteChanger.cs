/// <summary>
/// Shows others of the same names instead of the sprites that clips choose, as long as an enemy's looks differ: its states start and stop it.
/// Clips that choose a sprite call <see cref="RefreshSprites"/>.
/// </summary>
public sealed class SpriteChanger : Behaviour
{
    private readonly Dictionary<string, Sprite> mSpriteDictionary = [];
    private Sprite?[] mSpritesRefreshed = [], mSpritesOfClips = [];
    private bool mIsRunning, mApplyRefresh;
    private SchedulePayload? mStop;

    [Content("whose sprites are replaced")] public SpriteRenderer[] SpriteRenderers { get; set; } = [];
    [Content("instead of those that are called like them in their own drawing")] public Sprite[] Sprites { get; set; } = [];

    protected override void OnCreated()
    {
        foreach (var sprite in Sprites) mSpriteDictionary.Add(PartOf(sprite).ToString(), sprite);
        mSpritesRefreshed = Array.ConvertAll(SpriteRenderers, renderer => renderer.Sprite);
        mSpritesOfClips = [.. mSpritesRefreshed];
    }

    /// <summary>Of "crab/eyes" the "eyes".</summary>
    private static ReadOnlySpan<char> PartOf(Sprite sprite) => sprite.Name.AsSpan(sprite.Name.IndexOf('/') + 1);

    private Sprite Replaced(Sprite chosen) => mSpriteDictionary.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(PartOf(chosen), out var other) ? other : chosen;

    public void StartScheduleChangeSpriter()
    {
        mStop?.Stop();
        mStop = null;
        mIsRunning = true;
    }

    /// <param name="crossfadeTime">Seconds that the other looks remain.</param>
    public void StopScheduleChangeSpriter(float crossfadeTime)
    {
        if (mIsRunning) mStop ??= this.After(crossfadeTime, RemoveSchedules, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
    }

    /// <summary>The clip has chosen other sprites.</summary>
    public void RefreshSprites() => mApplyRefresh = true;

    /// <summary>Clips set only the pictures that they change: the others must be given back.</summary>
    public void RemoveSchedules()
    {
        mStop?.Stop();
        mStop = null;
        if (!mIsRunning) return;
        mIsRunning = false;
        for (int i = 0; i < SpriteRenderers.Length; i++)
            if (SpriteRenderers[i].Sprite == mSpritesRefreshed[i]) SpriteRenderers[i].Sprite = mSpritesOfClips[i];
    }

    // After the clips of this frame, or they would have the last word.
    protected override void OnLateFrame()
    {
        if (!mIsRunning) return;
        for (int i = 0; i < SpriteRenderers.Length; i++)
        {
            if (SpriteRenderers[i].Sprite != mSpritesRefreshed[i]) mSpritesOfClips[i] = SpriteRenderers[i].Sprite;
            // One without a counterpart goes on showing itself.
            if (mApplyRefresh) mSpritesRefreshed[i] = mSpritesOfClips[i] is { } chosen ? Replaced(chosen) : null;
            SpriteRenderers[i].Sprite = mSpritesRefreshed[i];
        }
        mApplyRefresh = false;
    }
}
