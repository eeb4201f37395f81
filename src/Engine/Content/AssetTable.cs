/*
 * Keeps the authored assets as entries and turns an entry into an object on the first request for
 * it. Find, All and ReadInPlace end in Get, which settles the class through TypeOf, creates the
 * empty object and queues it for FillAll. Filling copies the fields of the asset it extends, then
 * sets its own through Fields, which must be assigned before the first request. That may ask for
 * further assets, which join the same queue. Once the queue is empty, the new assets get their
 * OnAuthored call and the check for missing fields.
 */
namespace Corvane.Engine;

/// <summary>The data assets by name. Each is read when somebody first asks for it.</summary>
internal sealed class AssetTable(ClassNames classes, Mistakes mistakes)
{
    private sealed class Entry(string name, ContentNode node, ContentNode? kind)
    {
        public string Name { get; } = name;
        public ContentNode Node { get; } = node;
        /// <summary>Names the class, unless that comes from what the asset extends.</summary>
        public ContentNode? Kind { get; } = kind;
        public bool IsKnown, IsFilled;
        public Type? Type;
        public Asset? Asset;
        /// <summary>Another asset of the same name, but of another kind.</summary>
        public Entry? Namesake;
    }

    private readonly Dictionary<string, Entry> mByName = [];
    private readonly List<Entry> mInOrder = [];
    private readonly Dictionary<Type, Array> mByType = [];
    private readonly Queue<Entry> mToFill = [];
    private bool mIsFilling;

    public FieldReader Fields { get; set; } = null!;
    public IEnumerable<string> Names => mByName.Keys;

    /// <summary>Takes the entries of a file over. "is" beside them gives the class of all that don't name their own.</summary>
    public void Add(ContentNode file)
    {
        var kind = file["is"];
        foreach (ref readonly var member in file.Members.AsSpan())
        {
            if (member.Name == "is") continue;
            if (member.Value.Kind != ContentKind.Map)
            {
                mistakes.Add(member.Value, $"\"{member.Name}\": an asset with {{ fields }} expected");
                continue;
            }
            // An asset's own "is" wins. One that extends another ignores the file's "is" and takes
            // its class from there, so Kind stays null.
            var entry = new Entry(member.Name, member.Value, member.Value["is"] ?? (member.Value["extends"] is null ? kind : null));
            mInOrder.Add(entry);
            if (mByName.TryAdd(member.Name, entry)) continue;
            // The newest entry goes to the front and links to the earlier ones, so a lookup by
            // name alone gives the latest.
            entry.Namesake = mByName[member.Name];
            mByName[member.Name] = entry;
        }
    }

    public Asset? Find(string name, Type kind)
    {
        // Goes from the newest to the oldest and takes the first whose class fits. An entry
        // without a known class never fits.
        for (var entry = mByName.GetValueOrDefault(name); entry is not null; entry = entry.Namesake)
            if (kind.IsAssignableFrom(TypeOf(entry))) return Get(entry);
        return null;
    }

    public string WhyNot(string name, Type kind)
    {
        string called = kind == typeof(Asset) ? "asset" : kind.Name;
        if (!mByName.TryGetValue(name, out var other)) return $"no {called} \"{name}\"{Spelling.Suggest(name, mInOrder.Where(e => kind.IsAssignableFrom(TypeOf(e))).Select(e => e.Name))}";
        return TypeOf(other) is { } type ? $"\"{name}\" is a {type.Name}, not a {called}" : $"\"{name}\" has a mistake of its own";
    }

    /// <summary>Every finished asset of a kind, in the order of the files.</summary>
    public IReadOnlyList<T> All<T>() where T : Asset
    {
        // The list is kept for each type, so an entry added after the first call for that type
        // doesn't appear in it.
        if (mByType.TryGetValue(typeof(T), out var known)) return (T[])known;
        T[] all = [.. mInOrder.Where(e => typeof(T).IsAssignableFrom(TypeOf(e)) && e.Node["unfinished"] is null).Select(e => (T)Get(e)!)];
        mByType[typeof(T)] = all;
        return all;
    }

    /// <summary>An asset that is written inside another one and belongs to it alone.</summary>
    public Asset? ReadInPlace(Type declared, ContentNode node, string field)
    {
        if (Fields.ClassOf(declared, node) is not { } type) return null;
        // The class is settled already, so TypeOf has nothing to look up. The entry joins neither
        // mByName nor mInOrder: no name finds it, and All doesn't list it.
        var entry = new Entry(node["name"]?.Text ?? field, node, node) { IsKnown = true, Type = type };
        return Get(entry);
    }

    private Type? TypeOf(Entry entry)
    {
        if (entry.IsKnown) return entry.Type;
        // Set before the search, so that a mistake is reported once and a circle ends. If a and b
        // extend each other, TypeOf(a) asks b, b asks a again and gets null, and both stay without
        // a class.
        entry.IsKnown = true;
        if (entry.Kind is not null)
        {
            entry.Type = classes.Find(entry.Kind.Text, typeof(Asset));
            if (entry.Type is null) mistakes.Add(entry.Kind, classes.WhyNot(entry.Kind.Text, typeof(Asset)));
        }
        else if (Base(entry) is { } above) entry.Type = TypeOf(above);
        else if (entry.Node["extends"] is null) mistakes.Add(entry.Node, $"\"{entry.Name}\" doesn't say what it \"is\"");
        return entry.Type;
    }

    private Entry? Base(Entry entry)
    {
        if (entry.Node["extends"] is not { } name) return null;
        if (mByName.GetValueOrDefault(name.Text) is { } found) return found;
        mistakes.Add(name, $"no asset \"{name.Text}\"{Spelling.Suggest(name.Text, Names)}");
        return null;
    }

    // Assets name each other in long chains and in circles: all are made first, then filled one after another.
    private Asset? Get(Entry entry)
    {
        // The object is returned even if its fields are still empty. During filling, assets that
        // name each other thus get the same object instead of endless new ones.
        if (entry.Asset is not null || TypeOf(entry) is not { } type) return entry.Asset;
        entry.Asset = (Asset)Activator.CreateInstance(type)!;
        entry.Asset.Name = entry.Name;
        mToFill.Enqueue(entry);
        // Within a running fill the entry only waits in the queue, which keeps long chains from
        // nesting calls ever deeper.
        if (!mIsFilling) FillAll();
        return entry.Asset;
    }

    private void FillAll()
    {
        var filled = new List<Entry>();
        mIsFilling = true;
        try
        {
            while (mToFill.TryDequeue(out var entry))
            {
                Fill(entry);
                filled.Add(entry);
            }
        }
        finally { mIsFilling = false; }
        // Waits for the whole queue, so that OnAuthored finds the assets it refers to filled. The
        // flag is down by now: a new asset requested there starts a round of its own, with its own
        // list.
        foreach (var entry in filled)
        {
            if (entry.Node["unfinished"] is not null || entry.Asset is not { } asset) continue;
            try { asset.OnAuthored(text => mistakes.Add(entry.Node, $"{entry.Name}: {text}")); }
            catch (Exception e) { mistakes.Add(entry.Node, entry.Name, e); }
            Fields.AskForMissing(asset, entry.Node, entry.Name);
        }
    }

    private void Fill(Entry entry)
    {
        if (entry.IsFilled) return;
        // Set first, so that a circle of "extends" stops here. It also lets the queue pass over a
        // base that was filled ahead of its turn.
        entry.IsFilled = true;
        if (Base(entry) is { } above && Get(above) is { } from)
        {
            // The base must have its values before they are copied; waiting for its turn in the
            // queue would copy empty fields.
            Fill(above);
            foreach (var field in ContentField.Of(from.GetType()))
                if (field.Owner.IsInstanceOfType(entry.Asset)) field.Set(entry.Asset!, field.Kind.Copy(field.Get(from)));
        }
        Fields.Set(entry.Asset!, entry.Node);
    }

    // ---- for the content check

    public void Complain(Asset asset, string text)
    {
        if (mInOrder.Find(entry => entry.Asset == asset) is { } entry) mistakes.Add(entry.Node, $"{asset}: {text}");
    }

    /// <summary>Reads everything, and finds what nobody would ever notice in the game.</summary>
    public void ReadAll()
    {
        foreach (var entry in mInOrder)
        {
            Get(entry);
            if (GoesInCircle(entry)) mistakes.Add(entry.Node["extends"]!, $"\"{entry.Name}\" extends itself in a circle");
            // Two assets may share a name if their classes are unrelated, because Find tells them
            // apart by kind. If one class derives from the other, a request for the base class
            // would reach only the newer.
            for (var other = entry.Namesake; other is not null; other = other.Namesake)
                if (other.Node.File != entry.Node.File && TypeOf(entry) is { } a && TypeOf(other) is { } b && (a.IsAssignableFrom(b) || b.IsAssignableFrom(a)))
                    mistakes.Add(entry.Node, $"\"{entry.Name}\" exists already in {other.Node.File.Name}");
        }
    }

    private bool GoesInCircle(Entry entry)
    {
        var at = entry;
        // A chain without repetition passes each entry once at most. With three assets it ends by
        // the third step, so getting through all four means that it repeats.
        for (int steps = 0; steps <= mInOrder.Count; steps++)
            if (at.Node["extends"] is not { } name || (at = mByName.GetValueOrDefault(name.Text)) is null) return false;
        return true;
    }
}
