using System.Reflection;

namespace Corvane.Game.Tests.Saves;

/// <summary>Until it is disposed of, the game takes itself for another build.</summary>
internal sealed class OtherBuild : IDisposable
{
    private static readonly FieldInfo sNumber = typeof(BuildVersionData).GetField("_buildNumber", BindingFlags.Instance | BindingFlags.NonPublic)!;

    private readonly BuildVersionData mBuild = GameConfigurations.Instance.BuildVersionData;
    private readonly object mNumber;

    public OtherBuild(string number)
    {
        mNumber = sNumber.GetValue(mBuild)!;
        sNumber.SetValue(mBuild, number);
    }

    public void Dispose() => sNumber.SetValue(mBuild, mNumber);

    /// <summary>The document as another build would have signed it.</summary>
    public static string Rewrite(string document, string version) => document.Replace($"\"{AbstractGameState.CurrentStateVersion}\"", $"\"{version}\"");
}
