using vorel.Corvane.Characters;

/// <summary>Stages the running hunt in its challenge room, if that lies in this level: the leader's entrance, his minions, and the gates.</summary>
public sealed class BountyController : Behaviour
{
    private static readonly int[] sDistancesAroundSpots = [150, 200, 250];           // units
    private static readonly PathStatus[] sReachable = [PathStatus.Complete], sInSight = [PathStatus.Complete, PathStatus.Partial];

    private readonly List<AbstractEnemy> mEnemies = [];
    private Puzzle_ChallengeRoom? mChallengeRoomWithEnemies;

    static BountyController() => ProcessState.OnReset(() => Instance = null);

    /// <summary>Of the level that was loaded last.</summary>
    public static BountyController? Instance { get; private set; }

    private static BountyInfos? Hunt => BountyManager.IsPlayerOnHunt ? GameStateManager.ActiveGameState!.bountyInfos : null;
    private static MainCharacter Hero => MainCharacter.Instance!;

    private EnemyEntrance Entrance => field ??= new(this, untilEnemiesStand: 0);

    protected override void OnCreated()
    {
        Instance = this;
        World.State.Add("hunt", () => Hunt is { } hunt ? new { Scene = hunt.sceneName, Leader = hunt.leaderEnemyName, Enemies = mEnemies.Count } : null);
    }

    protected override void OnFirstFrame() => Find<SubAreaManager>()!.EventSubAreaDidChange += (_, _) => EndFight();

    protected override void OnDestroyed()
    {
        Entrance.ReleasePause();
        ForgetEnemies();
    }

    public bool HasBountyEnemy(Puzzle_ChallengeRoom room) =>
        Hunt is { } hunt && hunt.sceneName == World.SceneName && hunt.challengeRoomProgressionId == room.ObjectProgression.ProgressionIdKey;

    /// <summary>The room waits for the hero, or its fight goes on: minions may outlive their leader.</summary>
    public bool IsMarked(Puzzle_ChallengeRoom room) => room == mChallengeRoomWithEnemies || HasBountyEnemy(room);

    // ---- the arrival

    /// <summary>The room has closed its gates on the hero.</summary>
    public void SpawnBountyEnemies(Puzzle_ChallengeRoom room)
    {
        var spots = GetChallengeRoomEnemyPositions(room);
        if (Hunt is not { } hunt || spots.Count == 0 || BountyManager.EnemiesOf(hunt) is not [var leader, .. var minions])
        {
            Log.Error($"The hunt can't be held in \"{room.Name}\" of {World.SceneName}: give that fight enemies in its first wave, or BOUNTY_ENEMIES those that the saved hunt names");
            room.OpenGates();
            return;
        }
        mChallengeRoomWithEnemies = room;
        var leaderSpot = TakeSpot(room, spots, sReachable, 0);
        room.ChangeMusicAfterStatusClear(AudioManager.PlayingMusicID);
        Entrance.Begin(leaderSpot, hunt.leaderEnemyName, summon: () =>
        {
            SpawnLeader(leader, leaderSpot);
            for (int i = 0; i < minions.Length; i++) Spawn(minions[i], TakeSpot(room, spots, minions[i].IsBig ? sReachable : sInSight, i));
        });
    }

    private void SpawnLeader(EnemyBountyData kind, Vector3 spot)
    {
        var random = new SeededRandom(BountyManager.SeedOf(GameStateManager.ActiveGameState!.bountyDate) + 79);
        var colors = BountyEnemyColors.Instance.ColorsOf(kind.EnemyType);
        // The order of the draws is part of the day's hunt.
        var color = colors.Count > 0 ? colors[random.Next(0, colors.Count)] : null;
        float life = kind.IsBig ? PerCent(300, 600) : PerCent(400, 700);
        float movement = PerCent(115, 170), attackSpeed = PerCent(100, 135), damage = PerCent(100, 150);
        float? size = random.Next(0, 2) != 0 ? null
            : kind.MinimumScale == kind.MaximumScale ? kind.MinimumScale
            : PerCent((int)MathF.Round(kind.MinimumScale * 100), (int)MathF.Round(kind.MaximumScale * 100));
        float wait = PerCent(50, 100);
        Spawn(kind, spot).Alive()?.Object.Add<BountyModificator>().ConfigureModificator(life, movement, attackSpeed, damage, size, wait, color, BountyManager.GetPlayerTier());

        float PerCent(int from, int below) => random.Next(from, below) / 100f;
    }

    private AbstractEnemy? Spawn(EnemyBountyData kind, Vector3 spot)
    {
        if (SpawnerManager.SpawnEnemy(spot, kind.EnemyType) is not { } enemy) return null;
        enemy.SendStateMessage(eStateMachineMessage.ChallengeRoomSummon_Aggressive);
        AudioManager.Play(AudioID.Puzzle_EnemySpawn_Spawn, spot);
        ParticleRetriever.Emit(ParticleAlias.ParticleGeneralSummon, spot + SummonedEnemy.ParticleOffset);
        enemy.OnCharacterDidDie += OnBountyEnemyDie;
        mEnemies.Add(enemy);
        return enemy;
    }

    // ---- where they stand

    /// <summary>Those of its first wave.</summary>
    public static List<Vector3> GetChallengeRoomEnemyPositions(Puzzle_ChallengeRoom room) =>
        room.Waves is [var first, ..] ? [.. first.GetElementsNeededToClear().Select(enemy => enemy.Position)] : [];

    private static Vector3 TakeSpot(Puzzle_ChallengeRoom room, List<Vector3> spots, PathStatus[] accepted, int enemyIndex)
    {
        // From the hook, over water, no path leads anywhere, and the hero's own place is none to stand on.
        bool isOffFloor = Hero.VerifyPathIsValid(Hero.Position) == PathStatus.Invalid;
        int index = isOffFloor ? spots.Count - 1 : spots.FindLastIndex(spot => accepted.Contains(Hero.VerifyPathIsValid(spot)));
        if (index < 0) return GetValidPosition(room, accepted, enemyIndex) ?? (isOffFloor ? GetChallengeRoomEnemyPositions(room)[^1] : Hero.Position);
        var taken = spots[index];
        spots.RemoveAt(index);
        return taken;
    }

    /// <summary>For an enemy that finds no free spot: near one, or else on one.</summary>
    private static Vector3? GetValidPosition(Puzzle_ChallengeRoom room, PathStatus[] accepted, int enemyIndex)
    {
        var spots = GetChallengeRoomEnemyPositions(room);
        spots.Shuffle(enemyIndex);
        foreach (var spot in spots)
            foreach (int distance in sDistancesAroundSpots)
                if (PositionCheck.GetValidPositionAroundPoint(spot, distance, Hero, accepted) is var near && near != spot) return near;
        int index = spots.FindIndex(spot => accepted.Contains(Hero.VerifyPathIsValid(spot)));
        return index < 0 ? null : spots[index];
    }

    // ---- the end

    private void OnBountyEnemyDie(Character character)
    {
        character.OnCharacterDidDie -= OnBountyEnemyDie;
        if (mEnemies.Remove((AbstractEnemy)character) && mEnemies.Count == 0) EndFight();
    }

    /// <summary>Also when the hero gets out of the room, which sends the enemies back to their pools.</summary>
    private void EndFight()
    {
        if (!mChallengeRoomWithEnemies) return;
        ForgetEnemies();
        mChallengeRoomWithEnemies.EndHunt();
        mChallengeRoomWithEnemies = null;
    }

    /// <summary>They are pooled, and outlive the level.</summary>
    private void ForgetEnemies()
    {
        foreach (var enemy in mEnemies) enemy.OnCharacterDidDie -= OnBountyEnemyDie;
        mEnemies.Clear();
    }
}
