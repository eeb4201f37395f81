public sealed class StateDataPack_VudOver_AreaTransition(SubArea nextArea, Vector3 playerCurrentPosition, Direction neighbourDirection, Bounds currentCorrectedBounds) : AbstractCharacterStateDataPack
{
    public SubArea NextArea { get; set; } = nextArea;
    public Vector3 PlayerCurrentPosition { get; set; } = playerCurrentPosition;
    public Direction NeighbourDirection { get; set; } = neighbourDirection;
    public Bounds CurrentCorrectedBounds { get; set; } = currentCorrectedBounds;
}

/// <summary>Where the hook goes as soon as the hero is free for it.</summary>
public sealed class StateDataPack_VudOver_BufferedFishing(Vector3 targetPoint, SceneObject? targetTransform) : AbstractCharacterStateDataPack
{
    public Vector3 TargetPoint { get; set; } = targetPoint;
    public SceneObject? TargetTransform { get; set; } = targetTransform;
}

public sealed class StateDataPack_VudOver_Immobilized(Action releaseFromImmobilization, TrapImmobilization trap) : AbstractCharacterStateDataPack
{
    public Action ReleaseFromImmobilization { get; set; } = releaseFromImmobilization;
    public TrapImmobilization Trap { get; set; } = trap;
}

public sealed class StateDataPack_VudOver_ToDamaged(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) : AbstractCharacterStateDataPack
{
    public Vector3 NormalizedDirection { get; set; } = normalizedDirection;
    public AbstractAttackInfo AttackInfo { get; set; } = attackInfo;
}

/// <summary>An attack within a moment goes on with the combo.</summary>
public sealed class StateDataPack_VudOver_ToIdle(Type? comboedNextAttackState, float animCrossfadeDuration) : AbstractCharacterStateDataPack
{
    public Type? NextComboedAttackType { get; set; } = comboedNextAttackState;
    public float AnimCrossfadeDuration { get; set; } = animCrossfadeDuration;

    public StateDataPack_VudOver_ToIdle(float animCrossfadeDuration) : this(null, animCrossfadeDuration) { }
}

/// <summary>Rolling doesn't end a combo.</summary>
public sealed class StateDataPack_VudOver_ToRolling(Type? comboedNextAttackState) : AbstractCharacterStateDataPack
{
    public Type? ComboedNextAttackState { get; set; } = comboedNextAttackState;

    public void SetComboedNextAttackState(Type? comboedNextAttackState) => ComboedNextAttackState = comboedNextAttackState;
}
