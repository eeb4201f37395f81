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
        foreach (var minion in mCurrentAggroMinions) minion.Forget();
        // Asking for the hero searches the scene while there is none, so only when there is something to count down, or somebody waits.
        if (!mCurrentAggroMinions.Exists(minion => minion.IsBusy) || IsMainCharacterInAStateThatBlocksAggro()) return;
        foreach (var minion in mCurrentAggroMinions) minion.CustomUpdate(Clock.Delta);
    }

    /// <summary>Asked before an attack begins: by a chase, or by a wind-up without one. Whoever has his turn already goes on with it.</summary>
    public bool TryAllocateAggro(AbstractEnemy enemy, AggroCategories category, bool allocateEvenIfPlayerIsInAStateThatBlocksAggro = false)
    {
        if (enemy.SpecialEnemyInterface is { UseISpecialAggroCategory: true } || enemy.BountyModificator) category = AggroCategories.ISpecial;
        if (!allocateEvenIfPlayerIsInAStateThatBlocksAggro && IsMainCharacterInAStateThatBlocksAggro()) return false;
        bool isServed = false;
        for (int i = mCurrentAggroMinions.Count - 1; i >= 0; i--)
        {
            if (!mCurrentAggroMinions[i].Serves(category)) continue;
            if (mCurrentAggroMinions[i].TryAllocateAggro(enemy, category)) return true;
            isServed = true;
        }
        if (!isServed)
            Log.Error($"WARNING: não existe nenhum AggroMinion com suporte à categoria de Aggro '{category}'. Existe um ataque desta categoria tentando pegar aggro para o inimigo '{enemy.Name}'.");
        return false;
    }

    public bool IsAttacking(AbstractEnemy enemy) => TokenOf(enemy) is not null;

    /// <summary>Its attack came about. The cooldowns are those of the category in which the token was granted.</summary>
    public void StartCooldown(AbstractEnemy enemy) => TokenOf(enemy)?.StartCooldown();

    /// <summary>False if it holds no token.</summary>
    public bool UnlockEnemyAggro(AbstractEnemy enemy)
    {
        var token = TokenOf(enemy);
        token?.UnlockEnemyAggro();
        return token is not null;
    }

    private AggroMinion? TokenOf(AbstractEnemy enemy)
    {
        foreach (var minion in mCurrentAggroMinions)
            if (ReferenceEquals(minion.LockingEnemy, enemy)) return minion;
        return null;
    }

    /// <summary>Whether that kind of attack is cooling down.</summary>
    public bool GetIsCategoryAllocated(AggroCategories category)
    {
        foreach (var minion in mCurrentAggroMinions)
            if (minion.Serves(category)) return minion.IsAllocated(category);
        throw new ArgumentException($"no aggro token serves {category}: add it to each difficulty");
    }
}
