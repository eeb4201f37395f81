namespace vorel.Utils.LayerSystem;

/// <summary>
/// The base of every screen. It follows one finger at a time, finds the button and the scrolling area below it with a ray from its own
/// camera, and runs what is registered under the name of the button's object. Keys and commands are asked for in <see cref="OnTestGenericInput"/>,
/// so only the topmost screen hears them.
/// </summary>
public abstract class IInputReceivable : Behaviour
{
    public const int NO_FINGER_ID = -1;
    private const float REACH = 500;                             // units in front of and behind the camera: other layers stand beyond

    private readonly Dictionary<string, Action<SceneObject>>[] mButtonActions = [[], [], [], []];        // by TouchPhases; then by the name of the button
    private readonly Hit[] mHits = new Hit[32];
    private ITouchable? mCurrentlyPressedBtn, mPreviouslyPressedBtn;
    private ScrollingArea? mCurrentlyPressedScrollingArea;
    private int mCurrentFingerId = NO_FINGER_ID;
    private Camera? mCamera;

    /// <summary>What lies under a finger.</summary>
    private readonly record struct Touched(ITouchable? Button, ScrollingArea? Area, Vector3 AreaPoint);

    /// <summary>Whether the layer ends with its leaving.</summary>
    public bool RemoveAndDestroy { get; set; }

    /// <summary>Parts of a layer begin to move only then.</summary>
    public bool HasStarted { get; private set; }

    public bool HasFingerPressed => mCurrentFingerId != NO_FINGER_ID;

    public Camera ThisCamera => mCamera ? mCamera : mCamera = Find<Camera>() ?? throw new InvalidOperationException($"the screen \"{Name}\" needs a camera of its own");

    // ---- for the screens

    /// <summary>Taken from the game as it comes in. What it hasn't given back by itself, the game gets back when it has gone, whatever made it go.</summary>
    protected internal virtual Holds Holds => Holds.Nothing;

    internal GameHold Hold { get; } = new();

    /// <summary>Before it has gone.</summary>
    protected void GiveBack(Holds what) => Hold.LetGo(what);

    /// <summary>After <see cref="Holds"/> has changed while it is open.</summary>
    protected void RefreshHolds() => Hold.Take(Holds, Object);

    /// <summary>Whether a change of scene closes it.</summary>
    public virtual bool ShouldRemoveOnClean() => true;

    /// <summary>True when nobody below may have the touch.</summary>
    public virtual bool OnTouch(Vector3 screenPosition, InputManager.TouchPhases touchPhase, int fingerId)
    {
        if (touchPhase == InputManager.TouchPhases.Began && !HasFingerPressed)
        {
            mCurrentFingerId = fingerId;
            return OnTouchBegan(screenPosition);
        }
        if (fingerId != mCurrentFingerId) return false;
        if (touchPhase == InputManager.TouchPhases.Moved) return OnTouchMoved(screenPosition);
        if (touchPhase != InputManager.TouchPhases.Ended) return false;
        mCurrentFingerId = NO_FINGER_ID;
        return OnTouchEnded(screenPosition);
    }

    /// <summary>Lets go of the button under the finger without doing what it does.</summary>
    public virtual void ResetFingerId()
    {
        mCurrentFingerId = NO_FINGER_ID;
        if (mCurrentlyPressedBtn) mCurrentlyPressedBtn.OnTouchEnded();
    }

    /// <summary>All parts have come in, or gone.</summary>
    public virtual void OnLayerEffectFinished(bool removing) { }
    public virtual void OnLayerEffectStarted(bool removing) { }
    public virtual void OnDataPackReceived(object dataPack) { }
    public virtual void OnBeforeLayerDestroyed() { }

    /// <summary>
    /// Only for screens that outlive their scene: they were open or leaving when it changed, and are hidden now. Their effects never finish.
    /// </summary>
    public virtual void OnHiddenBySceneChange() { }

    public virtual bool OnEscapeKeyDown() => true;

    /// <summary>Once a frame: ask for commands here. True when nobody below may ask.</summary>
    public virtual bool OnTestGenericInput() => false;

    public abstract void OnStart();

    public virtual float GetOrthographicSizeMultiplier() => 1;

    protected override void OnFirstFrame()
    {
        HasStarted = true;
        OnStart();
    }

    // ---- what buttons do

    public void RegisterButtonAction(string buttonName, Action<SceneObject> actionDown, Action<SceneObject> actionUp)
    {
        RegisterPhasedButtonAction(buttonName, actionDown, InputManager.TouchPhases.Began);
        RegisterPhasedButtonAction(buttonName, actionUp, InputManager.TouchPhases.Ended);
    }

    public void UnregisterButtonAction(string buttonName)
    {
        UnregisterPhasedButtonAction(buttonName, InputManager.TouchPhases.Began);
        UnregisterPhasedButtonAction(buttonName, InputManager.TouchPhases.Ended);
    }

    public void RegisterPhasedButtonAction(string buttonName, Action<SceneObject> action, InputManager.TouchPhases touchPhase) => mButtonActions[(int)touchPhase][buttonName] = action;
    public void UnregisterPhasedButtonAction(string buttonName, InputManager.TouchPhases touchPhase) => mButtonActions[(int)touchPhase].Remove(buttonName);

    /// <summary>As if the player had touched it. A button without an action only looks pressed.</summary>
    public void InvokeButtonAction(string name, InputManager.TouchPhases touchPhase, SceneObject buttonObject) =>
        mButtonActions[(int)touchPhase].GetValueOrDefault(name)?.Invoke(buttonObject);

    /// <summary>Whether the button of that name can be touched.</summary>
    public bool GetInputStateOnComponent(string buttonName) => Object.Descendant(buttonName)?.Find<Collider>() is { Enabled: true };

    public void SetInputStateOnComponent(string buttonName, bool shouldEnable)
    {
        foreach (var component in Object.Descendant(buttonName) is { } button ? button.Components : [])
            if (component is Collider collider) collider.Enabled = shouldEnable;
    }

    /// <summary>Stops following the finger; the button keeps its look.</summary>
    public void RemoveFingerId() => mCurrentFingerId = NO_FINGER_ID;

    internal void CancelTouch(int fingerId)
    {
        if (fingerId != mCurrentFingerId) return;
        ResetFingerId();
        if (mCurrentlyPressedScrollingArea) mCurrentlyPressedScrollingArea.StopScroll();
        (mCurrentlyPressedBtn, mPreviouslyPressedBtn, mCurrentlyPressedScrollingArea) = (null, null, null);
    }

    // ---- one finger

    private bool OnTouchBegan(Vector3 screenPosition)
    {
        var (button, area, areaPoint) = RaycastAndGetData(screenPosition);
        if (button)
        {
            button.OnTouchBegan();
            InvokeButtonAction(button.Name, InputManager.TouchPhases.Began, button.Object);
            mCurrentlyPressedBtn = button;
        }
        if (area)
        {
            area.OnTouchBegan(screenPosition, areaPoint, mCurrentlyPressedBtn != null);
            mCurrentlyPressedScrollingArea = area;
        }
        return button != null;
    }

    private bool OnTouchMoved(Vector3 screenPosition)
    {
        var button = RaycastAndGetData(screenPosition).Button;
        if (mCurrentlyPressedBtn && mCurrentlyPressedBtn != button)
        {
            mCurrentlyPressedBtn.OnTouchEnded();
            (mPreviouslyPressedBtn, mCurrentlyPressedBtn) = (mCurrentlyPressedBtn, null);
        }
        else if (mPreviouslyPressedBtn && mPreviouslyPressedBtn == button)
        {
            button!.OnTouchBegan();
            (mCurrentlyPressedBtn, mPreviouslyPressedBtn) = (button, null);
        }
        if (mCurrentlyPressedScrollingArea && mCurrentlyPressedScrollingArea.OnTouchMoved(screenPosition)) LetGoOfButtons();
        return mCurrentlyPressedBtn || mPreviouslyPressedBtn || mCurrentlyPressedScrollingArea;
    }

    /// <summary>The press has become a scroll.</summary>
    private void LetGoOfButtons()
    {
        if (mCurrentlyPressedBtn) mCurrentlyPressedBtn.OnTouchEnded();
        else if (mPreviouslyPressedBtn) mPreviouslyPressedBtn.OnTouchEnded();
        (mCurrentlyPressedBtn, mPreviouslyPressedBtn) = (null, null);
    }

    private bool OnTouchEnded(Vector3 screenPosition)
    {
        var pressed = mCurrentlyPressedBtn;
        if (pressed)
        {
            var button = RaycastAndGetData(screenPosition).Button;
            pressed.OnTouchEnded();
            if (pressed == button) InvokeButtonAction(pressed.Name, InputManager.TouchPhases.Ended, pressed.Object);
        }
        if (mCurrentlyPressedScrollingArea)
        {
            mCurrentlyPressedScrollingArea.OnTouchEnded(screenPosition);
            mCurrentlyPressedScrollingArea = null;
            return true;
        }
        bool wasAnyPressed = pressed || mPreviouslyPressedBtn;
        (mCurrentlyPressedBtn, mPreviouslyPressedBtn) = (null, null);
        return wasAnyPressed;
    }

    /// <summary>The button nearest to the camera, and the first scrolling area in the way.</summary>
    private Touched RaycastAndGetData(Vector3 screenPosition)
    {
        var (from, direction) = ThisCamera.RayThrough(new(screenPosition.X, screenPosition.Y));
        int count = World.Physics.CastAll(Shape.Sphere(from - direction * REACH, 0), direction, 2 * REACH, mHits);
        ITouchable? button = null;
        ScrollingArea? area = null;
        Vector3 areaPoint = default;
        foreach (ref readonly var hit in mHits.AsSpan(0, count))
        {
            if (hit.Object.Find<ITouchable>() is { } touchable && (!button || touchable.Object.Position.Z < button.Object.Position.Z)) button = touchable;
            if (!area && hit.Object.Find<ScrollingArea>() is { } found) (area, areaPoint) = (found, hit.Point);
        }
        return new(button, area, areaPoint);
    }
}
