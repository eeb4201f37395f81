namespace vorel.Utils;

/// <summary>Something that is lent, given back by disposing it, and lent again.</summary>
public interface IReusable : IDisposable
{
    event EventHandler? Destroyed;
    bool Available { get; set; }
    void Destroy();
}

public abstract class AbstractReusableFactory
{
    public abstract IReusable Create(object? parameter);
}

/// <summary>Lends the first free object that fits, and makes a new one when there is none.</summary>
public abstract class AbstractReusablePool(AbstractReusableFactory factory)
{
    private readonly AbstractReusableFactory mFactory = factory ?? throw new ArgumentNullException(nameof(factory));
    private readonly List<IReusable> mPool = [];

    protected abstract bool IsMatch(IReusable reusable, object? filter);

    public IReusable? Find(Predicate<IReusable> predicate) => mPool.Find(predicate);

    public IReusable Acquire(object? filter)
    {
        foreach (var reusable in mPool)
        {
            if (!reusable.Available || !IsMatch(reusable, filter)) continue;
            reusable.Available = false;
            return reusable;
        }
        var created = mFactory.Create(filter);
        created.Destroyed += (sender, _) => mPool.Remove((IReusable)sender!);
        mPool.Add(created);
        return created;
    }
}

/// <summary>The lending side that all reusables share.</summary>
public abstract class Reusable : IReusable
{
    public event EventHandler? Destroyed;

    public bool Available { get; set; }

    public void Dispose() => Available = true;

    public void Destroy()
    {
        Available = false;
        Destroyed?.Invoke(this, EventArgs.Empty);
    }
}
