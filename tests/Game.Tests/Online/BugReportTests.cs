using System.Net;
using System.Net.Sockets;
using System.Text;
using static BugReportManager;

namespace Corvane.Game.Tests.Online;

public sealed class BugReportTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery screens");
    private readonly TcpListener mListener = new(IPAddress.Loopback, 0);
    private readonly List<(bool HasArrived, string Error)> mAnswers = [];

    public BugReportTests()
    {
        mListener.Start();
        mGame.World.Settings.Set(WEBHOOK_URL_KEY, $"http://{mListener.LocalEndpoint}/secret");
        WallClock.Set(new(2031, 3, 5, 12, 0, 0));
    }

    public void Dispose()
    {
        mListener.Dispose();
        mGame.Dispose();
    }

    private void Send(string message, LogType type, string? state = null)
    {
        BugReportManager.Instance.SendLog(message, type, state, (hasArrived, error) => mAnswers.Add((hasArrived, error)));
        mGame.TakeErrors();
    }

    /// <summary>Takes one request, answers it, and plays on until the game has heard of that.</summary>
    private string Receive(int status)
    {
        using var client = mListener.AcceptTcpClientAsync().WaitAsync(TimeSpan.FromSeconds(20)).GetAwaiter().GetResult();
        var (request, buffer) = ("", new byte[4096]);
        while (!request.EndsWith("}]}]}") && client.GetStream().Read(buffer) is > 0 and var count) request += Encoding.UTF8.GetString(buffer, 0, count);
        client.GetStream().Write(Encoding.ASCII.GetBytes($"HTTP/1.1 {status} X\r\nContent-Length: 0\r\n\r\n"));
        WaitForAnswer();
        return request;
    }

    private void WaitForAnswer()
    {
        int before = mAnswers.Count;
        Assert.True(SpinWait.SpinUntil(() =>
        {
            mGame.Step();
            return mAnswers.Count > before;
        }, TimeSpan.FromSeconds(20)));
    }

    [Fact]
    public void A_kind_of_report_is_posted_once_a_day_and_the_state_cannot_break_out_of_its_quotes()
    {
        Send("A\nB: C\\D", LogType.Error, "{\"name\":\"O'Hara\"}");
        string request = Receive(200);
        Assert.Contains("Content-Type: application/json", request);
        Assert.Contains("'text': ':no_entry: *ERROR* :no_entry:  A-B  C-D- ChallengeDone-false'}", request);
        Assert.EndsWith("'text': '{\"name\":\"O\\u0027Hara\"}'}]}]}", request);
        Assert.True(mGame.World.Settings.Has("ABCD0503"));

        Send("A\nB: C\\D", LogType.Warning);
        WallClock.Set(new(2031, 3, 6));
        mGame.World.Settings.Set(GameStateManager.CHALLENGE_MARK, 1);
        Send("A-BC-D-more", LogType.Log);
        Assert.Contains("*LOG* :spiral_note_pad:  A-BC-D-more- ChallengeDone-true'", Receive(500));
        Assert.Equal([(true, ""), (false, "HTTP 500")], mAnswers);
    }

    [Fact]
    public void A_report_that_cannot_be_sent_fails_without_naming_the_address()
    {
        mListener.Stop();
        Send("refused", LogType.Log);
        WaitForAnswer();
        mGame.World.Settings.Delete(WEBHOOK_URL_KEY);
        Send("no address", LogType.Log);
        Assert.Equal([(false, "ConnectionError"), (false, "the setting BugReportAddress holds no web address")], mAnswers);
    }

    [Fact]
    public void The_state_of_a_report_is_a_trimmed_copy()
    {
        var game = new GameState(1) { bountyInfos = new(), tournamentStage = 2, Money = 77, MovingPlatformsRevealed = ["a", "b", "c", "d"] };
        for (int i = 1; i <= 7; i++) game.UpdateObjectProgression($"gate {i}", true);
        var copy = (GameState)GameStateManager.Deserialize(GameStateManager.SaveNames.SAVE_GAMEPLAY, FilterGameState(game))!;
        Assert.Equal((77, 0, null, "bcd"), (copy.Money, copy.tournamentStage, copy.bountyInfos, string.Concat(copy.MovingPlatformsRevealed)));
        Assert.Equal((5, false, true), (copy.ObjectsProgression.Count, Has("gate 2"), Has("gate 3")));
        Assert.Equal((7, 2, ""), (game.ObjectsProgression.Count, game.tournamentStage, FilterGameState(null)));

        bool Has(string id) => copy.GetObjectProgressionSerializable(id) is not null;
    }

    [Fact]
    public void Analytics_are_collected_and_shown_for_three_seconds()
    {
        for (int i = 0; i < 51; i++) AnalyticsManager.Instance.AddEvent(AnalyticsManager.EventType.GameOver, []);
        mGame.Run(2.9f);
        var overlay = mGame.Find<AnalyticsTestCanvas>();
        mGame.Run(0.2f);
        Assert.Equal((51, false), (AnalyticsManager.Instance.BatchedRecords.Count, overlay.Object.Active));
    }
}
