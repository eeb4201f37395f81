using vorel.Utils.Persistence;
using vorel.Utils.Security;

namespace Corvane.Game.Tests.Foundation;

public sealed class PersistenceTests : IDisposable
{
    private readonly World mWorld = new();
    private readonly DefaultEnginePersistenceFileInterface mStore = new();
    private readonly SymmetricCryptoProcessor mCipher = new("0123456789abcdef0123456789abcdef", "0123456789abcdef");

    public void Dispose() => mWorld.Dispose();

    [Fact]
    public void Buffered_values_reach_the_store_when_saved()
    {
        var buffered = new BufferedPersistenceManager(mStore, new SafePersistenceManagerPostProcessor(mCipher, scrambleKeys: true));
        buffered.SetFloat("size", 1.5f);
        buffered.SetInt32("dropped", 1);
        buffered.DeleteKey("dropped");
        Assert.Equal((1.5f, 7, false), (buffered.GetFloat("size", 0), buffered.GetInt32("size", 7), buffered.HasKey("never")));
        Assert.False(mStore.HasKey(mCipher.Encrypt("size")));
        buffered.Save();
        Assert.Equal(1.5f, new BufferedPersistenceManager(mStore, new SafePersistenceManagerPostProcessor(mCipher, scrambleKeys: true)).GetFloat("size", 0));
    }

    [Fact]
    public void Enciphered_values_of_others_count_as_not_there()
    {
        new SafePersistenceManager(mStore, mCipher, "ours").SetInt32("lives", 3);
        Assert.Equal(3, new SafePersistenceManager(mStore, mCipher, "ours").GetInt32("lives", 0));
        Assert.Equal(0, new SafePersistenceManager(mStore, mCipher, "theirs").GetInt32("lives", 0));
        mStore.SetString("lives", "xyz");
        Assert.Equal(0, new SafePersistenceManager(mStore, mCipher, "ours").GetInt32("lives", 0));
    }
}
