/// <summary>What a gate waits for. It decides how bars and plate look.</summary>
public enum eGateOpeningMode { None, Button, TimedSwitch, EnemyKill, ChallengeRoom, LeverNormal, LeverRust, Quest, MagicSap }

/// <summary>What a <see cref="Warnable"/> may wait for: a lever, a button, an enemy, a fight. It reports through the <see cref="Warner"/> beside it.</summary>
public interface IWarnableElement
{
    /// <summary>Of a gate that names it first.</summary>
    eGateOpeningMode GateOpeningMode => eGateOpeningMode.None;

    /// <summary>It begins anew with its scene, but a gate that it has opened stays open.</summary>
    bool IsRememberedByGate => GateOpeningMode is eGateOpeningMode.EnemyKill or eGateOpeningMode.TimedSwitch or eGateOpeningMode.Quest or eGateOpeningMode.MagicSap;
}

/// <summary>An element that doesn't save itself: its gate tells it at the start whether their puzzle is solved.</summary>
public interface IWarner
{
    void SetWarnerState(bool value);
}

/// <summary>Through it an element reports whether it is clear: pressed, switched on, dead. It holds no state, and passes on repeated reports.</summary>
public sealed class Warner : Behaviour
{
    public event Action<Warner, bool>? ClearStateChanged;

    public void ChangeClearState(bool value) => ClearStateChanged?.Invoke(this, value);

    /// <summary>The one on the element or below it. An element that has none gets one.</summary>
    public static Warner Of(SceneObject element) => element.FindBelow<Warner>() ?? element.Add<Warner>();
}

/// <summary>Keeps track of the elements that its owner waits for, and tells the owner of every report.</summary>
public sealed class Warnable : Behaviour
{
    [Content("levers, buttons, enemies, fights: all must be clear")] private List<SceneObject> _elementsNeededToClear = [];

    private readonly List<SceneObject> mRemainingElements = [];
    private readonly Dictionary<Warner, SceneObject> mWarnerGameobjectPairs = [];

    /// <summary>After each report, with the state of the whole set, even if that hasn't changed.</summary>
    public event Action<bool>? WarnableClearStateChanged;
    /// <summary>What the saved game knows as solved counts as clear from now on.</summary>
    public event Action? WarnableStarted;

    [Content("a wave that says so summons nobody")] public bool AcceptExternalElements { get; private set; }

    public IReadOnlyList<SceneObject> ElementsNeededToClear => _elementsNeededToClear;
    public int CurrentElementCount => mRemainingElements.Count;

    public bool GetClearState() => mRemainingElements.Count == 0;

    /// <summary>For whoever wires a scene, before it comes to life.</summary>
    public void SetElements(IEnumerable<SceneObject> elements)
    {
        _elementsNeededToClear = [.. elements];
        foreach (var element in _elementsNeededToClear) Warner.Of(element);
    }

    protected override void OnPlaced(Action<string> complain)
    {
        SetElements(_elementsNeededToClear.Where(element => element));
        if (FindFault() is { } fault) complain(fault);
    }

    /// <summary>A faulty list is emptied: better an open gate than a player who is stuck.</summary>
    public void ValidateWarnable()
    {
        _elementsNeededToClear.RemoveAll(element => !element);
        if (FindFault() is not { } fault) return;
        Log.Error($"\"{Name}\": {fault} Clearing elements list for safety.");
        _elementsNeededToClear.Clear();
        mRemainingElements.Clear();
    }

    private string? FindFault()
    {
        foreach (var element in _elementsNeededToClear)
        {
            if (element.FindBelow<Warner>() is null) return $"An element ({element.Name}) in the 'ElementsNeededToClear' array has no Warner.";
            if (_elementsNeededToClear.Count(other => other == element) > 1) return $"There are repeated elements ({element.Name}) in the 'ElementsNeededToClear' array.";
            if (CountKinds(element) != 1) return $"There are unknown elements ({element.Name}) in the 'ElementsNeededToClear' array or element has more than one type.";
        }
        return null;
    }

    private static int CountKinds(SceneObject element)
    {
        int kinds = 0;
        foreach (var component in element.Components)
            if (component is IWarnableElement) kinds++;
        return kinds;
    }

    protected override void OnCreated()
    {
        ValidateWarnable();
        foreach (var element in _elementsNeededToClear)
        {
            var warner = Warner.Of(element);
            warner.ClearStateChanged += HandleClearStateChanged;
            mWarnerGameobjectPairs[warner] = element;
        }
        mRemainingElements.AddRange(_elementsNeededToClear);
    }

    protected override void OnFirstFrame()
    {
        mRemainingElements.RemoveAll(element => element.Find<ObjectProgressionConfiguration>() is { IsCompleted: true });
        WarnableStarted?.Invoke();
    }

    private void HandleClearStateChanged(Warner warner, bool isClear)
    {
        var element = mWarnerGameobjectPairs[warner];
        int at = mRemainingElements.FindIndex(remaining => ReferenceEquals(remaining, element));
        if (isClear && at >= 0) mRemainingElements.RemoveAt(at);
        else if (!isClear && at < 0) mRemainingElements.Add(element);
        WarnableClearStateChanged?.Invoke(GetClearState());
    }

    protected override void OnDestroyed()
    {
        foreach (var warner in mWarnerGameobjectPairs.Keys) warner.ClearStateChanged -= HandleClearStateChanged;
    }
}
