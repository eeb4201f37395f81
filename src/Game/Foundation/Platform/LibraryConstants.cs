// A namespace of their own: the game has Constants too, and tests an Assert.
namespace vorel.Utils.Library;

/// <summary>
/// These are compile-time constants apart from NewLine and Blank, so an assembly that uses one
/// holds its own copy of the value and must be rebuilt after a change here.
/// </summary>
public static class Constants
{
    public const float PAUSED_TIME_SCALE = 0, NORMAL_TIME_SCALE = 1;
    /// <summary>
    /// GameTimeScheduler.Create gives the first name to the object that carries its frame
    /// callbacks.
    /// </summary>
    public const string SCHEDULER_OBJECT_NAME = "GameScheduler", NEXT_FRAME_SCHEDULER_NAME = "NextFrameScheduler";

    public const string ASSET_DIRECTORY_SEPARATOR = "\\", RESOURCE_DIRECTORY_SEPARATOR = "/";

    // Of a player's page: in the network's app, and on the web.
    public const string FACEBOOK_PACKAGE_IDENTIFIER = "com.facebook.katana", TWITTER_PACKAGE_IDENTIFIER = "com.twitter.android";
    /// <summary>
    /// OpenProfilePage escapes the profile before string.Format puts it at {0}, so "a b" arrives as
    /// "a%20b". A format needs exactly this one placeholder, since a higher index would make
    /// string.Format throw.
    /// </summary>
    public const string FACEBOOK_PROFILE_INTENT_FORMAT = "fb://profile/{0}", FACEBOOK_PROFILE_URL_FORMAT = "https://www.facebook.com/{0}";
    public const string TWITTER_PROFILE_INTENT_FORMAT = "twitter://user?screen_name={0}", TWITTER_PROFILE_URL_FORMAT = "https://twitter.com/{0}";

    public static char NewLine => '\n';
    public static char Blank => ' ';

    public const string LOWER_CASE_NORMAL_CHARACTERS = "abcdefghijklmnopqrstuvwxyzß";
    public const string UPPER_CASE_NORMAL_CHARACTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    public const string LOWER_CASE_ACCENTUADED_CHARACTERS = "äàáâãçéêíöóôõüúñ";
    public const string UPPER_CASE_ACCENTUADED_CHARACTERS = "ÄÀÁÂÃÇÉÊÍÖÓÔÕÜÚ";
    /// <summary>
    /// The doubled backslash is an escape and counts as one character of the set.
    /// </summary>
    public const string SPACE_ACCENTS_SYMBOLS_AND_MARKS = " !'(),-.:;?¿¡\\/$";
    public const string NUMBERS = "0123456789";
    /// <summary>
    /// Joined from the six sets above, so a character added to one of them is in here too.
    /// </summary>
    public const string CHARACTERS_STRING = LOWER_CASE_NORMAL_CHARACTERS + UPPER_CASE_NORMAL_CHARACTERS + LOWER_CASE_ACCENTUADED_CHARACTERS
        + UPPER_CASE_ACCENTUADED_CHARACTERS + SPACE_ACCENTS_SYMBOLS_AND_MARKS + NUMBERS;
}
