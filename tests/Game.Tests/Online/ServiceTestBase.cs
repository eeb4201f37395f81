using System.Reflection;

namespace Corvane.Game.Tests.Online;

/// <summary>What a service does with a request instead of serving it. One that is held is served by <see cref="Troubles.Release"/>, or never.</summary>
public enum Fault { None, Fails, Throws, Held }

/// <summary>Notes the requests to a service, and says which of them go wrong.</summary>
public sealed class Troubles
{
    private readonly List<Action> mHeld = [];

    public List<string> Requests { get; } = [];
    public string Request { get; set; } = "";
    public Fault Fault { get; set; }

    public void Meet(string request, Action serve, Action fail)
    {
        Requests.Add(request);
        switch (request.StartsWith(Request) ? Fault : Fault.None)
        {
            case Fault.None: serve(); break;
            case Fault.Fails: World.Current.Tasks.Start(Later(fail)); break;
            case Fault.Throws: throw new IOException("the line is dead");
            case Fault.Held: mHeld.Add(serve); break;
        }
    }

    private static IEnumerator<Wait> Later(Action action)
    {
        yield return Wait.Frame;
        action();
    }

    public void Release()
    {
        Fault = Fault.None;
        mHeld.ForEach(serve => serve());
        mHeld.Clear();
    }
}

/// <summary>The real services in the test's data folder, behind a line that can be made to fail. The account is Ana's, u77.</summary>
public abstract class ServiceTestBase : IDisposable
{
    internal sealed class TroubledBackend(IBackend real, Troubles troubles) : IBackend
    {
        public void Send<TResult>(BackendRequest<TResult> request, Action<TResult> onResult, Action<BackendError> onError) =>
            troubles.Meet(Describe(request), () => real.Send(request, onResult, onError), () => onError(new(BackendErrorCode.ServiceUnavailable, "down")));

        public void Finish() => real.Finish();

        private static string Describe(object request) => request switch
        {
            LoginWithCustomIDRequest login => $"Login {login.CustomId}",
            UpdateUserTitleDisplayNameRequest name => $"Name {name.DisplayName}",
            GetLeaderboardRequest board => $"Board {board.StatisticName} {board.StartPosition} {board.MaxResultsCount}",
            UpdatePlayerStatisticsRequest update => "Write " + string.Join(' ', update.Statistics.Select(statistic => $"{statistic.StatisticName}={statistic.Value}")),
            _ => request.GetType().Name[..^"Request".Length],
        };
    }

    public class TroubledGames : DispatchProxy
    {
        public IGamesService Real { get; set; } = null!;
        public Troubles Troubles { get; set; } = null!;

        protected override object? Invoke(MethodInfo? method, object?[]? args)
        {
            if (method!.IsSpecialName) return Real.User is null ? null : new UserProfile("u77", "Ana");
            if (args is []) return method.Invoke(Real, args);
            Troubles.Meet($"{method.Name} {(args![0] as SavedGameMetadata)?.Filename ?? args[0] as string}", () => method.Invoke(Real, args), () =>
            {
                if (args[^1] is Action<SignInStatus> signIn) signIn(SignInStatus.Canceled);
                else ((Delegate)args[^1]!).DynamicInvoke(SavedGameRequestStatus.InternalError, null);
            });
            return null;
        }
    }

    protected static readonly DateTime Morning = new(2031, 5, 4, 10, 20, 30), Midnight = new(2031, 5, 5);

    protected ServiceTestBase(string scene = "gallery layers")
    {
        Game = new(() => GameHost.Begin(scene: scene));
        Game.World.Settings.Set(MainMenuManager.AUTOSAVE_NOTICE_SEEN, 1);
        WallClock.Set(Morning);
        Restart();
    }

    protected HeadlessGame Game { get; }
    protected Troubles Backend { get; } = new();
    protected Troubles Games { get; } = new();

    /// <summary>New services on the same files, and nobody signed in.</summary>
    protected void Restart()
    {
        OnlineServices.Finish();
        var folder = new ServiceFolder(Game.World.Data.In("Cloud"), isChosenByPlayer: false);
        OnlineServices.Backend = new TroubledBackend(new DiskBackend(folder), Backend);
        OnlineServices.Games = DispatchProxy.Create<IGamesService, TroubledGames>();
        var games = (TroubledGames)OnlineServices.Games;
        (games.Real, games.Troubles) = (new DiskGamesService(folder), Games);
    }

    public void Dispose() => Game.Dispose();

    protected static GameState Play(int slot)
    {
        GameStateManager.AssignGameState(GameStateManager.NewGame(slot));
        return GameStateManager.ActiveGameState!;
    }

    protected T Await<T>(Action<Action<T>> ask)
    {
        var answers = new List<T>();
        ask(answers.Add);
        Game.RunUntil(() => answers.Count > 0, ServiceRequest.TIMEOUT + 1);
        return Assert.Single(answers);
    }

    protected (TStatus Status, T Result) Await<TStatus, T>(Action<Action<TStatus, T>> ask) => Await<(TStatus, T)>(answer => ask((status, result) => answer((status, result))));

    protected string? Document(string name) => Await<SavedGameRequestStatus, string?>(answer => GooglePlayGamesManager.LoadData(name, answer)).Result;

    protected void PutDocument(string name, string text) =>
        Await<SavedGameRequestStatus, SavedGameMetadata?>(answer => GooglePlayGamesManager.SaveData(name, text, TimeSpan.Zero, "", null, answer));

    /// <param name="age">Seconds before this morning at which it was saved.</param>
    protected static Dictionary<GameStateManager.SaveNames, AbstractGameState> SavedGame(int slot, int money, int age = 0)
    {
        var states = GameStateManager.NewGame(slot);
        ((GameState)states[GameStateManager.SaveNames.SAVE_GAMEPLAY]).Money = money;
        ((GameState_Time)states[GameStateManager.SaveNames.SAVE_TIME]).LastSaveTimestamp = Morning.AddSeconds(-age);
        return states;
    }

    protected int? MoneyInCloud(int slot) =>
        (GameStateManager.DeserializeCloudSingleJson(Document(GameStateManager.GetCloudSaveID(slot))!)[GameStateManager.SaveNames.SAVE_GAMEPLAY] as GameState)?.Money;
}
