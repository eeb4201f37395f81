using vorel.Corvane.Characters;
using vorel.Utils.Animations;

/// <summary>Carries him and the camera over the border of a room. The next room wakes before, the old one sleeps after.</summary>
public sealed class VudOverState_AreaTransition(Character character) : AbstractVudOverState(character)
{
    private const float AREA_TRANSITION_TIME = 0.6f;             // seconds
    private const float HERO_TIME = 0.3f;                        // seconds
    private const float AREA_SAFE_OFFSET = 80;                   // units between him and the border, so that he doesn't fall back over it

    private GameobjectPositionAnimation? mAreaTransitionAnimation;
    private SubArea? mNextArea;
    private bool mCameraArrived, mPlayerArrived;

    public override bool IsPauseBlocked => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        eStateMachineMessage.AreaTransitionFinished => GoTo<VudOverState_Idle>(),
        eStateMachineMessage.TookDamage => Transition.None,      // a drain goes on hurting him; a push would end between the rooms
        _ => base.Answer(message, pack),
    };

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        var way = (StateDataPack_VudOver_AreaTransition)dataPack!;
        mMainChar.RemoveAllElementInInteractableList();
        DropEverything();
        mMainChar.FishingRod.CanAimWithHook = false;
        mNextArea = way.NextArea;
        mCameraArrived = mPlayerArrived = false;
        var target = StraightAhead(way);
        MoveCamera(target, way.NextArea);
        MoveHero(way.PlayerCurrentPosition, target);
        SubAreaManager.Instance.Alive()?.AwakeObjects(way.NextArea.Identification);
        mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.TransitionSubArea, true);
    }

    private static Vector3 StraightAhead(StateDataPack_VudOver_AreaTransition way)
    {
        var (here, room, reach) = (way.PlayerCurrentPosition, way.NextArea.Bounds, way.CurrentCorrectedBounds.Extents);
        return way.NeighbourDirection switch
        {
            Direction.North => here with { Z = room.Min.Z + 2 * reach.Z + AREA_SAFE_OFFSET },
            Direction.South => here with { Z = room.Max.Z - AREA_SAFE_OFFSET },
            Direction.West => here with { X = room.Max.X - reach.X - AREA_SAFE_OFFSET },
            _ => here with { X = room.Min.X + reach.X + AREA_SAFE_OFFSET },
        };
    }

    private void MoveCamera(Vector3 target, SubArea next)
    {
        if (GameCamera.Instance.Alive() is not { } camera)
        {
            mCameraArrived = true;
            return;
        }
        camera.Detach();
        camera.MoveTo(() => camera.ShowWhole(target, camera.GetFocusedPosition(target, next)), AREA_TRANSITION_TIME, mMainChar.GetCameraTransitionCurve(), OnCameraArrived);
    }

    private void MoveHero(Vector3 from, Vector3 to)
    {
        mAreaTransitionAnimation = new([HERO_TIME], [to], from, false);
        mAreaTransitionAnimation.AnimationEnded += (_, end) => OnPlayerArrived();
        CodeAnimationManager.Instance.ActivateAnimation(mAreaTransitionAnimation, [mMainChar.Object]);
    }

    private void OnCameraArrived()
    {
        mCameraArrived = true;
        CheckArrival();
    }

    private void OnPlayerArrived()
    {
        mPlayerArrived = true;
        mAreaTransitionAnimation = null;
        CheckArrival();
    }

    private void CheckArrival()
    {
        if (!mCameraArrived || !mPlayerArrived || mNextArea is not { } next || SubAreaManager.Instance.Alive() is not { } rooms) return;
        mNextArea = null;
        rooms.CurrentSubArea?.SleepObjects(next);
        rooms.SetCurrentSubArea(next.Identification, true);
        mMainChar.AttachToCamera(attachInstantly: false);
        Send(eStateMachineMessage.AreaTransitionFinished);
    }

    public override void OnStateDeactivated()
    {
        mMainChar.FishingRod.CanAimWithHook = true;
        mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.TransitionSubArea, false);
    }

    public override void OnMachineDestroy()
    {
        mNextArea = null;
        if (mAreaTransitionAnimation is not null) CodeAnimationManager.Instance.Alive()?.StopAndRemoveAnimation(mAreaTransitionAnimation);
    }
}
