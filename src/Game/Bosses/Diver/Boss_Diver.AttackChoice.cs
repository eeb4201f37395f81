using static CharacterStateMachine.eStateMachineMessage;

// Which attack comes next. Each main attack comes once in a shuffled cycle, and its end asks for the next one; crystals may come first.
public sealed partial class Boss_Diver
{
    public enum MainAttack { HandsOfDoom, RotatoryCrystal, IndianaJones, FreeFight, Superman, AbyssalSword }
    public enum SecondaryAttack { ThornedCrystal, SurroundingCrystal }

    private const float LIFE_LEFT_FOR_ABYSSAL_SWORD = 0.5f;      // of his second life

    private static readonly MainAttack[] sPhase1MainAttacks = [MainAttack.HandsOfDoom, MainAttack.RotatoryCrystal, MainAttack.IndianaJones];
    private static readonly MainAttack[] sPhase2MainAttacks =
        [MainAttack.RotatoryCrystal, MainAttack.IndianaJones, MainAttack.FreeFight, MainAttack.Superman, MainAttack.AbyssalSword];
    private static readonly SecondaryAttack[] sSecondaryAttacks = [SecondaryAttack.SurroundingCrystal, SecondaryAttack.ThornedCrystal];

    // What is left of this cycle.
    private readonly List<MainAttack> mMainAttacks = [];
    private readonly List<SecondaryAttack> mSecondaryAttacks = [];

    /// <summary>The main attack that was chosen last.</summary>
    public MainAttack CurrentAttack { get; private set; } = MainAttack.AbyssalSword;

    public static bool IsSurroundingCrystalsActive() => SpawnerManager.SpawnedEnemies.Any(minion => minion is Boss_BronnsSurroundingCrystal);
    public int GetSurroundingAndThornedCrystalCount() => (IsSurroundingCrystalsActive() ? 1 : 0) + ThornedCrystals.Count;
    public bool CanUseAbyssalSword() => mUpdatedPhase2MaxLife * LIFE_LEFT_FOR_ABYSSAL_SWORD >= CurrentLife;

    public bool CanUseThornedCrystalAttack() =>
        ThornedCrystals.Count < (IsOnSecondPhase ? Difficulty.GetBoss_Diver_MaxThornedCrystals_Phase2() : Difficulty.GetBoss_Diver_MaxThornedCrystals_Phase1());

    public void ChooseAndUseNextAttack()
    {
        if (IsDying || Hero.IsDead) return;
        if (!mMainAttacks.Exists(CheckAttackEligibility)) Refill(mMainAttacks, IsOnSecondPhase ? sPhase2MainAttacks : sPhase1MainAttacks);
        CurrentAttack = mMainAttacks.Find(CheckAttackEligibility);
        mMainAttacks.Remove(CurrentAttack);

        if ((IsOnSecondPhase ? ChooseCrystalOfSecondPhase() : ChooseCrystalOfFirstPhase()) is not { } crystal)
        {
            SendAttackMessage(CurrentAttack);
            return;
        }
        mSecondaryAttacks.Remove(crystal);
        SendStateMessage(crystal == SecondaryAttack.ThornedCrystal ? ThornedCrystalsChoosed : SurroundingCrystalsChoosed,
            new StateDataPack_Enemy_NextState(GetAttackType(CurrentAttack), default, default, null));
    }

    private static void Refill<T>(List<T> cycle, T[] all)
    {
        cycle.Clear();
        cycle.AddRange(all);
        cycle.Shuffle(int.MinValue);
    }

    private bool CheckAttackEligibility(MainAttack attack) => attack != CurrentAttack && attack switch
    {
        MainAttack.IndianaJones => GetSurroundingAndThornedCrystalCount() == 0,
        MainAttack.AbyssalSword => CanUseAbyssalSword(),
        _ => true,
    };

    private SecondaryAttack? ChooseCrystalOfFirstPhase()
    {
        if ((float)CurrentLife / EnemyConfiguration.MaxLife > Difficulty.GetBoss_Diver_PercentageToUseExtraAttacks()) return null;
        if (mSecondaryAttacks.Count == 0) Refill(mSecondaryAttacks, sSecondaryAttacks);
        if (CurrentAttack == MainAttack.IndianaJones) return SecondaryAttack.SurroundingCrystal;
        if (GetSurroundingAndThornedCrystalCount() > 1) return null;
        var next = IsSurroundingCrystalsActive() ? SecondaryAttack.ThornedCrystal : mSecondaryAttacks[0];
        return next == SecondaryAttack.SurroundingCrystal || CanUseThornedCrystalAttack() ? next : null;
    }

    private SecondaryAttack? ChooseCrystalOfSecondPhase() => CurrentAttack != MainAttack.IndianaJones && CanUseThornedCrystalAttack() ? SecondaryAttack.ThornedCrystal : null;

    private void SendAttackMessage(MainAttack newAttack) => SendStateMessage(MessageOf(newAttack));
    private static Type GetAttackType(MainAttack mainAttack) => StateOfAttackMessage(MessageOf(mainAttack))!;

    private static eStateMachineMessage MessageOf(MainAttack attack) => attack switch
    {
        MainAttack.HandsOfDoom => HandsOfDoomChoosed,
        MainAttack.RotatoryCrystal => RotatoryCrystalChoosed,
        MainAttack.IndianaJones => IndianaJonesCrystalsChoosed,
        MainAttack.FreeFight => FreeFightChoosed,
        MainAttack.Superman => SupermanChoosed,
        _ => AbyssalSwordChoosed,
    };
}
