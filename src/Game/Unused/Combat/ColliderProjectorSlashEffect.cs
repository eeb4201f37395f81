/// <summary>For the wave of a swing, which is scaled by itself: solid where its model is a trigger, and there only once the wave moves.</summary>
public sealed class ColliderProjectorSlashEffect : ColliderProjector
{
    protected override SceneObject Holder => Object.Parent.Alive() ?? Object;

    protected override void AddRelay(SceneObject projection) { }

    protected override void OnCreated()
    {
        base.OnCreated();
        CreatedCollider.IsTrigger = !CreatedCollider.IsTrigger;
        CreatedCollider.Enabled = false;
    }

    protected override void OnEnabled() => CopyDimensions();

    protected override void CopyDimensions()
    {
        base.CopyDimensions();
        CreatedCollider.Object.LocalScale = Object.LocalScale;
    }

    protected override void OnMoved()
    {
        CreatedCollider.Enabled = true;
        base.OnMoved();
    }
}
