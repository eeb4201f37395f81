namespace Corvane.Engine;

/// <summary>Fades everything on and below its object, and says whether it may be used. Groups in groups count together.</summary>
public sealed class CanvasGroup : Behaviour
{
    [Content("opacity of the whole group; 0 to 1")]
    public float Alpha { get; set; } = 1;

    [Content("off: the pointer does nothing here, though it is still stopped")]
    public bool Interactable { get; set; } = true;

    [Content("on: nothing behind the pictures of this group feels the pointer; off: it passes through the whole group")]
    public bool BlocksPointers { get; set; } = true;
}

/// <summary>Hides, below its object, whatever reaches out of its rectangle; the pointer doesn't find it there either.</summary>
public sealed class UiMask : Behaviour
{
    [Content("how round the corners are: half the height for a circle; canvas units")]
    public float Radius { get; set; }
}
