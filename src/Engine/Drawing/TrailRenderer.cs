namespace Corvane.Engine;

/// <summary>A band that its object draws behind itself, and that fades with its age.</summary>
public sealed class TrailRenderer : Renderer
{
    private readonly Ribbon mRibbon = new();
    private Vector3[] mPoints = new Vector3[32];         // oldest first; the last one moves with the object
    private double[] mBorn = new double[32];
    private RibbonPoint[] mBand = new RibbonPoint[32];
    private int mCount;

    [Content("repeated along the trail, beginning at its end; empty for a plain band")] public Sprite? Sprite { get; set; }
    [Content("how long a place stays visible; seconds")] public float Lifetime { get; set; } = 0.3f;
    [Content("at the object; units")] public float StartWidth { get; set; } = 20;
    [Content("where it ends; units")] public float EndWidth { get; set; }
    [Content("at the object")] public Color StartColor { get; set; } = Color.White;
    [Content("where it ends")] public Color EndColor { get; set; } = Color.Clear;
    [Content("how often the picture fits on the whole trail")] public float TextureScale { get; set; } = 1;
    [Content("how far the object moves between two points; units")] public float Spacing { get; set; } = 8;

    /// <summary>Whether the trail grows. When switched off, the rest still fades.</summary>
    [Content] public bool Grows { get; set; } = true;

    /// <summary>Forgets the way so far: after a jump, or when a pool gives the object out again.</summary>
    public void Clear()
    {
        mCount = 0;
        ShapeChanged();
    }

    protected internal override bool ChangesShapeAnytime => false;
    protected internal override bool FollowsObject => false;

    public override Bounds Bounds => LineRenderer.Around(mPoints.AsSpan(0, mCount), Math.Max(StartWidth, EndWidth), Object);

    protected internal override void OnEnabled()
    {
        mCount = 0;
        base.OnEnabled();
    }

    protected internal override void OnLateFrame()
    {
        int old = 0;
        while (old < mCount && mBorn[old] < Clock.Now - Lifetime) old++;
        if (old > 0) Forget(old);
        if (Grows) Grow(Object.ShownPosition);
        if (mCount > 0) ShapeChanged();
    }

    private void Forget(int count)
    {
        mCount -= count;
        Array.Copy(mPoints, count, mPoints, 0, mCount);
        Array.Copy(mBorn, count, mBorn, 0, mCount);
    }

    private void Grow(Vector3 here)
    {
        bool isNext = mCount < 2 || Vector3.DistanceSquared(mPoints[mCount - 2], here) > Spacing * Spacing;
        if (isNext) Add(here);
        mPoints[mCount - 1] = here;
        mBorn[mCount - 1] = Clock.Now;
    }

    private void Add(Vector3 here)
    {
        if (mCount == mPoints.Length)
        {
            Array.Resize(ref mPoints, mCount * 2);
            Array.Resize(ref mBorn, mCount * 2);
            Array.Resize(ref mBand, mCount * 2);
        }
        mPoints[mCount++] = here;
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        for (int i = 0; i < mCount; i++)
        {
            float age = Math.Clamp((float)(Clock.Now - mBorn[i]) / Lifetime, 0, 1);
            mBand[i] = new(mPoints[i], StartWidth + (EndWidth - StartWidth) * age, Color.Lerp(StartColor, EndColor, age));
        }
        mRibbon.Draw(view, list, this, Sprite ?? Sprite.White, mBand.AsSpan(0, mCount), TextureScale, 0);
    }
}
