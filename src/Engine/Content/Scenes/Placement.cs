namespace Corvane.Engine;

/// <summary>What scenes must know of a thing to put it on their ground. Templates say it beside their components.</summary>
[ContentData]
internal sealed class Placement
{
    [Content("width and depth of what nobody walks through, in tiles: a solid box, unless the template has colliders of its own")] public Vector2? Feet;
    [Content("lies on the ground, below everything that stands")] public bool Flat;
    [Content("lies in the water, below all land")] public bool Under;
    [Content("a fight seen from so far away that some screens show more than its room: what grows on the rim of the room goes on there")] public bool Far;
    [Content("as a sign of the map it is only a drawing where nobody gets near it, whatever components it has")] public bool Wild;
    [Content("as a sign of the map it stands exactly on its tile, so that it meets its neighbours; plants are shaken a little")] public bool InLine;
    [Content("makes closed ground walkable: width and depth in tiles")] public Vector2? Deck;
    [Content("how far one piece lies from the next if it is longer than one, in tiles east and south")] public Vector2 Step;
    [Content("other drawings of its pieces, so that a large one doesn't look like wallpaper")] public string[] Others = [];
    [Content("the drawing of the last piece, if it has an end")] public string? End;
    [Content("short names for scenes: the field that each sets, as \"Component.field\", or the kind of value if only the builder of rooms or the check reads it")] public Dictionary<string, string> Settings = [];

    public bool HasShort(Type component, string field) =>
        Settings.Values.Any(target => target.Split(' ')[0] is { } path && path.Split('.') is [.., var className, var name] && name == field && TreeReader.IsKindOf(component, className));

    // Only the content check reads these.
    [Content("closed ground on which it may stand")] public string? On;
    [Content("its feet leave room to pass")] public bool Holes;
    [Content("nobody sees it; it may stand anywhere")] public bool Unseen;
    [Content("closes a way until something opens it")] public bool Gate;
    [Content("gates may wait for it")] public bool Switch;
    [Content("the hook holds on to it")] public bool Hook;
    [Content("the hook works it from afar")] public bool Afar;
    [Content("what clears it out of the way")] public string? Opens;
    [Content("a foe, and how strong: 1 to 9")] public int Foe;
}
