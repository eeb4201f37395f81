using vorel.Corvane.Characters;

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
        // No blow interrupts a big one: the hero has to get out of its way, and meanwhile the others come.
        enemy.Add<SummonedEnemy>(summoned => summoned.AggressionPriority = enemy.Find<AbstractEnemy_DefaultBehaviour_Big>() is not null);
    }
}

/// <summary>Enemies that are summoned together. One attacks at once, the others surround the hero; a special enemy makes an entrance.</summary>
public sealed class Puzzle_ChallengeRoom_Wave : Behaviour, IWarnableElement
{
    /// <summary>Nobody appears nearer to him unless it has been announced; units.</summary>
    internal const int BESIDE_HERO = 300;

    private const int ASIDE_NEAREST = 300, ASIDE_FARTHEST = 450, APART = 100;       // units

    private bool mIsBeaten, mIsAnnounced;

    private Warnable Warnable => Find<Warnable>()!;

    /// <summary>In a chance order, the aggressive one last.</summary>
    private List<SummonedEnemy> Enemies => field ??= DrawOrder();

    private EnemyEntrance Entrance => field ??= new(this);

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

    /// <summary>Whoever looks round after the last wave sees where the next one comes. An entrance has an omen of its own.</summary>
    public void ShowOmens(float seconds)
    {
        if (Enemies.Exists(HasEntrance)) return;
        if (MainCharacter.Instance.Alive() is { } hero) KeepClearOf(hero);
        foreach (var enemy in Enemies) enemy.ShowOmen(seconds);
        mIsAnnounced = true;
    }

    /// <param name="isSolved">Enemies that make an entrance stay away.</param>
    public void SummonEnemies(bool startEnemyAggressiveState, bool isSolved)
    {
        if (Warnable.AcceptExternalElements) return;
        if (!isSolved && !mIsAnnounced && MainCharacter.Instance.Alive() is { } hero) KeepClearOf(hero);
        mIsAnnounced = false;
        if (!isSolved && Enemies.Find(HasEntrance) is { } special)
        {
            BeginEntrance(special);
            return;
        }
        if (!isSolved) AudioManager.Play(AudioID.Puzzle_ChallengeRoom_WaveStart);       // solved rooms summon all over a level when it loads
        foreach (var enemy in Enemies)
            if (!HasEntrance(enemy)) enemy.SummonEnemy(startEnemyAggressiveState, IsAggressive(enemy));
    }

    /// <summary>The hero can't know their places: whoever has his beside him appears a few steps away instead.</summary>
    private void KeepClearOf(MainCharacter hero)
    {
        foreach (var enemy in Enemies)
        {
            var away = (enemy.Object.Position - hero.Position).RemoveY();
            if (away.Length() >= BESIDE_HERO || !CanWalkTo(enemy.Object.Position)) continue;
            var direction = away == Vector3.Zero ? Vector3.UnitX : Vector3.Normalize(away);
            if (PositionCheck.GetValidPositionAroundPoint(hero.Position, ASIDE_NEAREST, ASIDE_FARTHEST, hero, direction, maxAngle: 180, IsFree) is { } aside) enemy.Object.Position = aside;
        }

        bool CanWalkTo(Vector3 place) => hero.VerifyPathIsValid(place) == PathStatus.Complete;
        bool IsFree(Vector3 place) => CanWalkTo(place) && !Enemies.Exists(other => Vector3.Distance(other.Object.Position, place) < APART);
    }

    private bool IsAggressive(SummonedEnemy enemy) => enemy == Enemies[^1];

    private static bool HasEntrance(SummonedEnemy enemy) => enemy.Find<ISpecialEnemy>() is { HasCinematicAnimation: true };

    private void BeginEntrance(SummonedEnemy special)
    {
        FindAbove<AbstractPuzzleSummon>()!.ChangeMusicAfterStatusClear(AudioManager.CurrentMusicID);
        var room = FindAbove<Puzzle_ChallengeRoom>();
        Entrance.Begin(special.Object.Position, GameTexts.GetText(special.Find<ISpecialEnemy>()!.NameKey, LocalizationSheets.Default), room,
            summon: () => Enemies.ForEach(enemy => enemy.SummonEnemy(startEnemyAggressiveState: false, aggressive: false)),
            ended: () => Enemies.ForEach(enemy => enemy.SetEnemyAggressiveState(IsAggressive(enemy))),
            isKnown: room && room.IsTriedAgain);
    }
}
