/// <summary>Somebody's place in a tournament. Saved under these names.</summary>
public sealed class TournamentRankData
{
    /// <summary>From 1; 0 when it isn't known.</summary>
    public int rank;
    public string? name;
    public int score;
    public string? date;
    /// <summary>1 to 4.</summary>
    public int tournamentStage;
    public int totalPlayers;
    public int prize;

    public TournamentRankData() { }

    public TournamentRankData(int rank, string? name, int score, string? date, int tournamentStage, int totalPlayers) =>
        (this.rank, this.name, this.score, this.date, this.tournamentStage, this.totalPlayers) = (rank, name, score, date, tournamentStage, totalPlayers);
}
