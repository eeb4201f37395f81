namespace Corvane.Engine;

/// <summary>What the keys of a clip say at a moment, counted in frames. Before its first key a part already has that key's value.</summary>
internal static class ClipReading
{
    public static PartPose At(this PoseKey[] keys, Clip clip, float frame)
    {
        int before = Before(keys, frame, static key => key.Frame);
        var from = keys[before];
        int after = After(keys.Length, before, keys[0].Frame, clip);
        if (after < 0) return from.Pose;
        var to = keys[after];
        return Between(from.Pose, to.Pose, Share(frame, from.Frame, after == 0 ? clip.Length : to.Frame, from.Ease));
    }

    public static float At(this NumberKey[] keys, Clip clip, float frame)
    {
        int before = Before(keys, frame, static key => key.Frame);
        var from = keys[before];
        int after = After(keys.Length, before, keys[0].Frame, clip);
        if (after < 0) return from.Value;
        var to = keys[after];
        return from.Value + (to.Value - from.Value) * Share(frame, from.Frame, after == 0 ? clip.Length : to.Frame, from.Ease);
    }

    /// <summary>Pictures and places in the drawing order change at once.</summary>
    public static string At(this SpriteKey[] keys, float frame) => keys[Before(keys, frame, static key => key.Frame)].Sprite;

    public static float StepAt(this NumberKey[] keys, float frame) => keys[Before(keys, frame, static key => key.Frame)].Value;

    public static PartPose Between(in PartPose a, in PartPose b, float share) => new(
        a.Turn + (b.Turn - a.Turn) * share,
        a.X + (b.X - a.X) * share,
        a.Y + (b.Y - a.Y) * share,
        a.ScaleX + (b.ScaleX - a.ScaleX) * share,
        a.ScaleY + (b.ScaleY - a.ScaleY) * share);

    private static int Before<T>(T[] keys, float frame, Func<T, int> frameOf)
    {
        int at = keys.Length - 1;
        while (at > 0 && frameOf(keys[at]) > frame) at--;
        return at;
    }

    // After its last key a looping clip leads back to the first one; -1 where nothing follows.
    private static int After(int count, int before, int firstFrame, Clip clip)
    {
        if (before + 1 < count) return before + 1;
        return clip.Loops && firstFrame == 0 && count > 1 ? 0 : -1;
    }

    private static float Share(float frame, int from, int to, ClipEase ease)
    {
        if (frame <= from || to <= from) return 0;
        float t = Math.Min((frame - from) / (to - from), 1);
        return ease switch
        {
            ClipEase.Soft => Ease.InOutSine.At(t),
            ClipEase.In => Ease.InCubic.At(t),
            ClipEase.Out => Ease.OutCubic.At(t),
            ClipEase.Hold => 0,
            _ => t,
        };
    }
}
