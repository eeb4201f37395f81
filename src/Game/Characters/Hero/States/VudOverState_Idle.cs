using vorel.Corvane.Characters;

/// <summary>He stands, walks or runs, and is ready for anything.</summary>
public sealed class VudOverState_Idle(Character character) : AbstractVudOverState(character)
{
    private const float TIME_TO_STILL_COMBO = 0.2f;              // seconds
    private const float RUNS_ABOVE = 200;                        // units a second

    private Type? mNextComboedAttackType;
    private float mNextComboedAttackElapsed;
    private string mClip = "";

    public override bool IsPauseBlocked => false;
    public override bool IsIdle => true;

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        switch (message)
        {
            case eStateMachineMessage.InputAttack:
                stateToTransitionTo = mNextComboedAttackType ?? GetInitialAttackCombo();
                break;
            case eStateMachineMessage.ReleaseSpecialAttack:
                stateToTransitionTo = GetSpecialAttack();
                break;
            case eStateMachineMessage.InputFish:
                stateToTransitionTo = typeof(VudOverState_Fishing);
                break;
            case eStateMachineMessage.InputRoll:
                stateToTransitionTo = mMainChar.GetStateTypeOfType<VudOverState_Rolling>();
                break;
            default:
                return base.TryInterpretMessage(message, out stateToTransitionTo, ref dataPack);
        }
        return stateToTransitionTo is not null;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(null);
        var from = dataPack as StateDataPack_VudOver_ToIdle;
        mNextComboedAttackType = from?.NextComboedAttackType is { } next && next.IsSubclassOf(typeof(AbstractVudOverState_Attacking)) ? next : null;
        mNextComboedAttackElapsed = 0;
        Play("Idle", from?.AnimCrossfadeDuration ?? 0);
    }

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (mNextComboedAttackType is null) return;
        mNextComboedAttackElapsed += Clock.Delta;
        if (mNextComboedAttackElapsed >= TIME_TO_STILL_COMBO) mNextComboedAttackType = null;
    }

    public override void StateLateUpdate()
    {
        string clip = FindClip();
        if (clip != mClip) Play(clip, 0);
    }

    private void Play(string clip, float crossFade)
    {
        mClip = clip;
        Animator.CrossFade(clip, crossFade);
    }

    /// <summary>He looks where he aims, and may walk elsewhere.</summary>
    private string FindClip()
    {
        var velocity = mMainChar.Velocity;
        if (velocity.IsStoppedOnlyXAndZ()) return "Idle";
        var facing = mMainChar.CurrentLookingDirection;
        bool isBackwards = velocity.X == 0 || facing.HasFlag(Direction.East) && velocity.X < 0 || facing.HasFlag(Direction.West) && velocity.X >= 0;
        return sMovements[(mMainChar.Runner.CurrentAbsoluteVelocity > RUNS_ABOVE ? 4 : 0) + (facing.HasFlag(Direction.North) ? 2 : 0) + (isBackwards ? 1 : 0)];
    }

    private static readonly string[] sMovements = ["Walk", "WalkBackwards", "BackWalk", "BackWalkBackwards", "Run", "RunBackwards", "BackRun", "BackRunBackwards"];
}
