using vorel.Corvane.Characters;

/// <summary>Keeps the shadow below somebody who mirrors himself when he turns round.</summary>
public sealed class ShadowAutoCorrectScale : Behaviour
{
    private MirroredCharacterPiece? mBaseCharacterPiece;
    private int mDefaultPositionMultiplier, mDefaultScaleMultiplier;             // the sides at the start: 1 or -1

    protected override void OnFirstFrame()
    {
        mDefaultPositionMultiplier = Object.LocalPosition.X < 0 ? -1 : 1;
        mDefaultScaleMultiplier = Object.LocalScale.X < 0 ? -1 : 1;
        mBaseCharacterPiece = FindAbove<Character>().Alive()?.FindBelow<MirroredCharacterPiece>();
        if (mBaseCharacterPiece) mBaseCharacterPiece.OnDirectionChangeEvent += Mirror;
    }

    protected override void OnDestroyed()
    {
        if (mBaseCharacterPiece) mBaseCharacterPiece.OnDirectionChangeEvent -= Mirror;
    }

    private void Mirror(float multiplier)
    {
        Vector3 place = Object.LocalPosition, scale = Object.LocalScale;
        Object.LocalPosition = place with { X = mDefaultPositionMultiplier * MathF.Abs(place.X) * multiplier };
        Object.LocalScale = scale with { X = mDefaultScaleMultiplier * MathF.Abs(scale.X) * multiplier };
    }
}
