using System.Diagnostics;

namespace Corvane.Game.Tests.Saves;

/// <summary>
/// A process that does nothing but save, so that a test can kill it at any moment. It is this very test assembly, started as a program.
/// </summary>
public static class CrashWriter
{
    private const int SLOT = 1;

    public static void Main(string[] args)
    {
        if (args is not [var folder, var first]) return;
        var files = new SaveFiles(folder);
        for (int number = int.Parse(first); ; number++)
            files.Write(GameStateManager.SaveNames.SAVE_GAMEPLAY, SLOT, Document(number), new DateTime(2024, 1, 1).AddSeconds(number));
    }

    // Its last number proves that it is whole.
    private static string Document(int number) => $"{number} {new string('.', 300_000)} {number}";

    /// <summary>Starts the writer, kills it in the middle, and answers with the number of the newest save.</summary>
    public static int KilledAfter(string folder, int first, TimeSpan time)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(CrashWriter).Assembly.Location, folder, first.ToString()]);
        using (var writer = Process.Start(start)!)
        {
            while (NewestOf(folder) < first)
            {
                Assert.False(writer.HasExited, "the writer has ended by itself");
                Thread.Sleep(1);
            }
            Thread.Sleep(time);
            writer.Kill();
            writer.WaitForExit();
        }
        return NewestOf(folder);
    }

    private static int NewestOf(string folder)
    {
        string[] files = new SaveFiles(folder).GetAllSaveFiles(GameStateManager.SaveNames.SAVE_GAMEPLAY, SLOT);
        for (int i = files.Length - 1; i >= 0; i--)
        {
            try
            {
                string[] words = SaveFiles.Read(files[i]).Split(' ');
                Assert.Equal((3, words[0]), (words.Length, words[^1]));
                return int.Parse(words[0]);
            }
            catch (FileNotFoundException) { }              // the writer has just replaced it by newer ones
        }
        return -1;
    }
}
