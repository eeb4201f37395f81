using vorel.Corvane.VelocityProviders;
using static PropStateMachine.eStateMachineMessage;
using PropMessage = PropStateMachine.eStateMachineMessage;

/// <summary>Wraps the hero and pulls him to its middle; a roll frees him. Then it withers, and grows back.</summary>
public class Puzzle_EntanglingVines : TrapImmobilization
{
    private const float ATTRACTION_VELOCITY = 300;       // units a second
    private const float TIME_TO_REACTIVE_TRAP = 4;       // seconds

    private static readonly Vector3 sInFront = new(0, 0, -1);

    [Content("the picture that wraps the hero")] private SceneObject _vine = null!;

    private readonly PropStateKey mIdle = new("IDLE"), mHolding = new("HOLDING"), mHold = new("HOLD"), mRelease = new("RELEASE"), mOff = new("OFF"),
        mReactivation = new("REACTIVATION");

    protected virtual ParticleAlias GetParticleTrapDestroyed => ParticleAlias.PlantWallParticle;
    protected virtual AudioID GetTrapCaughtPlayerAudioID() => AudioID.Puzzle_Vine_CaughtPlayer;
    protected virtual AudioID GetTrapDestroyedAudioID() => AudioID.Puzzle_Vine_Destroyed;
    protected virtual AudioID GetTrapRecoverAudioID() => AudioID.Puzzle_Vine_Recover;

    protected override bool ShouldAnimatorStartEnabled => true;
    protected override eStateMachineMessage ImmobilizationCharacterMessage() => eStateMachineMessage.ApplyImmobilizationVine;

    public override FixedFollowerVelocityProvider FixedFollowerVelocityProviderToCharImmobilized =>
        new(ATTRACTION_VELOCITY, CharImmobilized!.Position, Object.Position.RemoveY());

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle, "Idle").Looping().CrossFading()
                .On(PropMessage.ImmobilizationApplied, mHolding),
            State(mHolding, "Holding").OnEnter(Catch)
                .On(WaitTimeFinished, mHold)
                .On(ImmobilizationReleased, mRelease),
            State(mHold, "HoldingLoop").Looping()
                .On(ImmobilizationReleased, mRelease),
            State(mRelease, "Releasing").OnEnter(Wither)
                .On(WaitTimeFinished, mOff),
            State(mOff, "Off").Looping().Lasting(TIME_TO_REACTIVE_TRAP)
                .On(WaitTimeFinished, mReactivation),
            State(mReactivation, "Recover").OnEnter(() => PlaySound(GetTrapRecoverAudioID())).OnExit(() => EnableCollisions = true)
                .On(WaitTimeFinished, mIdle),
        ];
    }

    private void Catch()
    {
        PlaySound(GetTrapCaughtPlayerAudioID());
        EnableCollisions = false;
        WrapHeld();
    }

    private void Wither()
    {
        PlaySound(GetTrapDestroyedAudioID());
        ParticleRetriever.Emit(GetParticleTrapDestroyed, _vine.Position);
    }

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        bool isInMiddle = _vine.Position.RemoveY() == Object.Position.RemoveY() + sInFront;
        if (!isInMiddle) WrapHeld();
    }

    private void WrapHeld()
    {
        if (CharImmobilized) _vine.Position = CharImmobilized.Position + sInFront;
    }
}
