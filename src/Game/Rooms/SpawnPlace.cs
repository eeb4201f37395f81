/// <summary>Lets the hero appear at its object: at an exit that leads back here, at a checkpoint, out of a whirlpool.</summary>
public sealed class SpawnPlace : Behaviour
{
    [Content("tells it from the others of the level")] private char _letter = 'A';
    [Content] private SpawnPointTypes _type;
    [Content("where one leaves the level; he appears on the other side")] private Direction _side = Direction.North;
    [Content("how far from the object he appears; tiles")] private float _distance;

    public Direction Side => _side;

    public char Letter => _letter;

    /// <summary>Whatever stands beside it on the object looks out of the level, too.</summary>
    protected override void OnCreated() => Object.EulerAngles = new(0, 90 - _side.GetAngleInRadians() * (180 / MathF.PI), 0);

    public SpawnPoint SpawnPointIn(RoomPlan room)
    {
        var place = Object.Position - room.Object.Position - LevelGrid.Size(new(_distance)) * _side.GetNormalizedOffset();
        return new(_letter, new(place.X, place.Z), _type);
    }
}
