namespace Corvane.Engine;

/// <summary>
/// Turns what devices report into presses and releases that last exactly one frame. A button that goes down and up within
/// one frame is pressed in this frame and released in the next, so that nobody misses either.
/// </summary>
internal sealed class ButtonStates
{
    private readonly bool[] mHeld = new bool[Button.COUNT], mChanged = new bool[Button.COUNT];
    private readonly byte[] mChangesToCome = new byte[Button.COUNT];

    public bool IsHeld(Button button) => mHeld[button.Number];
    public bool IsPressed(Button button) => mHeld[button.Number] && mChanged[button.Number];
    public bool IsReleased(Button button) => !mHeld[button.Number] && mChanged[button.Number];
    public bool AnyPressed { get; private set; }
    public bool AnyReleased { get; private set; }
    public bool AnyKeyHeld { get; private set; }
    public IEnumerable<Button> Held => from number in Enumerable.Range(0, Button.COUNT) where mHeld[number] select new Button(number);

    public void Set(Button button, bool down)
    {
        int i = button.Number;
        bool latest = mHeld[i] ^ (mChangesToCome[i] & 1) != 0;
        if (latest == down) return;
        mChangesToCome[i] = mChangesToCome[i] == 2 ? (byte)1 : (byte)(mChangesToCome[i] + 1);      // at most two changes wait: a bouncing key doesn't lag behind
    }

    public void ReleaseAll()
    {
        for (int i = 0; i < Button.COUNT; i++) mChangesToCome[i] = mHeld[i] ? (byte)1 : (byte)0;
    }

    public void Advance()
    {
        AnyPressed = AnyReleased = AnyKeyHeld = false;
        for (int i = 0; i < Button.COUNT; i++)
        {
            mChanged[i] = mChangesToCome[i] > 0;
            if (mChanged[i])
            {
                mChangesToCome[i]--;
                mHeld[i] = !mHeld[i];
                if (i == (int)Input.FULL_SCREEN_KEY) continue;
                AnyPressed |= mHeld[i];
                AnyReleased |= !mHeld[i];
            }
        }
        for (int i = 0; i < Button.COUNT && !AnyKeyHeld; i++) AnyKeyHeld = mHeld[i] && i < ((Button)MouseButton.Left).Number;
    }
}
