using System.Globalization;
using static vorel.Utils.Library.Constants;

namespace vorel.Utils;

public static class StringExtensions
{
    public static string WithExtension(this string text, string extension) => extension.Contains('.') ? text + extension : $"{text}.{extension}";

    /// <summary>The text must have one.</summary>
    public static string RemoveExtension(this string text) => text[..text.LastIndexOf('.')];

    /// <summary>"hELLO" becomes "Hello".</summary>
    public static string FirstLetterCapital(this string text) => char.ToUpperInvariant(text[0]) + text[1..].ToLowerInvariant();

    public static string[] GetLines(this string text, StringSplitOptions options = StringSplitOptions.None) => text.Split(NewLine, options);

    /// <summary>Empty lines don't count.</summary>
    public static int GetNumberOfLines(this string text) => text.GetLines(StringSplitOptions.RemoveEmptyEntries).Length;

    public static string ConcatenateWithLineBreaks(this IEnumerable<string> values) => string.Join(NewLine, values);

    // ---- prices, as shops write them: "US$ 4.99"

    /// <summary>What stands before the first digit; null when there is no digit.</summary>
    public static string? GetCurrencySymbol(this string priceInString) => FirstDigit(priceInString) is >= 0 and var at ? priceInString[..at] : null;

    /// <summary>The last sign between the digits counts as decimal point, others as separators of thousands; null when it is no number.</summary>
    public static decimal? GetPrice(this string priceInString)
    {
        if (FirstDigit(priceInString) is not (>= 0 and var at)) return null;
        string rest = priceInString[at..];
        if (!decimal.TryParse(rest, out _)) return null;
        int point = Array.FindLastIndex(rest.ToCharArray(), sign => !char.IsNumber(sign));
        if (point < 0) return decimal.Parse(rest);
        string whole = string.Concat(rest[..point].Where(char.IsNumber));
        return decimal.TryParse(whole + CultureInfo.CurrentCulture.NumberFormat.NumberDecimalSeparator + rest[(point + 1)..], out decimal price) ? price : null;
    }

    private static int FirstDigit(string text) => Array.FindIndex(text.ToCharArray(), char.IsNumber);
}
