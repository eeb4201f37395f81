/// <summary>A shock that runs up the fishing line.</summary>
[PoolElementDescriptor("Prefabs/Effects/FishingEletricDamage", 2)]
public sealed class FishingEletricDamage : AbstractLineEffect
{
    private const float OFFSET_FREQUENCY_BY_DISTANCE = 100;       // units that one picture covers
    private const float EFFECT_DURATION = 0.3f;                   // seconds
    private const float DISTANCE_PER_RANDOMNESS = 15;             // long lines tremble more

    [Content("sparks where the line begins")] private SceneObject? _transformParticleA;
    [Content("sparks where it ends")] private SceneObject? _transformParticleB;

    private float mRandomness;
    private SchedulePayload? mEffectDuration;

    protected override float POINT_VARIATION_POSITION => mRandomness;

    protected override void InternalStartLineEffect()
    {
        mEffectDuration?.Stop();
        mEffectDuration = this.After(EFFECT_DURATION, StopLineEffect);
    }

    protected override void InternalDrawLinePayload()
    {
        float distance = Vector3.Distance(TransformPointA.Position, TransformPointB.Position);
        LineRenderer.TextureScale = distance / OFFSET_FREQUENCY_BY_DISTANCE;
        LineRenderer.TextureOffset = RandomSource.Range(-mRandomness, mRandomness);
        mRandomness = distance / DISTANCE_PER_RANDOMNESS;
        PlaceEnds(_transformParticleA, _transformParticleB);
    }

    protected override void OnDisabled()
    {
        mEffectDuration?.Stop();
        base.OnDisabled();
    }
}

/// <summary>Life flows from the first object to the second.</summary>
[PoolElementDescriptor("Prefabs/Effects/LifeSteal", 4, MapRegion.Desert)]
public class LifeSteal : AbstractLineEffect
{
    private const float OFFSET_VELOCITY = 0.01f;                  // pictures a redraw

    [Content("where the line begins")] private SceneObject? _transformParticleA;
    [Content("where it ends")] private SceneObject? _transformParticleB;

    private float mCurrentOffset;

    protected override void InternalStartLineEffect() => mCurrentOffset = 0;

    protected override void InternalDrawLinePayload()
    {
        LineRenderer.TextureOffset = -mCurrentOffset;
        mCurrentOffset += OFFSET_VELOCITY;
        PlaceEnds(_transformParticleA, _transformParticleB);
    }
}

/// <summary>A totem feeds somebody.</summary>
[PoolElementDescriptor("Prefabs/Effects/TotemEnergy", 4, MapRegion.Tropical)]
public sealed class TotemEnergy : LifeSteal;

/// <summary>The chain of a thrown hook, which runs back when the hook returns.</summary>
public sealed class DavedHookChain : AbstractLineEffect
{
    private const float OFFSET_FREQUENCY_BY_DISTANCE = 150;       // units that one picture covers
    private const float OFFSET_VELOCITY = 0.02f;                  // pictures a redraw

    private float mCurrentOffset;
    private int mDirection = 1;

    protected override float POINT_VARIATION_POSITION => 0;

    protected override void InternalStartLineEffect() => (mCurrentOffset, mDirection) = (0, 1);

    public void RevertDirection() => mDirection = -mDirection;

    protected override void InternalDrawLinePayload()
    {
        LineRenderer.TextureScale = Vector3.Distance(TransformPointA.Position, TransformPointB.Position) / OFFSET_FREQUENCY_BY_DISTANCE;
        LineRenderer.TextureOffset = -mCurrentOffset;
        mCurrentOffset += mDirection * OFFSET_VELOCITY;
    }
}
