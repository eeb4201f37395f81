namespace Corvane.Pilot;

/// <summary>Two thumbs instead of the gamepad, in the world and on everything that is shown. Only the title and the pages of the menu are still led through with a gamepad.</summary>
internal sealed class Thumbs(PlayRun run) : Pad(run)
{
    private const int WALK = 1, HOOK = 2, BUTTON = 3;            // fingers
    private const int LANDS_WITHIN = 3;                          // frames
    private const int AIM_FRAMES = 4;                            // the cast goes where the stick pointed a moment before
    private const float REST_TIME = 0.2f;                        // seconds
    private const float PULL = 90;                               // canvas units

    private static readonly Vector2 sAnywhere = new(1690, 700);  // talks listen everywhere

    private readonly HashSet<int> mDown = [];
    private int mLandedIn;                                       // frame, on the walking stick

    private static ControllerHUD Hud => ControllerHUD.Instance;

    public override void Steer(Vector3 direction)
    {
        bool hasMissed = mDown.Contains(WALK) && Clock.Frame - mLandedIn > LANDS_WITHIN && !Hud.MobileWalkStick.Find<TouchJoystick>()!.IsHeld;        // something lay over the stick
        if (Stick(direction) is var way && way == default || hasMissed) Lift(WALK);
        else if (IsReady(Hud.MobileWalkStick)) Put(WALK, MiddleOf(Hud.MobileWalkStick) + PULL * new Vector2(way.X, -way.Y));
    }

    /// <summary>A stick that follows the thumb has its middle where that lands.</summary>
    public override void Aim(float angle)
    {
        Lift(WALK);
        if (!IsReady(Hud.MobileHookStick)) return;
        var middle = MiddleOf(Hud.MobileHookStick);
        Put(HOOK, mDown.Contains(HOOK) ? middle + PULL * Stick(angle.Build3DDirection()) * new Vector2(1, -1) : middle);
    }

    public override void Stand()
    {
        Lift(WALK);
        if (mDown.Remove(HOOK)) Hands.CancelFinger(HOOK);
    }

    /// <summary>A step may have ended in the middle of a tap. The finger would slide to the next button, and a button only hears one that lands on it.</summary>
    public override void LetGo()
    {
        base.LetGo();
        Lift(BUTTON);
    }

    public override Frames Press(string command, float thenWait = 0) => command switch
    {
        Commands.AIM_COMMAND => Throw().Concat(Wait(thenWait)),
        Commands.SETTINGS_COMMAND => Tap(MiddleOf(SwapLureButton.Instance.RectTrans.Object), thenWait),
        Commands.COMMIT_COMMAND when !IsInMenu => IsHookInTheWay ? Wait(thenWait) : Tap(GoesOn, thenWait),
        Commands.TALK when !IsInMenu => Use(thenWait),
        _ => base.Press(command, thenWait),
    };

    /// <summary>On a card, the last button goes on.</summary>
    private static Vector2 GoesOn
    {
        get
        {
            var buttons = new List<SelectableButton>();
            LayerManager.Instance.GetCurrentTopLayer().Alive()?.FindAllBelow(buttons);
            return buttons is [.., var last] ? MiddleOf(last.Object) : sAnywhere;
        }
    }

    private static bool IsInMenu => Sight.IsMenuOpen || World.Current.SceneName == "MainMenu";

    /// <summary>A card is about to come, but as yet the tap would throw the hook.</summary>
    private static bool IsHookInTheWay => MainCharacter.Instance.Alive() is { IsFree: true } && LayerManager.Instance.LayerCount == 0;

    /// <summary>What the button says must still hold when the thumb gets there, so the hero comes to rest first.</summary>
    private Frames Use(float thenWait)
    {
        var target = Sight.NearestInteractable;
        foreach (var frame in Wait(REST_TIME)) yield return frame;
        if (Sight.NearestInteractable != target || !Hud.Subtitles.Button) yield break;
        foreach (var frame in Tap(MiddleOf(Hud.Subtitles.Button), thenWait)) yield return frame;
    }

    private Frames Throw()
    {
        for (int i = 0; i < AIM_FRAMES; i++) yield return default;
        Lift(HOOK);
        yield return default;
        yield return default;
    }

    private Frames Tap(Vector2 place, float thenWait)
    {
        Put(BUTTON, place);
        yield return default;
        yield return default;
        Lift(BUTTON);
        yield return default;
        foreach (var frame in Wait(thenWait)) yield return frame;
    }

    protected override void Move(string command, bool isDown)
    {
        var button = command switch { Commands.ATTACK_COMMAND => Hud.MobileAttackButton, Commands.ROLL => Hud.MobileRollButton, _ => null };
        if (!button) base.Move(command, isDown);
        else if (!isDown) Lift(BUTTON);
        else if (IsReady(button)) Put(BUTTON, MiddleOf(button));
    }

    /// <summary>The controls come with the first touch.</summary>
    private bool IsReady(SceneObject control)
    {
        if (!LastInputOrigin.IsTouch()) LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        return control.ActiveInHierarchy;
    }

    private static Vector2 MiddleOf(SceneObject control) =>
        Hands.PlaceOf(vorel.Utils.GameObjectExtensions.GetParentCamera(control, includeInactive: true)!.ToScreen(control.Position));

    private void Put(int finger, Vector2 place)
    {
        if (mDown.Add(finger) && finger == WALK) mLandedIn = Clock.Frame;
        Hands.Touch(place.X, place.Y, finger);
    }

    private void Lift(int finger)
    {
        if (mDown.Remove(finger)) Hands.LiftFinger(finger);
    }
}
