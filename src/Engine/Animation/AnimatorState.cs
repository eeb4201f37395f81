namespace Corvane.Engine;

/// <summary>Something an animator can do. Only states that differ from the clip of their name need to be written down.</summary>
[ContentData]
public sealed class AnimatorState
{
    [Content] public string Name { get; set; } = "";

    [Content("clip of the drawing; empty for the one called like the state")]
    public string Clip { get; set; } = "";

    [Content("1 plays the clip as it was made; negative plays it backwards")]
    public float Speed { get; set; } = 1;

    [Content("number of the animator that scales the speed; empty for the animator's own")]
    public string SpeedNumber { get; set; } = "";

    [Content("trigger that leads here, if it isn't called like the state")]
    public string Trigger { get; set; } = "";

    [Content("state that follows at the end of the clip; empty to stay")]
    public string Next { get; set; } = "";
}
