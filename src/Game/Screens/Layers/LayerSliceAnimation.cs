namespace vorel.Utils.LayerSystem;

/// <summary>Moves a part of a layer on its own; the layer doesn't wait for it.</summary>
public abstract class LayerSliceAnimation : Behaviour
{
    protected bool AreInitialValuesSet { get; private set; }

    public virtual void Enter() => EnsureInitialValues();
    public abstract void Leave();
    protected abstract void GetInitialValues();

    internal void Play(bool removing)
    {
        if (removing) Leave();
        else Enter();
    }

    protected void EnsureInitialValues()
    {
        if (AreInitialValuesSet) return;
        AreInitialValuesSet = true;
        GetInitialValues();
    }
}

/// <summary>Darkens what lies behind the layer: all pictures on and below this object are black glass.</summary>
public sealed class LayerSliceFade : LayerSliceAnimation
{
    private const float DARKNESS = 50 / 255f, ENTER_TIME = 1, LEAVE_TIME = 0.5f;         // seconds

    protected override void GetInitialValues() { }

    public override void Enter()
    {
        base.Enter();
        foreach (var image in StopTweens())
        {
            image.Color = Color.Black.WithAlpha(0);
            World.Tweens.Tint(image, Color.Black.WithAlpha(DARKNESS), ENTER_TIME);
        }
    }

    public override void Leave()
    {
        foreach (var image in StopTweens()) World.Tweens.Tint(image, Color.Black.WithAlpha(0), LEAVE_TIME);
    }

    private List<UiImage> StopTweens()
    {
        var images = new List<UiImage>();
        Object.FindAllBelow(images, inactiveToo: true);
        foreach (var image in images) World.Tweens.Cancel(image.Object);
        return images;
    }
}

/// <summary>Comes up from below the screen, a little too far, and sinks down again.</summary>
public sealed class LayerSliceMovement : LayerSliceAnimation
{
    private const float TIME = 1;                                                        // seconds

    private float mBaseY, mHeight;                                                       // units

    protected override void GetInitialValues() =>
        (mBaseY, mHeight) = (Object.LocalPosition.Y, Object.Parent!.GetParentCamera(includeInactive: true).GetCameraDrawingSize().Y);

    public override void Enter()
    {
        base.Enter();
        Object.LocalPosition = Object.LocalPosition with { Y = mBaseY - mHeight };
        MoveTo(mBaseY, Ease.OutBack);
    }

    public override void Leave()
    {
        EnsureInitialValues();
        MoveTo(mBaseY - mHeight, Ease.OutExpo);
    }

    private void MoveTo(float y, Ease ease)
    {
        World.Tweens.Cancel(Object);
        World.Tweens.MoveLocal(Object, Axis.Y, y, TIME).Eased(ease);
    }
}
