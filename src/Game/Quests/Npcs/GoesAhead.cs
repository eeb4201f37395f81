/// <summary>Somebody whose time is over, and who doesn't wait for the hero to leave: he is through the gate first.</summary>
public sealed class GoesAhead : Behaviour
{
    private const float SPEED = 600;                             // units a second

    [Content("he waits until it is open")] private AbstractGate _gate = null!;
    [Content("his way, from place to place; at its end he is gone")] private List<Vector3> _way = [];

    private bool mHasLeft;

    protected override void OnFrame()
    {
        if (mHasLeft || !_gate.IsOpened() || DialogManager.IsDialogHappening || !Find<NPCPresence>()!.IsOver) return;
        mHasLeft = true;
        var colliders = new List<Collider>();
        Object.FindAllBelow(colliders);
        foreach (var collider in colliders) collider.Enabled = false;                      // or he would push the hero aside
        Find<InteractableGameObject>()!.RemoveInteraction();
        Find<Animator>()!.Play("Walk");
        GoTo(0);
    }

    private void GoTo(int place)
    {
        if (place == _way.Count) Find<BaseObjectLifetimeController>()!.SetAbsent(true);
        else World.Tweens.Move(Object, _way[place], Vector3.Distance(Object.Position, _way[place]) / SPEED).Then(() => GoTo(place + 1));
    }
}
