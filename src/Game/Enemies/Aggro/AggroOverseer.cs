using vorel.Corvane.Characters;

/// <summary>Lets enemies take turns: one attacks only while it holds a token of the difficulty that serves its kind of attack.</summary>
public sealed class AggroOverseer : Singleton<AggroOverseer>
{
    private List<AggroMinion> mCurrentAggroMinions = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        TakeTokensOfDifficulty();
        DifficultyManager.INSTANCE.DifficultyChanged += TakeTokensOfDifficulty;
    }

    protected override void OnDestroyed() => DifficultyManager.INSTANCE.DifficultyChanged -= TakeTokensOfDifficulty;

    private void TakeTokensOfDifficulty()
    {
        foreach (var minion in mCurrentAggroMinions) minion.Restart();
        mCurrentAggroMinions = DifficultyManager.INSTANCE.CreateAggroMinionsList();
    }

    /// <summary>While the hero blinks after a hit, travels from hatch to hatch, or the player has no control, no attack begins and no cooldown runs.</summary>
    public static bool IsMainCharacterInAStateThatBlocksAggro() =>
        MainCharacter.Instance.Alive() is not { } hero
        || hero.GetInvulnerabilityValueForSource(CharacterDamageInvulnerabilitySources.DamageBlink) || hero.IsWithoutControl || hero.IsTeleportingByHatch;

    protected override void OnFrame()
    {
        // Asking for the hero searches the scene while there is none, so only when there is something to count down.
        if (!mCurrentAggroMinions.Exists(minion => minion.IsCoolingDown) || IsMainCharacterInAStateThatBlocksAggro()) return;
        foreach (var minion in mCurrentAggroMinions) minion.CustomUpdate(Clock.Delta);
    }

    /// <param name="forceUnlessLocked">Also during a cooldown: for the later states of an attack that has begun.</param>
    public bool TryAllocateAggro(AbstractEnemy enemy, AggroCategories category, bool forceUnlessLocked = false, bool allocateEvenIfPlayerIsInAStateThatBlocksAggro = false)
    {
        category = CategoryOf(enemy, category);
        if (!allocateEvenIfPlayerIsInAStateThatBlocksAggro && IsMainCharacterInAStateThatBlocksAggro()) return false;
        bool isServed = false;
        for (int i = mCurrentAggroMinions.Count - 1; i >= 0; i--)
        {
            if (!mCurrentAggroMinions[i].Serves(category)) continue;
            if (mCurrentAggroMinions[i].TryAllocateAggro(enemy, category, forceUnlessLocked)) return true;
            isServed = true;
        }
        if (!isServed)
            Log.Error($"WARNING: não existe nenhum AggroMinion com suporte à categoria de Aggro '{category}'. Existe um ataque desta categoria tentando pegar aggro para o inimigo '{enemy.Name}'.");
        return false;
    }

    private static AggroCategories CategoryOf(AbstractEnemy enemy, AggroCategories category) =>
        enemy.SpecialEnemyInterface is { UseISpecialAggroCategory: true } || enemy.BountyModificator ? AggroCategories.ISpecial : category;

    /// <summary>One token serves this enemy's kind of attack and the other one, so they wait for each other.</summary>
    public bool ShareTurns(AbstractEnemy enemy, AggroCategories category, AggroCategories other)
    {
        category = CategoryOf(enemy, category);
        foreach (var minion in mCurrentAggroMinions)
            if (minion.Serves(category) && minion.Serves(other)) return true;
        return false;
    }

    /// <summary>False if it holds no token. The cooldowns are those of the category in which the token was granted.</summary>
    /// <param name="useFullCooldown">False for an attack that was cut short, or that goes on in its next state.</param>
    public bool UnlockEnemyAggro(AbstractEnemy enemy, bool useFullCooldown)
    {
        for (int i = mCurrentAggroMinions.Count - 1; i >= 0; i--)
        {
            if (!ReferenceEquals(mCurrentAggroMinions[i].LockingEnemy, enemy)) continue;
            mCurrentAggroMinions[i].UnlockEnemyAggro(useFullCooldown);
            return true;
        }
        return false;
    }

    /// <summary>Whether that kind of attack is cooling down.</summary>
    public bool GetIsCategoryAllocated(AggroCategories category)
    {
        foreach (var minion in mCurrentAggroMinions)
            if (minion.Serves(category)) return minion.IsAllocated(category);
        throw new ArgumentException($"no aggro token serves {category}: add it to each difficulty");
    }
}
