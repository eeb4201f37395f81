namespace Corvane.Engine;

public enum ClipEase : byte { Soft, In, Out, Line, Hold }

/// <summary>How a part is moved away from its place at rest: degrees clockwise, units, factors.</summary>
public readonly record struct PartPose(float Turn, float X, float Y, float ScaleX, float ScaleY)
{
    public static PartPose Rest => new(0, 0, 0, 1, 1);
}

public readonly record struct PoseKey(int Frame, PartPose Pose, ClipEase Ease);
public readonly record struct SpriteKey(int Frame, string Sprite);
public readonly record struct NumberKey(int Frame, float Value, ClipEase Ease);

/// <summary>What a clip does with one part. Lists are ordered by frame; empty ones leave that side of the part alone.</summary>
/// <param name="Part">The name of a part; "root" for the whole figure.</param>
public sealed record ClipTrack(string Part, PoseKey[] Poses, SpriteKey[] Sprites, NumberKey[] Alphas, NumberKey[] Orders);

/// <param name="Argument">A number or a text for the called method; empty for none.</param>
public readonly record struct ClipEvent(int Frame, string Method, string Argument);

/// <summary>A movement. Its length is a rule of the game: states last as long as their clip.</summary>
/// <param name="Length">Frames, as those of its tracks and events.</param>
public sealed record Clip(string Name, int Length, bool Loops, ClipTrack[] Tracks, ClipEvent[] Events)
{
    /// <summary>Frames a second.</summary>
    public float SampleRate { get; init; } = Clock.FRAMES_PER_SECOND;

    public float Seconds => Length / SampleRate;
}
