namespace Corvane.Engine;

/// <summary>Builds the drawn parts of objects that name a "figure".</summary>
internal sealed class FigureMaker(ContentLibrary library, Mistakes mistakes)
{
    /// <summary>Whose leaves the plants of a scene wear, as drawings name them: the first that a drawing has. Without any, it stays as it is drawn.</summary>
    public string[] Leaves { get; set; } = [];

    public void Build(SceneObject o, ContentNode name)
    {
        if (Find(name.Text) is { } figure) FigureTree.Build(o, figure);
        else mistakes.Add(name, $"no drawing \"{name.Text}\"{Spelling.Suggest(name.Text, library.FigureNames)}");
    }

    /// <summary>A whole drawing, or one picture of a sheet: "decals/fern".</summary>
    private Figure? Find(string name)
    {
        if (library.FindFigure(name) is { } figure) return figure;
        return library.FindSprite(name) is { } sprite ? new(name, [new("picture", -1, default, sprite, new Dictionary<string, Sprite>())], []) : null;
    }

    /// <summary>"tree" is "tree-swamp" there, and "decals/fern" is "decals-swamp/fern".</summary>
    public Figure Dress(Figure figure)
    {
        int slash = figure.Name.IndexOf('/');
        foreach (string leaves in Leaves)
            if (Find(figure.Name.Insert(slash < 0 ? figure.Name.Length : slash, "-" + leaves)) is { } dressed) return dressed;
        return figure;
    }

    /// <summary>What no class of the game moves shows at least that it lives.</summary>
    public static void LetIdle(SceneObject root)
    {
        if (!IsMoved(root)) Play(root, "Idle");
    }

    private static bool IsMoved(SceneObject o)
    {
        foreach (var component in o.Components)
            if (component is Behaviour and not (FigureTree or Animator)) return true;
        foreach (var child in o.Children)
            if (IsMoved(child)) return true;
        return false;
    }

    private static void Play(SceneObject o, string clip)
    {
        if (o.Find<FigureTree>() is { } tree && o.Find<Animator>() is null && tree.Figure.Clips.ContainsKey(clip))
            ContentField.Of(typeof(Animator), "start")!.Set(o.Add(typeof(Animator)), clip);
        foreach (var child in o.Children) Play(child, clip);
    }

    // ---- what lies on the ground is drawn before all that stands

    public static void LayDown(SceneObject o, Placement? placement)
    {
        if (placement is not null && OrderOf(placement) is var order and not 0) LayDown(o, order);
    }

    private static void LayDown(SceneObject o, int order)
    {
        foreach (var component in o.Components)
            if (component is Renderer { SortingOrder: 0 } renderer) renderer.SortingOrder = order;
        foreach (var child in o.Children) LayDown(child, order);
    }

    public static int OrderOf(Placement placement) =>
        placement.Under ? LevelGrid.UNDER_WATER_ORDER : placement.Deck is not null ? LevelGrid.DECK_ORDER : placement.Flat ? LevelGrid.FLAT_ORDER : 0;
}
