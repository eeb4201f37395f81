// STUB: the review prompt is to come.
/// <summary>Asks a player who has seen the end how he liked it.</summary>
public static class InAppReviewView
{
    public static void Initialize() { }
}
