namespace vorel.Utils;

/// <summary>The world outside of the game. Phones would open links in their apps; on a desktop everything goes to the browser.</summary>
public static class ApplicationExtensions
{
    /// <summary>Shows a web page in the player's browser; nothing else can be opened.</summary>
    public static void OpenURL(string url)
    {
        if (IsWebPage(url)) World.Current.OpenPage(new(url));
        else Log.Warning($"\"{url}\" is no web page and was not opened");
    }

    public static bool IsWebPage(string url) => Uri.TryCreate(url, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp);

    /// <summary>Whether an app of the phone is there.</summary>
    public static bool CheckIfPackageExists(string packageIdentifier) => false;

    /// <summary>Goes to an app if it is there, else to its web page.</summary>
    public static void MakeExternalIntent(string packageIdentifier, string externalUrlCall, string fallbackBrowserUrl) =>
        OpenURL(CheckIfPackageExists(packageIdentifier) ? externalUrlCall : fallbackBrowserUrl);

    internal static void OpenProfilePage(string packageIdentifier, string intentFormat, string urlFormat, string profile)
    {
        profile = Uri.EscapeDataString(profile);
        MakeExternalIntent(packageIdentifier, string.Format(intentFormat, profile), string.Format(urlFormat, profile));
    }

    public static bool IsAmazonDevice() => false;
}
