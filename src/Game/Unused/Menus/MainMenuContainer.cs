/// <summary>A row of a title menu.</summary>
public abstract class MainMenuContainer : Behaviour
{
    public abstract void Deselect();
    public abstract void Select();
    public virtual void Hover() { }
}

/// <summary>A row whose background shows whether it is selected.</summary>
public sealed class MenuSelectorContainer : MainMenuContainer
{
    [Content] private UiImage _bg = null!;
    [Content] private MenuContainerSpritesData _sprites = null!;

    public override void Deselect() => _bg.Sprite = _sprites.DeselectedBg;
    public override void Select() => _bg.Sprite = _sprites.SelectedBg;
}
