/// <summary>An enemy that comes with a wave of the fight in its room.</summary>
public sealed class WaveMember : Behaviour
{
    [Content("from 1")] public int Wave { get; private set; } = 1;

    /// <summary>The enemies that stand beside a fight in its scene, wave by wave.</summary>
    public static List<List<SceneObject>> Gather(SceneObject fight)
    {
        var waves = new SortedDictionary<int, List<SceneObject>>();
        foreach (var thing in fight.Parent!.Children)
        {
            if (thing.Find<WaveMember>() is not { } member) continue;
            waves.TryAdd(member.Wave, []);
            waves[member.Wave].Add(thing);
        }
        return [.. waves.Values];
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (Find<AbstractEnemy>() is null) complain("only an enemy can be in a wave: make it from a template of templates/foes");
        else HideUntilSummoned(Object);
    }

    public static void HideUntilSummoned(SceneObject enemy)
    {
        if (enemy.Find<SummonedEnemy>() is not null) return;
        // Big enemies attack first: no hit interrupts them, so the hero has to dodge while the others close in.
        enemy.Add<SummonedEnemy>(summoned => summoned.AggressionPriority = enemy.Find<AbstractEnemy_DefaultBehaviour_Big>() is not null);
    }
}

/// <summary>Enemies that are summoned together. One attacks at once, the others surround the hero; a special enemy makes an entrance.</summary>
public sealed class Puzzle_ChallengeRoom_Wave : Behaviour, IWarnableElement
{
    private static int sHeardInFrame;

    private bool mIsBeaten;

    static Puzzle_ChallengeRoom_Wave() => ProcessState.OnReset(() => sHeardInFrame = 0);

    private Warnable Warnable => Find<Warnable>()!;

    /// <summary>In random order, the aggressive one last.</summary>
    private List<SummonedEnemy> Enemies => field ??= DrawOrder();

    private EnemyEntrance Entrance => field ??= new(this, untilEnemiesStand: 0.1f);

    public IReadOnlyList<SceneObject> GetElementsNeededToClear() => Warnable.ElementsNeededToClear;

    protected override void OnCreated() => Warnable.WarnableClearStateChanged += isClear =>
    {
        if (!isClear || mIsBeaten) return;
        mIsBeaten = true;
        Warner.Of(Object).ChangeClearState(true);
    };

    protected override void OnDestroyed() => Entrance.ReleasePause();

    private List<SummonedEnemy> DrawOrder()
    {
        List<SummonedEnemy> enemies = [.. GetElementsNeededToClear().Select(element => element.Find<SummonedEnemy>()!)];
        DropItemManager.ShuffleList(enemies);
        int aggressive = enemies.FindIndex(enemy => enemy.AggressionPriority);
        if (aggressive >= 0) (enemies[aggressive], enemies[^1]) = (enemies[^1], enemies[aggressive]);
        return enemies;
    }

    public int GetQuestItemAmount() => Enemies.Sum(enemy => DropItemManager.Instance.GetQuestItemAmount(enemy.AbstractEnemy));

    public List<DropDetails> GetQuestItems()
    {
        var items = new List<DropDetails>();
        foreach (var enemy in Enemies) items.AddRange(DropItemManager.Instance.GetQuestItems(enemy.AbstractEnemy));
        return items;
    }

    /// <param name="isSolved">Enemies that make an entrance stay away.</param>
    public void SummonEnemies(bool startEnemyAggressiveState, bool isSolved)
    {
        if (Warnable.AcceptExternalElements) return;
        if (!isSolved && Enemies.Find(HasEntrance) is { } special)
        {
            BeginEntrance(special);
            return;
        }
        // As a scene begins, the waves of all fights that were won in it come at once.
        if (sHeardInFrame != Clock.Frame) AudioManager.Play(AudioID.Puzzle_ChallengeRoom_WaveStart);
        sHeardInFrame = Clock.Frame;
        foreach (var enemy in Enemies)
            if (!HasEntrance(enemy)) enemy.SummonEnemy(startEnemyAggressiveState, IsAggressive(enemy));
    }

    private bool IsAggressive(SummonedEnemy enemy) => enemy == Enemies[^1];

    private static bool HasEntrance(SummonedEnemy enemy) => enemy.Find<ISpecialEnemy>() is { HasCinematicAnimation: true };

    private void BeginEntrance(SummonedEnemy special)
    {
        FindAbove<AbstractPuzzleSummon>()!.ChangeMusicAfterStatusClear(AudioManager.PlayingMusicID);
        Entrance.Begin(special.Object.Position, GameTexts.GetText(special.Find<ISpecialEnemy>()!.NameKey, LocalizationSheets.Default),
            summon: () => Enemies.ForEach(enemy => enemy.SummonEnemy(startEnemyAggressiveState: false, aggressive: false)),
            ended: () => Enemies.ForEach(enemy => enemy.SetEnemyAggressiveState(IsAggressive(enemy))));
    }
}
