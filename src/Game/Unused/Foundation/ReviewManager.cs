namespace vorel.Utils.Review;

/// <summary>A way to let the player rate the game.</summary>
public interface IReviewMethod
{
    bool IsMakingReview { get; }
    void OpenIntent();
}

/// <summary>Holds the one way of rating that is installed.</summary>
public static class ReviewManager
{
    private static IReviewMethod? sReviewMethod;

    static ReviewManager() => ProcessState.OnReset(() => sReviewMethod = null);

    public static bool HasReviewMethod => sReviewMethod is not null;
    public static bool IsMakingReview => sReviewMethod is { IsMakingReview: true };

    public static void SetReviewMethod(IReviewMethod method) => sReviewMethod = method;

    public static void OpenIntent() => (sReviewMethod ?? throw new InvalidOperationException("no review method is installed: call SetReviewMethod first")).OpenIntent();
}

/// <summary>Opens the game's page in a store.</summary>
/// <param name="urlFormat">With {0} for the game.</param>
public sealed class WebsiteReviewMethod(string urlFormat, string gameId) : IReviewMethod
{
    public bool IsMakingReview { get; private set; }

    public void OpenIntent()
    {
        IsMakingReview = true;
        ApplicationExtensions.OpenURL(urlFormat.Replace("{0}", Uri.EscapeDataString(gameId)));
    }

    public void ResetIsMakingReview() => IsMakingReview = false;
}
