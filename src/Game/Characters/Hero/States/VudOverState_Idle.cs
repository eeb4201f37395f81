using vorel.Corvane.Characters;

/// <summary>The hero stands, walks or runs, and answers every command.</summary>
public sealed class VudOverState_Idle(Character character) : AbstractVudOverState(character)
{
    private const float TIME_TO_STILL_COMBO = 0.2f;              // seconds
    private const float RUNS_ABOVE = 200;                        // units a second

    private Type? mNextComboedAttackType;
    private float mNextComboedAttackElapsed;
    private string mClip = "";

    public override bool IsPauseBlocked => false;
    public override bool IsIdle => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        eStateMachineMessage.InputAttack => new(StillKnown(mNextComboedAttackType) ?? GetInitialAttackCombo()),
        eStateMachineMessage.ReleaseSpecialAttack => new(GetSpecialAttack()),
        eStateMachineMessage.InputFish => GoTo<VudOverState_Fishing>(),
        eStateMachineMessage.InputRoll => GoTo<VudOverState_Rolling>(),
        _ => base.Answer(message, pack),
    };

    /// <summary>A lethal hit in a state that can't be left, such as the way through a hatch, kills when that state ends.</summary>
    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        replacingStateType = mMainChar.IsDying ? typeof(VudOverState_Dead) : mMainChar.IsAwaitedByScene ? typeof(VudOverState_WaitingCinematics) : null;
        return replacingStateType is null;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(null);
        var from = dataPack as StateDataPack_VudOver_ToIdle;
        mNextComboedAttackType = from?.NextComboedAttackType is { } next && next.IsSubclassOf(typeof(AbstractVudOverState_Attacking)) ? next : null;
        mNextComboedAttackElapsed = 0;
        mClip = "Idle";
        Animator.CrossFade(mClip, from?.AnimCrossfadeDuration ?? 0);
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
        if (clip == mClip) return;
        // Turning round is no reason to begin the step anew.
        bool keepsStep = sMovements.Contains(clip) && sMovements.Contains(mClip) && IsRun(clip) == IsRun(mClip);
        float step = keepsStep ? Animator.NormalizedTime % 1 * Animator.ClipLength(clip) : 0;
        mClip = clip;
        Animator.CrossFade(clip, 0, step);
    }

    private static bool IsRun(string clip) => Array.IndexOf(sMovements, clip) >= RUNS;

    /// <summary>While aiming, the hero faces the aim, and may walk another way.</summary>
    private string FindClip()
    {
        var velocity = mMainChar.Velocity;
        if (velocity.IsStoppedOnlyXAndZ()) return mMainChar.FishingRod.IsAiming ? "SwordShaking" : "Idle";
        var facing = mMainChar.CurrentLookingDirection;
        bool isBackwards = velocity.X == 0 || (facing & Direction.East) != 0 && velocity.X < 0 || (facing & Direction.West) != 0 && velocity.X >= 0;
        return sMovements[(mMainChar.Runner.CurrentAbsoluteVelocity > RUNS_ABOVE ? RUNS : 0) + ((facing & Direction.North) != 0 ? 2 : 0) + (isBackwards ? 1 : 0)];
    }

    private const int RUNS = 4;                                  // where they begin
    private static readonly string[] sMovements = ["Walk", "WalkBackwards", "BackWalk", "BackWalkBackwards", "Run", "RunBackwards", "BackRun", "BackRunBackwards"];
}
