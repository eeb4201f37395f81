namespace Corvane.Engine;

/// <summary>Lays out interface rectangles and tells widgets what the pointer does to them.</summary>
public sealed partial class UiSystem(World world)
{
    private const int MOST_ROUNDS = 4;                   // an arrangement may upset another one; two that fight each other must not stop the game

    private readonly List<Arranger> mArrangers = [];
    private readonly List<Canvas> mCanvases = [];
    private Vector2 mScreen;

    internal World World { get; } = world;

    internal void Add(Arranger arranger) => mArrangers.Add(arranger);
    internal void Remove(Arranger arranger) => mArrangers.Remove(arranger);

    internal void Add(Canvas canvas) => mCanvases.Add(canvas);
    internal void Remove(Canvas canvas) => mCanvases.Remove(canvas);

    /// <summary>Arranges what has changed. Runs before each picture; call it to know new sizes at once.</summary>
    public void Layout()
    {
        if (mScreen != Screen.Size) FitScreen();
        for (int round = 0; round < MOST_ROUNDS && ArrangeStale(); round++) { }
    }

    private void FitScreen()
    {
        mScreen = Screen.Size;
        foreach (var canvas in mCanvases) canvas.FitScreen();
    }

    private bool ArrangeStale()
    {
        bool any = false;
        for (int i = 0; i < mArrangers.Count; i++)
        {
            if (!mArrangers[i].IsStale) continue;
            any = true;
            Arranger.Arrange(mArrangers[i].Object);
        }
        return any;
    }
}
