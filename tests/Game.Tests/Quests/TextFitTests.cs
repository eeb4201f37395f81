namespace Corvane.Game.Tests.Quests;

/// <summary>Lays out all that people say and quests tell, in the real boxes.</summary>
public sealed class TextFitTests() : QuestFixture("Camp")
{
    private const float LEAST_SHARE = 0.8f;                              // of its size, to which a text may shrink
    private const float TALLEST_CARD = 1000, TALLEST_TRACKER = 528;      // units

    private readonly List<string> mMisfits = [];

    [Theory]
    [InlineData(LanguageCode.EN)]
    [InlineData(LanguageCode.PT)]
    public void Every_text_fits_its_box(LanguageCode language)
    {
        Localization.CurrentLanguage = language;
        Assert.Equal(language, GameTexts.Language);
        FitDialogs();
        foreach (var quest in GameConfigurations.Instance.AllQuests) FitQuest(quest);
        FitItems();
        Assert.True(mMisfits.Count == 0, string.Join("\n", mMisfits));
    }

    private static UiText Label(Component view, string name) => view.Object.Descendant(name)!.Find<UiText>()!;

    private void Fit(UiText label, string? text = null)
    {
        label.Text = text ?? label.Text;
        if (label.ShownSize < label.Size * LEAST_SHARE || label.TextSize.X > label.Rect!.Width + 1) mMisfits.Add($"{label.Name}: {label.Text}");
    }

    private void FitDialogs()
    {
        var view = DialogManager.DialogView;
        foreach (var speaker in GameConfigurations.Instance.DialogSpeakers.SpeakerList) Fit(Label(view, "name"), speaker.Name);
        // The plain box is the smaller one.
        foreach (var sheet in (LocalizationSheets[])[LocalizationSheets.Quest, LocalizationSheets.NPCs, LocalizationSheets.Default, LocalizationSheets.Other, LocalizationSheets.UI])
            foreach (string key in Game.World.Content.Sheets[sheet.ToString()].Keys)
                Fit(Label(view, "plain-text"), GameTexts.GetTextFormatted(key, sheet, "Whispering Caps"));
    }

    /// <summary>In the bag, the stores, and where a material is looked up.</summary>
    private void FitItems()
    {
        var labels = new List<UiText>();
        MenuView.Instance.Object.FindAllBelow(labels, inactiveToo: true);
        foreach (var label in labels.Where(static label => label.Name == "description"))
            foreach (var item in Game.World.Content.Assets<AbstractItem>()) Fit(label, item.ItemDescription);
    }

    private void FitQuest(QuestData quest)
    {
        var card = NewQuestView.Instance;
        card.SetQuest(quest);
        QuestTracker.Instance.TrackQuest(new(quest));
        Game.World.Ui.Layout();
        foreach (var label in (UiText[])[Label(card, "quest"), Label(card, "description"), Label(card, "tasks"), Label(QuestTracker.Instance, "tracker-title")]) Fit(label);
        Fit(Label(QuestStatus.Instance, "quest-name"), quest.NameLocalized);
        var rewards = card.Object.Descendant("rewards")!;
        if (rewards.Children.ToArray().Sum(entry => entry.Find<UiRect>()!.Width * entry.LocalScale.X) > rewards.Find<UiRect>()!.Width) mMisfits.Add($"rewards of {quest}");
        if (card.Object.Child("card")!.Find<UiRect>()!.Height > TALLEST_CARD) mMisfits.Add($"card of {quest}");
        if (QuestTracker.Instance.Container.Height > TALLEST_TRACKER) mMisfits.Add($"tracker of {quest}");
    }
}
