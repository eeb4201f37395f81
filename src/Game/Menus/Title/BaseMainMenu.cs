/// <summary>What a menu of the title tells the one that it opens.</summary>
public abstract class AbstractMainMenuDatapack;

public sealed class BeginWithFirstDatapack : AbstractMainMenuDatapack;
public sealed class FirstToLoadDatapack : AbstractMainMenuDatapack;

public sealed class ChosenSlotDatapack(SaveSlotContainer slot) : AbstractMainMenuDatapack
{
    public SaveSlotContainer Slot { get; } = slot;
}

/// <summary>A menu of the title. It slides and fades in and out; one of them is open and hears the player.</summary>
public abstract class BaseMainMenu : Behaviour
{
    /// <summary>From the press of a button by keys to its release, which clicks it.</summary>
    protected const float PRESS_TIME = 0.15f;

    private const float FADE_TIME = 0.25f, SLIDE_TIME = 0.275f;              // seconds

    [Content("what slides; the whole menu if there is none")] private SceneObject? _content;

    private Vector3 mOnScreenPosition;
    private CanvasGroup mCanvasGroup = null!;

    public event Action<BaseMainMenu>? EventControlSchemeActivated;

    /// <summary>The move in or out has not ended; until then the menu hears nothing.</summary>
    public bool IsTransitioning { get; private set; }

    /// <summary>Keys or a gamepad do this now, so the next menu marks something to begin with.</summary>
    protected bool PressedWithGamepad { get; set; }

    /// <summary>From where it comes and where it goes, seen from its place; canvas units.</summary>
    protected abstract Vector3 OutOfScreen { get; }

    private SceneObject Content => _content ? _content : Object;

    protected override void OnCreated()
    {
        mOnScreenPosition = Content.LocalPosition;
        mCanvasGroup = Find<CanvasGroup>() ?? Object.Add<CanvasGroup>();
    }

    /// <summary>Makes it the menu that hears the player.</summary>
    public virtual void EnableMenu(bool withGamepad, AbstractMainMenuDatapack? datapack)
    {
        var current = MainMenuManager.Instance.CurrentMenu;
        if (current) current.DisableMenu();
        EventControlSchemeActivated?.Invoke(this);
    }

    public virtual void DisableMenu() { }

    /// <summary>Once a frame, while it is the open menu and nothing is asked above it.</summary>
    public abstract void ProcessInput();

    public void AnimateIn() => Animate(true);
    public void AnimateOut() => Animate(false);

    private void Animate(bool comes)
    {
        if (IsTransitioning) return;
        IsTransitioning = true;
        mCanvasGroup.BlocksPointers = comes;
        World.Tweens.Cancel(Content);
        (comes ? TweenIn() : TweenOut()).Then(() => IsTransitioning = false);
    }

    protected virtual Tween TweenIn()
    {
        World.Tweens.Fade(mCanvasGroup, 1, FADE_TIME);
        Content.LocalPosition = mOnScreenPosition + OutOfScreen;
        return World.Tweens.MoveLocal(Content, mOnScreenPosition, SLIDE_TIME).Eased(Ease.OutCirc);
    }

    protected virtual Tween TweenOut()
    {
        World.Tweens.Fade(mCanvasGroup, 0, FADE_TIME);
        Content.LocalPosition = mOnScreenPosition;
        return World.Tweens.MoveLocal(Content, mOnScreenPosition + OutOfScreen, SLIDE_TIME).Eased(Ease.InCirc);
    }

    public virtual void Hide()
    {
        Content.LocalPosition = mOnScreenPosition + OutOfScreen;
        mCanvasGroup.Alpha = 0;
        mCanvasGroup.BlocksPointers = false;
    }

    /// <summary>While a prompt lies over it.</summary>
    protected void SetListening(bool listens) => mCanvasGroup.BlocksPointers = listens;

    /// <summary>Opens another menu in the place of this one.</summary>
    protected void GoTo<T>(AbstractMainMenuDatapack? datapack) where T : BaseMainMenu
    {
        Open<T>(datapack);
        AnimateOut();
    }

    /// <summary>Opens another menu over this one.</summary>
    protected void Open<T>(AbstractMainMenuDatapack? datapack) where T : BaseMainMenu
    {
        var menu = MainMenuManager.Instance.GetMenu<T>()!;
        menu.AnimateIn();
        menu.EnableMenu(PressedWithGamepad, datapack);
    }

    /// <summary>A click by keys or gamepad: pressed, and let go a moment later.</summary>
    protected void Click(SelectableAbstract widget, float pressTime = PRESS_TIME)
    {
        SelectableUtils.InterpretMessage(widget, SelectableUtils.SelectableMessages.Pressed);
        World.Tweens.Call(widget, pressTime, () =>
        {
            PressedWithGamepad = true;
            SelectableUtils.InterpretMessage(widget, SelectableUtils.SelectableMessages.Lifted);
            PressedWithGamepad = false;
        });
    }

    protected static bool Hears(string command) => ControllerManager.TestCommandDown(command);

    protected static string Text(string key) => GameTexts.GetText(key, LocalizationSheets.UI);
}
