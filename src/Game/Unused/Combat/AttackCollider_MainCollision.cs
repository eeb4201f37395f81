/// <summary>The same for an attack that bumps into things instead of passing through them.</summary>
public sealed class AttackCollider_MainCollision : Behaviour
{
    protected override void OnContactBegan(Touch touch) => Find<AbstractAttack>()?.OnAttackTriggerEnter(touch.Other);
}
