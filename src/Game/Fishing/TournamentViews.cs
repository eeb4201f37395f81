// STUB: the screens of the fishing tournament are to come.

public static class TournamentCategoryAndPrizeView
{
    public static void Initialize() { }
}

public static class TournamentRankingPreviewView
{
    public static void Initialize() { }
}

public static class TournamentTradeFishesView
{
    public static void Initialize() { }
}

public static class TournamentFinalResultsView
{
    public static void Initialize() { }
}

public static class TournamentSubmitView
{
    public static void Initialize() { }
}
