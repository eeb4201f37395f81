namespace Corvane.Game.Tests.Foundation;

public sealed class PoolTests : IDisposable
{
    private readonly World mWorld = new();
    private readonly PoolManager mPools;
    private readonly List<string> mLines = [];

    public PoolTests()
    {
        mPools = PoolManager.Instance;
        Log.Writer = line =>
        {
            if (line.Text.StartsWith("Pool (")) mLines.Add(line.Text);
        };
        var root = new SceneObject("coin");
        root.LocalScale = new(2, 2, 2);
        root.Add<PoolElement>();
        mPools.CreatePool("coin", new Template("coin", root), 2, false);
    }

    public void Dispose()
    {
        mWorld.Dispose();
        Log.Writer = _ => { };
    }

    private BasePool Pool => mPools.FindPool("coin")!;

    [Fact]
    public void An_empty_pool_grows_and_remembers_it()
    {
        PoolElement[] popped = [mPools.Pop("coin")!, mPools.Pop("coin")!, mPools.Pop("coin")!];
        Assert.Equal("Pool (ObjectPool_coin) had no ready pre-instantiated element and had to create one. Consider increasing the pool's initial size.", Assert.Single(mLines));
        popped[0].Object.LocalScale = Vector3.One;
        popped[0].PoolElementActionFinished += element => Assert.False(element.Object.Active);
        popped[2].OnPoolElementActionFinished();
        popped[0].OnPoolElementActionFinished();
        popped[0].OnPoolElementActionFinished();             // twice is once
        popped[1].OnPoolElementActionFinished();
        mPools.RechargePools();
        Assert.Equal((3, 0), (Pool.ReadyCount, Pool.HandedOutCount));
        Assert.Equal([popped[2], popped[0]], [mPools.Pop("coin")!, mPools.Pop("coin")!]);
        Assert.Equal((new Vector3(2, 2, 2), true, true), (popped[0].Object.LocalScale, popped[0].Object.Active, popped[0].IsAPoolElement));
    }

    [Fact]
    public void Loading_calls_home_what_may_go_and_blocks_pops()
    {
        PoolElement stays = mPools.Pop("coin")!, goes = mPools.Pop("coin")!;
        stays.CanBePushed = false;
        mPools.PushAllElements();
        Assert.Equal((true, false), (stays.Object.Active, goes.Object.Active));
        mPools.SetLock(true);
        Assert.Null(mPools.Pop("coin"));
        mPools.SetLock(false);
        Assert.Same(goes, mPools.Pop("coin"));
    }

    [Fact]
    public void What_is_out_when_its_pool_goes_is_destroyed_when_it_finishes()
    {
        var element = mPools.Pop("coin")!;
        var replaced = Pool.PoolObject!;
        mPools.CreatePool("coin", new Template("coin", element.Object), 0, false);
        mWorld.Step(0.1f);
        Assert.Equal((false, true), ((bool)replaced, (bool)element));
        element.OnPoolElementActionFinished();
        mWorld.Step(0.1f);
        Assert.False(element);
    }

    private sealed record Area(object? Region, MapRegion MapRegion, bool IsCity = false) : IPoolArea;

    [Fact]
    public void Regions_exchange_their_pools_and_cities_keep_them()
    {
        object tropical = new(), swamp = new();
        var descriptors = PoolDatabaseAsset.FromDescriptors(typeof(PoolTests).Assembly);
        descriptors.CreatePoolsUsingDatabase(new Area(tropical, MapRegion.Tropical));
        Assert.Equal((true, false), (mPools.HasPool("Test/Palm"), mPools.HasPool("Test/Reed")));
        descriptors.CreatePoolsUsingDatabase(new Area(swamp, MapRegion.Swamp, IsCity: true));
        Assert.Equal((true, false), (mPools.HasPool("Test/Palm"), mPools.HasPool("Test/Reed")));
        descriptors.CreatePoolsUsingDatabase(new Area(swamp, MapRegion.Swamp));
        Assert.Equal((false, true), (mPools.HasPool("Test/Palm"), mPools.HasPool("Test/Reed")));
    }
}

[PoolElementDescriptor("Test/Palm", 0, MapRegion.Tropical)]
public sealed class Palm : Behaviour;

[PoolElementDescriptor("Test/Reed", 0, MapRegion.Swamp)]
public sealed class Reed : Behaviour;
