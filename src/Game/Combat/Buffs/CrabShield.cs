using vorel.Corvane.Characters;

/// <summary>The shell of a crab, which lasts until it is broken. It needs an <see cref="AbstractCrabShield"/> below the crab.</summary>
public sealed class Buff_CrabShield : AbstractBuff_Invulnerability
{
    private AbstractCrabShield? mCrabShield;

    private AbstractCrabShield? FindShell() => Holder.Alive()?.FindBelow<AbstractCrabShield>(inactiveToo: true);

    protected override void OnBuffApplied(Character character)
    {
        mCrabShield = FindShell() ?? throw new InvalidOperationException($"\"{character.Name}\" got a Buff_CrabShield but has no shell: add a child from \"Prefabs/Buffs/CrabShield_Default\"");
        ShowShell();
        if (character is CharacterWithLifetime enemy) enemy.DoneOnSubAreaAwake += ShowShell;
        mCrabShield.OnActivate();
    }

    private void ShowShell() => mCrabShield.Alive()?.Show(true);

    protected override void HitTaken() => mCrabShield.Alive()?.OnHitTaken((float)CurrentLifeShield / MaxLifeShield);

    protected override void LifeOfBuffReachedZero(AbstractAttackInfo attackInfo) => RemoveBuff();

    protected override void OnBuffRemoved()
    {
        if (Holder is CharacterWithLifetime enemy) enemy.DoneOnSubAreaAwake -= ShowShell;
        FindShell()?.OnBroken();                                 // it may break before it was applied
    }
}

/// <summary>Shows, flashes and breaks the parts that the crab's drawing has for the state "shell".</summary>
public abstract class AbstractCrabShield : Behaviour
{
    private const string SHELL_PARTS = "shell";

    [Content("two colours of its shards; those of a red shell without them")] private Color[] _shards = [];

    private SchedulePayload? mHitPayload;

    private ShaderEffectCentral Effects => this.GetComponentInAllLevels<ShaderEffectCentral>() ?? Object.Add<ShaderEffectCentral>();

    protected abstract AudioID GetAudioID_TakeHit();
    protected abstract AudioID GetAudioID_Destroyed();

    public void Show(bool isOn)
    {
        Object.Active = isOn;
        FindAbove<Character>()?.FindBelow<FigureTree>(inactiveToo: true)?.Show(SHELL_PARTS, isOn);
    }

    public virtual void OnActivate() { }

    /// <param name="lifeShieldPercentage">What is left; 0 to 1.</param>
    public virtual void OnHitTaken(float lifeShieldPercentage)
    {
        AudioManager.Play(GetAudioID_TakeHit(), Object.Position);
        mHitPayload?.Stop();
        Effects.Enqueue(new HitTintApplyEffect(Color.White));
        mHitPayload = this.After(Shield.EFFECT_HIT_TIME, Effects.Dequeue<HitTintApplyEffect>);
    }

    public virtual void OnBroken()
    {
        AudioManager.Play(GetAudioID_Destroyed(), Object.Position);
        if (ParticleRetriever.Emit(ParticleAlias.CrabShieldBroken, Object.Position) is { } shards && _shards is [var one, var other]) (shards.FirstColor, shards.SecondColor) = (one, other);
        Show(false);
    }
}

public sealed class CrabShield_Default : AbstractCrabShield
{
    protected override AudioID GetAudioID_TakeHit() => AudioID.Enemies_Swamp_Crab_Small_ShellHit;
    protected override AudioID GetAudioID_Destroyed() => AudioID.Enemies_Swamp_Crab_Small_ShellBreak;

    public override void OnHitTaken(float lifeShieldPercentage)
    {
        base.OnHitTaken(lifeShieldPercentage);
        ParticleRetriever.Emit(ParticleAlias.StoneHit, Object.Position);
    }
}

/// <summary>The King's castle, which also has a bar beside his life.</summary>
public sealed class CrabShield_Boss : AbstractCrabShield
{
    protected override AudioID GetAudioID_TakeHit() => AudioID.Boss_Swamp_Crab_ShellHit;
    protected override AudioID GetAudioID_Destroyed() => AudioID.Boss_Swamp_Crab_ShellBreak;

    public override void OnActivate() => BigLifeBar.Instance.RefreshShieldBarState(1);

    public override void OnHitTaken(float lifeShieldPercentage)
    {
        base.OnHitTaken(lifeShieldPercentage);
        BigLifeBar.Instance.ShieldBarHit();
        BigLifeBar.Instance.RefreshShieldBarState(lifeShieldPercentage);
    }

    public override void OnBroken()
    {
        BigLifeBar.Instance.RefreshShieldBarState(0);
        AudioManager.Play(AudioID.Boss_Swamp_Crab_RunningStart, Object.Position);
        base.OnBroken();
    }
}
