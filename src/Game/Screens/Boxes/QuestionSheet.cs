/// <summary>A button of a question, and what happens when it is chosen.</summary>
internal readonly record struct Answer(string Text, Action? Callback);

/// <summary>Two of the same are one: whoever asks again wants nothing new.</summary>
internal sealed record Question(string Title, string Message, Answer OkCancel)
{
    public Answer? Confirm { get; init; }
    public Answer? ThirdOption { get; init; }
    public int Price { get; init; }                                      // coins
    public int SpecialPrice { get; init; }                               // pearls
    public bool ReturnCallsFirstButton { get; init; }
}

/// <summary>What a question looks like.</summary>
public sealed class QuestionSheet : Behaviour
{
    public const float FADE_DURATION = 0.27f;                            // seconds
    private const float WIDENS_BY = 100;                                 // for a third button; canvas units
    private const float ROUND_WORDS = 50, LEAST_WORDS = 130;             // canvas units: room above and below what is said, and the least height with it
    private const float POP_TIME = 0.18f, SMALL = 0.9f;                  // the box grows from there when it comes

    [Content("between one or two buttons; canvas units")] private float _spacingBetween2Buttons = 156;
    [Content("between three buttons; canvas units")] private float _spacingBetween3Buttons = 52.1f;
    [Content] private UiText _titleText = null!;
    [Content] private UiText _messageText = null!;
    [Content("coins; in a row with the next one, which hides when nothing costs anything")] private UiText _costText = null!;
    [Content("pearls")] private UiText _specialCoinCostText = null!;
    [Content("darkens the game")] private CanvasGroup _bgGroup = null!;
    [Content("the box itself")] private CanvasGroup _rootGroup = null!;
    [Content("the row of buttons")] private HorizontalLayout _horizontalLayoutGroup = null!;

    [Content("on the left, always there")] public SelectableButton ButtonOkCancel { get; private set; } = null!;
    [Content("in the middle")] public SelectableButton ButtonConfirm { get; private set; } = null!;
    [Content("on the right")] public SelectableButton ButtonThirdOption { get; private set; } = null!;

    private float mUsualWidth, mHeightAroundWords;

    private UiRect Box => _rootGroup.Find<UiRect>()!;
    private UiRect Words => _messageText.Object.Parent!.Find<UiRect>()!;

    /// <summary>Off: the pointer passes through, as if it were gone already.</summary>
    public bool IsUsable
    {
        set => _bgGroup.BlocksPointers = _rootGroup.Interactable = _rootGroup.BlocksPointers = value;
    }

    /// <summary>Off: a click on a button does nothing yet.</summary>
    public bool TakesClicks
    {
        set => _rootGroup.Interactable = value;
    }

    protected override void OnCreated()
    {
        (mUsualWidth, mHeightAroundWords) = (Box.Width, Box.Height - Words.Height);
        IsUsable = false;
        Hide();
    }

    internal void Write(Question question)
    {
        _titleText.Text = question.Title;
        _messageText.Text = question.Message;
        bool isWide = question.ThirdOption is not null;
        _horizontalLayoutGroup.Spacing = isWide ? _spacingBetween3Buttons : _spacingBetween2Buttons;
        Box.Width = mUsualWidth + (isWide ? WIDENS_BY : 0);
        Write(ButtonOkCancel, question.OkCancel);
        Write(ButtonConfirm, question.Confirm);
        Write(ButtonThirdOption, question.ThirdOption);
        _costText.Object.Parent!.Active = Write(_costText, question.Price) | Write(_specialCoinCostText, question.SpecialPrice);
        Box.Height = mHeightAroundWords + Math.Max(LEAST_WORDS, Words.Find<VerticalLayout>()!.PreferredSize(1) + ROUND_WORDS);
    }

    private static void Write(SelectableButton button, Answer? answer)
    {
        button.Object.Active = answer is not null;
        SelectableUtils.InterpretMessage(button, SelectableUtils.SelectableMessages.Reset);
        if (answer is { Text: var text }) button.TextMesh!.Text = text;
    }

    private static bool Write(UiText cost, int price)
    {
        cost.Object.Active = price > 0;
        cost.Text = $"<sprite=0> {price}";
        return price > 0;
    }

    // ---- coming and going, also while the game's time stands still

    public void FadeIn()
    {
        Fade(_bgGroup, 1, FADE_DURATION);
        Fade(_rootGroup, 1, POP_TIME);
        _rootGroup.Object.LocalScale = new(SMALL);
        World.Tweens.Scale(_rootGroup.Object, 1, POP_TIME).Eased(Ease.OutBack).Unscaled();
    }

    public void FadeOut()
    {
        Fade(_bgGroup, 0, FADE_DURATION);
        Fade(_rootGroup, 0, POP_TIME);
    }

    private void Fade(CanvasGroup group, float alpha, float seconds)
    {
        World.Tweens.Cancel(group.Object);
        World.Tweens.Fade(group, alpha, seconds).Eased(Ease.OutCirc).Unscaled();
    }

    public void Hide()
    {
        World.Tweens.Cancel(_bgGroup.Object);
        World.Tweens.Cancel(_rootGroup.Object);
        _bgGroup.Alpha = _rootGroup.Alpha = 0;
    }
}
