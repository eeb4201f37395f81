/// <summary>
/// The client of the backend. Operations run one at a time, in the order in which they were asked for; each logs in if need be, makes
/// its requests, and calls its callback exactly once. With <see cref="PlayfabStatus.Error"/> there is no result.
/// </summary>
public static partial class PlayFabManager
{
    public enum PlayfabStatus { Success = 0, Error = 1, TournamentEnded = 2, CannotAccess = 3 }

    private const string SLOT_SEPARATOR = "_ANDROID_";           // in the ids of stored players
    private const int NO_GAME = -1;

    private static readonly Queue<Action> sMethodsOnQueue = new();
    private static bool sIsProcessingMethod;
    private static int? sLoggedInSlot;

    static PlayFabManager() => ProcessState.OnReset(() =>
    {
        sMethodsOnQueue.Clear();
        (sIsProcessingMethod, sLoggedInSlot) = (false, null);
    });

    // ---- the queue

    /// <summary>The running operation. A request that fails ends it, so its steps only say what comes after success.</summary>
    private abstract class Operation
    {
        /// <summary>The game that asked; another may be played by the time its turn comes.</summary>
        public GameState? Game { get; } = GameStateManager.ActiveGameState;

        public int Slot => Game?.SaveSlot ?? NO_GAME;

        public abstract void Fail();

        public void Step(Action step)
        {
            try { step(); }
            catch (Exception e)
            {
                Log.Error("an operation of the backend", e);
                Fail();
            }
        }

        public void Send<TResult>(BackendRequest<TResult> request, Action<TResult> next, Action<BackendError>? onError = null) =>
            ServiceRequest.Send<object>(
                answer => OnlineServices.Backend.Send(request, result => answer(result!), answer),
                failed: new BackendError(BackendErrorCode.ServiceUnavailable, "the request could not be sent"),
                timedOut: new BackendError(BackendErrorCode.Timeout, "the backend did not answer"),
                answer => Step(() =>
                {
                    if (answer is TResult result) next(result);
                    else
                    {
                        onError?.Invoke((BackendError)answer);
                        Fail();
                    }
                }));
    }

    private sealed class Operation<T>(Action<PlayfabStatus, T?>? callback) : Operation
    {
        private bool mHasEnded;

        public void Succeed(T? result = default) => End(PlayfabStatus.Success, result);

        public override void Fail() => End(PlayfabStatus.Error);

        public void End(PlayfabStatus status, T? result = default)
        {
            if (mHasEnded) return;
            mHasEnded = true;
            ServiceRequest.Answer(_ => callback?.Invoke(status, result), status);
            CallNextMethodOnQueue();
        }
    }

    /// <summary>Queues an operation whose steps begin after the usual login.</summary>
    private static void Queue<T>(Action<PlayfabStatus, T?>? callback, Action<Operation<T>> steps) =>
        QueueWithoutLogin(callback, operation => Playfab_Login(operation, () => steps(operation)));

    private static void QueueWithoutLogin<T>(Action<PlayfabStatus, T?>? callback, Action<Operation<T>> steps)
    {
        var operation = new Operation<T>(callback);
        AddMethodOnQueue(() => operation.Step(() => steps(operation)));
    }

    private static Action<PlayfabStatus, EmptyResult?> WithoutResult(Action<PlayfabStatus>? callback) => (status, _) => callback?.Invoke(status);

    private static void AddMethodOnQueue(Action method)
    {
        sMethodsOnQueue.Enqueue(method);
        if (!sIsProcessingMethod) CallNextMethodOnQueue();
    }

    private static void CallNextMethodOnQueue()
    {
        sIsProcessingMethod = sMethodsOnQueue.TryDequeue(out var method);
        method?.Invoke();
    }

    // ---- logins

    public static void Login(Action<PlayfabStatus>? callback) => Queue(WithoutResult(callback), operation => operation.Succeed());

    public static void LoginWithGooglePlayGamesAndCustomId(Action<PlayfabStatus>? callback) => Login(callback);

    /// <summary>As the account itself, not as one of its slots.</summary>
    public static void LoginWithGooglePlayGames(Action<PlayfabStatus>? callback) => QueueWithoutLogin(WithoutResult(callback), operation =>
    {
        if (IsLoggedIn(operation)) operation.Succeed();
        else RequestAccess(operation, (code, userName, _) =>
            SendLogin(operation, new LoginWithGooglePlayGamesServicesRequest(code, TitleId), userName, () => operation.Succeed()));
    });

    public static void LoginWithPcAndCustomId(string id, string username, Action<PlayfabStatus>? callback) => QueueWithoutLogin(WithoutResult(callback), operation =>
    {
        if (IsLoggedIn(operation)) operation.Succeed();
        else Playfab_LoginWithCustomId(operation, id, username, () => operation.Succeed());
    });

    /// <summary>Always fails: there is no such account on this platform.</summary>
    public static void LoginWithGameCenterAndCustomId(Action<PlayfabStatus>? callback) => QueueWithoutLogin(WithoutResult(callback), operation => operation.Fail());

    private static string TitleId => World.Current.Settings.GetText(OnlineServices.TITLE_ID_SETTING);

    /// <summary>Each slot is a player of its own, so a login holds only for the slot that made it.</summary>
    private static bool IsLoggedIn(Operation operation) => sLoggedInSlot == operation.Slot;

    private static void Playfab_Login(Operation operation, Action next)
    {
        if (IsLoggedIn(operation)) next();
        else if (operation.Slot == NO_GAME) operation.Fail();
        else RequestAccess(operation, (_, userName, userId) => Playfab_LoginWithCustomId(operation, userId + SLOT_SEPARATOR + operation.Slot, userName, next));
    }

    private static void RequestAccess(Operation operation, Action<string, string, string> next) =>
        GooglePlayGamesManager.RequestServerSideAccess((code, userName, userId) => operation.Step(() =>
        {
            if (string.IsNullOrWhiteSpace(code) || string.IsNullOrWhiteSpace(userName)) operation.Fail();
            else next(code, userName, userId);
        }));

    private static void Playfab_LoginWithCustomId(Operation operation, string customId, string userName, Action next) =>
        SendLogin(operation, new LoginWithCustomIDRequest(customId, TitleId), userName, next, LogFailedLogin);

    private static void SendLogin(Operation operation, BackendRequest<LoginResult> request, string userName, Action next, Action<BackendError>? onError = null)
    {
        sLoggedInSlot = null;                                    // without an answer, nobody knows whose turn it is at the backend
        operation.Send(request, login =>
        {
            sLoggedInSlot = operation.Slot;
            if (!login.NewlyCreated && !string.IsNullOrWhiteSpace(login.DisplayName)) next();
            else operation.Send(new UpdateUserTitleDisplayNameRequest(userName), _ => next());
        }, onError);
    }

    private static void LogFailedLogin(BackendError error)
    {
        Log.Info($"<color=green>error.HttpStatus: </color>{error.HttpStatus}");
        Log.Info($"<color=green>error.HttpCode: </color>{error.HttpCode}");
        Log.Info($"<color=green>error.ErrorMessage: </color>{error.ErrorMessage}");
        Log.Info($"<color=green>error.ErrorDetails: </color>{error.ErrorDetails}");
        Log.Info($"<color=green>error.Error: </color>{error.Error}");
    }
}
