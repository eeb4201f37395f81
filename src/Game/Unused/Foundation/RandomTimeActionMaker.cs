namespace vorel.Utils;

/// <summary>Does something once, after a while that nobody can foresee.</summary>
public sealed class RandomTimeActionMaker : Behaviour
{
    [Content("seconds")] private float _maximumDelayTime = 1;

    public Action? DoActionDelegate { get; set; }

    protected override void OnFirstFrame() => this.After(RandomSource.Range(0, _maximumDelayTime), () => DoActionDelegate?.Invoke());
}
