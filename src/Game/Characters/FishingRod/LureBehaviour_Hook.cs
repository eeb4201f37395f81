using vorel.Corvane.VelocityProviders;

namespace vorel.Corvane.Weapons;

/// <summary>The plain hook: it pulls what is light to the hero, and the hero to what is heavy or fixed.</summary>
[PoolElementDescriptor("Prefabs/Hooks/Lure_Hook", 1)]
public sealed class LureBehaviour_Hook : AbstractLureBehaviour
{
    private const int ATTEMPTS_TO_PULL_NEAR_CENTER = 2;
    private const int PULL_TEST_MASK = 1 << NewConstants.LayerNumbers.SCENARIO_SCENE | 1 << NewConstants.LayerNumbers.TILE_MAP;
    private const float LANDING_RADIUS = 25, LANDING_HEIGHT = 100;             // units that must be free where the hero stops

    private readonly Collider[] mInTheWay = new Collider[1];

    protected override void InternalTryExecuteHookAction(Collider hitCollider, Vector3 collisionPoint, IHookPullable? pullable)
    {
        var element = pullable.Alive()?.GetPulledElement();
        element.Alive()?.OnCollidedWithHook();
        var state = element.Alive()?.GetCurrentHookInteractionState() ?? HookInteractionStates.Ignore;
        if (hitCollider.Find<LeverSwitchTrigger>()) PullHookBack();
        else if (state == HookInteractionStates.Ignore || element!.GetIsFake()) UseAnchor(hitCollider, collisionPoint, state == HookInteractionStates.Obstruct);
        else
        {
            if (state == HookInteractionStates.Attach) Catch(element);
            else GlanceOff();
            element.OnDidHitByHook(collisionPoint);
        }
    }

    private void Catch(IHookPullable element)
    {
        ShowConnection(element.GetParticleCollider());
        if (TryCarry(element)) PlayPullSounds();
        else AudioManager.Play(AudioID.Metal_Hit, Object.Position);
    }

    private void ShowConnection(Collider collider)
    {
        ParticleRetriever.Emit(ParticleAlias.HookCorrectHit, collider.GetCollisionPoint(SceneCollider));
        AudioManager.Play(AudioID.VudOver_Hook_Connect, Object.Position);
    }

    private void PlayPullSounds()
    {
        AudioManager.Play(AudioID.VudOver_Hook_Pull, Object.Position);
        AudioManager.Play(AudioID.VudOver_Fish_Pull_Shout, Owner.Position);
    }

    // ---- anchors

    private void UseAnchor(Collider hitCollider, Vector3 collisionPoint, bool isObstructed)
    {
        if (hitCollider.FindAbove<Anchor>() is not { } anchor) return;
        var answer = anchor.TryUse(Owner, collisionPoint);
        if (isObstructed) PullHookBack();
        else if (answer == Anchor.HatchAnchorStates.Pull)
        {
            ShowConnection(hitCollider);
            PlayPullSounds();
            PullOwnerTo(anchor);
        }
    }

    private void PullOwnerTo(Anchor anchor)
    {
        CaughtSomething = true;
        Owner.Parent = null;
        if (anchor.GetMoveTravelerToTheCenter()) Object.Position = anchor.CenterPosition.GetMaskedZPosition(Object.Position.Y);
        // A moving anchor is never reached exactly: the trip ends a step before it, and the landing closes the gap.
        AnimationCurveDistanceBasedFollowerVelocityProvider trip = anchor.MovingPlatformDestiny
            ? new(Curves.HatchPull, Owner.Object, anchor.Object, Velocity, switchMode: true)
            : new(Curves.HatchPull, Owner.Object, FindLanding(anchor), Velocity);
        Owner.HookTravel(trip, () => Land(anchor));
        InvokeArrivalOnTarget(HookReturnType.Travelling);
    }

    /// <summary>Short of an enemy, if there is room to stand; else the anchor's middle.</summary>
    private Vector3 FindLanding(Anchor anchor)
    {
        if (anchor.GetMoveTravelerToTheCenter() || anchor.Alive() is not Anchor_Enemy { Enemy: var enemy }) return anchor.CenterPosition;
        var contact = anchor.CurrentTravelDestination!.Position;
        var back = (Owner.Position - contact).NormalizedIgnoringY() * anchor.GetTravelOffset();
        for (int attempt = 1; attempt <= ATTEMPTS_TO_PULL_NEAR_CENTER; attempt++)
        {
            var place = contact + back / attempt;
            var room = Shape.Capsule(place, place + Vector3.UnitY * LANDING_HEIGHT, LANDING_RADIUS);
            if (World.Physics.Overlap(room, mInTheWay, PULL_TEST_MASK, triggersToo: false) == 0 && enemy.VerifyPathIsValid(place) == PathStatus.Complete) return place;
        }
        return anchor.CenterPosition;
    }

    private void Land(Anchor anchor)
    {
        if (anchor)
        {
            if (anchor.MovingPlatformDestiny) Owner.Position = anchor.CenterPosition with { Y = Owner.Position.Y };
            Owner.Parent = anchor.MovingPlatformParent.Alive()?.Object;
            anchor.OnArrived();
        }
        Finish(canceled: false);
    }
}
