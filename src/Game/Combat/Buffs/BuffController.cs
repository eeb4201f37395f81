using vorel.Corvane.Characters;

/// <summary>
/// Stands on every character, holds his buffs, at most one of each class, and keeps their sums ready for whoever calculates with them. Sums
/// are fractions that are added to 1.
/// </summary>
public class BuffController : Behaviour
{
    private const float TIME_TO_APPLY_BUFF = 0.5f;               // seconds

    private readonly OrderedDictionary<Type, AbstractBuff> mBuffs = [];      // the latest last
    private Character mCharacter = null!;

    public IReadOnlyDictionary<Type, AbstractBuff> BuffDictionary => mBuffs;

    public float DefenseTrapPercentage { get; private set; }
    public float DefensePercentage { get; private set; }
    public float DamagePercentage { get; private set; }
    public float MovementSpeedPercentage { get; private set; }
    public float AttackSpeedPercentage { get; private set; }
    public float AttackRangePercentage { get; private set; }

    protected override void OnCreated()
    {
        mCharacter = Find<Character>()!;
        LoadingManager.OnBeginLoadingLevel += OnBeginLoadingLevel;
    }

    protected override void OnDestroyed() => LoadingManager.OnBeginLoadingLevel -= OnBeginLoadingLevel;

    // ---- coming and going

    /// <summary>False if he has one of that class: that one stays as it is.</summary>
    /// <param name="buffActivated">Half a second later, when it shows itself.</param>
    /// <param name="buffTime">Seconds; without it the class decides.</param>
    public bool TryAddBuff(Type buffType, AbstractBuffDatapack? datapack, Action? buffActivated = null, Action? buffRemoved = null, float? buffTime = null)
    {
        if (CheckIfBuffIsApplied(buffType)) return false;
        var buff = AbstractBuff.Create(buffType, datapack, buffTime);
        mBuffs.Add(buffType, buff);
        buff.BuffInterrupted += Forget;
        UpdateInvulnerability();
        buff.ApplyLater(TIME_TO_APPLY_BUFF, mCharacter, buffActivated, buffRemoved);
        RecalculateBuffsPercentage();
        return true;
    }

    public bool TryRemoveBuff(Type buffType)
    {
        if (GetAbstractBuff(buffType) is not { } buff) return false;
        buff.RemoveBuff();
        RecalculateBuffsPercentage();
        return true;
    }

    private void Forget(AbstractBuff buff)
    {
        mBuffs.Remove(buff.GetType());
        UpdateInvulnerability();
    }

    /// <summary>Characters from a pool live on, but not what was to end after some time: its end would fall into another scene.</summary>
    internal void OnBeginLoadingLevel(string sceneName)
    {
        for (int i = mBuffs.Count - 1; i >= 0; i--)
        {
            var buff = mBuffs.GetAt(i).Value;
            if (buff.BuffDuration < 0) continue;
            buff.DeactivateScheduleAndEvent();
            mBuffs.RemoveAt(i);
        }
        UpdateInvulnerability();
        RecalculateBuffsPercentage();
    }

    public bool CheckIfBuffIsApplied(Type buffType) => mBuffs.ContainsKey(buffType);

    public AbstractBuff? GetAbstractBuff(Type buffType) => mBuffs.GetValueOrDefault(buffType);

    // ---- shields

    private void UpdateInvulnerability() => mCharacter.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, CheckIsInvunerable());

    public bool CheckIsInvunerable()
    {
        foreach (var buff in mBuffs.Values)
            if (buff is IInvulnerabilityBuff { IsInvulnerable: true }) return true;
        return false;
    }

    /// <summary>The newest shield takes the hit.</summary>
    public void CheckDamageInInvulnerable(AttackHit hit)
    {
        for (int i = mBuffs.Count - 1; i >= 0; i--)
        {
            if (mBuffs.GetAt(i).Value is not IInvulnerabilityBuff shield) continue;
            shield.TakeDamage(hit);
            return;
        }
    }

    // ---- sums

    public virtual void RecalculateBuffsPercentage()
    {
        DefenseTrapPercentage = Sum<IDefenseTrapBuff>();
        DefensePercentage = Sum<IDefenseBuff>();
        DamagePercentage = Sum<IDamageBuff>();
        MovementSpeedPercentage = Sum<IMovementSpeedBuff>();
        AttackSpeedPercentage = Sum<IAttackSpeedBuff>();
        AttackRangePercentage = Sum<IAttackRangeBuff>();
    }

    protected float Sum<T>() where T : IBuffPercentage
    {
        float sum = 0;
        foreach (var buff in mBuffs.Values)
            if (buff is T counted) sum += counted.PowerPercentage;
        return sum;
    }

    /// <summary>A factor on the damage of his attacks.</summary>
    public virtual float GetDamageMultiplier(AbstractAttackInfo attackInfo) => 1 + DamagePercentage;
}

/// <summary>The hero's, who also casts, rolls, charges and fishes.</summary>
public sealed class BuffControllerMainCharacter : BuffController
{
    public float EnergyPercentage { get; private set; }
    public float CastSpeedPercentage { get; private set; }
    public float LoadChargeAttackPercentage { get; private set; }
    public float RollSpeedPercentage { get; private set; }
    public float RollRangePercentage { get; private set; }
    public float FishingSkillPercentage { get; private set; }
    public float DamageChargedPercentage { get; private set; }
    public float AccelerationTimePercentage { get; private set; }
    public float DeccelerationTimePercentage { get; private set; }
    public float MaximumVelocityWhenFishing { get; private set; }

    public override void RecalculateBuffsPercentage()
    {
        base.RecalculateBuffsPercentage();
        EnergyPercentage = Sum<IEnergyBuff>();
        CastSpeedPercentage = Sum<ICastSpeedBuff>();
        LoadChargeAttackPercentage = Sum<ILoadChargeAttackBuff>();
        RollSpeedPercentage = Sum<IRollSpeedBuff>();
        RollRangePercentage = Sum<IRollRangeBuff>();
        FishingSkillPercentage = Sum<IFishingSkillBuff>();
        DamageChargedPercentage = Sum<IDamageChargedBuff>();
        AccelerationTimePercentage = Sum<IAccelerationTimeBuff>();
        DeccelerationTimePercentage = Sum<IDeccelerationTimeBuff>();
        MaximumVelocityWhenFishing = Sum<IMaximumVelocityWhenFishingBuff>();
    }

    public override float GetDamageMultiplier(AbstractAttackInfo attackInfo) =>
        base.GetDamageMultiplier(attackInfo) * (attackInfo.IsSpecial ? 1 + DamageChargedPercentage : 1);
}
