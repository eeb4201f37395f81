using System.Text;

/// <summary>Every text that players read, by its key.</summary>
public static class GameTexts
{
    private const char LEFT_TO_RIGHT_MARK = '\u200E', ARABIC_FILLER = '\uFEFD';

    /// <summary>Where the keys inside of other texts are looked for, one after the other.</summary>
    private static readonly LocalizationSheets[] sSheetsOfInnerKeys = [LocalizationSheets.UI, LocalizationSheets.Items, LocalizationSheets.NPCs, LocalizationSheets.Default];

    public static LanguageCode Language => Localization.CurrentLanguage;

    /// <summary>"Thursday, 18 July 2024". The words come from the texts: the program carries no tables of cultures.</summary>
    public static string LongDate(DateTime date)
    {
        static string Word(string key, int index) => GetText(key, LocalizationSheets.UI).Split(' ')[index];
        return string.Format(GetText("DATE_LONG", LocalizationSheets.UI), Word("DATE_WEEKDAYS", (int)date.DayOfWeek), date.Day, Word("DATE_MONTHS", date.Month - 1), date.Year);
    }

    public static string GetText(string key) => GetText(key, LocalizationSheets.Default);

    /// <summary>A missing one begins with <see cref="Localization.MISSING"/>.</summary>
    public static string GetText(string key, LocalizationSheets sheet) => Localization.GetText(key, sheet);

    /// <summary>Of the sheet UI.</summary>
    public static string UI(string key) => GetText(key, LocalizationSheets.UI);

    public static bool HasText(string? key, LocalizationSheets sheet) => key is not null && Localization.HasText(key, sheet);

    /// <summary>With what <see cref="Format"/> puts in.</summary>
    public static string GetTextFormatted(string key, LocalizationSheets sheet) => Format(GetText(key, sheet));

    /// <param name="stringToReplace">Takes the place of {0}; in Arabic it follows the text.</param>
    public static string GetTextFormatted(string key, LocalizationSheets sheet, string stringToReplace) =>
        Language == LanguageCode.AR ? $"{GetTextFormatted(key, sheet)} {stringToReplace}" : GetTextFormatted(key, sheet).Replace("{0}", stringToReplace);

    // ---- texts with others in them

    /// <summary>"#ROPE" becomes the text of that key, and "@red Careful@" is written in that colour.</summary>
    public static string Format(string? baseText)
    {
        if (string.IsNullOrEmpty(baseText)) return "";
        char dropped = Language == LanguageCode.AR ? ARABIC_FILLER : LEFT_TO_RIGHT_MARK;
        if (baseText.AsSpan().IndexOfAny('#', '@', dropped) < 0) return baseText;

        var text = new StringBuilder(400);
        bool isColored = false;
        for (int at = 0; at < baseText.Length;)
        {
            char sign = baseText[at++];
            if (sign == '#') text.Append(FindInnerText(TakeWord(baseText, ref at, static x => char.IsAsciiLetterUpper(x) || char.IsAsciiDigit(x) || x == '_')));
            else if (sign == '@')
            {
                if (isColored) text.Append("</color>");
                else
                {
                    text.Append(OpeningTag(TakeWord(baseText, ref at, char.IsLetterOrDigit)));
                    if (at < baseText.Length && baseText[at] == ' ') at++;
                }
                isColored = !isColored;
            }
            else if (sign != dropped) text.Append(sign);
        }
        return text.ToString();
    }

    private static string TakeWord(string text, ref int at, Func<char, bool> belongs)
    {
        int start = at;
        while (at < text.Length && belongs(text[at])) at++;
        return text[start..at];
    }

    private static string FindInnerText(string key)
    {
        string found = "";
        foreach (var sheet in sSheetsOfInnerKeys)
            if (!(found = GetText(key, sheet)).StartsWith(Localization.MISSING, StringComparison.Ordinal)) break;
        return found;
    }

    private static string OpeningTag(string color) => $"<color=#{GameConfigurations.Instance.TextColors.GetCustomColor(color).ToHex()}>";

    // ---- names by class

    public static class Props
    {
        private static readonly NamesByClass sTable = new(LocalizationSheets.UI, new()
        {
            ["Prop_CaronteSign1"] = "DEFAMATORY_BOARD_NAME",
            ["Prop_CaronteSign2"] = "DEFAMATORY_BOARD_NAME",
            ["Prop_CaronteSign3"] = "DEFAMATORY_BOARD_NAME",
            ["Prop_Forge"] = "FURNACE_NAME",
            ["Rock"] = "ROCK_NAME",
            ["Puzzle_BreakableRock_Quest"] = "ROCK_NAME",
        });

        public static Dictionary<Type, string> Names => sTable.Names;
    }

    public static class Enemies
    {
        private static readonly NamesByClass sTable = new(LocalizationSheets.Default, new()
        {
            ["Enemy_Bat_Regular"] = "ENEMY_BAT",
            ["Enemy_Bat_Blind"] = "ENEMY_BATFLASH",
            ["Enemy_Crab_Big"] = "ENEMY_CRABHUGE",
            ["Enemy_Crab_Small"] = "ENEMY_CRABSMALL",
            ["Enemy_Zombie_Melee_Small"] = "ENEMY_DUNGEONSOLDIER",
            ["Enemy_Zombie_Melee_Big"] = "ENEMY_DUNGEONSOLDIER_MELEEBIG01",
            ["Enemy_Zombie_Ranged_Regular"] = "ENEMY_DUNGEONSOLDIER_RANGED01",
            ["Enemy_Eel_Melee_Regular"] = "ENEMY_EELMELEE01",
            ["Enemy_Eel_Melee_Charge"] = "ENEMY_EELMELEE02",
            ["Enemy_Eel_Ranged"] = "ENEMY_EELRANGED",
            ["Enemy_VovOza_Melee_Big_LeaderQuest"] = "MINIBOSS_VOVOZA_LEADER_QUEST",
            ["Enemy_VovOza_Melee_Small"] = "ENEMY_VOVOZAMELEE01",
            ["Enemy_VovOza_Melee_Big"] = "ENEMY_VOVOZAMELEEBIG01",
            ["Enemy_VovOza_Ranged_Regular"] = "ENEMY_VOVOZARANGED01",
            ["Enemy_VovOza_Ranged_Triple"] = "ENEMY_VOVOZARANGED02",
            ["Enemy_VovOza_Shaman_Shield"] = "ENEMY_VOVOZASHAMANSHIELD",
            ["Enemy_VovOza_Shaman_Summon"] = "ENEMY_VOVOZASHAMANSLUG",
            ["Enemy_Parasite_Regular"] = "ENEMY_PARASITE",
            ["Enemy_Shark_Anchor"] = "ENEMY_SHARKMELEE",
            ["Enemy_Shark_Cannon"] = "ENEMY_SHARKRANGED",
            ["Enemy_Slug_Regular"] = "ENEMY_SLUG",
        });

        public static Dictionary<Type, string> Name => sTable.Names;

        /// <summary>Of its name in the sheet Default; null for whoever has none.</summary>
        public static string? KeyOf(ClassReference enemy) => sTable.KeyOf(enemy.Name);
    }

    public static class World
    {
        public static class Props
        {
            public static string SCENE_SIGN_1 => GetText("SCENE_SIGN_1");
            public static string SCENE_SIGN_2 => GetText("SCENE_SIGN_2");
        }
    }
}
