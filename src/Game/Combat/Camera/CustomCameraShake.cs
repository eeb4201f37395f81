/// <summary>Screen shake: throws the camera below its object from side to side, less and less.</summary>
public sealed class CustomCameraShake : Behaviour
{
    /// <param name="Strength">How far it swings at first; units.</param>
    /// <param name="Speed">Units a second.</param>
    /// <param name="Duration">Seconds; infinite until it is stopped.</param>
    /// <param name="NoisePercent">How much the swings stray from one line; 0 to 1.</param>
    /// <param name="DampingPercent">How early it grows calm; 0 to 1.</param>
    public sealed record Properties(float Strength, float Speed, float Duration, float NoisePercent = 0.752f, float DampingPercent = 0.153f)
    {
        public static readonly Properties TOOK_DAMAGE_SHAKE = new(10, 200, 1);
        public static readonly Properties EXPLOSION_SHAKE = new(10, 200, 1.2f);
        public static readonly Properties BIG_EXPLOSION_SHAKE = new(15, 150, 1.5f, 0.8f, 0.16f);
        public static readonly Properties ENEMY_HIT_SHAKE = new(5, 200, 1);

        // As long as what happens there: WAYPOINT_SHAKE with { Duration = 1.5f }.
        public static readonly Properties WAYPOINT_SHAKE = new(10, 200, 0);
        public static readonly Properties CHALLENGE_PORTAL_SHAKE = new(10, 200, 0);
    }

    [Content("units")] private float _testStrength = 10;
    [Content("units a second")] private float _testSpeed = 200;
    [Content("seconds")] private float _testDuration = 1;

    private Properties mProperties = Properties.WAYPOINT_SHAKE;
    private SchedulePayload? mSchedule;
    private float mCompletionPercent, mMovePercent;      // 0 to 1: of the whole shake, and of the way to the present waypoint
    private float mAngle, mMoveDistance;                 // radians; units
    private Vector3 mPreviousWaypoint, mCurrentWaypoint;

    public void StartShake(Properties properties)
    {
        StopShake();
        (mProperties, mCompletionPercent, mMovePercent, mAngle) = (properties, 0, 0, 0);
        mSchedule = this.Every(0, Shake);
    }

    /// <summary>For a button, to judge a shake.</summary>
    public void TestShake() => StartShake(new(_testStrength, _testSpeed, _testDuration));

    public void StopShake()
    {
        mSchedule?.Stop();
        mSchedule = null;
        Object.LocalPosition = default;
    }

    protected override void OnDestroyed() => StopShake();

    private void Shake()
    {
        if (Clock.Delta == 0) return;
        if (mMovePercent >= 1 || mCompletionPercent == 0) ChooseWaypoint();       // at every step of an endless one: it trembles
        mCompletionPercent += Clock.Delta / mProperties.Duration;
        mMovePercent += Clock.Delta * mProperties.Speed / mMoveDistance;
        Object.LocalPosition = Vector3.Lerp(mPreviousWaypoint, mCurrentWaypoint, MathF.Min(mMovePercent, 1));
        if (mCompletionPercent >= 1) StopShake();
    }

    /// <summary>Roughly opposite to the last one.</summary>
    private void ChooseWaypoint()
    {
        float calm = MathF.Pow(MathF.Min(mCompletionPercent, 1), 2 - 1.75f * mProperties.DampingPercent);
        float reach = mProperties.Strength * MathF.Pow(1 - calm, 3);
        mAngle += MathF.PI + RandomSource.Range(-0.5f, 0.5f) * MathF.PI * mProperties.NoisePercent;
        (mPreviousWaypoint, mCurrentWaypoint) = (Object.LocalPosition, new Vector3(MathF.Cos(mAngle), MathF.Sin(mAngle), 0) * reach);
        mMoveDistance = Vector3.Distance(mPreviousWaypoint, mCurrentWaypoint);
        mMovePercent = 0;
    }
}
