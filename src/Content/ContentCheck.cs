using Corvane.Content.Art;
using Corvane.Content.Sound;

namespace Corvane.Content;

/// <summary>Finds every mistake in content/.</summary>
internal static class ContentCheck
{
    public static void Run(string source, string output, Mistakes mistakes)
    {
        ArtCheck.Run(source, mistakes);
        SoundBuild.Check(source, mistakes);
        TextCheck.Run(source, output, mistakes);
    }
}
