using vorel.Corvane.Characters;

/// <summary>The destination of <see cref="VudOverState_AutoWalking"/>.</summary>
/// <param name="speedPercent">Carried along; the walk has its own speed.</param>
/// <param name="onArrived">Also when he got stuck on the way.</param>
public sealed class StateDataPack_VudOver_AutoWalk(Vector3 destination, float speedPercent, Action? onArrived) : AbstractCharacterStateDataPack
{
    public StateDataPack_VudOver_AutoWalk(Vector3 destination, Action? onArrived = null) : this(destination, 1, onArrived) { }

    public Vector3 Destination { get; set; } = destination.RemoveY();
    public Action? OnArrivedDelegate { get; set; } = onArrived;
    public float SpeedPercentage { get; set; } = speedPercent;
}

/// <summary>The hero walks to a destination without the player, by pathfinding.</summary>
public sealed class VudOverState_AutoWalking(Character character) : AbstractVudOverState(character)
{
    private const int NUM_OF_LAST_POSITIONS_TO_KEEP = 20;        // one each fixed step
    private const float STANDSTILL = 1;                          // units

    private readonly Queue<Vector3> mLastPositions = [];
    private Action? mOnArrived;
    private Vector3 mPositionToRunTo;

    public override bool IsPauseBlocked => false;
    public override bool CanBeHeld => false;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message is eStateMachineMessage.EndAutoWalk or eStateMachineMessage.InputInteract ? GoTo<VudOverState_Idle>() : Transition.None;

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        var way = (StateDataPack_VudOver_AutoWalk)dataPack!;
        DropEverything();
        AllowHook(false);
        (mOnArrived, mPositionToRunTo) = (way.OnArrivedDelegate, way.Destination);
        Animator.CrossFade("Run", 0);
        OnScreenController.HideStacked(mMainChar);
        mLastPositions.Clear();
    }

    public override void OnStateDeactivated()
    {
        OnScreenController.ShowStacked(mMainChar);
        AllowHook(true);
    }

    public override void StateFixedUpdate()
    {
        if (IsStuck()) Arrive();
        else if (mMainChar.CalculateNavigationPath(mPositionToRunTo, PathStatus.Complete)) Walk();
    }

    private bool IsStuck()
    {
        var here = mMainChar.Position;
        bool isFull = mLastPositions.Count == NUM_OF_LAST_POSITIONS_TO_KEEP;
        if (isFull) mLastPositions.Dequeue();
        mLastPositions.Enqueue(here);
        if (!isFull) return false;
        foreach (var position in mLastPositions)
            if (MathF.Abs(position.X - here.X) > STANDSTILL || MathF.Abs(position.Z - here.Z) > STANDSTILL) return false;
        return true;
    }

    private void Walk()
    {
        var left = (mMainChar.NavigationPath[^1] - mMainChar.Position).RemoveY();        // beside the destination when that lies in something solid
        if (mMainChar.NavigationPath is [var from, var next, ..])
        {
            var direction = (next - from).NormalizedIgnoringY();
            var step = direction * direction.GetDistortionScale() * mMainChar.MainCharacterConfiguration.MaximumVelocity * Clock.FIXED_DELTA;
            mMainChar.RefreshCurrentLookingDirection(direction);
            if (step.LengthSquared() <= left.LengthSquared())
            {
                mMainChar.Move(step);
                return;
            }
        }
        mMainChar.Move(left);
        Arrive();
    }

    private void Arrive()
    {
        var onArrived = mOnArrived;
        Send(eStateMachineMessage.EndAutoWalk);
        if (!mMainChar.IsDying) onArrived?.Invoke();
    }
}
