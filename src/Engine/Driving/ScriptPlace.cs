namespace Corvane.Engine;

/// <summary>Where a step of a play script points: a place of the picture, or an element of a screen by its name.</summary>
/// <param name="At">From the picture's upper left corner, or from the middle of the element.</param>
internal sealed record ScriptPlace(string Element, Vector2 At)
{
    /// <summary>"960 540", "play" or "touch/walk" (in "touch"), or "touch/walk 80 0" for 80 further right.</summary>
    public static ScriptPlace? Parse(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length >= 2 && PlayScript.ReadNumber(words[^2]) is { } x && PlayScript.ReadNumber(words[^1]) is { } y) return new(string.Join(' ', words[..^2]), new(x, y));
        return text.Any(char.IsLetter) ? new(string.Join(' ', words), default) : null;
    }

    /// <summary>In a picture of 1920 x 1080, from its upper left corner; null as long as the element isn't shown.</summary>
    public Vector2? In(World world) => Element.Length == 0 ? At : At + MiddleOf(world);

    private static bool IsMeant(SceneObject? at, string path)
    {
        int slash = path.LastIndexOf('/');
        return at is not null && at.Name == path[(slash + 1)..] && (slash < 0 || IsMeant(at.Parent, path[..slash]));
    }

    private Vector2? MiddleOf(World world)
    {
        var elements = new List<UiRect>();
        world.FindAll(elements);
        foreach (var element in elements)
            if (IsMeant(element.Object, Element) && world.Ui.PlaceOf(element) is { } place) return Hands.PlaceOf(place);
        return null;
    }
}
