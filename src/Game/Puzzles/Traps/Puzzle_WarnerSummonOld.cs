/// <summary>Summons the first wave of its room when an element first reports that it is clear. Nothing is locked, and nothing is saved.</summary>
public sealed class Puzzle_WarnerSummonOld : Behaviour
{
    private const float SUMMON_DELAY = 0.1f;             // real seconds

    [Content("the lever, button or puzzle that it waits for")] private SceneObject _warner = null!;
    [Content("set from the waves of its room")] private List<SceneObject> _enemies = [];

    protected override void OnPlaced(Action<string> complain)
    {
        if (_warner) Warner.Of(_warner);
        if (WaveMember.Gather(Object) is [var first, ..]) _enemies = first;
        else if (!Object.Parent!.FindBelow<WaveMember>(inactiveToo: true)) complain("it has nobody to summon: give enemies of its room \"wave\": 1");
    }

    protected override void OnFirstFrame() => Warner.Of(_warner).ClearStateChanged += OnSwitchWarnerStateChanged;

    private void OnSwitchWarnerStateChanged(Warner warner, bool state)
    {
        warner.ClearStateChanged -= OnSwitchWarnerStateChanged;
        if (state) this.After(SUMMON_DELAY, SummonEnemies, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
    }

    /// <summary>One attacks at once, and comes last.</summary>
    private void SummonEnemies()
    {
        var enemies = _enemies.ConvertAll(enemy => enemy.Find<SummonedEnemy>()!);
        if (enemies.Count == 0) return;
        DropItemManager.ShuffleList(enemies);
        var aggressive = enemies.Find(enemy => enemy.AggressionPriority).Alive() ?? enemies[0];
        enemies.Remove(aggressive);
        foreach (var enemy in enemies) enemy.SummonEnemy(startEnemyAggressiveState: true, aggressive: false);
        aggressive.SummonEnemy(startEnemyAggressiveState: true, aggressive: true);
    }
}
