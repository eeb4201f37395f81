using Corvane.Content.Art;
using Corvane.Content.Sound;

namespace Corvane.Content;

/// <summary>Finds every mistake in content/ without building it.</summary>
internal static class ContentCheck
{
    public static void Run(string source, Mistakes mistakes)
    {
        ArtCheck.Run(source, mistakes);
        SoundBuild.Check(source, mistakes);
    }
}
