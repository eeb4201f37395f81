namespace Corvane.Engine;

// From laid-out lines to pictures of letters.
public sealed partial class UiText
{
    private int mMoves = -1;

    internal override Vector4 Edges
    {
        get
        {
            if (Rect is { } rect) return rect.Edges;
            Vector2 size = TextSize, low = new(-size.X * (int)Align / 2, Stand switch { TextStand.Top => -size.Y, TextStand.Bottom => 0, _ => -size.Y / 2 });
            return new(low.X - Ink, low.Y - Ink - Drop, low.X + size.X + Ink, low.Y + size.Y + Ink);
        }
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        var block = Laid;
        if (block.Parts.Length == 0) return;
        var brush = new LetterBrush(World.Ui, this, view, FrameIn(view), list, Rests());
        var edges = Rect?.Edges ?? default;
        float line = mLaidSize * _lineSpacing, top = Raise + Stand switch
        {
            TextStand.Top => edges.W,
            TextStand.Bottom => edges.Y + block.Size.Y,
            _ => (edges.Y + edges.W + block.Size.Y) / 2,
        };
        if (Ink > 0)                                     // under all letters, so that no outline covers its neighbour
            foreach (ref readonly var part in block.Parts)
                if (part.Character < VisibleCharacters && part is { Letter: not null, IsKey: false }) brush.DrawInk(part, PlaceOf(part));
        foreach (ref readonly var part in block.Parts)
            if (part.Character < VisibleCharacters) brush.Draw(part, PlaceOf(part));

        Vector2 PlaceOf(in PlacedPart part)
        {
            float room = edges.Z - edges.X - block.WidthOfLine(part.Line);
            return new(edges.X + room * (int)Align / 2 + part.X, top - mLaidSize - part.Line * line);
        }
    }

    private bool Rests()
    {
        int moves = Object.MoveCount;
        bool rests = moves == mMoves || mMoves < 0;
        mMoves = moves;
        return rests && Rect is not null;
    }

    /// <summary>In the world a text faces the camera, also below figures that are mirrored or stretched.</summary>
    private Frame FrameIn(in View view)
    {
        var frame = view.Frame(Object.Placement);
        if (Rect is not null) return frame;
        var right = frame.Right.X < 0 ? -frame.Right : frame.Right;
        return frame with { Right = right, Up = new(-right.Y, right.X) };
    }
}
