/*
 * Loads the sounds below the content folder; without that folder the library keeps the bank it
 * had.
 */
namespace Corvane.Engine;

public sealed partial class ContentLibrary
{
    public SoundBank Sounds { get; set; } = SoundBank.Empty;

    private void LoadSounds(string folder)
    {
        string sounds = Path.Combine(folder, SoundBank.FOLDER);
        if (Directory.Exists(sounds)) Sounds = SoundBank.Load(sounds);         // tests bring texts alone
    }
}
