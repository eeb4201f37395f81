namespace Corvane.Engine;

/// <summary>
/// A class that content names: of an enemy, a speaker, a buff. Any class will do, bases included; it is looked up when somebody asks
/// for it, so that data costs nothing at the start of the game.
/// </summary>
public sealed class ClassReference(string name)
{
    private Type? mType;
    private bool mIsKnown;

    public ClassReference(Type type) : this(type.Name) => (mType, mIsKnown) = (type, true);

    /// <summary>Without its namespace, unless several classes are called the same.</summary>
    public string Name { get; } = name;

    /// <summary>Null when there is no such class.</summary>
    public Type? Type
    {
        get
        {
            if (mIsKnown) return mType;
            mIsKnown = true;
            return mType = World.Current.Content.FindClass(Name);
        }
    }

    public override string ToString() => Name;
}
