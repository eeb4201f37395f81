namespace Corvane.Engine;

/// <summary>
/// Short names that are for the builder of rooms or for the content check name a kind of value instead of a field.
/// </summary>
internal static class ShortSettings
{
    private static readonly Dictionary<string, Func<ContentNode, bool>> sKinds = new()
    {
        ["text"] = IsText,
        ["number"] = n => n.Kind == ContentKind.Number,
        ["yes"] = n => n.Kind == ContentKind.Truth,
        ["letter"] = n => n.Text is [>= 'A' and <= 'Z'],
        ["name"] = IsText,
        ["names"] = n => n.Kind == ContentKind.List && n.Items.All(IsText),
        ["size"] = n => PlainValues.ReadNumbers(n, 2, 2) is not null,
        ["place"] = n => PlainValues.ReadNumbers(n, 2, 2) is not null,
        ["places"] = n => n.Kind == ContentKind.List && n.Items.All(i => PlainValues.ReadNumbers(i, 2, 2) is not null),
        ["areas"] = n => n.Kind == ContentKind.List && n.Items.All(i => PlainValues.ReadNumbers(i, 4, 4) is not null),
        ["route"] = n => n.Kind == ContentKind.List && n.Items.All(i => i.Text.Length > 1 && "nsew".Contains(i.Text[0]) && float.TryParse(i.Text.AsSpan(1), out _)),
        ["amounts"] = n => n.Kind == ContentKind.Map && n.Members.All(m => m.Value.Kind == ContentKind.Number),
        ["anything"] = _ => true,
        ["texts"] = n => n.Kind == ContentKind.Map && n.Members.All(m => IsText(m.Value)),
    };

    private static bool IsText(ContentNode node) => node.Kind == ContentKind.Text;

    public static void Check(string kind, ContentNode name, ContentNode value, ObjectNames names, Mistakes mistakes)
    {
        bool isRight = sKinds.TryGetValue(kind, out var fits) ? fits(value) : IsText(value) && kind.Split('|').Contains(value.Text);
        if (!isRight) mistakes.Add(value, $"{name.Text}: {(fits is null ? "one of " : "")}{kind} expected");
        else if (kind is "name" or "names")
            foreach (var one in kind == "name" ? [value] : value.Items)
                if (names.Room is { } room && !room.Has(one.Text)) mistakes.Add(one, $"{name.Text}: no object \"{one.Text}\"{Spelling.Suggest(one.Text, room.AllNames)}");
    }

    /// <summary>Scenes count in tiles and write "north", fields want units and North.</summary>
    public static ContentNode Convert(string unit, ContentNode value, ObjectNames names) => unit switch
    {
        "in tiles" when PlainValues.ReadNumbers(value, 2, 2) is { } v => InUnits(value, LevelGrid.Size(new(v[0], v[1]), SIZE_HEIGHT)),
        "as place" when names.Room?.File is { } room && room.TileOf(value) is { } tile => InUnits(value, room.Corner + room.PlaceOf(tile)),
        "reversed" when value.Kind == ContentKind.Truth => new(value.File, value.At, ContentKind.Truth) { Number = 1 - value.Number },
        "as side" when value.Text.Length > 0 => value.TextHere(char.ToUpperInvariant(value.Text[0]) + value.Text[1..]),
        "as places" when value.Kind == ContentKind.List => value.ListHere([.. value.Items.Select(item => Convert("as place", item, names))]),
        "as areas" when value.Kind == ContentKind.List => Areas(value, names, (center, size) => [("center", center), ("size", size)]),
        "as ranges" when value.Kind == ContentKind.List => Areas(value, names, (center, size) => [("minRange", center - size / 2), ("maxRange", center + size / 2)]),
        _ => value,
    };

    /// <summary>Each is written as its middle tile and its size in tiles, and becomes fields that hold an X and a Z.</summary>
    private static ContentNode Areas(ContentNode list, ObjectNames names, Func<Vector3, Vector3, (string Name, Vector3 Value)[]> fields) => list.ListHere([.. list.Items.Select(area =>
        names.Room?.File is { } room && PlainValues.ReadNumbers(area, 4, 4) is { } v
            ? area.WithMembers([.. fields(room.Corner + room.PlaceOf(new(v[0], v[1])), LevelGrid.Size(new(v[2], v[3])))
                .Select(field => new ContentMember(field.Name, area.At, area.ListHere(area.NumberHere(field.Value.X), area.NumberHere(field.Value.Z))))])
            : area)]);

    private const float SIZE_HEIGHT = 200;               // units; of what is written as flat

    private static ContentNode InUnits(ContentNode value, Vector3 v) => value.ListHere(value.NumberHere(v.X), value.NumberHere(v.Y), value.NumberHere(v.Z));
}
