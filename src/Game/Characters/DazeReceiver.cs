using vorel.Corvane.Collisions;
using vorel.Corvane.VelocityProviders;

namespace vorel.Corvane.Characters;

/// <summary>Pushes its character back when he is hit: away from the blow, not through walls, and then he is stunned.</summary>
public sealed class DazeReceiver : Behaviour
{
    private const float SHORTEST_STUN = 0.001f;                  // seconds
    private const float GAP = 1;                                 // units between the hero and the border of his room

    private Character Character => field ? field : field = FindAbove<Character>()!;

    /// <summary>He is pushed or stunned.</summary>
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
        var end = test.Hit ? test.Point with { Y = from.Y } : from + direction * distance;
        return Character is MainCharacter && area is not null ? KeepOffBorders(end, area.Bounds) : end;
    }

    /// <summary>The hero crosses a border as soon as he reaches over it. A blow must not do that to him: it would end his fight.</summary>
    private Vector3 KeepOffBorders(Vector3 end, Bounds room)
    {
        Bounds reach = Character.CameraBounds;
        var (least, most) = (room.Min + Character.Position - reach.Min + new Vector3(GAP), room.Max + Character.Position - reach.Max - new Vector3(GAP));
        return new(Math.Clamp(end.X, least.X, most.X), end.Y, Math.Clamp(end.Z, least.Z, most.Z));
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
