using vorel.Corvane.Characters;

/// <summary>The base of all strikes. It holds its starter's aggro token, and gives it back with the full cooldown only if its attack came about.</summary>
public abstract class AbstractEnemyState_BaseAttacking(Character character) : AbstractEnemyState_AttackStage(character)
{
    /// <summary>The time that the hero has to step aside.</summary>
    public const int FRAMES_BEFORE_ATTACK_TO_DETERMINE_DIRECTION = 30;

    /// <summary>Of this strike: itself, the wind-up before it, or the helper.</summary>
    protected IAttackStarterState? mIAttackStarter;

    /// <summary>Stands in where a strike is entered without a wind-up; it knows only a category.</summary>
    private sealed class HelperAttackStarterClass(AggroCategories category) : IAttackStarterState
    {
        public AggroCategories AggroCategory => category;
        public int AttackPriority => throw Misused();
        public string SquaredRangeID => throw Misused();
        public int MaxRange => throw Misused();
        public int MinRange => throw Misused();
        public bool IsRanged => throw Misused();
        public int[] ObstacleMaskLayerNumbers => throw Misused();
        public int GetMaxRange() => throw Misused();

        private static NotImplementedException Misused() => new("Esta classe é um IAttackStarter dummy, e não deveria utilizar nenhuma de suas propriedades exceto a AggroCategory.");
    }

    protected static IAttackStarterState CreateDummyAttackStarter(AggroCategories category) => new HelperAttackStarterClass(category);

    public virtual int? TryGetFrameWhenAttackIsCreated() => null;

    /// <summary>For a strike that may be entered without a wind-up: the category of its token then.</summary>
    protected virtual AggroCategories? GetUseHelperAttackStarterClass() => null;

    /// <summary>The distance that it is meant to begin at; units.</summary>
    public virtual int GetAttackRange() => throw new NotImplementedException("Você não deveria estar utilizando o 'GetAttackRange()' de um estado que não o sobrescreve.");

    /// <summary>Its enemy's tier or multipliers have changed.</summary>
    public virtual void RecreateAttackInfo() { }

    protected override float EnemyAnimationSpeed => mEnemy.AttackAnimationSpeed;
    protected override float GetAnimationSpeedMultiplier_Level2() => GetAttackAnimationSpeedMultiplier();

    protected override bool TryBegin(AbstractCharacterStateDataPack? dataPack)
    {
        var helper = GetUseHelperAttackStarterClass();
        mIAttackStarter = this as IAttackStarterState
            ?? (dataPack is StateDataPack_Enemy_FromPreAttackToAttack windUp ? windUp.AttackStarter : helper is { } category ? CreateDummyAttackStarter(category) : null);
        if (mIAttackStarter is null) return false;
        if (!UseAggroAllocation || TryTakeAggro(mIAttackStarter.AggroCategory, forceUnlessLocked: true, evenIfHeroBlocksAggro: this is not IAttackStarterState)) return true;
        if (helper is null)
            Log.Info("<color=yellow><b>AbstractEnemyState_BaseAttacking tentou alocar aggro mas nao conseguiu, e nao possui um Attack Starter Helper. "
                + "Provavelmente ele entrou de outra maneira que não foi pelo Aggressive. Ignore esta mensagem se foi o caso, procure o problema se não foi. "
                + "OBS: atualmente, o jogo não está permitindo atacar sem alocar aggro; o inimigo foi jogado para o WaitAndDecide.</b></color>");
        return false;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        if (UseAggroAllocation) ReleaseAggro(useFullCooldown: GetCurrentFrame() >= TryGetFrameWhenAttackIsCreated());
    }
}

/// <summary>The lunge of a strike.</summary>
/// <param name="translation">Units; negative goes backwards.</param>
/// <param name="downscaleTranslationIfCloserThanAttackRange">Shorter in proportion when the hero is nearer than the attack's range.</param>
public sealed class MovementData(AbstractEnemyState_BaseAttacking? baseAttacking, int startFrame, int numberOfFrames, int translation, bool downscaleTranslationIfCloserThanAttackRange)
{
    public int StartFrame { get; set; } = startFrame;
    public int NumberOfFrames { get; set; } = numberOfFrames;
    public int Translation { get; set; } = translation;
    public bool DownscaleTranslationIfCloserThanAttackRange { get; set; } = downscaleTranslationIfCloserThanAttackRange;

    /// <summary>The translation as a part of the attack's range; 0 without a range, and then it is never shortened.</summary>
    public float MovementPercent { get; set; } = baseAttacking?.GetAttackRange() is > 0 and int range ? (float)translation / range : 0;

    public int GetTranslation(float distanceToHero) =>
        DownscaleTranslationIfCloserThanAttackRange && MovementPercent != 0 ? Math.Min(Translation, (int)MathF.Round(distanceToHero * MovementPercent)) : Translation;
}
