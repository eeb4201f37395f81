// Clips call methods on the object of their animator. Where that is a child of the character, a bridge beside the animator passes the
// calls up. A character that carries its animator itself hears them without one.

public class BaseEnemyAnimationBridge : Behaviour
{
    protected AbstractEnemy mEnemy = null!;

    protected override void OnCreated() => mEnemy = FindAbove<AbstractEnemy>()
        ?? throw new InvalidOperationException($"the {GetType().Name} on \"{Name}\" belongs beside the animator of an enemy");

    public void OnAnimationEvent(eAnimationEventIDs id) => mEnemy.OnAnimationEvent(id);
    public void RefreshSprites() => mEnemy.SpriteChanger.Alive()?.RefreshSprites();
}

public sealed class BossDiverAnimationBridge : BaseEnemyAnimationBridge
{
    public void OnHitOnHandsOfDoom() => (mEnemy.StateMachine.CurrentState as BossDiverState_HandsOfDoom)?.StartTiredAnimation();
}

public sealed class BossThornedCrystalAnimationBridge : BaseEnemyAnimationBridge
{
    public void OnHitAnimationEnd() => ((Boss_BronnsThornedCrystal)mEnemy).TryStartIdleAnimation();
}
