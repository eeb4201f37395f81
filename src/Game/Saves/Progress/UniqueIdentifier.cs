using System.Security.Cryptography;
using System.Text;

/// <summary>Gives an object of a level an identifier that is the same in every run, so that saves can speak of it.</summary>
public abstract class UniqueIdentifier : Behaviour
{
    [Content("for ever; made from the names of scene, room and object unless set: set it before one of them changes")] private string _id = "";

    public Guid Guid { get; private set; }
    public bool HasOwnId => _id.Length > 0;

    protected virtual void InternalOnAwake() { }
    protected virtual void InternalOnDestroy() { }

    protected sealed override void OnCreated()
    {
        Guid = _id.Length > 0 ? Guid.Parse(_id) : GuidOf(PathOf(Object));
        InternalOnAwake();
    }

    protected sealed override void OnDestroyed() => InternalOnDestroy();

    private static string PathOf(SceneObject o) => $"{(o.Parent ? PathOf(o.Parent) : World.Current.SceneName)}/{o.Name}";

    private static Guid GuidOf(string path) => new(SHA256.HashData(Encoding.UTF8.GetBytes(path)).AsSpan(0, 16));

    protected override void OnAuthored(Action<string> complain)
    {
        if (_id.Length > 0 && !Guid.TryParse(_id, out _)) complain($"\"{_id}\" is no id: it looks like {Guid.NewGuid()}");
    }
}
