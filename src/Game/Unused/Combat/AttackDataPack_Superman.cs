public sealed class AttackDataPack_Superman(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    Vector3 initialPosition, Vector3 targetPosition, bool isOnRight, AbstractCharacterState supermanAttackState) : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public Vector3 InitialPosition { get; } = initialPosition;
    public Vector3 TargetPosition { get; } = targetPosition;
    public bool IsOnRight { get; } = isOnRight;
    public AbstractCharacterState SupermanAttackState { get; } = supermanAttackState;
}
