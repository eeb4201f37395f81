namespace vorel.Utils;

[ContentData]
public sealed class ObjectAndPosition
{
    [Content] private SceneObject _object = null!;
    [Content("seen from above the group; units")] private Vector3 _position;

    public SceneObject GameObject => _object;
    public Vector3 Position { get => _position; set => _position = value; }
}

/// <summary>One way to arrange some objects.</summary>
public sealed class PositionSetterGroup : Behaviour
{
    [Content("what goes where")] private ObjectAndPosition[] _objectAndPositions = [];

    public ObjectAndPosition[] ObjectAndPositions => _objectAndPositions;

    /// <summary>What the positions are relative to.</summary>
    public SceneObject ReferenceTransform
    {
        get
        {
            var above = Object.Parent ? Object.Parent : Object;
            return above.Parent ? above.Parent : above;
        }
    }

    public void SetObjectPositions()
    {
        foreach (var entry in _objectAndPositions) entry.GameObject.Position = ReferenceTransform.Placement.Point(entry.Position);
    }
}

/// <summary>Arranges objects in one of several ways; each is a <see cref="PositionSetterGroup"/> below it, known by its object's name.</summary>
public sealed class MultiplePositionsSetter : Behaviour
{
    private readonly Dictionary<string, PositionSetterGroup> mGroups = [];

    protected override void OnCreated()
    {
        var groups = new List<PositionSetterGroup>();
        Object.FindAllBelow(groups);
        foreach (var group in groups) mGroups.Add(group.Name, group);
    }

    public void SetPositionsOfGroup(string groupName) => mGroups[groupName].SetObjectPositions();
}
