using vorel.Corvane.Characters;
using vorel.Corvane.Weapons;

namespace vorel.Corvane.PushableObject;

/// <summary>
/// A body that the hero moves by walking into it; physics does the pushing. It stands fast while he strikes or casts, and says when he
/// starts and stops moving it. When he leaves its room, it goes back to where it stood at first, or he could push it into a corner for good;
/// on a spring button it stays.
/// </summary>
public abstract class AbstractPushableObject : Behaviour
{
    private const float LEAST_STEP_X = 0.5f, LEAST_STEP_Z = 0.7f;              // units in a fixed step

    private FishingRod? mRod;
    private SubAreaManager? mRooms;
    private Vector3 mStart, mPreviousPosition;
    private bool mIsTouchedByHero, mIsBeingPushed;
    private Puzzle_Button? mButton;                              // that it came to last

    public event EventHandler? StartedPushing, StoppedPushing;

    protected Body Body { get; private set; } = null!;

    protected virtual bool ReturnsToStart => true;

    public static bool IsDistanceBigEnoughToConsiderMovement(Vector3 a, Vector3 b) =>
        MathF.Abs(a.X - b.X).Compare(LEAST_STEP_X, Utils.FloatExtensions.EPSILON) >= 0 || MathF.Abs(a.Z - b.Z).Compare(LEAST_STEP_Z, Utils.FloatExtensions.EPSILON) >= 0;

    protected override void OnAuthored(Action<string> complain)
    {
        if (!Find<Body>() || !Find<Collider>()) complain("what is pushed needs a Body and a solid collider on its own object");
    }

    protected override void OnCreated() => (Body, mStart, mPreviousPosition) = (Find<Body>()!, Object.Position, Object.Position);

    protected override void OnFirstFrame()
    {
        mRooms = SubAreaManager.Instance.Alive();
        if (mRooms && ReturnsToStart) mRooms.EventSubAreaDidChange += OnRoomChanged;
        mRod = MainCharacter.Instance.Alive()?.FishingRod;
        if (!mRod) return;
        mRod.HookCreated += OnHookCreated;
        mRod.OnFishingFinished += OnFishingFinished;
        mRod.Slasher.AttackBegan += OnAttackBegan;
        mRod.Slasher.Finished += OnAttackFinished;
    }

    protected override void OnDestroyed()
    {
        if (mRooms) mRooms.EventSubAreaDidChange -= OnRoomChanged;
        if (!mRod) return;
        mRod.HookCreated -= OnHookCreated;
        mRod.OnFishingFinished -= OnFishingFinished;
        mRod.Slasher.AttackBegan -= OnAttackBegan;
        mRod.Slasher.Finished -= OnAttackFinished;
    }

    private void OnRoomChanged(SubAreaManager rooms, bool _)
    {
        if (!mButton || !mButton.IsHeldDownBy(Object)) Object.Position = mPreviousPosition = mStart;
    }

    private void OnHookCreated(AbstractLureBehaviour hook) => Body.IsKinematic = true;
    private void OnFishingFinished(FishingRod rod, bool canceled, bool gotSomething, IHookPullable? pulled) => Body.IsKinematic = false;
    private void OnAttackBegan(FishingRodSlasher slasher, Type attack, float angle) => Body.IsKinematic = true;
    private void OnAttackFinished(FishingRodPart slasher, bool canceled) => Body.IsKinematic = mRod && mRod.CurrentWorkingHook;

    protected override void OnTriggerEntered(Touch touch) => mButton = touch.Other.Find<Puzzle_Button>() ?? mButton;

    protected override void OnContactBegan(Touch touch)
    {
        mIsTouchedByHero |= touch.Other.Hero();
        if (touch.OtherObject.Layer == NewConstants.LayerNumbers.TRAP_ATTACK) Object.Position = mPreviousPosition;
    }

    protected override void OnContactEnded(Touch touch) => mIsTouchedByHero &= !touch.Other.Hero();

    protected override void OnFixedStep()
    {
        Body.Velocity = default;
        bool moves = IsDistanceBigEnoughToConsiderMovement(mPreviousPosition, Object.Position);
        mPreviousPosition = Object.Position;
        if (moves == mIsBeingPushed || moves && !mIsTouchedByHero) return;
        mIsBeingPushed = moves;
        (moves ? StartedPushing : StoppedPushing)?.Invoke(this, EventArgs.Empty);
    }
}

public sealed class PushableStatue : AbstractPushableObject;

/// <summary>A body that is shoved away from the hero as long as he touches it, and stops dead when he lets go.</summary>
public sealed class Pushable : Behaviour
{
    [Content("strength of the shove")] private float _pushForce = 50_000;
    [Content("on the solid collider")] private ColliderBroadcaster _sceneVolume = null!;

    protected override void OnCreated()
    {
        var body = Find<Body>()!;
        _sceneVolume.CollisionStay += touch =>
        {
            if (touch.Other.FindAbove<MainCharacter>()) body.AddForce((Object.Position - touch.Point).NormalizedIgnoringY() * _pushForce * Clock.FIXED_DELTA);
        };
        _sceneVolume.CollisionExit += _ => body.Velocity = default;
    }
}
