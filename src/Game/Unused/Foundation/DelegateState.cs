namespace vorel.Utils;

public sealed class DelegateState<TOwner>(Action<TOwner> handler) : IState<TOwner>
{
    public void Run(TOwner owner) => handler(owner);
}
