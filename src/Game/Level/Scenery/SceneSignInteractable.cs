namespace vorel.Corvane.Props;

public enum SignpostDirections { Top, TopLeft, Left, BottomLeft, Bottom, BottomRight, Right, TopRight }

public static class SignpostDirectionHelper
{
    private static readonly string[] sIds = ["t", "tl", "l", "bl", "b", "br", "r", "tr"];

    /// <summary>As scenes write them, in the order of the values.</summary>
    internal static readonly string[] WORDS = ["up", "up left", "left", "down left", "down", "down right", "right", "up right"];

    /// <summary>The name of its arrow among the pictures that texts can show.</summary>
    public static string GetId(this SignpostDirections direction) => sIds[(int)direction];

    /// <summary>How far a board is turned upwards; degrees. One that stood straight up would hide behind the post.</summary>
    internal static float Rise(this SignpostDirections direction) => direction switch
    {
        SignpostDirections.Top => 60,
        SignpostDirections.TopLeft or SignpostDirections.TopRight => 30,
        SignpostDirections.BottomLeft or SignpostDirections.BottomRight => -30,
        SignpostDirections.Bottom => -60,
        _ => 0,
    };
}

[ContentData]
public sealed class SignpostLine
{
    [Content("up, down, left, right, or up left and its like")] private string _direction = "";
    [Content] private AreaData _area = null!;

    public SignpostDirections Direction => (SignpostDirections)Array.IndexOf(SignpostDirectionHelper.WORDS, _direction);
    public AreaData Area => _area;

    internal string? Mistake => Direction < 0 ? $"a signpost can't show \"{_direction}\": write one of {string.Join(", ", SignpostDirectionHelper.WORDS)}" : null;
}

/// <summary>A signpost: one line for each way, with an arrow and the name of the area that lies there.</summary>
public sealed class SceneSignInteractable : Behaviour, IInteractable
{
    [Content] public SignpostLine[] Content { get; private set; } = [];

    public int GetPriority() => 1;
    public bool ObjectFocusIn() => true;
    public bool ObjectFocusOut() => true;

    public bool TryPlayerInteracted()
    {
        string text = string.Join('\n', Content.Select(line => $"<sprite name={line.Direction.GetId()}> {line.Area.Name}"));
        DialogManager.StartDialog([new(text, speaker: null, formatText: false)], LocalizationSheets.Default, pauseGame: true);
        return true;
    }

    protected override void OnAuthored(Action<string> complain)
    {
        foreach (var line in Content)
            if (line?.Mistake is { } mistake) complain(mistake);
        if (FindBelow<FigureTree>() is not { } post) return;
        var ways = Array.ConvertAll(Content, static line => line.Direction);
        Array.Sort(ways, static (a, b) => b.Rise().CompareTo(a.Rise()));
        for (int i = 0; post.Part($"board-{i + 1}") is { } board; i++)
        {
            board.Active = i < ways.Length;
            if (board.Active) Turn(board, ways[i], isOdd: i % 2 == 1);
        }
    }

    /// <summary>The boards look left as they are drawn. They hang from the one that points up to the one that points down.</summary>
    private static void Turn(SceneObject board, SignpostDirections way, bool isOdd)
    {
        bool looksRight = way is SignpostDirections.TopRight or SignpostDirections.Right or SignpostDirections.BottomRight
            || !isOdd && way is (SignpostDirections.Top or SignpostDirections.Bottom);
        board.LocalScale = new(looksRight ? -1 : 1, 1, 1);
        board.LocalEulerAngles = new(0, 0, looksRight ? way.Rise() : -way.Rise());
    }
}
