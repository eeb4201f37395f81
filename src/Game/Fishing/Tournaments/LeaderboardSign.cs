using System.Globalization;

/// <summary>Shows and tells who won the previous tournament, and how the player did. The hero's prize check fills it.</summary>
public sealed class LeaderboardSign : Behaviour, IInteractable
{
    private const string BLANK_NAME = "---", BLANK_SCORE = "---";
    private const int LONGEST_NAME = 18;                         // characters
    private const string NEVER_ENTERED = "TOURNAMENT_BOARD_INTERACT_WHEN_NEVER_ENTER_TOURNAMENT";

    [Content("a cup for each stage")] private Sprite[] _overallSprites = [];
    [Content] private SpriteRenderer _overallIconRenderer = null!;
    [Content] private UiText _firstPlaceNameText = null!;
    [Content] private UiText _firstPlaceScoreAmountText = null!;
    [Content] private UiText _playerNameText = null!;
    [Content] private UiText _playerScoreAmountText = null!;
    [Content("who reads it out; nobody unless set")] private ClassReference? _speakerType;

    private TournamentFirstPlaceAndPlayerData? mResults;

    static LeaderboardSign() => ProcessState.OnReset(() => Instance = null);

    /// <summary>Null in scenes without one.</summary>
    public static LeaderboardSign? Instance { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        _firstPlaceNameText.Text = _playerNameText.Text = BLANK_NAME;
        _firstPlaceScoreAmountText.Text = _playerScoreAmountText.Text = $": {BLANK_SCORE}";
        World.State.Add("leaderboard", () => Instance == this
            ? new { First = _firstPlaceNameText.Text + _firstPlaceScoreAmountText.Text, Player = _playerNameText.Text + _playerScoreAmountText.Text } : null);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void Configure(TournamentFirstPlaceAndPlayerData results)
    {
        mResults = results;
        if (results.FirstPlaceScore > 0)
            (_firstPlaceNameText.Text, _firstPlaceScoreAmountText.Text) = Row(results.FirstPlacePosition, results.FirstPlaceName, results.FirstPlaceScore);
        if (results.PlayerScore > 0 && results.PlayerPosition != results.FirstPlacePosition)
            (_playerNameText.Text, _playerScoreAmountText.Text) = Row(results.PlayerPosition, results.PlayerName, results.PlayerScore);
        _overallIconRenderer.Sprite = _overallSprites[Math.Max(0, results.LastTournamentStage - 1)];
    }

    private static (string Name, string Score) Row(int position, string name, int score) => ($"{position}°- {Fitting(Readable(name))}", $": {score}");

    /// <summary>Names are written by other players: without markup.</summary>
    private static string Readable(string name) => new([.. name.Where(static sign => sign is not ('<' or '>') && !char.IsControl(sign))]);

    /// <summary>No longer than the board is wide.</summary>
    private static string Fitting(string name) => name.Length <= LONGEST_NAME ? name : $"{name[..(LONGEST_NAME - 1)].TrimEnd()}…";

    // ---- reading it

    public int GetPriority() => 2;
    public bool ObjectFocusIn() => true;
    public bool ObjectFocusOut() => true;

    public bool TryPlayerInteracted()
    {
        if (mResults is not null && TextsOf(mResults) is { Count: > 0 } texts)
            DialogManager.StartDialog(texts.ConvertAll(text => new DialogProperties(text, _speakerType?.Type, formatText: false)), LocalizationSheets.Default);
        else ConfirmationView.Instance.OpenView(GameTexts.UI("TOURNAMENT_POPUP_TITLE"), GameTexts.UI(NEVER_ENTERED), GameTexts.UI("BUTTON_OK"), null, returnCallFirstButtonAction: true);
        return true;
    }

    internal static List<string> TextsOf(TournamentFirstPlaceAndPlayerData results)
    {
        bool hasTakenPart = results.PlayerPosition > 0;          // the backend gives place 0 to a player who isn't on the board
        List<string> texts = [];
        if (!string.IsNullOrWhiteSpace(results.FirstPlaceName) && !(hasTakenPart && results.PlayerScore == results.FirstPlaceScore))
            texts.Add(Fill("TOURNAMENT_BOARD_INTERACT_FIRST_PLACE", Readable(results.FirstPlaceName), results.FirstPlaceScore));
        if (hasTakenPart) texts.Add(Fill("TOURNAMENT_BOARD_INTERACT_PLAYER", results.PlayerScore, $"{results.PlayerPosition}°"));
        else if (texts.Count > 0) texts.Add(GameTexts.UI(NEVER_ENTERED));
        return texts;
    }

    /// <summary>Both gaps in one pass: a name may itself look like a gap.</summary>
    private static string Fill(string key, object first, object second) => string.Format(CultureInfo.InvariantCulture, GameTexts.UI(key), first, second);

    protected override void OnAuthored(Action<string> complain)
    {
        if (_overallSprites.Length != TournamentData.STAGES) complain($"needs {TournamentData.STAGES} overallSprites, one for each stage");
    }
}
