// A namespace of their own: the game has Constants too, and tests an Assert.
namespace vorel.Utils.Library;

public static class Assert
{
    /// <summary>States what the reader may rely on; it tests nothing.</summary>
    public static void AssertTrue(bool condition, string msg) { }
}
