namespace vorel.Utils.Animations;

[Flags]
public enum Coordinate3D
{
    X = 1,
    Y = 2,
    Z = 4,
}

/// <summary>How far a value is on its way from one key to the next, and whether it is a number at all.</summary>
internal static class KeyValue
{
    public static float Mix(float a, float b, float t) => a + (b - a) * t;
    public static Vector2 Mix(Vector2 a, Vector2 b, float t) => a + (b - a) * t;
    public static Vector3 Mix(Vector3 a, Vector3 b, float t) => a + (b - a) * t;
    public static Quaternion Mix(Quaternion a, Quaternion b, float t) => Quaternion.Lerp(a, b, t);
    public static Color Mix(Color a, Color b, float t) => Color.Lerp(a, b, t);

    /// <summary>A segment without length gives no number for one step; then nothing is written.</summary>
    public static bool IsNumber(float t) => !float.IsNaN(t);
}

/// <summary>A code animation over one kind of value and one kind of target. Each kind says how a value is written.</summary>
public abstract class CodeAnimation<TValue, TTarget>(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : AbstractCodeAnimation(keyTimes, keyValues, initialValue, loop) where TValue : struct where TTarget : class
{
    private TTarget[] mTargets = [];

    protected override void OnActivateAnimation(object[] objs)
    {
        mTargets = Array.ConvertAll(objs, o => (TTarget)o);
        for (int i = 0; i < mTargets.Length; i++) Remember(i, mTargets[i], mTargets.Length);
    }

    protected override void Lerp(object fromValue, object toValue, float normalizedTime)
    {
        if (!KeyValue.IsNumber(normalizedTime)) return;
        float t = Math.Clamp(normalizedTime, 0, 1);
        for (int i = 0; i < mTargets.Length; i++)
            if (mTargets[i] is not EngineObject { IsDestroyed: true }) Write(i, mTargets[i], (TValue)fromValue, (TValue)toValue, t);
    }

    /// <summary>For kinds that work relative to what a target was like at the start.</summary>
    protected virtual void Remember(int index, TTarget target, int count) { }

    protected abstract void Write(int index, TTarget target, TValue from, TValue to, float t);
}
