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

    /// <summary>Offers the games one after the other; answers null when none was taken.</summary>
    public static void ChooseSavedGame(string title, SavedGameMetadata[] games, Action<SavedGameMetadata?> answer)
    {
        if (games is not [var game, .. var others]) answer(null);
        else ConfirmationView.Instance.OpenView(title, $"{game.Filename}\n{game.Description}",
            Text("BUTTON_NO"), () => ChooseSavedGame(title, others, answer), Text("BUTTON_YES"), () => answer(game), 0, true, 0);
    }

    public static void ShowScores((string Board, LeaderboardScore? Best)[] boards, Action onClosed) =>
        ConfirmationView.Instance.OpenView("Leaderboards",
            string.Join('\n', Array.ConvertAll(boards, board => $"{board.Board}: {board.Best?.Value}")), Text("BUTTON_OK"), onClosed, true);

    private static string Text(string key) => GameTexts.GetText(key, LocalizationSheets.UI);
}
