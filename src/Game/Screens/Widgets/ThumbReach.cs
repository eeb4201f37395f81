/// <summary>
/// For a button of a card in the middle of the screen, or for a row of them. While the player uses fingers, the button stands under his right
/// thumb, and a row reaches from one thumb to the other.
/// </summary>
public sealed class ThumbReach : Behaviour
{
    public const float FROM_THUMB_TO_THUMB = 1680;              // canvas units, with the buttons

    private float mUsualWidth, mUsualX;

    /// <summary>Between the buttons of a row, for all other players; canvas units.</summary>
    public float UsualSpacing { get; set; }

    private UiRect Rect => Find<UiRect>()!;

    protected override void OnCreated()
    {
        (mUsualWidth, mUsualX) = (Rect.Width, Rect.AnchoredPosition.X);
        if (Find<HorizontalLayout>() is { } row) UsualSpacing = row.Spacing;
    }

    protected override void OnLateFrame()
    {
        bool isTouch = LastInputOrigin.IsTouch();
        if (Find<HorizontalLayout>() is not { } row)
        {
            Rect.AnchoredPosition = Rect.AnchoredPosition with { X = isTouch ? (FROM_THUMB_TO_THUMB - mUsualWidth) / 2 : mUsualX };
            return;
        }
        Rect.Width = isTouch ? FROM_THUMB_TO_THUMB : mUsualWidth;
        row.Alignment = row.Alignment with { X = isTouch ? 1 : 0.5f };
        row.Spacing = isTouch ? SpreadOut() : UsualSpacing;
    }

    private float SpreadOut()
    {
        int count = 0;
        float room = FROM_THUMB_TO_THUMB;
        foreach (var button in Object.Children)
        {
            if (!button.Active) continue;
            room -= button.Find<UiRect>()!.Width;
            count++;
        }
        return count > 1 ? room / (count - 1) : 0;
    }
}
