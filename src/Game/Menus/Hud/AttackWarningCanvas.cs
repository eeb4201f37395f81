/// <summary>Is told of attacks that come from outside the picture. The HUD shows none of them: each enemy keeps its own warning in the picture.</summary>
public sealed class AttackWarningCanvas : Behaviour
{
    static AttackWarningCanvas() => ProcessState.OnReset(() => Instance = null!);

    public static AttackWarningCanvas Instance { get; private set; } = null!;

    protected override void OnCreated() => Instance = this;

    public void UpdateAttackWarningPosition(int id, Vector3 worldPosition) { }
    public void EnableAttackWarning(int id) { }
    public void DisableAttackWarning(int id) { }
    public void StartWarningPhase(int id) { }
    public void StartAttackPhase(int id) { }
}

/// <summary>A sign for the edge of the screen whose balloon points at an attack beyond it.</summary>
[PoolElementDescriptor("Controllers/OutsideAttackWarning", 3)]
public sealed class OutsideAttackWarning : Behaviour
{
    private const string CLIP = "StaticAttack";

    [Content("is turned")] private Animator _balloon = null!;

    public void StartWarningPhase() => _balloon.Play(CLIP);
    public void StartAttackPhase() => _balloon.Play(CLIP);

    public void UpdatePosition(Vector3 position) => Find<UiRect>()!.AnchoredPosition = new(position.X, position.Y);

    /// <param name="angle">Degrees.</param>
    public void UpdateBalloonRotation(float angle) => _balloon.Object.LocalEulerAngles = new(0, 0, angle);
}
