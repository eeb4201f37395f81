namespace Corvane.Engine;

/// <summary>
/// A player without sense: presses, holds, clicks, points, scrolls and touches at random, with every device. Its chance is its own, drawn
/// once from the game's, so a seed repeats it.
/// </summary>
internal sealed class Monkey(Hands hands, Bindings bindings)
{
    private const int MOST_FRAMES_HELD = 45, FRAMES_BETWEEN_MOVES = 5;

    private readonly Random mRandom = new(RandomSource.Range(0, int.MaxValue));
    private readonly Button[] mButtons = [.. bindings.Actions.SelectMany(buttons => buttons).Concat(bindings.Axes.SelectMany(axis => axis.Less.Concat(axis.More))).Distinct()];
    private readonly List<(int Until, Action End)> mHeld = [];
    private int mFrame;

    public void Step()
    {
        mFrame++;
        LetGo(until: mFrame);
        if (mRandom.Next(FRAMES_BETWEEN_MOVES) != 0) return;
        var (x, y) = (mRandom.Next((int)Camera.CANVAS_WIDTH), mRandom.Next((int)Camera.CANVAS_HEIGHT));
        switch (mRandom.Next(16))
        {
            case 0 or 1: hands.Point(x, y); break;
            case 2 or 3 or 4: hands.Point(x, y); Hold(MouseButton.Left); break;
            case 5: hands.TurnWheel(mRandom.Next(-3, 4)); break;
            case 6: hands.Touch(x, y); Later(() => hands.LiftFinger()); break;
            case 7: hands.Tilt(RandomTilt(), RandomTilt()); Later(() => hands.Tilt(default, default)); break;
            default: Hold(mButtons[mRandom.Next(mButtons.Length)]); break;
        }
    }

    public void LetGo(int until = int.MaxValue)
    {
        foreach (var held in mHeld.Where(held => held.Until <= until)) held.End();
        mHeld.RemoveAll(held => held.Until <= until);
    }

    private Vector2 RandomTilt() => new(mRandom.NextSingle() * 2 - 1, mRandom.NextSingle() * 2 - 1);

    private void Hold(Button button)
    {
        hands.Set(button, down: true);
        Later(() => hands.Set(button, down: false));
    }

    // Half of all presses are taps.
    private void Later(Action end) => mHeld.Add((mFrame + 1 + mRandom.Next(2) * mRandom.Next(MOST_FRAMES_HELD), end));
}
