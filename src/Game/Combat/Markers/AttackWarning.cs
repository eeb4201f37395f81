/// <summary>Warns of a blow from the moment in which its owner winds up.</summary>
[PoolElementDescriptor("Prefabs/AttackWarning", 5)]
public sealed class AttackWarning : Behaviour
{
    public enum Phases { None, Warning, Attack }

    private const string ANIM_NAME_LOOP = "RotationLoop";
    private const string ANIM_NAME_WARNING = "Beginning";
    private const string ANIM_NAME_ATTACK = "Attack";
    private const string SPEED = "SpeedMultiplier";
    private const float PART_OF_WINDING_UP = 0.7f;               // after which it stands there fully grown

    [Content("turns while it warns")] private Animator _loopAnimator = null!;
    [Content("grows, and bursts with the blow")] private Animator _mainAnimator = null!;
    [Content("fades with it")] private SpriteRenderer _spriteRenderer = null!;

    private SceneObject? mPoolParent;
    private SchedulePayload? mFinishSchedulePayload;

    public Phases CurrentPhase { get; set; }

    protected override void OnCreated() => mPoolParent = Object.Parent;

    // A scene's end calls it home in any phase.
    protected override void OnDisabled()
    {
        if (Object.Active) return;
        mFinishSchedulePayload?.Stop();
        CurrentPhase = Phases.None;
    }

    /// <param name="id">Tells its owner from other enemies, for the warning at the edge of the screen.</param>
    /// <param name="length">Seconds until the blow.</param>
    public void ActivateWarningPhase(int id, float length)
    {
        CurrentPhase = Phases.Warning;
        _loopAnimator.Object.Active = true;
        _loopAnimator.Play(ANIM_NAME_LOOP);
        _mainAnimator.SetAnimationLength(ANIM_NAME_WARNING, SPEED, PART_OF_WINDING_UP * length);
        _mainAnimator.Play(ANIM_NAME_WARNING);
        AttackWarningCanvas.Instance.Alive()?.StartWarningPhase(id);
    }

    /// <summary>The blow falls: the warning bursts, and goes back to its pool.</summary>
    /// <param name="attackPhaseEnded">Called when it has burst.</param>
    public void ActivateAttackPhase(int id, Action? attackPhaseEnded = null)
    {
        CurrentPhase = Phases.Attack;
        _loopAnimator.Object.Active = false;
        _mainAnimator.SetNumber(SPEED, 1);
        _mainAnimator.Play(ANIM_NAME_ATTACK);
        AttackWarningCanvas.Instance.Alive()?.StartAttackPhase(id);
        mFinishSchedulePayload = this.After(_mainAnimator.ClipLength(ANIM_NAME_ATTACK), () =>
        {
            attackPhaseEnded?.Invoke();
            FinishAndGoBackToThePool(id);
        });
    }

    /// <summary>Also when the blow never came.</summary>
    public void FinishAndGoBackToThePool(int id)
    {
        mFinishSchedulePayload?.Stop();
        CurrentPhase = Phases.None;
        AttackWarningCanvas.Instance.Alive()?.DisableAttackWarning(id);
        Find<PoolElement>()!.OnPoolElementActionFinished();
    }

    public void SetEnemyParent(SceneObject enemy) => Object.SetParent(enemy);
    public void SetPoolParent() => Object.SetParent(mPoolParent);
    public void SetAlpha(float alpha) => _spriteRenderer.Color = _spriteRenderer.Color with { A = alpha };
}
