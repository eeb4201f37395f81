/// <summary>All parts below an animated object: where they are, which are on, and what they show. The object itself is left as it is.</summary>
public sealed class RestoreObjectStatesModule : ISnapshotModule
{
    private readonly record struct TransformState(SceneObject Part, bool WasActive, Vector3 LocalPosition, Quaternion LocalRotation, Vector3 LocalScale);
    private readonly record struct SpriteRendererState(SpriteRenderer Picture, Sprite? Sprite, Color Color, bool FlipX, bool FlipY);

    private readonly Animator mAnimator;
    private readonly TransformState[] mObjectAndStates;
    private readonly SpriteRendererState[] mSpriteRendererAndStates;

    public RestoreObjectStatesModule(Animator animator)
    {
        mAnimator = animator;
        var parts = animator.Object.GetChildrenRecursively();
        mObjectAndStates = [.. parts.ConvertAll(o => new TransformState(o, o.Active, o.LocalPosition, o.LocalRotation, o.LocalScale))];
        var pictures = new List<SpriteRendererState>();
        foreach (var part in parts)
            if (part.Find<SpriteRenderer>() is { } picture) pictures.Add(new(picture, picture.Sprite, picture.Color, picture.FlipX, picture.FlipY));
        mSpriteRendererAndStates = [.. pictures];
    }

    public void Recover()
    {
        foreach (var (part, wasActive, position, rotation, scale) in mObjectAndStates)
        {
            if (!part) continue;
            part.Active = wasActive;
            (part.LocalPosition, part.LocalRotation, part.LocalScale) = (position, rotation, scale);
        }
        foreach (var (picture, sprite, color, flipX, flipY) in mSpriteRendererAndStates)
            if (picture) (picture.Color, picture.FlipX, picture.FlipY, picture.Sprite) = (color, flipX, flipY, sprite);
        mAnimator.Rebind();
    }
}
