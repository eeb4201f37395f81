namespace Corvane.Pilot;

/// <summary>The Dark Hooks roll away from most blows: the pilot keeps out of their attacks, and strikes the one that rests.</summary>
internal sealed class DarkHookTactic(Crew crew) : Tactic
{
    private const float SAFE_FROM_BLOWS = 520, SAW_IS_NEAR = 330, ROLLS_WITHIN = 380, LONG_BLOW = 760, CLEAR_OF_A_BOMB = 200, HOOKS_FROM = 250;    // units

    private static IReadOnlyList<Boss_DarkHook> Bosses => Boss_DarkHookSword.Instance.Alive() is { IsBeaten: false } leader ? leader.Bosses : [];

    public override bool Spares(AbstractEnemy enemy) => enemy is Boss_DarkHook && !IsResting(enemy);

    public override Frames? NextMove()
    {
        if (Bosses is not [var leader, ..] || !leader.Object.ActiveInHierarchy || leader.StateMachine.CurrentState is null) return null;
        if (Escape() is { } escape) return escape;
        if (Bosses.Where(IsResting).MinBy(boss => Sight.DistanceTo(boss.Position)).Alive() is { } resting) return HookOverTo(resting) ?? crew.Fighter.Attack(resting.Object);
        crew.Walker.SteerTowards(leader.FindAbove<Puzzle_ChallengeRoom_Boss>()!.Object.Position);
        return [default];
    }

    /// <summary>On foot he would often come too late.</summary>
    private Frames? HookOverTo(Boss_DarkHook resting) =>
        Sight.DistanceTo(resting.Position) > HOOKS_FROM && resting.GetCurrentHookInteractionState() == HookInteractionStates.Attach && Sight.IsHeroIdle
            && InventoryManager.SelectedLure is Lure_Hook && Angler.AngleTo(resting.Object) is { } angle ? crew.Angler.Cast(resting.Object, angle) : null;

    public override Frames? Escape()
    {
        if (Bosses.SelectMany(boss => boss.AttacksInScene).FirstOrDefault(IsNearSaw).Alive() is { } saw) return crew.Pad.Roll(new(-saw.Direction.Z, 0, saw.Direction.X));
        if (Sight.InRoom<AttackAim>().FirstOrDefault(mark => Sight.DistanceTo(mark.Object.Position) < CLEAR_OF_A_BOMB).Alive() is { } mark) return crew.Walker.RunFrom(mark.Object.Position);
        if (Bosses.FirstOrDefault(boss => boss.StateMachine.CurrentState is BossDarkHookPolearmState_ChargedAttack && Sight.DistanceTo(boss.Position) < LONG_BLOW).Alive() is { } oar)
            return crew.Pad.Roll(Walker.WayOut(oar.Position, turn: 80));
        if (Bosses.Where(IsAttacking).MinBy(boss => Sight.DistanceTo(boss.Position)).Alive() is not { } attacker) return null;
        float distance = Sight.DistanceTo(attacker.Position);
        if (distance > SAFE_FROM_BLOWS) return null;
        bool isBlowDue = !attacker.IsShowingAttackWarning && distance < ROLLS_WITHIN;
        return isBlowDue ? crew.Pad.Roll(Walker.WayOut(attacker.Position)) : crew.Walker.RunFrom(attacker.Position);
    }

    private static bool IsNearSaw(AbstractAttack attack) =>
        attack.Alive() is Attack_DarkHookSaw { IsAttackRunning: true } && Sight.WayTo(attack.Object.Position) is var way && way.Length() < SAW_IS_NEAR && Vector3.Dot(way, attack.Direction) < 0;

    private static bool IsResting(AbstractEnemy boss) => boss.StateMachine.CurrentState is BossDarkHookState_Tired or BossDarkHookState_TiredRising or BossDarkHookState_ComboTired;
    private static bool IsAttacking(Boss_DarkHook boss) => boss.StateMachine.CurrentState is AbstractEnemyState_AttackStage;
}
