/// <summary>What classes are called on the screen, in the language of the moment.</summary>
/// <param name="keys">By the names of classes. Those that aren't written yet are left out.</param>
internal sealed class NamesByClass(LocalizationSheets sheet, Dictionary<string, string> keys)
{
    private readonly Dictionary<Type, string> mNames = [];
    private (ContentLibrary, LanguageCode)? mMadeFor;

    public string? KeyOf(string className) => keys.GetValueOrDefault(className);

    public Dictionary<Type, string> Names
    {
        get
        {
            var content = World.Current.Content;
            if (mMadeFor == (content, Localization.CurrentLanguage)) return mNames;
            mMadeFor = (content, Localization.CurrentLanguage);
            mNames.Clear();
            foreach (var (name, key) in keys)
                if (content.FindClass(name) is { } type) mNames[type] = Localization.GetText(key, sheet);
            return mNames;
        }
    }
}
