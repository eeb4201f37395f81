/// <summary>
/// Carries the HUD and the touch controls from start-up to the end. Dialogs, screens, boss intros and many others hide it and give it back
/// without knowing of each other: it is shown when the last of them has given it back.
/// </summary>
public sealed class OnScreenController : Behaviour
{
    private const string TEMPLATE = "Controllers/Controller";

    private static OnScreenController? sController;

    private int mStack;                                  // hides that were not given back yet
    private Camera? mCamera;

    static OnScreenController() => ProcessState.OnReset(() => (sController, IsShowing, VisibilityChanged) = (null, false, null));

    public static bool IsShowing { get; private set; }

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
        if (!IsShowing) SetShown(true);
        SetControllerStack(0);
    }

    public static void Hide()
    {
        if (!IsShowing) return;
        SetShown(false);
        // Nobody is there to let go of them any more.
        if (TouchButton_Attack.Instance) TouchButton_Attack.Instance.ReleaseButton();
        if (TouchButton_Roll.Instance) TouchButton_Roll.Instance.ReleaseButton();
    }

    private static void SetShown(bool isShown)
    {
        IsShowing = isShown;
        VisibilityChanged?.Invoke(isShown);
        if (ControllerHUD.Instance) ControllerHUD.Instance.Object.Active = isShown;
    }

    /// <summary>Give it back with <see cref="ShowStacked"/>.</summary>
    /// <param name="callback">Runs at once; sequences pass what comes next.</param>
    public static void HideStacked(Action? callback = null)
    {
        if (Stack == 0) Hide();
        SetControllerStack(Stack + 1);
        callback?.Invoke();
    }

    public static void ShowStacked(Action? callback = null)
    {
        SetControllerStack(Stack - 1);
        if (Stack <= 0) Show();
        callback?.Invoke();
    }

    private static int Stack => sController ? sController.mStack : 0;

    /// <summary>Changes the count without showing or hiding anything.</summary>
    public static void SetControllerStack(int value)
    {
        if (sController) sController.mStack = value;
    }
}
