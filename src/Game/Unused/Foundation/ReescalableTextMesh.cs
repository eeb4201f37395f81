namespace vorel.sprites2d;

public enum ReescaleMode
{
    DontEnlarge = 0,
    Fill = 1,
}

/// <summary>Keeps a text as wide as the one it began with.</summary>
public sealed class ReescalableTextMesh : Behaviour
{
    private ITextMesh mTextMesh = null!;
    private Vector3 mReferencialScale;
    private float mReferencialWidth;                         // units

    [Content("whether short texts become larger")] public ReescaleMode Mode { get; set; }

    protected override void OnCreated()
    {
        mTextMesh = new Sprite2dTextMeshContainer(Find<UiText>() ?? throw new InvalidOperationException($"\"{Name}\" has no UiText to scale"));
        CalculateReferencial();
    }

    /// <summary>Takes the present text as the measure of later ones.</summary>
    public void CalculateReferencial()
    {
        mReferencialScale = mTextMesh.Scale;
        mReferencialWidth = WidthOf(mTextMesh.Text);
    }

    public void SetTextAndReescale(string text)
    {
        mTextMesh.Text = text;
        mTextMesh.Scale = mReferencialScale;
        float width = WidthOf(text), factor = width > 0 ? mReferencialWidth / width : 1;
        mTextMesh.Scale *= Mode == ReescaleMode.DontEnlarge ? MathF.Min(factor, 1) : factor;
    }

    private float WidthOf(string text) => mTextMesh.GetEstimatedMeshBoundsForString(text).Size.X;
}
