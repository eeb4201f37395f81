using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Corvane.Engine;

/// <summary>Something that a play script says of the game, like <c>hero.room == 2</c>.</summary>
internal sealed partial record Expectation(string Path, string Operator, string Value)
{
    private const double SAME = 0.001;

    [GeneratedRegex(@"^(\S.*?) (==|!=|<=|>=|<|>|contains) (.+)$")]
    private static partial Regex Form { get; }

    public static Expectation? Parse(string text)
    {
        var match = Form.Match(text);
        return match.Success ? new(match.Groups[1].Value.Trim(), match.Groups[2].Value, match.Groups[3].Value.Trim().Trim('"')) : null;
    }

    public bool Holds(StateTree state, out string found)
    {
        string text = Write(state.Find(Path));
        found = text.Length > 0 ? text : "an empty text";
        if (Operator == "contains") return text.Contains(Value);
        if (IsNumber(text, out double number) && IsNumber(Value, out double wanted)) return Compare(number - wanted);
        return Operator switch
        {
            "==" => text == Value,
            "!=" => text != Value,
            _ => false,                          // texts have no order
        };
    }

    private static string Write(JsonNode? node) => node?.GetValueKind() switch
    {
        null => "none",
        JsonValueKind.True => "true",
        JsonValueKind.False => "false",
        JsonValueKind.Object or JsonValueKind.Array => node.ToJsonString(),
        _ => node.ToString(),
    };

    private bool Compare(double difference) => Operator switch
    {
        "==" => Math.Abs(difference) < SAME,
        "!=" => Math.Abs(difference) >= SAME,
        "<" => difference < 0,
        "<=" => difference <= 0,
        ">" => difference > 0,
        _ => difference >= 0,
    };

    private static bool IsNumber(string text, out double number) => double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number);

    public override string ToString() => $"{Path} {Operator} {Value}";
}
