/*
 * Lends objects of one class wrapped in a GenericReusable, whose Dispose marks it free for the
 * next Acquire. Nothing here empties the value, so a borrower gets it as the last one left it.
 */
namespace vorel.Utils;

public sealed class GenericReusable<T> : Reusable where T : class, new()
{
    public T Value { get; } = new();

    public static implicit operator T(GenericReusable<T> reusable) => reusable.Value;
}

public sealed class GenericReusableFactory<T> : AbstractReusableFactory where T : class, new()
{
    public override IReusable Create(object? parameter) => new GenericReusable<T>();
}

/// <summary>Plain objects that are worth keeping, such as hash sets.</summary>
public sealed class GenericReusablePool<T>() : AbstractReusablePool(new GenericReusableFactory<T>()) where T : class, new()
{
    /// <summary>
    /// One pool for each T: HashSet&lt;int&gt; and HashSet&lt;string&gt; share nothing.
    /// </summary>
    public static GenericReusablePool<T> Instance { get; } = new();

    protected override bool IsMatch(IReusable reusable, object? filter) => true;

    public GenericReusable<T> Acquire() => (GenericReusable<T>)Acquire(null);

    /// <summary>
    /// Compares by identity, so an equal but different object gives null.
    /// </summary>
    public GenericReusable<T>? Find(T value) => (GenericReusable<T>?)Find(reusable => ReferenceEquals(((GenericReusable<T>)reusable).Value, value));
}
