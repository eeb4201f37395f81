namespace Corvane.Engine;

/// <summary>A box that nobody can walk through while it is enabled; it can be switched, moved and resized at any time.</summary>
public sealed class NavObstacle : Behaviour, IMoveListener
{
    [Content("width, height and depth in units")] private Vector3 _size = Vector3.One;
    [Content("middle of the box, seen from its object; units")] private Vector3 _center;

    private bool mHasChanged;

    public Vector3 Size
    {
        get => _size;
        set
        {
            _size = value;
            Changed();
        }
    }

    public Vector3 Center
    {
        get => _center;
        set
        {
            _center = value;
            Changed();
        }
    }

    internal bool IsInForce => IsRunning && !IsDestroyed;

    internal Shape TakeShape()
    {
        mHasChanged = false;
        return Shape.BoxOn(Object.Placement, _center, _size);
    }

    internal override void Attached() => Object.AddMoveListener(this);

    internal override void Detached()
    {
        Object.RemoveMoveListener(this);
        Changed();
    }

    private protected override void EnabledChanged() => Changed();

    void IMoveListener.ObjectMoved() => Changed();

    private void Changed()
    {
        if (mHasChanged || Object is not { IsInWorld: true }) return;
        mHasChanged = true;
        World.Navigation.Changed(this);
    }
}
