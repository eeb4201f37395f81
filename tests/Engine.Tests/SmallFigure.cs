namespace Corvane.Engine.Tests;

/// <summary>A body with an arm and a hidden blade, made in code.</summary>
internal static class SmallFigure
{
    private static readonly Texture sTexture = new(4, 4);

    public static Sprite Picture(string name) => new(name, sTexture, new(0, 0, 1, 1), new(10, 20), new(-5, 0));

    public static Clip Clip(string name, int length, bool loops, ClipEvent[] events, params ClipTrack[] tracks) => new(name, length, loops, tracks, events);

    public static ClipTrack Poses(string part, params (int Frame, PartPose Pose, ClipEase Ease)[] keys) =>
        new(part, [.. keys.Select(k => new PoseKey(k.Frame, k.Pose, k.Ease))], [], [], []);

    public static ClipTrack Sprites(string part, params (int Frame, string Sprite)[] keys) =>
        new(part, [], [.. keys.Select(k => new SpriteKey(k.Frame, k.Sprite))], [], []);

    public static Figure With(params Clip[] clips) => new("small",
        [
            new("shadow", -1, default, null, new Dictionary<string, Sprite>()),
            new("arm", 2, new(4, 10), Picture("arm"), new Dictionary<string, Sprite> { ["fist"] = Picture("fist") }),
            new("body", -1, new(0, 5), Picture("body"), new Dictionary<string, Sprite>()),
            new("blade", 1, new(0, 3), null, new Dictionary<string, Sprite>()),
            new("stump", -1, default, Picture("stump"), new Dictionary<string, Sprite>()) { When = "broken", IsHidden = true },
        ],
        clips.ToDictionary(c => c.Name)) { Shadow = new(10, 4) };
}
