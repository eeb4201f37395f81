/// <summary>The name, region and cup of a stage, as all views of the tournament show them.</summary>
public sealed class TournamentStagePanel : Behaviour
{
    [Content] private UiText _tierText = null!;
    [Content] private UiText _locationText = null!;
    [Content("the cup")] private UiImage _overallImage = null!;
    [Content("behind the cup")] private UiImage _groundImage = null!;
    [Content("the winner's token")] private UiImage? _tokenIcon;
    [Content] private UiText? _participationCoinAmountText;

    /// <param name="stage">What is no stage shows the first.</param>
    public void Show(int stage)
    {
        if (!TournamentData.IsStage(stage)) stage = 1;
        var looks = TournamentData.Instance.LooksOf(stage);
        (_tierText.Text, _locationText.Text) = (GameTexts.UI(looks.Tier), GameTexts.UI(looks.Location));
        (_overallImage.Sprite, _groundImage.Sprite) = (looks.Cup, looks.Ground);
        if (_tokenIcon) _tokenIcon.Sprite = TournamentManager.FindToken(stage)?.MenuIcon;
        if (_participationCoinAmountText) _participationCoinAmountText.Write(TournamentManager.TOURNAMENT_PARTICIPATION_PRIZE_COINS[stage - 1], 2);
    }
}

/// <summary>The card of one stage in the offer.</summary>
public sealed class TournamentTierAndPrizeBlock : Behaviour
{
    [Content] private TournamentStagePanel _stage = null!;
    [Content] private UiText _firstPlaceCoinAmountText = null!;
    [Content] private UiText _firstPlaceTokenAmountText = null!;
    [Content("as many are filled as the number of the stage")] private UiImage[] _difficultStars = [];
    [Content] private Sprite _emptyStarSprite = null!;
    [Content] private Sprite _filledStarSprite = null!;
    [Content("shown in place of the next")] private SceneObject _lockpickGameObject = null!;
    [Content] private SceneObject _parentToDisableWhenLocked = null!;
    [Content] private UiImage _backgroundImage = null!;
    [Content] private Sprite _backgroundNormalSprite = null!;
    [Content] private Sprite _backgroundSelectedSprite = null!;

    [Content] public SelectableButton ButtonParticipate { get; private set; } = null!;

    public bool CanBeSelected { get; private set; }

    public void Configure(TournamentTier tournamentTier)
    {
        int tier = (int)tournamentTier;
        CanBeSelected = TournamentData.Instance.IsUnlocked(tier + 1);
        (_parentToDisableWhenLocked.Active, _lockpickGameObject.Active) = (CanBeSelected, !CanBeSelected);
        _stage.Show(tier + 1);
        _firstPlaceCoinAmountText.Write(TournamentManager.TOURNAMENT_PRIZE_COINS[tier], 2);
        _firstPlaceTokenAmountText.Write(TournamentManager.TOURNAMENT_PRIZE_TOKENS[tier], 2);
        for (int i = 0; i < _difficultStars.Length; i++) _difficultStars[i].Sprite = i <= tier ? _filledStarSprite : _emptyStarSprite;
    }

    public void SetSelect(bool isSelected) => _backgroundImage.Sprite = isSelected ? _backgroundSelectedSprite : _backgroundNormalSprite;
}

/// <summary>The fish of one grade in the catch.</summary>
[PoolElementDescriptor("Prefabs/Views/TournamentFishElementGrid", 40)]
public sealed class TournamentFishElementGrid : Behaviour
{
    private const float GRADUATION_IMAGE_SIZE_X = 54, GRADUATION_IMAGE_SIZE_XX = 64, GRADUATION_IMAGE_SIZE_SSS = 84;     // canvas units

    [Content] private UiImage _picture = null!;
    [Content] private UiText _amountText = null!;
    [Content] private SceneObject _amountBackground = null!;
    [Content] private UiText _graduationText = null!;
    [Content("the plate under the grade")] private UiRect _graduationRectTrans = null!;

    public void Configure(ItemAmount itemAmount, bool showAmount, float scale)
    {
        Object.LocalScale = new(scale);
        if (itemAmount.Item is not Item_FishTournament fish) return;
        _amountText.Write(itemAmount.Amount, 2);
        (_picture.Sprite, _amountBackground.Active, _graduationText.Text) = (fish.MenuIcon, showAmount, fish.GetGraduationFormattedString());
        _graduationRectTrans.Width = _graduationText.Text.Length switch { 1 => GRADUATION_IMAGE_SIZE_X, 2 => GRADUATION_IMAGE_SIZE_XX, _ => GRADUATION_IMAGE_SIZE_SSS };
    }
}
