// How hard the game is, in numbers. Each has three values: on Easy, on Normal, on Hard. Durations are in seconds.
public sealed partial class DifficultyManager
{
    private const int LIFE_REDUCTION_FOR_ROUNDING_PURPOSES = 5;          // so that the last of some equal blows kills

    private static readonly float[] sThreeHearts = [0.85f, 0.6f, 0.25f], sOneHeart = [0.5f];

    private T Pick<T>(T easy, T normal, T hard) => mCurrent.Pick(easy, normal, hard);

    // ---- the hero

    /// <summary>0 to 1; counts in place of what a list of drops says.</summary>
    public float GetLifeRefillDropChange() => Pick(0.3f, 0.15f, 0);

    /// <summary>In hearts.</summary>
    public int GetLifeRefillRestoreAmount() => Pick(2, 2, 1);

    public float GetPlayerDamageDoneMultiplier() => Pick(1.5f, 1, 1);
    public float GetPlayerDamageDoneMultiplier(AbstractEnemy enemy) => enemy.IsEnemyAffectedByDificculty() ? GetPlayerDamageDoneMultiplier() : 1;

    private float AllHostilesDamageDoneMultiplier => Pick(0.5f, 1, 1.25f);

    public float GetAllHostilesDamageDoneMultiplier(AbstractAttackInfo attackInfo) => attackInfo.IsAttackAffectedByDifficulty ? AllHostilesDamageDoneMultiplier : 1;

    // ---- enemies: their life before their tier counts

    public int EnemyLife_Small_VeryWeak => Life(90, 90, 90);
    public int EnemyLife_Small_Weak => Life(150, 150, 150);
    public int EnemyLife_Small_Regular => Life(180, 180, 180);
    public int EnemyLife_Medium_Weak => Life(180, 180, 180);
    public int EnemyLife_Medium_Regular => Life(270, 180, 180);
    public int EnemyLife_Medium_Strong => Life(360, 360, 360);
    public int EnemyLife_Big => Life(540, 540, 540);

    private int Life(int easy, int normal, int hard) => Pick(easy, normal, hard) - LIFE_REDUCTION_FOR_ROUNDING_PURPOSES;

    /// <summary>Added to the life of a tier, since the hero's equipment is enchanted by then.</summary>
    public float GetTierExtraEnemy_Life_MultiplierToCounterBalanceEnchantments(Type tier)
    {
        var (easy, normal, hard) = sTierExtras[tier];
        return Pick(easy, normal, hard);
    }

    /// <summary>The same for the damage of its attacks.</summary>
    public float GetTierExtraEnemy_Damage_MultiplierToCounterBalanceEnchantments(Type tier) => GetTierExtraEnemy_Life_MultiplierToCounterBalanceEnchantments(tier);

    private static readonly Dictionary<Type, (float Easy, float Normal, float Hard)> sTierExtras = new()
    {
        [typeof(Tier1)] = (0, 0, 0),
        [typeof(Tier1_5)] = (0, 0.04f, 0.08f),
        [typeof(Tier2)] = (0, 0.05f, 0.1f),
        [typeof(Tier2_5)] = (0, 0.05f, 0.1f),
        [typeof(Tier3)] = (0, 0.06f, 0.13f),
        [typeof(Tier3_5)] = (0, 0.06f, 0.13f),
        [typeof(Tier4)] = (0, 0.07f, 0.15f),
    };

    /// <summary>A fresh set of tokens: an enemy attacks only while it holds one of its kind.</summary>
    public List<AggroMinion> CreateAggroMinionsList() => mCurrent.CreateAggroMinionsList();

    // ---- the shaman

    public int GetBossLifeShaman() => Pick(5200, 5200, 9800);
    public float GetBoss_VovOzaShaman_PercentToStartSummoning() => Pick(0, 0.5f, 0.7f);              // of his life
    public float GetBoss_VovOzaShaman_TotemLifeMultiplier() => Pick(0.8f, 1, 1.5f);
    public float GetBoss_VovOzaShaman_FreeFightDuration() => Pick(30, 25, 20);
    public int GetBoss_VovOzaShaman_ChanceNotTeleport() => Pick(15, 10, 5);                          // against 1
    public int GetBoss_VovOzaShaman_NumberOfSummonedMinions() => Pick(1, 1, 2);
    public int GetBoss_VovOzaShaman_ShieldsDestroyedToDropHeart() => Pick(1, 2, 3);

    public int GetMiniBoss_VovOzaShamanCorrupted_NumberOfBombs() => Pick(1, 2, 3);
    public int GetMiniBoss_VovOzaShamanCorrupted_NumberOfBats_Summoned() => Pick(1, 1, 2);
    public int GetMiniBoss_VovOzaShamanCorrupted_NumberOfBats_Max() => Pick(1, 2, 3);

    // ---- the crab

    public int GetBossLifeCrab() => Pick(7000, 6000, 10000);
    public float GetBoss_Crab_ShieldPointsMultiplier() => Pick(0.75f, 1, 1.5f);
    public float GetBoss_Crab_RunningAway_StoppedDuration() => Pick(3.5f, 2.5f, 1.5f);
    public int GetBoss_Crab_RunningAway_NumberOfRunAndStopCycles() => Pick(3, 3, 3);
    public float GetBoss_Crab_RunningAway_PosAttackWait() => Pick(3, 2, 1);
    public float GetBoss_Crab_ShieldsDestroyedToDropHeart() => Pick(1, 2, 4);

    // ---- the dark hook

    public int GetBossLifeDarkHook() => Pick(11000, 10000, 18000);
    public float[] GetBoss_DarkHook_PercentagesToDropLifeRestore() => Pick(sThreeHearts, sThreeHearts, sOneHeart);      // of its life, in this order
    public float GetBoss_DarkHook_FreeFightDuration() => Pick(40, 35, 30);
    public float GetBoss_DarkHook_PreChargedAttackSpeedMultiplier() => Pick(0.6f, 0.8f, 1);
    public float GetBoss_DarkHook_PreComboAttackSpeedMultiplier() => Pick(0.6f, 0.8f, 1);
    public float GetBoss_DarkHook_TiredDuration() => Pick(3.5f, 2.75f, 2);
    public float GetBoss_DarkHook_TiredSpecialDuration() => Pick(2.5f, 2, 1.5f);
    public float GetBoss_DarkHook_PosComboVulnerableDuration() => Pick(2.5f, 1.75f, 1);
    public bool GetBoss_DarkHook_DeathFromTheShadows_HasSecondAttack() => Pick(false, true, true);

    // ---- the diver

    public int GetBossLifeDiver() => Pick(4000, 4000, 8000);                                         // once more when he comes back
    public int GetBoss_Diver_HeartsDroppedOnPhaseChange() => Pick(3, 2, 1);
    public float GetBoss_Diver_FreeFightDuration() => Pick(40, 35, 30);
    public int GetBoss_Diver_MaxThornedCrystals_Phase1() => Pick(1, 1, 2);
    public int GetBoss_Diver_MaxThornedCrystals_Phase2() => Pick(1, 2, 2);
    public float GetBoss_Diver_PercentageToUseExtraAttacks() => Pick(0.5f, 0.6f, 0.7f);              // of his life
    public int GetBoss_Diver_SupermanCharges() => Pick(2, 2, 3);
    public float GetBoss_Diver_RotatoryCrystals_SpeedMultiplierOnSecondPhase() => Pick(1.1f, 1.2f, 1.3f);
    public float GetBoss_Diver_DrainLifeFirstTickTime() => Pick(6.25f, 5.25f, 4.25f);
    public float GetBoss_Diver_IndianaJonesFirstPhaseDuration() => Pick(4, 4, 4);
    public float GetBoss_Diver_IndianaJonesSecondPhaseDuration() => Pick(3.5f, 3, 2.8f);
    public float GetBoss_Diver_HandsOfDoomDuration() => Pick(30, 25, 20);

    // ---- puzzles and challenges

    /// <summary>The fuse grows with every bomb that is picked.</summary>
    public bool GetFlowerBombProgressiveTime() => Pick(true, true, false);

    /// <summary>Whoever tries the gate again gets more time.</summary>
    public bool GetTimedGateProgressiveTime() => Pick(true, true, false);

    public int GetChallenge_LureBomb_EnemyDamage() => Pick(200, 300, (int)MathF.Round(400 / AllHostilesDamageDoneMultiplier));
    public int GetChallenge_DestroyBubbles_TargetTime() => Pick(115, 100, 90);
}
