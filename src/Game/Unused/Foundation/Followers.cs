/// <summary>Stays where it is, seen from its target on the ground, and keeps its own height.</summary>
public sealed class FollowXAndZPositions : Behaviour
{
    [Content] private SceneObject _target = null!;

    private Vector3 mOffset;
    private float mInitialYPosition;

    protected override void OnCreated()
    {
        mInitialYPosition = Object.Position.Y;
        mOffset = (Object.Position - _target.Position).RemoveY();
    }

    protected override void OnFrame()
    {
        if (_target) Object.Position = (_target.Position + mOffset) with { Y = mInitialYPosition };
    }
}

/// <summary>Helps scene makers: writes to the log how many children its object has.</summary>
public sealed class ChildCounter : Behaviour
{
    [Content("count when the scene begins")] private bool _count;

    protected override void OnFirstFrame()
    {
        if (_count) Log.Info($"\"{Name}\" has {Object.ChildCount} children");
    }
}

/// <summary>Keeps its object as wide on every screen as the screen itself: its scale is 1 on 16:9.</summary>
public sealed class ResolutionScaler : Behaviour
{
    protected override void OnFirstFrame() => Fit();
    protected override void OnLateFrame() => Fit();

    private void Fit() => Object.LocalScale = Vector3.One * (Screen.Size.X / Screen.Size.Y / (16 / 9f));
}
