/// <summary>"gallery bug reports": sends the same report at each level, so only the first of a day goes out.</summary>
public sealed class TestBugReport : LogScreen
{
    private const string MESSAGE = "Isso é só uma mensagem de teste";

    [Content("a gameplay state, with single quotes")] private string _gameStateSample = "{'Money':120,'SpecialCoin':3,'SaveSlot':1}";

    public void OnClickSendLog() => Send(BugReportManager.LogType.Log);
    public void OnClickSendWarning() => Send(BugReportManager.LogType.Warning);
    public void OnClickSendError() => Send(BugReportManager.LogType.Error);

    private void Send(BugReportManager.LogType level)
    {
        var state = GameStateManager.Deserialize(GameStateManager.SaveNames.SAVE_GAMEPLAY, _gameStateSample.Replace('\'', '"')) as GameState;
        string trimmed = BugReportManager.FilterGameState(state);
        BugReportManager.Instance.SendLog(MESSAGE, level, trimmed, (success, error) => Log.Info(success ? "<color=green><b>OK!</b></color>" : $"<color=red><b>ERROR! </b></color>{error}"));
    }
}

/// <summary>"gallery analytics": adds events to the batch that is never sent.</summary>
public sealed class AnalyticsTestController : Behaviour
{
    public void OnClickEvent1() => AnalyticsManager.Instance.AddEvent(AnalyticsManager.EventType.GameOver, new() { ["Deaths"] = 8, ["TimeInSeconds"] = 3000 });
    public void OnClickEvent2() => AnalyticsManager.Instance.AddEvent(AnalyticsManager.EventType.ReachLevelEnd, new() { ["Tries"] = 1, ["TimeInSeconds"] = 250 });
}
