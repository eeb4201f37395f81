using System.Diagnostics;

namespace Corvane.Engine;

/// <summary>
/// A scene on its way. Its file is read on another thread; then <see cref="Build"/> makes its objects, in slices between the frames of
/// a loading screen or all at once. <see cref="World.OpenScene(SceneLoading)"/> brings them to life.
/// </summary>
public sealed class SceneLoading
{
    private readonly Task<SceneFile> mFile;
    private readonly Func<SceneFile, SceneBuilder> mBegin;
    private SceneBuilder? mBuilder;
    private IEnumerator<bool>? mSteps;

    internal SceneLoading(string name, Task<SceneFile> file, Func<SceneFile, SceneBuilder> begin) => (Name, mFile, mBegin) = (name, file, begin);

    public string Name { get; }
    public bool IsDone { get; private set; }

    /// <summary>Its objects, finished but not alive yet.</summary>
    public IReadOnlyList<SceneObject> Objects => IsDone ? mBuilder!.Roots : throw new InvalidOperationException($"scene \"{Name}\" is not built yet: call Build until it says true");

    /// <summary>For the content check, which looks at the map as well.</summary>
    internal SceneBuilder Builder => mBuilder!;

    /// <summary>Goes on building for a while. True when everything stands.</summary>
    public bool Build(double milliseconds = double.PositiveInfinity)
    {
        if (IsDone) return true;
        if (!mFile.IsCompleted && double.IsFinite(milliseconds)) return false;
        long start = Stopwatch.GetTimestamp();
        mBuilder ??= mBegin(mFile.GetAwaiter().GetResult());
        mSteps ??= mBuilder.Steps().GetEnumerator();
        try
        {
            while (mSteps.MoveNext())
                if (Stopwatch.GetElapsedTime(start).TotalMilliseconds > milliseconds) return false;
        }
        catch
        {
            (mBuilder, mSteps) = (null, null);           // or the next call would take the half that stands for the whole
            throw;
        }
        return IsDone = true;
    }
}
