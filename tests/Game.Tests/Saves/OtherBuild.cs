using System.Reflection;

namespace Corvane.Game.Tests.Saves;

internal static class OtherBuild
{
    private static readonly FieldInfo sNumber = typeof(BuildVersionData).GetField("_buildNumber", BindingFlags.Instance | BindingFlags.NonPublic)!;

    /// <summary>From now to its end, its last save included, the running game takes itself for another build.</summary>
    public static void TakeOver(string number)
    {
        var build = GameConfigurations.Instance.BuildVersionData;
        object before = sNumber.GetValue(build)!;
        sNumber.SetValue(build, number);
        World.Current.Ending += () => sNumber.SetValue(build, before);
    }

    /// <summary>The document as another build would have signed it.</summary>
    public static string Rewrite(string document, string version) => document.Replace($"\"{AbstractGameState.CurrentStateVersion}\"", $"\"{version}\"");
}
