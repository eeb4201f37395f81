/*
 * Reads a JSON file of animation clips token by token and turns it into clips by name, all within
 * the constructor. Control goes down from Read to ReadClip, ReadKey and ReadPart, which share one
 * reader passed by reference, so each level goes on where the one below stopped. Tracks gathers
 * the keys, which are written by frame, and hands them back by part. Wrong content is reported to
 * the Mistakes; where it breaks the reading itself, the clips finished before it stay and the rest
 * of the file is not read.
 */
using System.Text.Json;

namespace Corvane.Content.Art;

/// <summary>The clips of a figure as they are written: {"clips": {NAME: {"length", "sampleRate", "loop", "keys": {FRAME: {PART: ...}}, "events": {FRAME: "Method argument"}}}}.</summary>
internal sealed class ClipFile
{
    private const string SPRITE = ".sprite", ALPHA = ".alpha", ORDER = ".order";

    private readonly Dictionary<string, Clip> mClips = [];
    /// <summary>
    /// Filled by ReadPart for each entry of a part in a key; Sprite is null where the entry shows
    /// none.
    /// </summary>
    private readonly List<(int Line, string Part, string? Sprite)> mUses = [];
    private readonly string mFile;
    private readonly Mistakes mMistakes;
    private readonly bool mIsScreen;

    /// <param name="isScreen">The description of a screen, which says other things besides.</param>
    public ClipFile(string file, Mistakes mistakes, bool isScreen = false)
    {
        (mFile, mMistakes, mIsScreen) = (file, mistakes, isScreen);
        byte[] text = File.ReadAllBytes(file);
        Utf8JsonReader reader = new(text, JsonLines.Format);
        try
        {
            Read(ref reader, new(text));
        }
        catch (JsonException e)
        {
            // JsonException counts lines from zero, hence the 1 added.
            mistakes.Add(file, (int)(e.LineNumber ?? 0) + 1, e.Message);
        }
        catch (InvalidOperationException)
        {
            // The getters of the reader throw this on a token of the wrong type, and ReadPart
            // throws it itself. The reader still stands at that token, so its line can be looked
            // up.
            mistakes.Add(file, new JsonLines(text).At(reader), "another kind of value belongs here: docs/art.md lists what may stand in clips");
        }
    }

    public string Path => mFile;
    public Dictionary<string, Clip> Clips => mClips;

    /// <summary>Parts that clips move and sprites that they show there, with their lines.</summary>
    public IReadOnlyList<(int Line, string Part, string? Sprite)> Uses => mUses;

    private void Read(ref Utf8JsonReader reader, JsonLines lines)
    {
        // Steps onto the opening brace; the loop then takes one name at a time until the closing
        // brace ends it.
        reader.Read();
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            bool isClips = reader.ValueTextEquals("clips");
            if (!isClips && !mIsScreen) mMistakes.Add(mFile, lines.At(reader), $"\"{reader.GetString()}\" means nothing here; only \"clips\" does");
            reader.Read();
            // Skip passes over a whole object or array, so that names inside it are not taken for
            // names of this level.
            if (!isClips) reader.Skip();
            else
                while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName) ReadClip(ref reader, lines);
        }
    }

    /// <summary>
    /// Expects the reader at the clip's name and leaves it at the clip's closing brace. The clip is
    /// added only at the end, since its settings may come in any order.
    /// </summary>
    private void ReadClip(ref Utf8JsonReader reader, JsonLines lines)
    {
        string name = reader.GetString()!;
        int line = lines.At(reader), length = 0, lastEvent = 0, lastEventLine = 0;
        bool loops = false;
        float sampleRate = Clock.FRAMES_PER_SECOND;
        Tracks tracks = new();
        List<ClipEvent> events = [];
        reader.Read();
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            string what = reader.GetString()!;
            int whatLine = lines.At(reader);
            reader.Read();
            switch (what)
            {
                case "length": length = reader.GetInt32(); break;
                case "sampleRate": sampleRate = reader.GetSingle(); break;
                case "loop": loops = reader.GetBoolean(); break;
                case "keys":
                    while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName) ReadKey(ref reader, lines, tracks);
                    break;
                case "events":
                    while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
                    {
                        (lastEvent, lastEventLine) = (Math.Max(lastEvent, Frame(reader, lines)), lines.At(reader));
                        int frame = Frame(reader, lines);
                        reader.Read();
                        // Splits at the first space only: "Play step loud" calls "Play" with "step
                        // loud", and "Stop" gets an empty argument.
                        string[] call = reader.GetString()!.Split(' ', 2);
                        events.Add(new(frame, call[0], call.ElementAtOrDefault(1) ?? ""));
                    }
                    break;
                default:
                    mMistakes.Add(mFile, whatLine, $"\"{what}\" means nothing in a clip: it has length, sampleRate, loop, keys and events");
                    reader.Skip();
                    break;
            }
        }
        // These checks only report; the clip is added all the same, so that reading goes on and
        // finds further mistakes.
        if (length <= 0) mMistakes.Add(mFile, line, $"the clip \"{name}\" needs a length in frames");
        if (sampleRate <= 0) mMistakes.Add(mFile, line, $"the clip \"{name}\" needs a sampleRate above 0: its frames a second");
        // An event on the last frame itself is allowed: with length 30, frame 30 passes and 31 is
        // reported.
        if (lastEvent > length) mMistakes.Add(mFile, lastEventLine, $"the clip \"{name}\" ends at frame {length}; its event at frame {lastEvent} never comes");
        // The first clip of a name is kept. Sorting is stable, so events of the same frame stay in
        // the order in which they are written.
        if (!mClips.TryAdd(name, new(name, length, loops, tracks.Finish(), [.. events.OrderBy(e => e.Frame)]) { SampleRate = sampleRate }))
            mMistakes.Add(mFile, line, $"there are two clips \"{name}\"");
    }

    /// <summary>
    /// Reads what stands under one frame. Parts are only queued in the tracks until EndKey, because
    /// "ease" counts for the whole key wherever it stands in it.
    /// </summary>
    private void ReadKey(ref Utf8JsonReader reader, JsonLines lines, Tracks tracks)
    {
        int frame = Frame(reader, lines);
        tracks.Begin(frame);
        reader.Read();
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            string name = reader.GetString()!;
            int line = lines.At(reader);
            reader.Read();
            if (name == "ease")
            {
                // Upper and lower case are alike. An unknown word leaves the ease as it was, which
                // is Soft unless the key has set another.
                if (Enum.TryParse(reader.GetString(), true, out ClipEase ease)) tracks.Ease = ease;
                else mMistakes.Add(mFile, line, $"there is no ease \"{reader.GetString()}\": take soft, in, out, line or hold");
            }
            else ReadPart(ref reader, line, name, tracks);
        }
        tracks.EndKey();
    }

    /// <summary>
    /// The ending of the name decides what is keyed: "arm.sprite", "arm.alpha" and "arm.order" set
    /// one value of the part "arm", while plain "arm" takes an array for its pose.
    /// </summary>
    private void ReadPart(ref Utf8JsonReader reader, int line, string name, Tracks tracks)
    {
        string part = name.Split('.')[0];
        string? sprite = null;
        if (name.EndsWith(SPRITE)) tracks.Show(part, sprite = reader.GetString()!);
        else if (name.EndsWith(ALPHA)) tracks.Fade(part, reader.GetSingle());
        else if (name.EndsWith(ORDER)) tracks.Order(part, reader.GetSingle());
        else
        {
            // Caught in the constructor, which reports the line and ends the reading of this file.
            if (reader.TokenType != JsonTokenType.StartArray) throw new InvalidOperationException();
            // Numbers left out keep these values: [10, 2] turns by 10, moves x by 2 and leaves
            // both scales at 1.
            float[] values = [0, 0, 0, 1, 1];
            for (int i = 0; reader.Read() && reader.TokenType == JsonTokenType.Number; i++)
                if (i < values.Length) values[i] = reader.GetSingle();
                else mMistakes.Add(mFile, line, $"\"{name}\" has more than turn, x, y, scale x and scale y");
            tracks.Move(part, new(values[0], values[1], values[2], values[3], values[4]));
        }
        mUses.Add((line, part, sprite));
    }

    /// <summary>
    /// Reads the frame from a property name without moving the reader. A name that is no whole
    /// number is reported and counts as frame 0.
    /// </summary>
    private int Frame(in Utf8JsonReader reader, JsonLines lines)
    {
        if (int.TryParse(reader.GetString(), out int frame)) return frame;
        mMistakes.Add(mFile, lines.At(reader), $"\"{reader.GetString()}\" is no frame");
        return 0;
    }

    /// <summary>Sorts what stands under each frame to the parts.</summary>
    private sealed class Tracks
    {
        /// <summary>
        /// Keeps the parts in the order in which they first appear, which is also the order of the
        /// finished tracks.
        /// </summary>
        private readonly OrderedDictionary<string, (List<PoseKey> Poses, List<SpriteKey> Sprites, List<NumberKey> Alphas, List<NumberKey> Orders)> mParts = [];
        /// <summary>
        /// Additions of the current key that wait for EndKey. They read mFrame and Ease when they
        /// run, not when they are queued.
        /// </summary>
        private readonly List<Action> mKey = [];
        private int mFrame;

        /// <summary>It may stand behind the parts that it leads on.</summary>
        public ClipEase Ease { get; set; }

        /// <summary>
        /// Must not be called before EndKey has emptied the queue, or waiting additions would land
        /// on the new frame.
        /// </summary>
        public void Begin(int frame) => (mFrame, Ease) = (frame, ClipEase.Soft);

        public void Move(string part, PartPose pose) => mKey.Add(() => Of(part).Poses.Add(new(mFrame, pose, Ease)));
        public void Show(string part, string sprite) => mKey.Add(() => Of(part).Sprites.Add(new(mFrame, sprite)));
        public void Fade(string part, float alpha) => mKey.Add(() => Of(part).Alphas.Add(new(mFrame, alpha, Ease)));
        /// <summary>
        /// The key's ease is not used here: an order is stored with Hold.
        /// </summary>
        public void Order(string part, float place) => mKey.Add(() => Of(part).Orders.Add(new(mFrame, place, ClipEase.Hold)));

        public void EndKey()
        {
            foreach (var add in mKey) add();
            mKey.Clear();
        }

        /// <summary>
        /// Frames may be written in any order, so each list is sorted here; keys of the same frame
        /// keep their written order.
        /// </summary>
        public ClipTrack[] Finish() => [.. mParts.Select(p => new ClipTrack(p.Key, [.. p.Value.Poses.OrderBy(k => k.Frame)],
            [.. p.Value.Sprites.OrderBy(k => k.Frame)], [.. p.Value.Alphas.OrderBy(k => k.Frame)], [.. p.Value.Orders.OrderBy(k => k.Frame)]))];

        private (List<PoseKey> Poses, List<SpriteKey> Sprites, List<NumberKey> Alphas, List<NumberKey> Orders) Of(string part)
        {
            if (!mParts.TryGetValue(part, out var lists)) mParts[part] = lists = ([], [], [], []);
            return lists;
        }
    }
}
