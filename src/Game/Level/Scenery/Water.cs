using vorel.Corvane.Props;

namespace vorel.Corvane.Water;

// Water that only moves: none of it has a collider or a rule. Everything begins at a random point of its clip, so that neighbours are out of step.

// ---- waves

public abstract class AbstractWaveAnimBehaviour : Behaviour
{
    protected Animator Animator => Find<Animator>()!;

    protected abstract string GetWaveAnimationName();

    protected override void OnFirstFrame() => Animator.Play(GetWaveAnimationName(), RandomSource.Value);

    /// <summary>Called by the last frame of its clips.</summary>
    public virtual void OnAnimationEnded() { }

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<Animator>()?.HasClip(GetWaveAnimationName()) != true) complain($"{GetType().Name} needs an Animator with the clip \"{GetWaveAnimationName()}\"");
    }
}

public sealed class CalmWaveAAnimBehaviour : AbstractWaveAnimBehaviour
{
    protected override string GetWaveAnimationName() => "CalmWaveA";
}

public sealed class CalmWaveBAnimBehaviour : AbstractWaveAnimBehaviour
{
    protected override string GetWaveAnimationName() => "CalmWaveB";
}

public sealed class RegularWaveAnimBehaviour : AbstractWaveAnimBehaviour
{
    private const float DIFFERENT_WAVE_CHANCE = 0.2f;

    protected override string GetWaveAnimationName() => "Wave";

    public override void OnAnimationEnded() => Animator.Play(RandomSource.Value > DIFFERENT_WAVE_CHANCE ? GetWaveAnimationName() : "WaveDifferent");

    /// <summary>A clip that begins behind its last event would never ask for the next one.</summary>
    protected override void OnFrame()
    {
        if (!Animator.IsPlaying) OnAnimationEnded();
    }
}

// ---- pieces that move only while their room is awake

public abstract class AbstractWaveMovementBehaviour : BaseAnimatorProp
{
    protected abstract string GetAnimationName();

    protected override Snapshot InternalAwake() => WaterClips.PlayedAtEveryWake(base.InternalAwake(), Animators, GetAnimationName());
}

public sealed class CalmWaveMovementBehaviour : AbstractWaveMovementBehaviour
{
    protected override string GetAnimationName() => "CalmWaveMovement";
}

public sealed class RegularWaveMovementBehaviour : AbstractWaveMovementBehaviour
{
    protected override string GetAnimationName() => WaterClips.WAVE_MOVEMENT;
}

/// <summary>Plays what its animator starts with: the pieces of a coast must keep step.</summary>
public sealed class WaterCoast : BaseAnimatorProp;

public sealed class WaterDecal : BaseAnimatorProp
{
    protected override bool ShouldAnimatorStartEnabled => true;

    protected override Snapshot InternalAwake()
    {
        WaterClips.ChooseDecal(this);
        return WaterClips.PlayedAtEveryWake(base.InternalAwake(), Animators, WaterClips.DECAL);
    }
}

// ---- on the overview map

public sealed class OverviewMapWaterDecal : Behaviour
{
    protected override void OnCreated()
    {
        WaterClips.ChooseDecal(this);
        WaterClips.PlayOnMap(this, WaterClips.DECAL);
    }
}

public sealed class OverviewMapWaveMovement : Behaviour
{
    protected override void OnCreated() => WaterClips.PlayOnMap(this, WaterClips.WAVE_MOVEMENT);
}

internal static class WaterClips
{
    public const string DECAL = "DecalAnimation", WAVE_MOVEMENT = "RegularWaveMovement";
    private const int NUMBER_OF_DECALS = 5;
    private const float SPEED_ON_MAP = 0.75f;

    public static Snapshot PlayedAtEveryWake(Snapshot snapshot, IEnumerable<Animator> animators, string clip)
    {
        foreach (var animator in animators) snapshot.AddModules(new PlayAnimationSnapshot(animator, clip, RandomSource.Value));
        return snapshot;
    }

    public static void PlayOnMap(Component piece, string clip)
    {
        var animator = piece.FindBelow<Animator>()!;
        animator.Speed = SPEED_ON_MAP;
        animator.Play(clip, RandomSource.Value);
    }

    /// <summary>Its drawing has them as "decal", "decal-2" and so on.</summary>
    public static void ChooseDecal(Component piece)
    {
        int number = RandomSource.Range(0, NUMBER_OF_DECALS) + 1;
        if (piece.FindBelow<FigureTree>()?.Figure.FindSprite($"decal-{number}") is { } other) piece.FindBelow<SpriteRenderer>()!.Sprite = other;
    }
}

/// <summary>
/// Swims straight on, head first, and begins at its place again whenever its room wakes. Where its water has an end, it dives there, and
/// comes up at its place.
/// </summary>
public sealed class SwimmingFish : Behaviour
{
    private const float DIVE = 100;                      // units on which it comes up, and on which it goes down again

    [Content("units a second")] private float _movementSpeed = 40;
    [Content("degrees from the right, counterclockwise")] private float _fishAngle;
    [Content("tiles to the end of its water; 0: it has none")] private float _long;

    private readonly List<SpriteRenderer> mPictures = [];
    private SceneObject mFish = null!;
    private Vector3 mStart;
    private float mWay;                                  // units since its start

    protected override void OnCreated()
    {
        (mFish, mStart) = (Object.Children[0], Object.LocalPosition);
        mFish.LocalEulerAngles = new(0, 0, _fishAngle + 90);             // it is drawn head down
        FindBelow<Animator>()!.Play(nameof(SwimmingFish), RandomSource.Value);
        if (_long > 0) Object.FindAllBelow(mPictures);
    }

    protected override void OnEnabled() => Begin();

    private void Begin() => (Object.LocalPosition, mWay) = (mStart, 0);

    protected override void OnFrame()
    {
        float step = _movementSpeed * Clock.Delta;
        Object.LocalPosition -= Vector3.Transform(Vector3.UnitY, Object.LocalRotation * mFish.LocalRotation) * step;
        if (_long == 0) return;
        mWay += step;
        float left = _long * LevelGrid.TILE_WIDTH - mWay;
        if (left < 0) Begin();
        float depth = Math.Clamp(Math.Min(mWay, left) / DIVE, 0, 1);
        foreach (var picture in mPictures) picture.Color = picture.Color.WithAlpha(depth);
    }
}
