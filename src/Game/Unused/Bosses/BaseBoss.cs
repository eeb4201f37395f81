namespace vorel.Corvane.Characters.Bosses;

/// <summary>A boss that presents itself by events, without an arena. The bosses of the game derive from <see cref="AbstractBoss"/> instead.</summary>
public abstract class BaseBoss : Character
{
    private const string FIRST_PRESENTATION = "FirstPresentation", SECOND_PRESENTATION = "SecondPresentation";

    private bool mIsFrozen;

    public event Action? FightStarted, FinishedFirstPresentation, FinishedSecondPresentation, FinishedDyingAnimation;

    public override bool CanUpdateInternally => base.CanUpdateInternally && !mIsFrozen;
    public void Freeze() => mIsFrozen = true;
    public void SetInitialState() => StateMachine.StartMachine(GetInitialState());
    public void PlayFirstPresentation() => Present(FIRST_PRESENTATION, () => FinishedFirstPresentation?.Invoke());
    public void PlaySecondPresentation() => Present(SECOND_PRESENTATION, () => FinishedSecondPresentation?.Invoke());
    public float GetDistanceFromMainCharacter() => Vector3.Distance(Position, MainCharacter.Instance!.Position);

    public void StartFight()
    {
        mIsFrozen = false;
        FightStarted?.Invoke();
    }

    public void SetCollisions(bool isOn) => SceneColliderContainer.Collider.Enabled = CombatColliderContainer.Collider.Enabled = isOn;

    public override void OnDeath()
    {
        base.OnDeath();
        FinishedDyingAnimation?.Invoke();
    }

    private void Present(string clip, Action onFinished)
    {
        CharacterAnimator!.CrossFade(clip, 0);
        After(CharacterAnimator.GetAnimationLength(clip, 1), onFinished);
    }
}
