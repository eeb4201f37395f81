namespace vorel.Utils.LayerSystem;

/// <summary>Offers what the player does to those who listen, from the top down, until somebody takes it or lets nothing pass.</summary>
public sealed class InputManager
{
    public enum TouchPhases { None, Began, Moved, Ended }

    /// <param name="TouchPos">On the screen, in pixels from its lower left corner.</param>
    public readonly record struct VorelTouch(TouchPhases TouchPhase, int FingerID, Vector3 TouchPos);

    public sealed record ReceivablePriorityPair(IInputReceivable Receivable, int Priority, bool InputShallNotPass, bool ListenOnEffects);

    private readonly Dictionary<int, VorelTouch> mTouchesByFingerId = [];
    private readonly List<ReceivablePriorityPair> mReceivablesList = [];     // the highest first
    private readonly List<VorelTouch> mTouches = [];

    /// <summary>Only those who listen during effects are asked.</summary>
    public bool IsInputBlocked { get; set; }

    public void RegisterInputReceivableOnTop(IInputReceivable receivable, bool inputShallNotPass, bool listenOnEffects) =>
        RegisterInputReceivable(receivable, inputShallNotPass, mReceivablesList.Count == 0 ? 0 : mReceivablesList[0].Priority + 1, listenOnEffects);

    /// <summary>A new screen ends all touches that are under way.</summary>
    public void RegisterInputReceivable(IInputReceivable receivable, bool inputShallNotPass, int priority, bool listenOnEffects)
    {
        foreach (var pair in mReceivablesList)
            if (pair.Receivable) pair.Receivable.ResetFingerId();
        int below = mReceivablesList.FindIndex(pair => pair.Priority <= priority);
        mReceivablesList.Insert(below < 0 ? mReceivablesList.Count : below, new(receivable, priority, inputShallNotPass, listenOnEffects));
        receivable.ResetFingerId();
    }

    public void UnregisterInputReceivable(IInputReceivable receivable)
    {
        int index = mReceivablesList.FindIndex(pair => ReferenceEquals(pair.Receivable, receivable));
        if (index >= 0) mReceivablesList.RemoveAt(index);
    }

    public void Update(float elapsed)
    {
        var input = World.Current.Input;
        mReceivablesList.RemoveAll(static pair => pair.Receivable.IsDestroyed);
        mTouches.Clear();
        foreach (var finger in input.Fingers) Record(finger);
        foreach (var touch in mTouches) TestInputOnPairs(static (receivable, touch) => receivable.OnTouch(touch.TouchPos, touch.TouchPhase, touch.FingerID), touch);
        if (input.IsReleased(Key.Escape)) TestInputOnPairs(static (receivable, _) => receivable.OnEscapeKeyDown());
        TestInputOnPairs(static (receivable, _) => receivable.OnTestGenericInput());
    }

    private void Record(Finger finger)
    {
        var phase = finger.Phase switch
        {
            FingerPhase.Began => TouchPhases.Began,
            FingerPhase.Moved => TouchPhases.Moved,
            FingerPhase.Ended => TouchPhases.Ended,
            _ => TouchPhases.None,
        };
        if (finger.Phase == FingerPhase.Cancelled) Cancel(finger.Id);
        if (phase == TouchPhases.None) return;

        var touch = new VorelTouch(phase, finger.Id, new(finger.Position, 0));
        bool isKnown = mTouchesByFingerId.TryGetValue(finger.Id, out var last);
        if (phase == TouchPhases.Moved && isKnown && last.TouchPos == touch.TouchPos) return;
        if (phase == TouchPhases.Ended) mTouchesByFingerId.Remove(finger.Id);
        else mTouchesByFingerId[finger.Id] = touch;
        mTouches.Add(touch);
    }

    /// <summary>The system has taken the finger away: whoever follows it lets go and waits for another.</summary>
    private void Cancel(int fingerId)
    {
        mTouchesByFingerId.Remove(fingerId);
        foreach (var pair in mReceivablesList) pair.Receivable.CancelTouch(fingerId);
    }

    private void TestInputOnPairs(Func<IInputReceivable, VorelTouch, bool> test, VorelTouch touch = default)
    {
        for (int i = 0; i < mReceivablesList.Count; i++)                     // who is asked may open and close screens
        {
            var pair = mReceivablesList[i];
            bool isTaken = (!IsInputBlocked || pair.ListenOnEffects) && Ask(pair.Receivable, test, touch);
            if (isTaken || pair.InputShallNotPass) return;
        }
    }

    private static bool Ask(IInputReceivable receivable, Func<IInputReceivable, VorelTouch, bool> test, VorelTouch touch)
    {
        try { return test(receivable, touch); }
        catch (Exception e)
        {
            Log.Error($"{receivable.GetType().Name} on \"{receivable.Name}\", asked about the player's input", e);
            return false;
        }
    }
}
