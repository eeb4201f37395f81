namespace Corvane.Engine;

public sealed partial class ContentLibrary
{
    public SoundBank Sounds { get; init; } = SoundBank.Empty;
}
