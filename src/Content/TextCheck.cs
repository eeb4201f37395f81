using System.Reflection;
using Corvane.Content.Levels;

namespace Corvane.Content;

/// <summary>Reads all templates, data and scenes as the game does, and asks every component what it thinks of its fields.</summary>
internal static class TextCheck
{
    /// <summary>Where the classes are that content names.</summary>
    public static Assembly Game => Assembly.Load("Corvane.Game");

    public static void Run(string source, string output, Mistakes mistakes)
    {
        // Texts name drawings, so those must be built; that takes no time unless something has changed.
        if (!ContentBuild.Run(source, output, mistakes)) return;
        foreach (var mistake in ContentLibrary.FindMistakes(output, [Game], (library, scenes) =>
        {
            LevelRules.Check(scenes);
            LevelRules.CheckCover(library);
            NameRules.Check(library, scenes);
            QuestRules.Check(library, scenes);
            CodeRules.CheckPools(library, source, mistakes);
            CodeRules.CheckClipEvents(library, scenes, source, mistakes);
            CodeRules.CheckEverythingStands(library, scenes, source, mistakes);
            CodeRules.CheckEnemies(library);
        }))
            mistakes.Add(Path.Combine(source, mistake.File), mistake.Line, mistake.Text, mistake.Column);
    }
}
