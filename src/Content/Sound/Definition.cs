using System.Text.Json;
using System.Text.Json.Nodes;

namespace Corvane.Content.Sound;

/// <summary>One entry of a definition file, and where it stands.</summary>
internal sealed record Definition(string Name, string File, int Line, JsonObject Value)
{
    /// <summary>All entries of a file. Whatever is wrong goes to the mistakes.</summary>
    public static List<Definition> ReadAll(string file, Mistakes mistakes)
    {
        var found = new List<Definition>();
        byte[] text = System.IO.File.ReadAllBytes(file);
        try
        {
            var all = JsonNode.Parse(text, documentOptions: new() { AllowDuplicateProperties = false, CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true })!.AsObject();
            var reader = new Utf8JsonReader(text, JsonLines.Format);
            var lines = new JsonLines(text);
            while (reader.Read())
            {
                if (reader.TokenType != JsonTokenType.PropertyName || reader.CurrentDepth != 1) continue;
                string name = reader.GetString()!;
                int line = lines.At(reader);
                if (all[name] is JsonObject value) found.Add(new(name, file, line, value));
                else mistakes.Add(file, line, $"behind \"{name}\" belongs an object: {{ ... }}");
            }
        }
        catch (JsonException problem)
        {
            mistakes.Add(file, (int)(problem.LineNumber ?? -1) + 1, Tell(problem));
        }
        return found;
    }

    /// <summary>The library's message without its own account of the place.</summary>
    public static string Tell(JsonException problem) => problem.Message.Split(" Path:")[0].Split(" LineNumber:")[0];
}
