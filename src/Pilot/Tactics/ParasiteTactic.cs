namespace Corvane.Pilot;

/// <summary>A parasite that rides can't be struck: the hook takes it off its host.</summary>
internal sealed class ParasiteTactic(Crew crew) : Tactic
{
    public override bool Spares(AbstractEnemy enemy) => enemy.StateMachine.CurrentState is ParasiteState_Parasitizing;

    public override Frames? Attack(SceneObject target) =>
        target.Find<AbstractEnemy_Parasited>().Alive() is { } host && host.GetIsParasited() && host.GetCurrentHookInteractionState() == HookInteractionStates.Attach
            && Sight.IsHeroIdle && InventoryManager.SelectedLure is Lure_Hook && Angler.AngleTo(target) is { } angle ? crew.Angler.Cast(target, angle) : null;
}
