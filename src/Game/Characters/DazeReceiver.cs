using vorel.Corvane.Collisions;
using vorel.Corvane.VelocityProviders;

namespace vorel.Corvane.Characters;

/// <summary>Pushes its character back when he is hit: away from the blow, not through walls, and then he is stunned.</summary>
public sealed class DazeReceiver : Behaviour
{
    private const float SHORTEST_STUN = 0.001f;                  // seconds

    private Character Character => field ? field : field = FindAbove<Character>()!;

    /// <summary>True during knockback and stun.</summary>
    public bool IsTaking { get; private set; }

    /// <param name="distanceTravel">Units eastwards; northwards it is more, so that it looks the same.</param>
    /// <param name="timeToTravel">Seconds, also when a wall ends it earlier.</param>
    /// <param name="currentArea">He stays in it; null outside of rooms.</param>
    public void MakeKnockback(Vector3 normalizedDirection, float distanceTravel, float timeToTravel, float stunTime, SubArea? currentArea, Action? onKnockbackEnd)
    {
        var from = Character.Position;
        var to = FindEnd(from, normalizedDirection, distanceTravel * normalizedDirection.GetDistortionScale(), currentArea);
        float velocity = SimulatedPhysicsHelper.CalculateUniformVelocity(Vector3.Distance(from, to), timeToTravel);

        Character.CancelStun();
        IsTaking = true;
        Character.MoveToPosition(new FixedFollowerVelocityProvider(velocity, from, to), () => Stun(stunTime, onKnockbackEnd), enforceDirection: false, applyDistortionInVelocity: true);
    }

    private Vector3 FindEnd(Vector3 from, Vector3 direction, float distance, SubArea? area)
    {
        int layer = Character.SceneColliderContainer.Object.Layer;
        var test = CollisionTester.TestParallelCollisionWithLayer(from, direction, distance, layer, Character.Bounds, area);
        return test.Hit ? test.Point with { Y = from.Y } : from + direction * distance;
    }

    private void Stun(float stunTime, Action? onKnockbackEnd)
    {
        if (stunTime >= SHORTEST_STUN)
        {
            Character.Stun(stunTime, _ => OnKnockbackEnd(onKnockbackEnd));
            return;
        }
        OnKnockbackEnd(onKnockbackEnd);
    }

    public void OnKnockbackEnd(Action? subAction)
    {
        IsTaking = false;
        subAction?.Invoke();
    }
}
