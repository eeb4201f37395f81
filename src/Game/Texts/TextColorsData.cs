/// <summary>The colours of texts by name. Texts use them as well: "@red so@".</summary>
public sealed class TextColorsData : Asset
{
    public enum ColorID { DarkGray, MediumGray, LightGray, ExtraLightGray, LightBlue }

    private static readonly Color sMissing = new(1, 0, 1);

    [Content] private Dictionary<ColorID, Color> _colors = [];
    [Content("for texts and menus")] private Dictionary<string, Color> _customColors = [];

    /// <summary>Magenta when it is missing.</summary>
    public Color GetColor(ColorID color) => _colors.GetValueOrDefault(color, sMissing);

    /// <summary>In capitals or not. Magenta when it is missing.</summary>
    public Color GetCustomColor(string key)
    {
        foreach (var (name, color) in _customColors)
            if (name.Equals(key, StringComparison.OrdinalIgnoreCase)) return color;
        return sMissing;
    }

    protected override void OnAuthored(Action<string> complain)
    {
        foreach (var color in Enum.GetValues<ColorID>())
            if (!_colors.ContainsKey(color)) complain($"colors has no {color}");
        foreach (string asked in (string[])["red", "blue"])
            if (GetCustomColor(asked) == sMissing) complain($"customColors has no \"{asked}\", which menus ask for");
    }
}
