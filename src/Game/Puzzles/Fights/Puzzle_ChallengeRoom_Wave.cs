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
        if (enemy.Find<SummonedEnemy>() is null) enemy.Add<SummonedEnemy>();
    }
}

/// <summary>Enemies that are summoned together. One attacks at once, the others surround the hero; a special enemy makes an entrance.</summary>
public sealed class Puzzle_ChallengeRoom_Wave : Behaviour, IWarnableElement
{
    private const float CAMERA_SPEED = 700;                      // units a second
    private const float MUSIC_FADE = 1, OMEN_TIME = 3, NAME_FADE_IN = 1, NAME_TIME = 2, NAME_FADE_OUT = 0.3f;        // seconds
    private const float UNTIL_ENEMIES_STAND = 0.1f;              // seconds

    private bool mIsBeaten, mHoldsPause;

    private Warnable Warnable => Find<Warnable>()!;

    /// <summary>In a chance order, the aggressive one last.</summary>
    private List<SummonedEnemy> Enemies => field ??= DrawOrder();

    private static GameCamera Camera => GameCamera.Instance!;

    public IReadOnlyList<SceneObject> GetElementsNeededToClear() => Warnable.ElementsNeededToClear;

    protected override void OnCreated() => Warnable.WarnableClearStateChanged += isClear =>
    {
        if (!isClear || mIsBeaten) return;
        mIsBeaten = true;
        Warner.Of(Object).ChangeClearState(true);
    };

    protected override void OnDestroyed() => HoldPause(false);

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
        if (!isSolved) AudioManager.Play(AudioID.Puzzle_ChallengeRoom_WaveStart);       // solved rooms summon all over a level when it loads
        foreach (var enemy in Enemies)
            if (!HasEntrance(enemy)) enemy.SummonEnemy(startEnemyAggressiveState, IsAggressive(enemy));
    }

    private bool IsAggressive(SummonedEnemy enemy) => enemy == Enemies[^1];

    private static bool HasEntrance(SummonedEnemy enemy) => enemy.Find<ISpecialEnemy>() is { HasCinematicAnimation: true };

    // ---- the entrance of a special enemy

    private void BeginEntrance(SummonedEnemy special)
    {
        FindAbove<AbstractPuzzleSummon>()!.ChangeMusicAfterStatusClear(AudioManager.CurrentMusicID);
        AudioManager.StopMusic(MUSIC_FADE);
        MainCharacter.Instance!.RemovePlayerControl();
        HoldPause(true);
        Camera.Detach();
        var target = Camera.GetFocusedPosition(special.Object.Position, clampCurrentArea: true);
        float way = Vector3.Distance(Camera.Position, target) / CAMERA_SPEED;          // seconds
        Camera.MoveTo(target, way, null, () => ShowOmen(special, way), ignoreY: true);
    }

    private void ShowOmen(SummonedEnemy special, float way)
    {
        var sound = AudioManager.Play(AudioID.Puzzle_SpecialEnemySpawn_Spawn, special.Object.Position);
        var wisps = ParticleRetriever.Emit(ParticleAlias.PreSpecialEnemySummon, special.Object.Position + SummonedEnemy.ParticleOffset);
        this.After(OMEN_TIME, () =>
        {
            AudioManager.Stop(sound, AudioManager.STOP_FADE_OUT_LENGHT);
            wisps.Alive()?.Stop();
            Present(special.Find<ISpecialEnemy>()!, way);
        });
    }

    private void Present(ISpecialEnemy special, float way)
    {
        AudioManager.Play(AudioID.Puzzle_ChallengeRoom_WaveStart);
        AudioManager.PlayMusic(AudioID.BGM_Mini_Boss);
        var title = PoolManager.Instance.PopWithoutPoolElement<SpecialEnemyNameView>();
        title.Alive()?.Initialize(showDetails: false);
        title.Alive()?.ShowText(GameTexts.GetText(special.NameKey, LocalizationSheets.Default), "", NAME_FADE_IN);
        foreach (var enemy in Enemies) enemy.SummonEnemy(startEnemyAggressiveState: false, aggressive: false);
        this.After(UNTIL_ENEMIES_STAND, () =>
        {
            HoldPause(false);                                    // a pause only reaches those who are there when it begins
            HoldPause(true);
        });
        this.After(UNTIL_ENEMIES_STAND + NAME_TIME, () =>
        {
            title.Alive()?.HideText(NAME_FADE_OUT);
            Camera.FocusAndAttachOnMainChar(null, way, default, clampCurrentArea: true, EndEntrance);
        });
    }

    private void EndEntrance()
    {
        HoldPause(false);
        MainCharacter.Instance!.ReturnPlayerControl();
        foreach (var enemy in Enemies) enemy.SetEnemyAggressiveState(IsAggressive(enemy));
    }

    private void HoldPause(bool holds)
    {
        if (holds == mHoldsPause) return;
        mHoldsPause = holds;
        if (holds) LogicalPauseManager.Instance.Pause();
        else LogicalPauseManager.Instance.Resume();
    }
}
