/// <summary>Shows on the ground where something thrown or summoned will come down.</summary>
[PoolElementDescriptor("Prefabs/AttackAim", 5)]
public sealed class AttackAim : Behaviour
{
    private const string ANIMATION_NAME = "Aim";
    private const string SPEED = "SpeedMultiplier";

    private Animator mAnimator = null!;

    protected override void OnCreated() => mAnimator = Find<Animator>()!;

    /// <summary>Null while a scene loads. Whoever takes one gives it back with <see cref="Remove"/>.</summary>
    /// <param name="duration">Seconds until the attack lands.</param>
    /// <param name="size">Of the attack.</param>
    public static AttackAim? Show(Vector3 position, float duration, float size = 1)
    {
        var aim = PoolManager.Instance.PopWithoutPoolElement<AttackAim>();
        if (!aim) return null;
        aim.SetPositionAndDuration(position, duration);
        aim.Object.LocalScale *= size;
        return aim;
    }

    public void SetPosition(Vector3 position)
    {
        Object.Position = position;
        mAnimator.SetNumber(SPEED, 1);
        mAnimator.Play(ANIMATION_NAME);
    }

    /// <summary>Fills up just when it comes down.</summary>
    /// <param name="position">Its height doesn't count.</param>
    /// <param name="duration">Seconds.</param>
    public void SetPositionAndDuration(Vector3 position, float duration)
    {
        Object.Position = position with { Y = Object.Position.Y };
        mAnimator.SetAnimationLength(ANIMATION_NAME, SPEED, duration);
        mAnimator.Play(ANIMATION_NAME);
    }

    public void Remove() => Find<PoolElement>()!.OnPoolElementActionFinished();
}

/// <summary>Circles over whoever is stunned. Whoever pops it places it there and hands it back.</summary>
[PoolElementDescriptor("Prefabs/StunStars", 5)]
public sealed class StunStars : Behaviour;
