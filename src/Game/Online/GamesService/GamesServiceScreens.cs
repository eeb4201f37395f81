/// <summary>What a platform's games service would draw by itself.</summary>
public static class GamesServiceScreens
{
    /// <param name="records">By the service's ids; one that was never reported has no record.</param>
    public static void ShowAchievements(IReadOnlyDictionary<string, AchievementRecord> records) => AchievementsView.Open(records);

    /// <summary>Only the first time that the account unlocks it.</summary>
    public static void ShowUnlocked(string achievementId)
    {
        if (AchievementHelper.FromID(achievementId) is var achievement and not Achievements.None) AchievementSign.Announce(achievement);
    }

    // ---- only developer scenes come here

    /// <summary>Offers the games one after the other, and a new one at the end; answers null when none was taken.</summary>
    public static void ChooseSavedGame(string title, SavedGameMetadata[] games, SavedGameMetadata newGame, Action<SavedGameMetadata> delete, Action<SavedGameMetadata?> answer)
    {
        if (games.Length == 0) ConfirmationView.Instance.OpenView(title, $"New: {newGame.Filename}", Text("BUTTON_NO"), () => answer(null), Text("BUTTON_YES"), () => answer(newGame), 0, true, 0);
        else ConfirmationView.Instance.OpenView(title, $"{games[0].Filename}\n{games[0].Description}",
            Text("BUTTON_NO"), OfferOthers, Text("BUTTON_DELETE"), Delete, Text("BUTTON_YES"), () => answer(games[0]), true);

        void OfferOthers() => ChooseSavedGame(title, games[1..], newGame, delete, answer);

        void Delete()
        {
            delete(games[0]);
            OfferOthers();
        }
    }

    public static void ShowScores((string Board, LeaderboardScore? Best)[] boards, Action onClosed) =>
        ConfirmationView.Instance.OpenView("Leaderboards",
            string.Join('\n', Array.ConvertAll(boards, board => $"{board.Board}: {board.Best?.Value}")), Text("BUTTON_OK"), onClosed, true);

    private static string Text(string key) => GameTexts.GetText(key, LocalizationSheets.UI);
}
