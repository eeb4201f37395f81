using static DifficultyHelper;

namespace Corvane.Pilot;

/// <summary>How the same scripts are played.</summary>
/// <param name="Difficulty">Chosen at the title, for a new game.</param>
/// <param name="IsClumsy">See <see cref="Mishaps"/>.</param>
/// <param name="HasThumbs">See <see cref="Thumbs"/>.</param>
internal sealed record Manner(DifficultyLevels Difficulty = DifficultyLevels.Normal, bool IsClumsy = false, bool HasThumbs = false)
{
    /// <param name="words">Of the start option, with commas between them.</param>
    public static Manner Parse(string words) => words.Split(',', StringSplitOptions.RemoveEmptyEntries).Aggregate(new Manner(), (manner, word) => word switch
    {
        "easy" => manner with { Difficulty = DifficultyLevels.Easy },
        "normal" => manner with { Difficulty = DifficultyLevels.Normal },
        "hard" => manner with { Difficulty = DifficultyLevels.Hard },
        "clumsy" => manner with { IsClumsy = true },
        "thumbs" => manner with { HasThumbs = true },
        _ => throw new PlayFailure($"--pilot doesn't know \"{word}\": write easy, normal, hard, clumsy or thumbs"),
    });
}
