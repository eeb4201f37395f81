/// <summary>
/// Shows others of the same names instead of the sprites that clips choose, as long as a character is in another shape. No enemy wears one
/// now: here clips exchange the pictures of single parts themselves.
/// </summary>
public sealed class SpriteChanger : Behaviour
{
    private const float EACH_FRAME = 0.001f;                     // seconds

    [Content("whose sprites are replaced")] private SpriteRenderer[] _spriteRenderers = [];
    [Content("instead of those of the same names")] private Sprite[] _sprites = [];

    private readonly Dictionary<string, Sprite> mSpriteDictionary = [];
    private Sprite?[] mSpritesRefreshed = [];
    private SchedulePayload? mScheduleChangerSprite;
    private bool mApplyRefresh, mWillStopChangerSprite;

    protected override void OnCreated()
    {
        foreach (var sprite in _sprites) mSpriteDictionary.Add(sprite.Name, sprite);
        mSpritesRefreshed = Array.ConvertAll(_spriteRenderers, renderer => renderer.Sprite);
    }

    protected override void OnDestroyed() => RemoveSchedules();

    public void StartScheduleChangeSpriter()
    {
        RemoveSchedules();
        mWillStopChangerSprite = false;
        mScheduleChangerSprite = GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.TimeScaleIndependent, ChangeSprites, EACH_FRAME);
    }

    /// <param name="crossfadeTime">Seconds that the other shape remains.</param>
    public void StopScheduleChangeSpriter(float crossfadeTime)
    {
        mWillStopChangerSprite = true;
        GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.TimeScaleIndependent, () =>
        {
            if (mWillStopChangerSprite) RemoveSchedules();
        }, 1, crossfadeTime);
    }

    /// <summary>The clip has chosen other sprites.</summary>
    public void RefreshSprites() => mApplyRefresh = true;

    public void RemoveSchedules() => mScheduleChangerSprite?.Stop();

    private void ChangeSprites()
    {
        for (int i = 0; i < _spriteRenderers.Length; i++)
        {
            // One without a counterpart goes on showing itself.
            if (mApplyRefresh && _spriteRenderers[i].Sprite is { } shown) mSpritesRefreshed[i] = mSpriteDictionary.GetValueOrDefault(shown.Name, shown);
            _spriteRenderers[i].Sprite = mSpritesRefreshed[i];
        }
        mApplyRefresh = false;
    }
}
