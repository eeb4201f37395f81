/// <summary>Gives a row of timed spikes their times when the scene is read, so that they rise in a pattern.</summary>
public abstract class AbstractSpikeChainAuxiliarScript : Behaviour
{
    [Content("in their order")] private TimedSpikedTrap[] _traps = [];
    [Content("the pattern runs from the last to the first")] private bool _invertDirection;
    [Content("added to all; seconds")] private float _baseTimeToBegin;
    [Content("how many neighbours rise together")] private int _unity = 1;
    [Content("lays them out from the first on, so far apart; units east, up and north. Empty: they stay where they are")] private Vector3? _trapSpacing;

    [Content("seconds with the spikes out")] protected float ActivatedTime { get; private set; } = 1;
    [Content("seconds without")] protected float DeactivatedTime { get; private set; } = 1;

    protected abstract float GetTimeToBegin(int trapIndex);

    protected override void OnPlaced(Action<string> complain)
    {
        if (_traps.Length == 0 || _unity < 1 || ActivatedTime <= 0 || DeactivatedTime <= 0)
        {
            complain("a chain needs traps, times above 0, and at least one that rises together");
            return;
        }
        for (int i = 0; i < _traps.Length; i++)
        {
            _traps[i].SetConfigs(DeactivatedTime, ActivatedTime, _baseTimeToBegin + GetTimeToBegin((_invertDirection ? _traps.Length - 1 - i : i) / _unity));
            if (_trapSpacing is { } spacing) _traps[i].Object.Position = _traps[0].Object.Position + spacing * i;
        }
    }
}

/// <summary>Two groups, half a cycle apart.</summary>
public sealed class AlternatingSpikes : AbstractSpikeChainAuxiliarScript
{
    protected override float GetTimeToBegin(int trapIndex) => trapIndex % 2 * (ActivatedTime + DeactivatedTime) / 2;
}

/// <summary>A wave that runs along the row.</summary>
public sealed class TrapTrain : AbstractSpikeChainAuxiliarScript
{
    [Content("from one group to the next; seconds")] private float _interval = 0.5f;

    protected override float GetTimeToBegin(int trapIndex) => _interval * trapIndex % (ActivatedTime + DeactivatedTime);
}
