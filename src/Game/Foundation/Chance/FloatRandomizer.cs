namespace vorel.Utils;

/// <summary>
/// Chances that build up: who misses has a better chance next time, who hits pays 1 back. Everything comes at its rate in the
/// long run, with fewer droughts than independent rolls would have.
/// </summary>
/// <param name="chances">1 is certain, 0.25 one draw in four.</param>
/// <param name="fixedChance">Some ids are tested at a chance of their own (hearts, at the difficulty's); null for the others.</param>
public sealed class FloatRandomizer<T>(IEnumerable<KeyValuePair<T, float>> chances, Func<T, float?>? fixedChance = null) where T : notnull
{
    private readonly KeyValuePair<T, float>[] mBaseChancePairs = chances.ToArray();
    private readonly Dictionary<T, float> mCurrentChancePairs = chances.ToDictionary();

    /// <summary>The ids, in the table's order.</summary>
    public IEnumerable<T> GetDropDetails() => mBaseChancePairs.Select(pair => pair.Key);

    public List<T> DrawGroup()
    {
        var drawn = new List<T>();
        foreach (var (id, baseChance) in mBaseChancePairs)
        {
            float rolled = RandomSource.Value, chance = fixedChance?.Invoke(id) ?? mCurrentChancePairs[id];
            if (chance >= rolled)
            {
                drawn.Add(id);
                mCurrentChancePairs[id] -= 1;
            }
            mCurrentChancePairs[id] += baseChance;
        }
        return drawn;
    }

    public void IncludeExtraDropChanceToElement(T element, float chance) => mCurrentChancePairs[element] += chance;
}
