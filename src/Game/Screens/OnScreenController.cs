/// <summary>
/// Carries the HUD and the touch controls from start-up to the end. Dialogs, screens, boss intros and many others hide it and give it back
/// without knowing of each other: it is shown when the last of them has given it back, or was destroyed.
/// </summary>
public sealed class OnScreenController : Behaviour
{
    private const string TEMPLATE = "Controllers/Controller";

    private static OnScreenController? sController;

    private readonly List<EngineObject> mHolders = [];   // once for each hide that they have not given back yet
    private int mStack;                                  // the same for those that named no holder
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
        SetControllerStack(0);
        if (sController) sController.mHolders.Clear();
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

    /// <summary>Until <paramref name="holder"/> gives it back or is destroyed: for whatever belongs to a scene.</summary>
    public static void HideStacked(EngineObject holder)
    {
        Hide();
        if (sController) sController.mHolders.Add(holder);
    }

    /// <summary>Nothing happens unless <paramref name="holder"/> hides it.</summary>
    public static void ShowStacked(EngineObject holder)
    {
        if (sController && sController.mHolders.Remove(holder)) ShowUnlessHeld();
    }

    protected override void OnFrame()
    {
        if (mHolders.RemoveAll(static holder => !holder) > 0) ShowUnlessHeld();
    }

    private static void ShowUnlessHeld()
    {
        if (Stack <= 0 && sController.Alive()?.mHolders is null or []) Show();
    }

    /// <summary>For what outlives scenes. Give it back with <see cref="ShowStacked(Action)"/>.</summary>
    /// <param name="callback">Runs at once; sequences pass what comes next.</param>
    public static void HideStacked(Action? callback = null)
    {
        if (Stack == 0) Hide();
        SetControllerStack(Stack + 1);
        callback?.Invoke();
    }

    public static void ShowStacked(Action? callback = null)
    {
        SetControllerStack(Math.Max(0, Stack - 1));
        ShowUnlessHeld();
        callback?.Invoke();
    }

    private static int Stack => sController ? sController.mStack : 0;

    /// <summary>Changes the count without showing or hiding anything.</summary>
    public static void SetControllerStack(int value)
    {
        if (sController) sController.mStack = value;
    }
}
