namespace vorel.Utils;

/// <summary>Marks what a caller tells its listener.</summary>
public interface IEvents;

/// <summary>An object that reports to one listener.</summary>
public interface ICaller<TListener> where TListener : IEvents
{
    TListener? Listener { get; set; }
}

/// <summary>Gets new things from wherever its heirs know, and makes them report to whoever asked for them.</summary>
public abstract class BaseDependencyInjectionFactory
{
    public T Create<T, TListener>(TListener caller) where T : ICaller<TListener> where TListener : IEvents
    {
        var product = Load<T>();
        product.Listener = caller;
        return product;
    }

    protected abstract T Load<T>();
}
