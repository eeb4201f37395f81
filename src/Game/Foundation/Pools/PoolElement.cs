namespace vorel.Utils;

public delegate void PoolElementHandler(PoolElement element);

/// <summary>
/// Stands on the root of every pooled template. Whoever popped a copy ends its use with <see cref="OnPoolElementActionFinished"/>;
/// nothing of that kind is destroyed in play.
/// </summary>
public sealed class PoolElement : Behaviour
{
    private Vector3 mOriginalPosition, mOriginalScale;
    private Quaternion mOriginalRotation;

    /// <summary>The pool that made this copy. Its handler is the first, so that users find the element already parked.</summary>
    internal BasePool? HandedOutBy;

    public event PoolElementHandler? PoolElementActionFinished;

    /// <summary>Set on every copy that a pool makes, never on the template or on objects placed in a scene.</summary>
    [Content] public bool IsAPoolElement { get; internal set; }

    [Content("false: stays with its user when a scene loads")]
    public bool CanBePushed { get; set; } = true;

    protected override void OnCreated() =>
        (mOriginalPosition, mOriginalRotation, mOriginalScale) = (Object.Position, Object.LocalRotation, Object.LocalScale);

    public void OnPoolElementActionFinished()
    {
        var users = PoolElementActionFinished;
        HandedOutBy?.HandlePoolElementActionFinished(this);
        users?.Invoke(this);
    }

    public void RestoreOriginalSettings()
    {
        Object.Position = mOriginalPosition;
        Object.LocalRotation = mOriginalRotation;
        Object.LocalScale = mOriginalScale;
    }
}
