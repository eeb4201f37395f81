/*
 * Opens profiles in two social networks: each class picks its own package, intent and URL
 * constants and leaves the opening to ApplicationExtensions, by id or by name.
 */
using static vorel.Utils.Library.Constants;

namespace vorel.Utils;

public static class FacebookExtensions
{
    public static void OpenProfilePage(string profileId) =>
        ApplicationExtensions.OpenProfilePage(FACEBOOK_PACKAGE_IDENTIFIER, FACEBOOK_PROFILE_INTENT_FORMAT, FACEBOOK_PROFILE_URL_FORMAT, profileId);
}

public static class TwitterExtensions
{
    public static void OpenProfilePage(string profileName) =>
        ApplicationExtensions.OpenProfilePage(TWITTER_PACKAGE_IDENTIFIER, TWITTER_PROFILE_INTENT_FORMAT, TWITTER_PROFILE_URL_FORMAT, profileName);
}
