/// <summary>
/// Carries the HUD and the touch controls from start-up to the end. Dialogs, screens, boss intros and many others hide it and give it back
/// without knowing of each other: it is shown when the last of them has given it back, or was destroyed.
/// </summary>
public sealed class OnScreenController : Behaviour
{
    private const string TEMPLATE = "Controllers/Controller";

    private static OnScreenController? sController;

    private readonly Semaphore mHolders = new();
    private Camera? mCamera;

    static OnScreenController() => ProcessState.OnReset(() => (sController, IsShowing, VisibilityChanged) = (null, false, null));

    public static bool IsShowing { get; private set; }

    /// <summary>By whom it is hidden.</summary>
    public static string HeldBy => $"{sController.Alive()?.mHolders}";

    public static event Action<bool>? VisibilityChanged;

    public Camera CameraComponent => mCamera ? mCamera : mCamera = Find<Camera>()!;

    /// <summary>Once, at start-up.</summary>
    public static void Create()
    {
        IsShowing = true;
        sController = Build();
    }

    public static OnScreenController Build()
    {
        var built = World.Current.Content.Template(TEMPLATE).Copy();
        built.KeptAcrossScenes = true;
        return built.Find<OnScreenController>() ?? throw new ContentException($"the template \"{TEMPLATE}\" has no {nameof(OnScreenController)}");
    }

    protected override void OnCreated()
    {
        if (sController && sController != this) Log.Error($"Existem 2 Controller na mesma cena: {World.SceneName}");
    }

    // ---- shown and hidden

    /// <summary>At once, whoever had it hidden.</summary>
    public static void Show()
    {
        SetControllerStack(0);
        if (!IsShowing) SetShown(true);                          // last: a blow that has waited for the hero may begin the next scene
    }

    public static void Hide()
    {
        if (!IsShowing) return;
        SetShown(false);
        // Hidden buttons don't hear when the finger is lifted.
        if (TouchButton_Attack.Instance) TouchButton_Attack.Instance.ReleaseButton();
        if (TouchButton_Roll.Instance) TouchButton_Roll.Instance.ReleaseButton();
    }

    private static void SetShown(bool isShown)
    {
        IsShowing = isShown;
        VisibilityChanged?.Invoke(isShown);
        if (ControllerHUD.Instance) ControllerHUD.Instance.Object.Active = IsShowing;
    }

    /// <summary>Until <paramref name="holder"/> gives it back or is destroyed. What outlives its scene names itself with a text.</summary>
    public static void HideStacked(object holder)
    {
        Hide();
        if (sController) sController.mHolders.AddLock(holder);
    }

    /// <summary>Nothing happens unless <paramref name="holder"/> hides it.</summary>
    public static void ShowStacked(object holder)
    {
        if (sController && sController.mHolders.RemoveLock(holder)) ShowUnlessHeld();
    }

    protected override void OnFrame()
    {
        if (mHolders.RemoveLocksOfDestroyed()) ShowUnlessHeld();
    }

    private static void ShowUnlessHeld()
    {
        if (!IsHeld) Show();
    }

    /// <summary>Without a name. Give it back with <see cref="ShowStacked(Action)"/>.</summary>
    /// <param name="callback">Runs at once; sequences pass what comes next.</param>
    public static void HideStacked(Action? callback = null)
    {
        if (!IsHeld) Hide();
        if (sController) sController.mHolders.AddLock();
        callback?.Invoke();
    }

    public static void ShowStacked(Action? callback = null)
    {
        if (sController) sController.mHolders.RemoveLock();
        ShowUnlessHeld();
        callback?.Invoke();
    }

    private static bool IsHeld => sController && sController.mHolders.IsLocked;

    /// <summary>Changes the count without showing or hiding anything.</summary>
    public static void SetControllerStack(int value)
    {
        if (sController) sController.mHolders.NumberOfLocks = (uint)value;
    }
}
