using static ParticleAlias;

// Ripples, glitter and the marks of chum. They are taken from their pools only while the shoal's room is awake.
public sealed partial class Puzzle_Shoal
{
    private const float RIPPLE_LINGERS = 3;                      // seconds
    private static readonly Vector3 sBalloonOffset = new(0, 202, 46), sFloaterOffset = new(90, 0, 90);

    [Content] private FishingSpotFishes _littleFishes = null!;

    private readonly List<ParticleEmitter> mEffects = [];
    private ShoalBalloon? mShoalBalloon;
    private TournamentFloater? mTournamentFloater;

    public void PlaySplashInSound() => PlaySound(AudioID.MinigameFishing_SplashIn);

    private void ShowEffects()
    {
        if (mEffects.Count > 0) return;
        AddWaterEffects();
        _littleFishes.FadeIn(Water.LittleFish);
    }

    /// <summary>Also where a shoal of the tournament was fished empty.</summary>
    private void ShowFloater()
    {
        if (IsOfTournament && !mTournamentFloater && (mTournamentFloater = PoolManager.Instance.PopWithoutPoolElement<TournamentFloater>()))
            mTournamentFloater.Object.Position = Object.Position + sFloaterOffset;
    }

    /// <summary>The chum splashes in; the old ripples run out under the new ones.</summary>
    private void ShowFeeding(ChumType kind)
    {
        if (kind == ChumType.Dummy) return;
        ParticleRetriever.Emit(Water.SplashIn, Object.Position);
        LetEffectsFade();
        AddWaterEffects();
    }

    private void AddWaterEffects()
    {
        bool isSpecial = Data.shoalType is ShoalType.Special or ShoalType.TournamentSpecial;
        AddEffect(isSpecial ? Water.SpecialRipple : FishingSpotRipple);
        if (isSpecial) AddEffect(FishingSpotSpecial);
        if (Data.chums.Contains(ChumType.Quality)) AddEffect(FishingSpotBaitSmoke);
        if (Data.chums.Contains(ChumType.Abundance)) AddEffect(FishingSpotBait);
    }

    private void AddEffect(ParticleAlias alias)
    {
        if (ParticleRetriever.Emit(alias, Object.Position) is { } effect) mEffects.Add(effect);
    }

    /// <summary>While one of its fish is on the hook, the others keep away.</summary>
    private void SetCalm(bool isCalm)
    {
        if (isCalm) _littleFishes.FadeOut();
        else _littleFishes.FadeIn(Water.LittleFish);
        foreach (var effect in mEffects)
        {
            if (isCalm) effect.Stop();
            else effect.Play();
        }
    }

    private void ReturnEffects()
    {
        foreach (var effect in mEffects) Return(effect);
        mEffects.Clear();
        Return(mTournamentFloater);
        mTournamentFloater = null;
    }

    private void LetEffectsFade()
    {
        foreach (var effect in mEffects) LetFade(effect, RIPPLE_LINGERS);
        mEffects.Clear();
    }

    /// <summary>What is in the air flies on; then the effect goes back to its pool, unless the scene has ended and taken it there.</summary>
    public void LetFade(ParticleEmitter effect, float seconds)
    {
        effect.Stop();
        AsyncManager.ExecuteAction(this, seconds, () => Return(effect));
    }

    private static void Return(Component? pooled) => pooled.Alive()?.Find<PoolElement>()!.OnPoolElementActionFinished();

    public bool ObjectFocusIn()
    {
        if (mShoalBalloon || !(mShoalBalloon = PoolManager.Instance.PopWithoutPoolElement<ShoalBalloon>())) return true;
        mShoalBalloon.Object.Position = Object.Position + sBalloonOffset;
        mShoalBalloon.FadeIn();
        return true;
    }

    public bool ObjectFocusOut()
    {
        Return(mShoalBalloon);
        mShoalBalloon = null;
        return true;
    }
}

/// <summary>The effects that suit the water of a region.</summary>
public sealed record WaterLook(Color LittleFish, ParticleAlias SpecialRipple, ParticleAlias SplashIn, ParticleAlias SplashOut, ParticleAlias SplashInside)
{
    private static readonly WaterLook[] sByRegion =
    [
        new(Color.Parse("#12506ec0"), FishingSpotRippleSpecialBrightWater, FishingSpotSplashIn_01, FishingSpotSplashOut_01, FishingSpotSplashInsideWater_01),
        new(Color.Parse("#1c2a18c0"), FishingSpotRippleSpecialBrightWater, FishingSpotSplashIn_04, FishingSpotSplashOut_04, FishingSpotSplashInsideWater_04),
        new(Color.Parse("#ffffffff"), FishingSpotRippleSpecialDarkWater, FishingSpotSplashIn_02, FishingSpotSplashOut_02, FishingSpotSplashInsideWater_02),
        new(Color.Parse("#17606ec0"), FishingSpotRippleSpecial, FishingSpotSplashIn_04, FishingSpotSplashOut_04, FishingSpotSplashInsideWater_04),
    ];

    public static WaterLook Of(MapRegion region) => sByRegion[Math.Max(0, (int)region)];
}

/// <summary>The little fish that circle under the surface of a shoal: each of its children is one.</summary>
public sealed class FishingSpotFishes : Behaviour
{
    private const float FADE_TIME = 0.25f, LAP_TIME = 7;         // seconds
    private const float RADIUS = 84, SWAY = 16;                  // units

    private readonly List<SpriteRenderer> mPictures = [];
    private readonly List<SceneObject> mRigs = [];
    private Color mColor = new(0, 0, 0, 0);

    protected override void OnCreated()
    {
        Object.FindAllBelow(mPictures);
        foreach (var fish in Object.Children) mRigs.Add(fish.Child("figure/rig")!);
        Paint(mColor);
    }

    public void FadeIn(Color color) => Fade(color.WithAlpha(mColor.A), color);
    public void FadeOut() => Fade(mColor, mColor.WithAlpha(0));

    private void Fade(Color from, Color to)
    {
        World.Tweens.Cancel(this);
        World.Tweens.Run(this, from, to, FADE_TIME, Paint);
    }

    private void Paint(Color color)
    {
        mColor = color;
        foreach (var picture in mPictures) picture.Color = color;
    }

    protected override void OnFrame()
    {
        if (mColor.A <= 0 || PhysicsPauseManager.Instance.IsPaused) return;
        for (int i = 0; i < mRigs.Count; i++)
        {
            float angle = (float)((Clock.Now / LAP_TIME + (double)i / mRigs.Count) % 1) * MathF.Tau, radius = RADIUS + SWAY * MathF.Sin(2 * angle + i * 2);
            Object.Children[i].LocalPosition = new(radius * MathF.Cos(angle), 0, radius * MathF.Sin(angle));
            mRigs[i].LocalEulerAngles = new(0, 0, float.RadiansToDegrees(angle) + 180);      // drawn with its head to the south
        }
    }
}

/// <summary>Over a shoal that can be fed.</summary>
[PoolElementDescriptor("Prefabs/Puzzles/ShoalBalloon", 2)]
public sealed class ShoalBalloon : Behaviour
{
    private const float FADE_TIME = 0.5f;                        // seconds

    public void FadeIn()
    {
        var pictures = new List<SpriteRenderer>();
        Object.FindAllBelow(pictures);
        foreach (var picture in pictures)
        {
            World.Tweens.Cancel(picture.Object);
            picture.Color = picture.Color.WithAlpha(0);
            World.Tweens.Fade(picture, 1, FADE_TIME);
        }
    }
}

/// <summary>Marks a shoal of the tournament.</summary>
[PoolElementDescriptor("Prefabs/Puzzles/TournamentFloater", 10)]
public sealed class TournamentFloater : Behaviour;
