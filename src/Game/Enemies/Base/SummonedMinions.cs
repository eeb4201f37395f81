/// <summary>The enemies that one enemy has summoned. Each counts until it is back in its pool.</summary>
public sealed class SummonedMinions
{
    public List<AbstractEnemy> All { get; } = [];

    public void Add(AbstractEnemy minion)
    {
        minion.Find<PoolElement>()!.PoolElementActionFinished += Forget;
        All.Add(minion);
    }

    private void Forget(PoolElement element)
    {
        element.PoolElementActionFinished -= Forget;
        All.Remove(element.Find<AbstractEnemy>()!);
    }

    /// <summary>Back to their pools, without a death.</summary>
    public void RemoveAll()
    {
        for (int i = All.Count - 1; i >= 0; i--) SpawnerManager.RemoveEnemy(All[i]);
    }

    /// <summary>They die with their summoner.</summary>
    public void KillAll()
    {
        foreach (var minion in All.ToArray()) minion.DieWithMaster();
    }
}
