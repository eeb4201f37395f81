using vorel.Corvane.Weapons;

namespace vorel.Corvane;

/// <summary>The fishing line from the rod's tip to the hook head: a wave while it is slack, straight while it pulls.</summary>
public sealed class HookLineRenderer : Behaviour
{
    private const float FLATTENING = 4;                          // units of amplitude that a hooked fish takes at each redraw
    private const int TAUT = 2;                                  // points

    [Content("points of the slack line")] private int _numberOfSegments = 40;
    [Content("length of half a wave; units")] private float _maximumWaveWidth = 95;
    [Content("height of the first wave; units")] private float _amplitude = 26;
    [Content("how much lower each half wave is than the one before; 0 to 1")] private float _waveDecayRate = 0.12f;
    [Content("how much of its height the wave has lost at the end of the throw; 0 to 1")] private float _distanceMaxDecay = 0.7f;

    private LineRenderer mLineRenderer = null!;
    private Vector3[] mPoints = [];
    private Vector3 mInitialPos, mFinalPos;
    private float mAmplitude;
    private int mHalfWaves;
    private bool mIsTaut;

    public HookMode CurrentMode { get; set; }

    /// <summary>Where the throw ends.</summary>
    public Vector3 TargetPosition { get; set; }

    public Vector3 GetInitialPosition() => mInitialPos;
    public Vector3 GetFinalPosition() => mFinalPos;

    protected override void OnAuthored(Action<string> complain)
    {
        if (_numberOfSegments < TAUT) complain($"numberOfSegments is {_numberOfSegments}: a line needs at least {TAUT} points");
        if (_maximumWaveWidth <= 0) complain("maximumWaveWidth must be above 0");
    }

    protected override void OnCreated() => (mLineRenderer, mPoints, mAmplitude) = (Find<LineRenderer>()!, new Vector3[_numberOfSegments], _amplitude);

    public void Clear() => mLineRenderer.SetPoints([]);

    /// <param name="returnToOriginal">False keeps the line straight, whatever the head does.</param>
    public void SetNumberOfSegments(bool returnToOriginal) => mIsTaut = !returnToOriginal;

    public void SetPositions(Vector3 from, Vector3 to)
    {
        (mInitialPos, mFinalPos) = (from, to);
        mAmplitude = CurrentMode == HookMode.Stopped ? MathF.Max(0, mAmplitude - FLATTENING) : _amplitude;
        if (mIsTaut || CurrentMode == HookMode.ReturningWithSomething) mLineRenderer.SetPoints([from, to]);
        else DrawWave(from, to);
    }

    private void DrawWave(Vector3 from, Vector3 to)
    {
        var way = to - from;
        var along = way.NormalizedIgnoringY();
        mHalfWaves = (int)MathF.Round(way.Length() / _maximumWaveWidth);
        var aside = new Vector3(-along.Z, 0, along.X) * mAmplitude * HeightLeft(way.Length());
        for (int i = 0; i < mPoints.Length; i++)
        {
            float share = i / (mPoints.Length - 1f), phase = share * GetPiBasedIntervalMaxValue();
            float decay = MathF.Min(1, MathF.Round(phase / MathF.PI) * _waveDecayRate);
            mPoints[i] = from + way * share + aside * (GetY(phase) * (1 - decay));
        }
        mLineRenderer.SetPoints(mPoints);
    }

    /// <summary>Of the whole line; radians.</summary>
    public float GetPiBasedIntervalMaxValue() => mHalfWaves * MathF.PI;

    /// <summary>The half wave next to the head always bends to the same side, so the line doesn't flicker while it grows.</summary>
    /// <param name="x">Radians from the rod's tip.</param>
    public float GetY(float x) => mHalfWaves % 2 == 0 ? MathF.Sin(x) : -MathF.Sin(x);

    private float HeightLeft(float length) => CurrentMode switch
    {
        HookMode.Going => 1 - MathF.Min(1, length / MathF.Max(1, Vector3.Distance(TargetPosition, mInitialPos))) * _distanceMaxDecay,
        HookMode.ReturningEmpty => 1 - _distanceMaxDecay,
        _ => 1,
    };
}

/// <summary>For tuning the wave in a developer scene: shows it as at the end of a throw, without a rod.</summary>
public sealed class HookLineRenderer_ManualTestMode : Behaviour
{
    [Content("how far the line goes from its own place; units")] private Vector3 _throw;

    protected override void OnFirstFrame()
    {
        var (line, end) = (Find<HookLineRenderer>()!, Object.Position + _throw);
        (line.CurrentMode, line.TargetPosition) = (HookMode.Going, end);
        line.SetPositions(Object.Position, end);
    }
}
