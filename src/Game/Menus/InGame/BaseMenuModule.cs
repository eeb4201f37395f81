/// <summary>A panel of the in-game menu.</summary>
public abstract class BaseMenuModule : Behaviour
{
    public event Action<BaseMenuModule>? EvtModuleWillOpen;

    public bool IsOpen { get; private set; }

    /// <summary>Tutorials lock modules while they explain them: selection, tabs and closing are refused.</summary>
    public bool Locked { get; set; }

    protected static MenuView Menu => MenuView.Instance;

    public virtual void OpenModule()
    {
        EvtModuleWillOpen?.Invoke(this);
        IsOpen = true;
    }

    public virtual void CloseModule() => IsOpen = false;

    public virtual void SetLock(bool lockState) => Locked = lockState;

    /// <summary>A click or tap on the <see cref="MenuButton"/> of that object runs the action, unless the module is locked.</summary>
    protected void RegisterButton(SceneObject button, Action action) =>
        Menu.RegisterPhasedButtonAction(button.Name, _ => { if (!Locked) action(); }, InputManager.TouchPhases.Ended);

    protected static void UnregisterButton(SceneObject button) => Menu.UnregisterButtonAction(button.Name);
}

/// <summary>A module with a list that scrolls.</summary>
public abstract class ScrollMenuModule : BaseMenuModule
{
    private const float SPACING = 30;                                    // units between the chosen entry and the edge of the window
    private const float SCROLL_TIME = 0.4f;                              // seconds

    [Content] private ScrollView _scrollRect = null!;

    private Tween? mScrolling;

    /// <summary>Scrolls an entry into view.</summary>
    public void RefreshScroll(UiRect element)
    {
        World.Ui.Layout();
        var window = _scrollRect.Find<UiRect>()!;
        Vector4 view = window.Edges, entry = element.EdgesIn(window);    // left, bottom, right, top
        float above = view.W - entry.W - SPACING, below = view.Y - entry.Y + SPACING;
        float way = above < 0 ? above : MathF.Max(below, 0);
        if (way == 0) return;
        mScrolling?.Cancel();
        var content = _scrollRect.Content!.Object;
        mScrolling = World.Tweens.MoveLocal(content, Axis.Y, content.LocalPosition.Y + way, SCROLL_TIME).Eased(Ease.OutQuart).Unscaled();
    }

    protected void ScrollToTop()
    {
        mScrolling?.Cancel();
        _scrollRect.Value = 1;
    }

    /// <summary>Takes an entry from the pools and hangs it at the end of a list.</summary>
    public static T AddEntry<T>(SceneObject list) where T : Component
    {
        var entry = PoolManager.Instance.PopWithoutPoolElement<T>() ?? throw new InvalidOperationException($"the pools gave no {typeof(T).Name}: don't open the menu while a scene loads");
        entry.Object.SetParent(list, keepPlace: false);
        (entry.Object.LocalPosition, entry.Object.LocalScale) = (Vector3.Zero, Vector3.One);
        return entry;
    }
}

/// <summary>Runs what is registered on its screen under the name of its object, which must be the only one of that name while it is shown.</summary>
public sealed class MenuButton : Behaviour, IPointerClick
{
    public void OnPointerClick(PointerEvent e)
    {
        if (IsRunning) FindAbove<IInputReceivable>()?.InvokeButtonAction(Name, InputManager.TouchPhases.Ended, Object);
    }
}

/// <summary>Lets the picture on its object shine up and fade again, as long as it is active.</summary>
public sealed class FadeGlow : Behaviour
{
    private const float PERIOD = 2;                                      // seconds

    [Content("its opacity at the brightest; 0 to 1")] private float _strength = 1;

    private UiImage mImage = null!;

    protected override void OnCreated() => mImage = Find<UiImage>()!;

    protected override void OnFrame() =>
        mImage.Color = mImage.Color.WithAlpha(_strength * (1 - MathF.Abs(1 - 2 * (float)(Clock.UnscaledNow / PERIOD % 1))));
}

public static class MenuSounds
{
    /// <summary>Plays the sound of a step, or of one that is refused, and passes the answer on.</summary>
    public static bool Step(bool isPossible)
    {
        AudioManager.Play(isPossible ? AudioID.Interface_UI_Navigate : AudioID.Interface_UI_NegativeOrBlock);
        return isPossible;
    }

    /// <summary>The entry so many places from the present one, with the sound of the step; null beyond the ends. Without a present one, +1 is the first.</summary>
    public static T? StepIn<T>(List<T> entries, T? present, int by) where T : class
    {
        int index = (present is null ? -1 : entries.IndexOf(present)) + by;
        return Step((uint)index < (uint)entries.Count) ? entries[index] : null;
    }
}
