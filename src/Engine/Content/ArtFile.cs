/*
 * Stores sprites and figures in one compact binary file and rebuilds them from it. Write puts down
 * the grounds, the textures, the sprites, the clip sets and the figures, in that order, since
 * later sections point into earlier ones by index. Read goes through the same sequence. The file
 * holds no field names or section lengths, so each change to what Writer puts down needs the same
 * change, at the same place, in Reader. Both also build up a table of texts as they go, which
 * stays in step only if the texts are read in the order of writing.
 */
using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>
/// All sprites and figures in one file, which the content build writes and the game reads at its start. Pixels lie in files of their own,
/// one for each texture.
/// </summary>
public sealed record ArtFile(IReadOnlyList<Sprite> Sprites, IReadOnlyList<Figure> Figures)
{
    /// <summary>
    /// Read looks for the textures in this folder below the one that holds the file. Write doesn't
    /// put them there.
    /// </summary>
    public const string PAGES = "pages";

    private const string NAME = "art.bin";

    /// <summary>The kinds of ground that tiles are drawn of; each lies on those before it.</summary>
    public IReadOnlyList<string> Grounds { get; init; } = [];

    public static bool IsIn(string folder) => File.Exists(Path.Combine(folder, NAME));

    public void Write(string folder)
    {
        // The content goes to a second file first, which is closed before the move. If writing
        // throws, the earlier file is still whole.
        string file = Path.Combine(folder, NAME), unfinished = file + ".new";
        using (Writer to = new(File.Create(unfinished))) Write(to);
        File.Move(unfinished, file, overwrite: true);
    }

    private void Write(Writer to)
    {
        to.WriteAll(Grounds, to.WriteText);
        // Sprites on the same texture store the same index, so after reading they share one
        // Texture object again.
        Texture[] textures = [.. Sprites.Select(s => s.Texture).Distinct()];
        to.WriteAll(textures, texture =>
        {
            // Only the bare file name is stored, so the folder can move; Read puts the current one
            // before it. Each texture needs a File here.
            to.WriteText(Path.GetFileName(texture.File!));
            to.Write(texture.Width);
            to.Write(texture.Height);
        });
        to.WriteAll(Sprites, sprite =>
        {
            to.WriteText(sprite.Name);
            to.Write(Array.IndexOf(textures, sprite.Texture));
            to.Write(sprite.Frames);
            // Four vectors in a row: Size and Corner share the second, as X, Y and Z, W. Read
            // takes them apart by these positions.
            to.WriteValues([sprite.Uv, new(sprite.Size, sprite.Corner.X, sprite.Corner.Y), sprite.Border, sprite.Field]);
        });
        // Parts refer to sprites by their place in Sprites. A sprite listed twice makes
        // ToDictionary throw, and so does a part, later, whose sprite isn't in the list.
        Dictionary<Sprite, int> places = Sprites.Select((sprite, i) => (sprite, i)).ToDictionary();
        IReadOnlyDictionary<string, Clip>[] clipSets = [.. Figures.Select(f => f.Clips).Distinct()];
        // Only the clips are written, not their keys. Read takes each clip's Name as its key, so
        // the two must agree and be unique within a set.
        to.WriteAll(clipSets, clips => to.WriteAll([.. clips.Values], to.WriteClip));
        to.WriteAll(Figures, figure =>
        {
            to.WriteText(figure.Name);
            to.WriteValues([figure.Shadow]);
            to.Write(Array.IndexOf(clipSets, figure.Clips));
            to.WriteAll(figure.Parts, part => to.WritePart(part, places));
        });
    }

    public static ArtFile Read(string folder)
    {
        using Reader from = new(new MemoryStream(File.ReadAllBytes(Path.Combine(folder, NAME))));
        string[] grounds = from.ReadAll(from.ReadText);
        var textures = from.ReadAll(() =>
        {
            string file = Path.Combine(folder, PAGES, from.ReadText());
            return new Texture(from.ReadInt32(), from.ReadInt32(), file);
        });
        var sprites = from.ReadAll(() =>
        {
            string name = from.ReadText();
            var texture = textures[from.ReadInt32()];
            int frames = from.ReadInt32();
            var v = from.ReadValues<Vector4>();
            // The initializer can't read from the file by itself here: Frames comes before the
            // vectors there, so all was read into locals first.
            return new Sprite(name, texture, v[0], new(v[1].X, v[1].Y), new(v[1].Z, v[1].W)) { Border = v[2], Field = v[3], Frames = frames };
        });
        var clipSets = from.ReadAll(() => from.ReadAll(from.ReadClip).ToDictionary(clip => clip.Name));
        var figures = from.ReadAll(() =>
        {
            string name = from.ReadText();
            var shadow = from.ReadValues<Vector2>()[0];
            var clips = clipSets[from.ReadInt32()];
            return new Figure(name, from.ReadAll(() => from.ReadPart(sprites)), clips) { Shadow = shadow };
        });
        return new(sprites, figures) { Grounds = grounds };
    }

    /// <summary>Texts that come again are written once.</summary>
    private sealed class Writer(Stream to) : BinaryWriter(to)
    {
        private readonly Dictionary<string, int> mTexts = [];

        public void WriteText(string text)
        {
            // A known text costs only its number. A new one gets the next number, followed by the
            // text: "a", "b", "a" becomes 0 "a", 1 "b", 0.
            if (mTexts.TryGetValue(text, out int known))
            {
                Write7BitEncodedInt(known);
                return;
            }
            Write7BitEncodedInt(mTexts.Count);
            mTexts[text] = mTexts.Count;
            Write(text);
        }

        /// <summary>
        /// The count comes first, then the items without anything between them. The callback must
        /// write just what its counterpart in ReadAll takes, or everything behind it is read from
        /// the wrong place.
        /// </summary>
        public void WriteAll<T>(IReadOnlyCollection<T> items, Action<T> write)
        {
            Write7BitEncodedInt(items.Count);
            foreach (var item in items) write(item);
        }

        /// <summary>
        /// Copies the values as they lie in memory, after their count (not their length in bytes).
        /// The order, types and sizes of T's fields are thus part of the format: after a change to
        /// PoseKey or NumberKey, files written before no longer fit.
        /// </summary>
        public void WriteValues<T>(ReadOnlySpan<T> values) where T : unmanaged
        {
            Write7BitEncodedInt(values.Length);
            Write(MemoryMarshal.AsBytes(values));
        }

        public void WriteClip(Clip clip)
        {
            WriteText(clip.Name);
            Write(clip.Length);
            Write(clip.SampleRate);
            Write(clip.Loops);
            WriteAll(clip.Tracks, track =>
            {
                WriteText(track.Part);
                WriteValues<PoseKey>(track.Poses);
                // These keys contain a string, so they can't be copied as raw memory and are
                // written field by field.
                WriteAll(track.Sprites, key =>
                {
                    Write(key.Frame);
                    WriteText(key.Sprite);
                });
                WriteValues<NumberKey>(track.Alphas);
                WriteValues<NumberKey>(track.Orders);
            });
            WriteAll(clip.Events, call =>
            {
                Write(call.Frame);
                WriteText(call.Method);
                WriteText(call.Argument);
            });
        }

        public void WritePart(FigurePart part, Dictionary<Sprite, int> sprites)
        {
            WriteText(part.Name);
            Write(part.Parent);
            WriteValues([part.Joint]);
            // -1 stands for no sprite, as 0 is a valid place.
            Write(part.Sprite is null ? -1 : sprites[part.Sprite]);
            WriteAll(part.Sprites, pair =>
            {
                WriteText(pair.Key);
                Write(sprites[pair.Value]);
            });
            WriteValues([part.Tint]);
            Write(part.IsHidden);
            WriteText(part.When);
            WriteText(part.Layer);
        }
    }

    private sealed class Reader(Stream from) : BinaryReader(from)
    {
        private readonly List<string> mTexts = [];

        public string ReadText()
        {
            int place = Read7BitEncodedInt();
            // A number equal to the count of texts so far announces a new text, which follows it.
            // Smaller ones point back to a text already read.
            if (place == mTexts.Count) mTexts.Add(ReadString());
            return mTexts[place];
        }

        public T[] ReadAll<T>(Func<T> read)
        {
            var items = new T[Read7BitEncodedInt()];
            for (int i = 0; i < items.Length; i++) items[i] = read();
            return items;
        }

        public T[] ReadValues<T>() where T : unmanaged
        {
            int count = Read7BitEncodedInt();
            if (count == 0) return [];
            var values = new T[count];
            // Fills the array's own memory directly, and throws if the file ends too early.
            BaseStream.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
            return values;
        }

        public Clip ReadClip()
        {
            string name = ReadText();
            int length = ReadInt32();
            float sampleRate = ReadSingle();
            bool loops = ReadBoolean();
            // Arguments are evaluated from left to right, which gives the order of WriteClip:
            // part, poses, sprites, alphas, orders. Swapping the two NumberKey calls would still
            // compile.
            var tracks = ReadAll(() => new ClipTrack(ReadText(), ReadValues<PoseKey>(), ReadAll(() => new SpriteKey(ReadInt32(), ReadText())),
                ReadValues<NumberKey>(), ReadValues<NumberKey>()));
            return new(name, length, loops, tracks, ReadAll(() => new ClipEvent(ReadInt32(), ReadText(), ReadText()))) { SampleRate = sampleRate };
        }

        public FigurePart ReadPart(Sprite[] sprites)
        {
            string name = ReadText();
            int parent = ReadInt32();
            var joint = ReadValues<Vector2>()[0];
            int sprite = ReadInt32();
            var own = ReadAll(() => KeyValuePair.Create(ReadText(), sprites[ReadInt32()])).ToDictionary();
            // The constructor's arguments are done before the initializer, and that runs from top
            // to bottom. Its lines must therefore keep the order in which WritePart writes them.
            return new(name, parent, joint, sprite < 0 ? null : sprites[sprite], own)
            {
                Tint = ReadValues<Color>()[0],
                IsHidden = ReadBoolean(),
                When = ReadText(),
                Layer = ReadText(),
            };
        }
    }
}
