namespace Corvane.Content.Art;

/// <summary>Holds drawings, clips and screens against each other.</summary>
internal static class ArtCheck
{
    public static void Run(string source, Mistakes mistakes)
    {
    }
}
