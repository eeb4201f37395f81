namespace vorel.Corvane;

/// <summary>A skill of the companion, on a child of it with an animator of its own. It is used when enough energy has been charged.</summary>
public abstract class AbstractTinyFlyingFishAbilities : Behaviour
{
    private const string IDLE_ANIM_NAME = "Idle";

    public float EnergyBar { get; private set; }

    protected abstract string BuffAnimationName { get; }
    /// <summary>Seconds.</summary>
    protected abstract float TimeInAnimationToUseBuff { get; }
    protected abstract float TotalEnergy { get; }

    protected TinyFlyingFish FlyingFish => FindAbove<TinyFlyingFish>()!;

    protected virtual void ActivateSkill() { }
    protected abstract bool CheckIsBuffApplied();

    public void ChargeEnergyBar(float value)
    {
        if (CheckIsBuffApplied()) return;
        EnergyBar += value;
        if (EnergyBar >= TotalEnergy) PlayBuffAnimation();
    }

    public void PlayBuffAnimation()
    {
        if (FlyingFish.Semaphore.IsLocked || CheckIsBuffApplied()) return;
        var animator = Find<Animator>()!;
        animator.Play(BuffAnimationName);
        this.After(TimeInAnimationToUseBuff, ActivateSkill);
        this.After(animator.ClipLength(BuffAnimationName), () => animator.Play(IDLE_ANIM_NAME));
    }

    public void ResetEnergyBar() => EnergyBar = 0;
}
