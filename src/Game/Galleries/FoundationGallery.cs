/// <summary>
/// Shows the game's small tools at work together: coins from a pool, a bomb that flies, ticks and goes off, and a pause that holds all
/// of it while an unscaled clock runs on.
/// </summary>
public sealed class FoundationGallery : Behaviour
{
    private const string COIN = "gallery coin", BOMB = "gallery bomb", BLAST = "gallery blast";
    private const string PICTURE = "rig";                                                // flies above its shadow
    private const float COIN_LIES_FOR = 4, BLAST_LASTS = 1;                              // seconds
    private const float COIN_SPEED = 260, BOMB_SPEED = 420;                              // units a second
    private const float COIN_GRAVITY = -1800, BOMB_GRAVITY = -1400;                      // units a second, each second
    private const float SHORTEST_COIN_WAY = 90, LONGEST_COIN_WAY = 220;                  // units

    private static readonly SimulatedTimerShiftValue[] sFuse = [new(1.5f, 3), new(1, 4)];
    private static readonly Color sGlow = new(1, 0.35f, 0.25f);

    [Content("the clock that no pause stops")] private UiText _clock = null!;
    [Content("the coins come out of it")] private SceneObject _chest = null!;
    [Content("the bombs come from here")] private SceneObject _thrower = null!;
    [Content("where the bombs land")] private SceneObject _target = null!;

    private int mTicks, mBlasts;

    protected override void OnCreated()
    {
        // The pools are made here because the buttons, read in OnFrame, pop from them.
        PoolManager.Instance.CreatePool(COIN, 12, false);
        PoolManager.Instance.CreatePool(BOMB, 2, false);
        PoolManager.Instance.CreatePool(BLAST, 2, false);
        // Independent of the time scale, so the clock can run on while the rest is held.
        this.Every(0.1f, ShowClock, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
        // Evaluated at each query. The height is that of the bomb's picture, not of its shadow,
        // and 0 when no bomb is found.
        World.State.Add("gallery", () => new
        {
            Coins = OutOf(COIN),
            Bombs = OutOf(BOMB),
            BombHeight = World.FindObject(BOMB)?.Descendant(PICTURE)?.Position.Y ?? 0,
            Ticks = mTicks,
            Blasts = mBlasts,
            Clock = _clock.Text,
            PhysicsPauseManager.Instance.IsPaused,
        });
    }

    /// <summary>
    /// A pool that doesn't exist counts as 0.
    /// </summary>
    private static int OutOf(string pool) => PoolManager.Instance.FindPool(pool)?.HandedOutCount ?? 0;

    private void ShowClock() => _clock.Text = Clock.UnscaledNow.ToString("0.0");

    protected override void OnFrame()
    {
        if (World.Input.IsActionPressed(InputDeviceActions.Attack)) PopCoin();
        if (World.Input.IsActionPressed(InputDeviceActions.Roll)) ThrowBomb();
        if (World.Input.IsActionPressed(InputDeviceActions.Escape)) SwitchPause();
    }

    private void SwitchPause()
    {
        // The gallery names itself both when it pauses and when it resumes, so it lifts the pause
        // that it asked for.
        var pause = PhysicsPauseManager.Instance;
        if (pause.IsPaused) pause.Resume(this);
        else pause.Pause(this);
    }

    private void PopCoin()
    {
        // When the pool gives nothing, the press does nothing.
        if (Pop(COIN, _chest.Position) is not { } coin) return;
        // Any direction on the ground. At 260 units a second the way takes between about 0.35 and
        // 0.85 seconds.
        var way = RandomSource.Range(0, MathF.Tau).Create3DAngularPosition() * RandomSource.Range(SHORTEST_COIN_WAY, LONGEST_COIN_WAY);
        // The four seconds count from the landing, not from the throw, as the delay is only begun
        // in the callback.
        Throw(coin.Object, _chest.Position + way, COIN_SPEED, COIN_GRAVITY, () => this.After(COIN_LIES_FOR, coin.OnPoolElementActionFinished));
    }

    private void ThrowBomb()
    {
        if (Pop(BOMB, _thrower.Position) is not { } bomb) return;
        Throw(bomb.Object, _target.Position, BOMB_SPEED, BOMB_GRAVITY, () => LightFuse(bomb));
    }

    private static PoolElement? Pop(string pool, Vector3 place)
    {
        var element = PoolManager.Instance.Pop(pool);
        if (element) element.Object.Position = place;
        return element;
    }

    /// <summary>
    /// Splits a throw in two: the whole object slides over the ground with its shadow, while only
    /// the picture below it rises and falls. The thrown object therefore needs a descendant of the
    /// name in PICTURE.
    /// </summary>
    private static void Throw(SceneObject thrown, Vector3 to, float speed, float gravity, Action landed)
    {
        var picture = thrown.Descendant(PICTURE)!;
        var ground = new SimulatedMovement_MUinXZ(thrown, to, speed);
        // Takes its duration from the ground movement, which must be made first, so that the
        // picture comes down just as the object arrives.
        var height = new SimulatedMovement_MUVinY(picture, picture.Position.Y, gravity, ground.TargetTime);
        // Subscribed before the start, so the landing can't be missed.
        height.SimulationFinished += landed;
        GeneralSimulator.Instance.StartSimulation(ground);
        GeneralSimulator.Instance.StartSimulation(height);
    }

    private void LightFuse(PoolElement bomb)
    {
        // A new fuse for each bomb, so that several can tick at once, each at its own pace. Unsafe
        // ticks are counted and glow, safe ones take the glow away, and the end sets off the
        // blast.
        var fuse = new SimulatedTimerShift(sFuse);
        fuse.TickUnsafePlayed += () =>
        {
            mTicks++;
            Paint(bomb, sGlow);
        };
        fuse.TickSafePlayed += () => Paint(bomb, Color.White);
        fuse.SimulationFinished += () => GoOff(bomb);
        GeneralSimulator.Instance.StartSimulation(fuse);
    }

    private static void Paint(PoolElement bomb, Color color)
    {
        // Searched anew at each tick, so it reaches the pictures the bomb has at that moment.
        var pictures = new List<SpriteRenderer>();
        bomb.Object.FindAllBelow(pictures);
        foreach (var picture in pictures) picture.Color = color;
    }

    private void GoOff(PoolElement bomb)
    {
        mBlasts++;
        // The bomb goes back to its pool and will be thrown again, so it must not keep the glow of
        // its last tick.
        Paint(bomb, Color.White);
        // The blast takes its place from the bomb before that is given back. Without a free blast
        // the bomb is still returned.
        if (Pop(BLAST, bomb.Object.Position) is { } blast) this.After(BLAST_LASTS, blast.OnPoolElementActionFinished);
        bomb.OnPoolElementActionFinished();
    }
}
