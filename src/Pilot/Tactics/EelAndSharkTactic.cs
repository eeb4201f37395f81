using static AbstractEnemy_Parasited_Eel;

namespace Corvane.Pilot;

/// <summary>
/// Eels and sharks. Nobody strikes them while they are charged or whirl: the pilot keeps out of their way until it is over. Their blows come so
/// late that he would be back from a roll at the warning: he rolls when the blow falls.
/// </summary>
internal sealed class EelAndSharkTactic(Crew crew) : Tactic
{
    private const float CLEAR_OF_SPARKS = 260, CLEAR_OF_THE_ANCHOR = 480, ROLLS_WITHIN = 340;    // units
    private const float BLINKS_FAST_AFTER = 2.8f;                // seconds; then the charge is near

    private readonly Dictionary<AbstractEnemy, double> mBlinkingSince = [];

    public override bool Spares(AbstractEnemy enemy) => IsWhirling(enemy) || IsCharged(enemy);

    /// <summary>Where nobody else is left, he waits.</summary>
    public override Frames? NextMove()
    {
        WatchBlinking();
        if (!Sight.Enemies.Any(Spares)) return null;
        if (Escape() is { } escape) return escape;
        if (crew.Fighter.Targets.Any()) return null;
        crew.Pad.Stand();
        return [default];
    }

    public override Frames? Escape()
    {
        WatchBlinking();
        foreach (var enemy in Sight.Enemies)
        {
            float distance = Sight.DistanceTo(enemy.Position);
            if (distance < CLEAR_OF_THE_ANCHOR && IsWhirling(enemy)) return crew.Walker.RunFrom(enemy.Position, turn: 80);
            if (distance < CLEAR_OF_SPARKS && IsCharged(enemy)) return crew.Walker.RunFrom(enemy.Position);
            if (distance < ROLLS_WITHIN && IsBlowFalling(enemy)) return crew.Pad.Roll(Walker.WayOut(enemy.Position, turn: 80));
        }
        return null;
    }

    private static bool IsWhirling(AbstractEnemy enemy) => enemy.StateMachine.CurrentState is SharkAnchorState_PreWhirlwind or SharkAnchorState_Whirlwind;

    private static bool IsBlowFalling(AbstractEnemy enemy) =>
        enemy is AbstractEnemy_Parasited && !enemy.IsShowingAttackWarning && enemy.StateMachine.CurrentState is AbstractEnemyState_AttackStage and IAttackStarterState { IsRanged: false };

    private bool IsCharged(AbstractEnemy enemy) =>
        IsIn(enemy, eEletricStates.Active) || mBlinkingSince.TryGetValue(enemy, out double since) && Clock.Now - since > BLINKS_FAST_AFTER;

    private static bool IsIn(AbstractEnemy enemy, eEletricStates state) => enemy is AbstractEnemy_Parasited_Eel eel && eel.ShockState == state;

    private void WatchBlinking()
    {
        foreach (var enemy in Sight.Enemies)
            if (IsIn(enemy, eEletricStates.Activating)) mBlinkingSince.TryAdd(enemy, Clock.Now);
            else mBlinkingSince.Remove(enemy);
    }
}
