using System.Text.RegularExpressions;

namespace Corvane.Engine;

/// <summary>
/// Builds a screen from its description: a flat list of elements on the canvas of 1920 x 1080, back to front, each with a name, a
/// rectangle counted from the upper left corner, and what it shows. docs/content.md explains the form.
/// </summary>
internal sealed partial class ScreenBuilder(ContentLibrary library, InterfaceStyles styles, Mistakes mistakes)
{
    private const float CELL_MARGIN = 0.07f;             // around a picture in a slot, as a share of it

    private static readonly string[] sKeys =
        ["name", "x", "y", "width", "height", "anchor", "in", "picture", "part", "repeat", "round", "text", "style", "grid", "cells", "alpha", "figure", "scale", "origin"];

    /// <summary>Finished elements by name, with their rectangles on the canvas: left, top, right, bottom.</summary>
    private readonly Dictionary<string, (SceneObject Object, Vector4 Box)> mElements = [];

    public SceneObject Read(string name, ContentNode screen)
    {
        mElements.Clear();
        var root = new SceneObject(name);
        root.Add<UiRect>(rect => rect.FillScreen());
        root.Add<Canvas>();
        foreach (var element in screen["elements"]?.Items ?? []) Read(element, root);
        if (screen["clips"] is { } clips && library.FindFigure($"screen/{name}") is { } moves) Animate(root, clips, moves.Clips);
        return root;
    }

    /// <summary>The clips move whole elements, by name; an <see cref="Animator"/> on the screen plays them.</summary>
    private void Animate(SceneObject root, ContentNode at, IReadOnlyDictionary<string, Clip> clips)
    {
        var moved = new List<SceneObject>();
        foreach (var track in clips.Values.SelectMany(clip => clip.Tracks).DistinctBy(track => track.Part))
        {
            if (mElements.TryGetValue(track.Part, out var element)) moved.Add(element.Object);
            else mistakes.Add(at, $"clips move an element \"{track.Part}\", which doesn't exist{Spelling.Suggest(track.Part, mElements.Keys)}");
        }
        foreach (var o in moved)
            if (o.Find<CanvasGroup>() is null && clips.Values.Any(clip => clip.Tracks.Any(track => track.Part == o.Name && track.Alphas.Length > 0))) o.Add<CanvasGroup>();
        FigureTree.Adopt(root, clips, [.. moved]);
    }

    private void Read(ContentNode element, SceneObject root)
    {
        foreach (ref readonly var member in element.Members.AsSpan())
            if (!sKeys.Contains(member.Name)) mistakes.Add(element.KeyOf(member), $"an element has no \"{member.Name}\"{Spelling.Suggest(member.Name, sKeys)}");
        float x = Number(element, "x"), y = Number(element, "y"), width = Number(element, "width"), height = Number(element, "height");
        float[]? grid = element["grid"] is { } steps ? PlainValues.ReadNumbers(steps, 4, 4) : null;
        if (grid is not null) (width, height) = (width + (grid[0] - 1) * grid[2], height + (grid[1] - 1) * grid[3]);

        var (parent, around) = (root, new Vector4(0, 0, Camera.CANVAS_WIDTH, Camera.CANVAS_HEIGHT));
        if (element["in"] is { } owner)
        {
            if (mElements.TryGetValue(owner.Text, out var found)) (parent, around) = found;
            else mistakes.Add(owner, $"no element \"{owner.Text}\" stands before this one{Spelling.Suggest(owner.Text, mElements.Keys)}");
        }
        var o = NewObject(NameOf(element), parent);
        var box = new Vector4(x, y, x + width, y + height);
        mElements[o.Name] = (o, box);
        o.Add<UiRect>(rect => Place(rect, box, around, element["anchor"]));
        if (element["alpha"] is not null) o.Add<CanvasGroup>(group => group.Alpha = Number(element, "alpha"));
        if (element["cells"] is { } cells && grid is null) mistakes.Add(cells, "cells need a grid: [columns, rows, way to the next column, way to the next row]");
        if (element["round"] is not null) o.Add<UiMask>(mask => mask.Radius = Number(element, "round"));

        if (grid is not null) ReadGrid(element, o, grid);
        else if (element["picture"] is { } picture) Show(o, picture, picture.Text, element);
        if (element["figure"] is { } figure) ShowFigure(o, figure, PointOf(element["origin"]), element);
        if (element["text"] is not { } text) return;
        bool isAlone = element["picture"] is null && element["figure"] is null;
        Write(isAlone ? o : Inside("text", o), text, text.Text, element["style"]);
    }

    /// <summary>A name that comes again is counted: "tab", "tab 2", "tab 3".</summary>
    private string NameOf(ContentNode element)
    {
        string name = element["name"]?.Text ?? "";
        if (name == "") mistakes.Add(element, "an element needs a name");
        string free = name;
        for (int i = 2; mElements.ContainsKey(free); i++) free = $"{name} {i}";
        return free;
    }

    private float Number(ContentNode element, string name)
    {
        if (element[name] is { Kind: ContentKind.Number } number) return (float)number.Number;
        mistakes.Add(element[name] ?? element, $"{name}: a number expected");
        return 0;
    }

    private static SceneObject NewObject(string name, SceneObject parent)
    {
        var created = new SceneObject(name) { Layer = parent.Layer };
        created.SetParent(parent, keepPlace: false);
        return created;
    }

    private static SceneObject Inside(string name, SceneObject parent)
    {
        var created = NewObject(name, parent);
        created.Add<UiRect>(rect => rect.Stretch());
        return created;
    }

    /// <param name="anchor">"top-left", "bottom", "middle" and so on, or "stretch" to grow with the parent.</param>
    private void Place(UiRect rect, Vector4 box, Vector4 around, ContentNode? anchor)
    {
        Vector2 middle = new((box.X + box.Z) / 2, (box.Y + box.W) / 2), size = new(box.Z - box.X, box.W - box.Y);
        if (anchor?.Text == "stretch")
        {
            (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
            rect.SetOffsets(new(box.X - around.X, around.W - box.W), new(box.Z - around.Z, around.Y - box.Y));
            return;
        }
        var point = PointOf(anchor);
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (point, point, size);
        rect.AnchoredPosition = new(middle.X - float.Lerp(around.X, around.Z, point.X), float.Lerp(around.W, around.Y, point.Y) - middle.Y);
    }

    /// <summary>"top-left" and the like as a point of a rectangle; its middle for what is placed by the game: in the "world", at the "edge".</summary>
    private Vector2 PointOf(ContentNode? name)
    {
        var point = new Vector2(0.5f);
        foreach (string word in name?.Text.Split('-') ?? [])
        {
            if (word is "left" or "right") point.X = word == "left" ? 0 : 1;
            else if (word is "bottom" or "top") point.Y = word == "bottom" ? 0 : 1;
            else if (word is not ("middle" or "world" or "edge")) mistakes.Add(name!, $"\"{name!.Text}\": combine top, bottom, left, right, or write middle or stretch");
        }
        return point;
    }

    // ---- what an element shows

    private void Show(SceneObject o, ContentNode at, string name, ContentNode? element = null)
    {
        if (library.FindSprite(name) is not { } sprite)
        {
            if (library.FindFigure(name) is not null) ShowFigure(o, at, new(0, 1), element);
            else mistakes.Add(at, $"no picture \"{name}\"");
            return;
        }
        o.Add<UiImage>(image =>
        {
            (image.Sprite, image.KeepsAspect, image.Repeats) = (sprite, true, element?["repeat"] is { IsTrue: true });
            if (element?["part"] is { } part) (image.Fill, image.FillAmount) = (ImageFill.FromLeft, (float)part.Number);
        });
    }

    /// <param name="origin">Where the figure's 0 0 stands in the rectangle.</param>
    private void ShowFigure(SceneObject o, ContentNode name, Vector2 origin, ContentNode? element)
    {
        if (library.FindFigure(name.Text) is not { } figure)
        {
            mistakes.Add(name, $"no figure \"{name.Text}\"");
            return;
        }
        var (drawing, rect) = (NewObject("drawing", o), o.Find<UiRect>()!);
        float scale = element?["scale"] is null ? 1 : Number(element, "scale");
        // The size in the file: a stretched rectangle may already have grown with the screen, but its drawing stays in its middle.
        var size = element is null ? rect.Size : new(Number(element, "width"), Number(element, "height"));
        drawing.LocalScale = new(scale, scale, 1);
        drawing.LocalPosition = new((origin - rect.Pivot) * size, 0);
        FigureTree.Build(drawing, figure);
    }

    private void Write(SceneObject o, ContentNode at, string text, ContentNode? style)
    {
        if (style is null || styles.FindText(style.Text) is not { } found)
        {
            mistakes.Add(style ?? at, $"a text needs a style{(style is null ? "" : $", and there is no \"{style.Text}\"{Spelling.Suggest(style.Text, styles.TextNames)}")}");
            return;
        }
        foreach (Match match in Braces.Matches(text))
            if (match.Value.Contains('/') && library.FindSprite(match.Groups[1].Value) is null) mistakes.Add(at, $"no picture \"{match.Groups[1]}\"");
        o.Add<UiText>(written =>
        {
            found.ApplyTo(written);
            written.Text = Braces.Replace(text, match => match.Value.Contains('/') ? $"<sprite name={match.Groups[1]}>" : $"<key={match.Groups[1]}>");
        });
    }

    [GeneratedRegex(@"\{([^}]+)\}")]
    private static partial Regex Braces { get; }

    // ---- rows and grids

    /// <param name="grid">Columns, rows, and the way from one to the next.</param>
    private void ReadGrid(ContentNode element, SceneObject o, float[] grid)
    {
        Vector2 size = new(Number(element, "width"), Number(element, "height"));
        o.Add<GridLayout>(layout =>
        {
            (layout.CellSize, layout.Columns) = (size, (int)grid[0]);
            layout.Spacing = new(grid[2] == 0 ? 0 : grid[2] - size.X, grid[3] == 0 ? 0 : grid[3] - size.Y);
        });
        var cells = element["cells"]?.Items ?? [];
        for (int i = 0; i < grid[0] * grid[1]; i++)
        {
            var cell = NewObject($"{i + 1}", o);
            cell.Add<UiRect>(rect => rect.SizeDelta = size);
            var contents = i < cells.Length ? cells[i] : null;
            string[] words = contents?.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
            bool isSelected = words.Contains("selected");
            if (element["picture"] is { } picture) Show(cell, picture, isSelected ? picture.Text + "-selected" : picture.Text);
            if (contents is null) continue;
            if (element["style"] is { } style && !contents.Text.Contains('/')) Write(Inside("text", cell), contents, string.Join(' ', words.Where(w => w != "selected")), style);
            else Fill(cell, contents, words, size);
        }
    }

    /// <summary>"items-gems/ruby-3 x12 worn new": a picture, how many there are, and signs in the corners.</summary>
    private void Fill(SceneObject cell, ContentNode at, string[] words, Vector2 size)
    {
        foreach (string word in words)
        {
            if (word.Contains('/'))
            {
                var picture = Inside("picture", cell);
                picture.Find<UiRect>()!.SetOffsets(size * CELL_MARGIN, -size * CELL_MARGIN);
                Show(picture, at, word);
            }
            else if (word[0] == 'x' && int.TryParse(word.AsSpan(1), out _))
            {
                var count = Inside("count", cell);
                count.Find<UiRect>()!.SetOffsets(new(0, 9), new(-8, 0));
                Write(count, at, word[1..], new(at.File, at.At, ContentKind.Text) { Text = "count" });
                if (count.Find<UiText>() is { } text) text.Stand = TextStand.Bottom;
            }
            else if (word is "worn" or "new")
            {
                var sign = NewObject(word, cell);
                bool isNew = word == "new";
                sign.Add<UiRect>(rect =>
                {
                    rect.AnchorMin = rect.AnchorMax = isNew ? Vector2.One : Vector2.Zero;
                    rect.Pivot = new(0, 1);
                    rect.AnchoredPosition = isNew ? new(-40, 8) : new(-4, 38);
                });
                Show(sign, at, $"ui-frame/{word}");
                sign.Find<UiImage>()?.TakeNativeSize();
            }
        }
    }
}
