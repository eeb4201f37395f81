/// <summary>Tells an attack what it bumps into, where others pass through and have an <see cref="AttackCollider_Main"/>.</summary>
public sealed class AttackCollider_MainCollision : Behaviour
{
    protected override void OnContactBegan(Touch touch) => Find<AbstractAttack>()?.OnAttackTriggerEnter(touch.Other);
}
