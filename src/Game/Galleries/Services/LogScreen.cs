using System.Collections.Concurrent;

/// <summary>A developer screen whose buttons call a service by hand. It shows everything that is logged.</summary>
public abstract class LogScreen : Behaviour
{
    private const int LINES_SHOWN = 36;

    [Content] private UiText _logText = null!;
    [Content("covers the screen while an answer is awaited")] private SceneObject _waitingServerScreen = null!;

    private readonly ConcurrentQueue<string> mUnread = new();    // any thread may log
    private readonly Queue<string> mLines = new();

    protected bool IsWaitingServer { get => _waitingServerScreen.Active; set => _waitingServerScreen.Active = value; }

    protected override void OnFirstFrame()
    {
        Log.Written += OnLogged;
        IsWaitingServer = false;
        World.State.Add("gallery", () => new { Log = _logText.Text, Waiting = IsWaitingServer });
    }

    protected override void OnDestroyed() => Log.Written -= OnLogged;

    // Texts on the screen know colours only by number.
    private void OnLogged(LogLine line) =>
        mUnread.Enqueue(line.Text.Replace("<color=green>", "<color=#9df08a>").Replace("<color=red>", "<color=#ff9a8a>").Replace("<color=yellow>", "<color=#ffe27a>"));

    protected override void OnFrame()
    {
        if (mUnread.IsEmpty) return;
        while (mUnread.TryDequeue(out string? text))
            foreach (string line in text.Split('\n')) mLines.Enqueue(line);
        while (mLines.Count > LINES_SHOWN) mLines.Dequeue();
        _logText.Text = string.Join('\n', mLines);
    }

    public void OnClickClearLog()
    {
        mLines.Clear();
        _logText.Text = "";
    }

    public void OnClickCloseWaitingScreen() => IsWaitingServer = false;
}

/// <summary>For developer scenes that have no hero.</summary>
public sealed class WithoutHud : Behaviour
{
    protected override void OnFirstFrame() => OnScreenController.HideStacked(this);
}
