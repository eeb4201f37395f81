using vorel.Corvane.Characters;
using vorel.Corvane.HookPullable;
using vorel.Corvane.PushableObject;
using static vorel.Corvane.TinyFlyingFish;

namespace vorel.Corvane;

/// <summary>
/// The highlight point that scenes write as "hint": an area, an icon, and any object of the scene that must be dealt with. The companion
/// hovers over that object, or over the nearest box if it takes a box. "roll" waits for a warning in a fight, and hovers over the hero until he
/// rolls or nobody hunts him any more.
/// </summary>
public sealed class TinyFishHighlightable_Hint : AbstractTinyFishHighlightable
{
    public enum Sign { Sword, Hook, Box, Talk, Roll }

    private const float ABOVE_FLAT = 150, ABOVE_STANDING = 215, ABOVE_ENEMY = 275;         // units

    [Content("what the balloon shows")] private Sign _shows;
    [Content("an anchor to reach, an enemy to hook or kill, a fight to win, a switch to work, a prop to break")] private SceneObject _until = null!;
    [Content("what to strike for that, if it is something else: the companion hovers there")] private SceneObject? _over;

    private AbstractPushableObject? mBox;
    private bool mIsBoxAtHand;
    private MainCharacter? mRoller;

    public override Vector3 FishPosition => Subject.Position + GetFishPositioningOffset();

    private SceneObject Subject => mRoller ? mRoller.Object : mBox ? mBox.Object : _over ? _over : _until ? _until : Object;

    protected override Vector3 DefaultOffset => new(0, Subject.Find<Anchor>() ? ABOVE_FLAT : Subject.Find<AbstractEnemy>() ? ABOVE_ENEMY : ABOVE_STANDING, -10);

    /// <summary>Not before an enemy of a wave has come, not for a hero without a hook, and not for what is solved.</summary>
    protected override bool IsDue => _until && _until.ActiveInHierarchy && _until.Find<ObjectProgressionConfiguration>() is not { IsCompleted: true }
        && (_shows != Sign.Hook || InventoryManager.SelectedLure is not null) && (_shows != Sign.Roll || !mRoller && IsHeroWarned);

    protected override bool CallsAgain => _shows == Sign.Roll;

    private static bool IsHeroWarned
    {
        get
        {
            foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
                if (enemy.IsShowingAttackWarning) return true;
            return false;
        }
    }

    public override eBalloonIconTypes GetBalloonIconType() => _shows switch
    {
        Sign.Sword => eBalloonIconTypes.Sword,
        Sign.Talk => eBalloonIconTypes.Alert,
        Sign.Roll => eBalloonIconTypes.Roll,
        _ when mBox.Alive() is PushableBox => mIsBoxAtHand ? eBalloonIconTypes.BoxPush : eBalloonIconTypes.Hook,
        Sign.Box => eBalloonIconTypes.BoxPush,
        _ => eBalloonIconTypes.Hook,
    };

    public override void OnTinyFishActivatedHeyListen()
    {
        if (_until.Alive()?.Find<Anchor>()) ShowHookTutorial(true);
    }

    public override void OnTinyFishLeft()
    {
        if (_until.Alive()?.Find<Anchor>()) ShowHookTutorial(false);
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (_until) Warner.Of(_until);
    }

    protected override void OnDidAwake()
    {
        CompleteWhenClear(Warner.Of(_until));
        if (_until.Find<Anchor>() is { } anchor) anchor.EventFishedAnchor += OnHighlightableObjectiveCompleted;
        if (_until.Find<RedYellowSwitch>() is { } lever) lever.StateChanged += (_, _) => OnHighlightableObjectiveCompleted();
        if (_shows == Sign.Hook && _until.Find<AbstractEnemy>() is { } enemy) enemy.EventCollidedWithHook += OnHighlightableObjectiveCompleted;
    }

    protected override void OnPlayerEnteredTrigger()
    {
        if (_shows == Sign.Roll)
        {
            mRoller = MainCharacter.Instance!;
            mRoller.StateMachine.OnStateDidChange += CompleteWithRoll;
        }
        if (_shows != Sign.Box && !_until.Find<Puzzle_Button>()) return;
        var boxes = new List<AbstractPushableObject>();
        FindAbove<RoomPlan>()?.Object.FindAllBelow(boxes);
        boxes.Sort((a, b) => DistanceOf(a).CompareTo(DistanceOf(b)));
        mBox = boxes is [var nearest, ..] ? nearest : null;
        if (mBox.Alive() is PushableBox pullable) pullable.BeganPulling += OnBoxPulled;
    }

    private void CompleteWithRoll(CharacterStateMachine machine, AbstractCharacterStateDataPack? pack)
    {
        if (machine.CurrentState is not VudOverState_Rolling) return;
        LeaveRoller();
        OnHighlightableObjectiveCompleted();
    }

    protected override void OnFrame()
    {
        if (!mRoller || Fight.IsHeroHunted) return;
        LeaveRoller();
        LetCompanionGo();
    }

    private void LeaveRoller()
    {
        mRoller!.StateMachine.OnStateDidChange -= CompleteWithRoll;
        mRoller = null;
    }

    private float DistanceOf(Component box) => Vector3.Distance(box.Object.Position, Object.Position);

    private void OnBoxPulled(object? box, EventArgs args)
    {
        mIsBoxAtHand = true;
        MainCharacter.Instance!.TinyFlyingFish.UpdateBalloon();
    }
}

/// <summary>A trigger below a highlight point: the companion shows the point each time the hero stands in it.</summary>
public sealed class ZynkCollider : Behaviour
{
    private TinyFishHighlightable_Empty mHighlightable = null!;

    protected override void OnFirstFrame() => mHighlightable = FindAbove<TinyFishHighlightable_Empty>() ?? (Object.Parent.Alive() ?? Object).Add<TinyFishHighlightable_Empty>();

    protected override void OnTriggerEntered(Touch touch) => touch.Other.HeroFeet()?.OnCollidedWithTinyFishHighlightable(mHighlightable);

    protected override void OnTriggerLeft(Touch touch)
    {
        if (touch.Other.HeroFeet()) mHighlightable.FinishTinyFish();
    }
}
