namespace vorel.Utils.LayerSystem;

/// <summary>A button of a layer. It needs a collider, which the ray from the layer's camera meets.</summary>
public sealed class ITouchable : Behaviour
{
    public delegate void ITouchableHandler(ITouchable touchable);

    private readonly List<ITouchableEffects> mEffects = [];

    public event ITouchableHandler? TouchBegan, TouchEnded;

    public void OnTouchBegan()
    {
        foreach (var effect in FindEffects()) effect.OnTouchBegan();
        TouchBegan?.Invoke(this);
    }

    public void OnTouchEnded()
    {
        foreach (var effect in FindEffects()) effect.OnTouchEnded();
        TouchEnded?.Invoke(this);
    }

    public void OnMouseOverBegan()
    {
        foreach (var effect in FindEffects())
            if (effect.GetMouseOverSensitive()) effect.OnTouchBegan();
    }

    public void OnMouseOverEnded()
    {
        foreach (var effect in FindEffects())
            if (effect.GetMouseOverSensitive()) effect.OnTouchEnded();
    }

    private List<ITouchableEffects> FindEffects()
    {
        mEffects.Clear();
        Object.FindAllBelow(mEffects);
        return mEffects;
    }
}
