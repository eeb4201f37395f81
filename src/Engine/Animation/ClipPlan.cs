namespace Corvane.Engine;

/// <summary>What clips do with a part. What no clip of a figure ever touches belongs to the game's code, which may set it and keep it.</summary>
[Flags]
internal enum PartSides : byte { None = 0, Pose = 1, Sprite = 2, Alpha = 4, Order = 8, All = 15 }

/// <summary>One part in one clip; <see cref="Resting"/> is what other clips of the figure change and this one leaves at rest.</summary>
/// <param name="Part">Its place among the figure's parts; <see cref="FigurePlan.ROOT"/> for the whole figure.</param>
internal readonly record struct PartPlan(int Part, PoseKey[] Poses, SpriteKey[] Sprites, NumberKey[] Alphas, NumberKey[] Orders, PartSides Resting);

/// <summary>A clip laid out for its figure. All clips of a figure have the same parts in the same order, so that one can fade into the next.</summary>
internal sealed record ClipPlan(Clip Clip, PartPlan[] Parts);

/// <summary>The clips of a figure, laid out for playing; made once for each figure.</summary>
internal sealed class FigurePlan
{
    public const int ROOT = -1;

    private readonly Dictionary<string, ClipPlan> mClips = [];

    public FigurePlan(Figure figure)
    {
        var places = new Dictionary<string, int> { ["root"] = ROOT };
        for (int i = 0; i < figure.Parts.Count; i++) places[figure.Parts[i].Name] = i;

        var sides = new SortedDictionary<int, PartSides>();
        foreach (var clip in figure.Clips.Values)
            foreach (var track in clip.Tracks)
                if (places.TryGetValue(track.Part, out int part))
                    foreach (int changed in Changed(figure, track, part))
                        sides[changed] = sides.GetValueOrDefault(changed) | SidesOf(track, changed == part);

        Parts = [.. sides.Select(s => new PartPlan(s.Key, [], [], [], [], s.Value))];
        foreach (var (name, clip) in figure.Clips) mClips[name] = new(clip, [.. Parts.Select(part => Plan(figure, clip, part))]);
    }

    /// <summary>Every part that some clip changes, with all that clips change of it.</summary>
    public PartPlan[] Parts { get; }

    public ClipPlan? Find(string clip) => mClips.GetValueOrDefault(clip);

    /// <summary>What any clip changes of a part.</summary>
    public PartSides SidesOf(int part) => Parts.FirstOrDefault(p => p.Part == part).Resting;

    // The opacity of the whole figure is that of each of its parts.
    private static IEnumerable<int> Changed(Figure figure, ClipTrack track, int part) =>
        part == ROOT && track.Alphas.Length > 0 ? Enumerable.Range(ROOT, figure.Parts.Count + 1) : [part];

    private static PartSides SidesOf(ClipTrack track, bool isItself) =>
        !isItself ? PartSides.Alpha
        : (track.Poses.Length > 0 ? PartSides.Pose : 0) | (track.Sprites.Length > 0 ? PartSides.Sprite : 0)
        | (track.Alphas.Length > 0 ? PartSides.Alpha : 0) | (track.Orders.Length > 0 ? PartSides.Order : 0);

    private static PartPlan Plan(Figure figure, Clip clip, PartPlan part)
    {
        string name = part.Part == ROOT ? "root" : figure.Parts[part.Part].Name;
        var track = clip.Tracks.FirstOrDefault(t => t.Part == name) ?? new(name, [], [], [], []);
        if (track.Alphas.Length == 0 && clip.Tracks.FirstOrDefault(t => t.Part == "root") is { } root) track = track with { Alphas = root.Alphas };
        return new(part.Part, track.Poses, track.Sprites, track.Alphas, track.Orders, part.Resting & ~SidesOf(track, true));
    }
}
