using Corvane.Content.Sound;

namespace Corvane.Content.Tests.Sound;

public sealed class ScoreReviewTests
{
    private static ScoreReview Review(string section) =>
        new(new Song($"tempo 60\nkey C major\nform A A2\n[A]\n{section}\n[A2 = A]\n", name => new Recipe { Lowest = name == "bass" ? 36 : 60 }));

    [Theory]
    [InlineData("chords | 1 | 4 |\npipe | 3 5 - . | 4 6 - . |\nbass | 1 - - - | 4 - - - |", null)]
    [InlineData("chords | 1 |\npipe | 3 - - . |\nreed | 4 3 - . |", "[A] bar 1: pipe E and reed F clash for 1.0 s")]
    [InlineData("chords | 1 | 1 |\npipe | 3 . . . | 4 - . . |", "[A] bar 2: pipe rests on F, which the chord doesn't have")]
    [InlineData("chords | 1 |\npipe | 1 3' . . |", "[A] bar 1: pipe leaps by 16 semitones")]
    [InlineData("chords | 1 | 1 | 1 |\npipe | 3 - - - | 5 - - - | 3 - - . |", "[A] bar 3: pipe has had no breath for 11 s")]
    [InlineData("chords | 1 | 2 | 3 |\nreed | 5 - . . | 6 - . . | 7 - . . |\nbass | 1 - - . | 2 - - . | 3 - - . |", "[A] bar 3: reed moves with the bass in parallel fifths")]
    [InlineData("chords | 1 | 5 | 1 |\nbass | 1 - - . | 2 - - . | 5 - - . |", "[A] bar 2: the chord stands on its fifth, D, and bass leaps away from it")]
    public void It_names_what_sounds_wrong_with_its_place(string section, string? expected) =>
        Assert.Equal(expected, Review(section).Doubts().FirstOrDefault());

    [Fact]
    public void Only_bars_that_were_not_heard_before_are_new() =>
        Assert.Equal(2 * 4, Review("chords | 1 | 1 | 1 | 1 |\npipe | 1 3 5 . | 1' 3' 5' . | . | 5 3 1 . |").NewSeconds());
}
