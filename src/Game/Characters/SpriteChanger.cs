/// <summary>
/// Shows others of the same names instead of the sprites that clips choose, as long as a character is in another shape. No enemy wears one
/// now: here clips exchange the pictures of single parts themselves.
/// </summary>
public sealed class SpriteChanger : Behaviour
{
    private readonly Dictionary<string, Sprite> mSpriteDictionary = [];
    private Sprite?[] mSpritesRefreshed = [], mSpritesOfClips = [];
    private bool mIsRunning, mApplyRefresh, mWillStopChangerSprite;

    [Content("whose sprites are replaced")] public SpriteRenderer[] SpriteRenderers { get; set; } = [];
    [Content("instead of those of the same names")] public Sprite[] Sprites { get; set; } = [];

    protected override void OnCreated()
    {
        foreach (var sprite in Sprites) mSpriteDictionary.Add(sprite.Name, sprite);
        mSpritesRefreshed = Array.ConvertAll(SpriteRenderers, renderer => renderer.Sprite);
        mSpritesOfClips = [.. mSpritesRefreshed];
    }

    public void StartScheduleChangeSpriter()
    {
        mWillStopChangerSprite = false;
        mIsRunning = true;
    }

    /// <param name="crossfadeTime">Seconds that the other shape remains.</param>
    public void StopScheduleChangeSpriter(float crossfadeTime)
    {
        mWillStopChangerSprite = true;
        this.After(crossfadeTime, () =>
        {
            if (mWillStopChangerSprite) RemoveSchedules();
        }, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
    }

    /// <summary>The clip has chosen other sprites.</summary>
    public void RefreshSprites() => mApplyRefresh = true;

    /// <summary>Clips set only the pictures that they change: the others must be given back.</summary>
    public void RemoveSchedules()
    {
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
            if (mApplyRefresh) mSpritesRefreshed[i] = mSpritesOfClips[i] is { } chosen ? mSpriteDictionary.GetValueOrDefault(chosen.Name, chosen) : null;
            SpriteRenderers[i].Sprite = mSpritesRefreshed[i];
        }
        mApplyRefresh = false;
    }
}
