/// <summary>
/// On a card, a box or a row: while the player uses fingers, its buttons leave their places and stand under his thumbs, at the same place on
/// every screen. The last one, which mostly goes on, is always under the right thumb.
/// </summary>
public sealed class ThumbReach : Behaviour
{
    private const float HEIGHT = -160;                          // from the middle of the screen: above the buttons that strike and roll, so that no blow presses one
    private const float GAP = 20;                               // between two buttons under one thumb; canvas units

    [Content("for buttons that belong to a panel's edge: they stay in a row at this height; canvas units from the middle of the screen")] private float? _rowHeight;
    [Content("free on the left and on the right, to the edges of the screen; with rowHeight to those of a 16:9 screen, where the panel ends; canvas units")] private Vector2 _margins = new(120, 120);

    [Content("what the card says above them: it comes down into the middle of the room that they leave")] private UiRect[] _words = [];

    private readonly List<(UiRect Rect, Vector2 UsualPlace)> mButtons = [];
    private readonly List<UiRect> mShown = [];
    private bool mIsUnderThumbs;

    protected override void OnCreated()
    {
        foreach (var child in Object.Children)
            if (child.Find<SelectableButton>() is not null && child.Find<UiRect>() is { } rect) mButtons.Add((rect, rect.AnchoredPosition));
    }

    protected override void OnLateFrame()
    {
        if (LastInputOrigin.IsTouch()) PutUnderThumbs();
        else if (mIsUnderThumbs) PutBack();
    }

    private void PutUnderThumbs()
    {
        if (!mIsUnderThumbs) MoveWords(-1);
        mIsUnderThumbs = true;
        if (Find<HorizontalLayout>() is { } row) row.Enabled = false;
        mShown.Clear();
        foreach (var (rect, _) in mButtons)
            if (rect.Object.Active) mShown.Add(rect);

        float half = (_rowHeight is null ? Screen.Size.X : Camera.CANVAS_WIDTH) / 2;
        int onLeft = mShown.Count == 1 ? 0 : (mShown.Count + 1) / 2;
        var place = new Vector2(_margins.X - half, _rowHeight ?? HEIGHT);
        for (int i = 0; i < onLeft; i++) Put(mShown[i], ref place, 1);
        place = new(half - _margins.Y, _rowHeight ?? HEIGHT);
        for (int i = mShown.Count - 1; i >= onLeft; i--) Put(mShown[i], ref place, -1);
    }

    /// <summary>It stays there whatever its card does meanwhile. The next one comes beside it in a row, else above it.</summary>
    /// <param name="place">The end of the button that is nearer to the edge of the screen.</param>
    /// <param name="inwards">1 from the left, -1 from the right.</param>
    private void Put(UiRect button, ref Vector2 place, int inwards)
    {
        button.Object.Position = FindAbove<Canvas>()!.Object.Position + new Vector3(place.X + inwards * button.Width / 2, place.Y, 0);
        place += _rowHeight is null ? new(0, button.Height + GAP) : new(inwards * (button.Width + GAP), 0);
    }

    private void MoveWords(int upwards)
    {
        foreach (var words in _words) words.AnchoredPosition += new Vector2(0, upwards * (mButtons[0].Rect.Height + GAP) / 2);
    }

    private void PutBack()
    {
        mIsUnderThumbs = false;
        MoveWords(1);
        foreach (var (rect, place) in mButtons) rect.AnchoredPosition = place;
        if (Find<HorizontalLayout>() is { } row) row.Enabled = true;
    }
}
