namespace Corvane.Content;

/// <summary>Writes what content can set, as Markdown: the classes and their members, with the meanings that stand in the code.</summary>
internal static class FieldList
{
    public static void Write(TextWriter to, string wanted)
    {
        var classes = ContentClass.All(TextCheck.Game).Where(c => c.Name.Contains(wanted, StringComparison.OrdinalIgnoreCase)).ToList();
        foreach (var kind in classes.GroupBy(c => c.Kind).OrderBy(k => k.Key))
        {
            to.WriteLine($"# {char.ToUpperInvariant(kind.Key[0])}{kind.Key[1..]}\n");
            foreach (var known in kind)
            {
                to.WriteLine($"## {known.Name} ({known.Base})");
                foreach (var field in known.Fields)
                    to.WriteLine($"- `{field.Name}`{(field.IsRequired ? " (needed)" : "")}: {field.Type}{(field.About.Length > 0 ? $"; {field.About}" : "")}");
                to.WriteLine();
            }
        }
        if (classes.Count == 0) to.WriteLine($"no class has \"{wanted}\" in its name");
    }
}
