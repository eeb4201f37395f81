using static vorel.Utils.GameTimeScheduler;

/// <summary>Waits for enemies all over a dungeon. They smoke while they live, and each death lights a row of lamps on the gate.</summary>
public sealed class Gate_Dungeon : Puzzle_Gate
{
    private const string ANIM_LIGHT_ON = "LightActivate";
    private const float EXTRA_TIME_RELIEVE_CAMERA = 43 / 60f;    // seconds after a lamp's clip
    private const int LIGHTS_IN_A_ROW = 2;
    private const int ROWS_UNTIL_LAST_SOUND = 3;

    [Content("two for each row, in the order in which they come on")] private Animator[] _lights = [];

    private readonly Queue<Action> mOnCameraArrivedQueue = [];
    private int mLightCounter;                                   // rows that are lit
    private int mLightsActivating;                               // rows that wait for the camera

    [Content("the camera shows each lamp")] public bool HasAnimationForEachLight { get; private set; }
    [Content("each death is saved at once")] public bool SaveEachEnemyKill { get; private set; }

    public int LitRows => mLightCounter;

    protected override float PreOpenDelayTime => 1;
    protected override GateOrientations? GetForceOrientation() => GateOrientations.Horizontal;
    protected override bool ShowInitiallyOpened() => false;

    public bool VerifyIfElementIsCompleted(SceneObject element) =>
        IsCompleted || GameStateManager.ActiveGameState?.GetObjectProgressionSerializable(KillKey(element)) is { IsCompleted: true };

    private string KillKey(SceneObject element) => $"{ObjectProgression.Alive()?.ProgressionIdKey}->Light{Warnable.ElementsNeededToClear.IndexOf(element)}";

    protected override void HandleWarnableStarted()
    {
        base.HandleWarnableStarted();
        if (IsCompleted) return;
        foreach (var element in Warnable.ElementsNeededToClear)
        {
            if (SaveEachEnemyKill && VerifyIfElementIsCompleted(element))
            {
                Warner.Of(element).ChangeClearState(true);
                TryUpdateLights();
                continue;
            }
            element.Find<DungeonParticleAnchors>()?.Attach();
            Warner.Of(element).ClearStateChanged += OnEnemyDied;           // after the Warnable, which knows by then whether it was the last
        }
    }

    private void OnEnemyDied(Warner enemy, bool isClear)
    {
        if (!isClear) return;
        enemy.ClearStateChanged -= OnEnemyDied;
        enemy.Find<DungeonParticleAnchors>()?.Release();
        AudioManager.Play(AudioID.Puzzle_DungeonGate_Ghost, enemy.Object.Position);
        ParticleRetriever.Emit(ParticleAlias.DeathDungeon, enemy.Object.Position);
        if (!Warnable.GetClearState()) ShowLight();
        if (!SaveEachEnemyKill) return;
        GameStateManager.ActiveGameState?.UpdateObjectProgression(KillKey(enemy.Object), true);
        GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);
    }

    protected override void InternalAwake()
    {
        base.InternalAwake();
        SetHasCameraAnimation(true);
    }

    // ---- the lamps

    private void ShowLight()
    {
        if (HasAnimationForEachLight) MoveCamera(() => TryUnlockCamera(() => TryToRelieveCamera(forceRelieve: true, disableCameraAnimation: false)));
        else TryUpdateLights();
    }

    protected override void MoveCamera(Action onCameraArrived)
    {
        if (mLightsActivating++ == 0) base.MoveCamera(onCameraArrived);
        else mOnCameraArrivedQueue.Enqueue(onCameraArrived);
    }

    protected override void OnCameraArrived(bool opened) => TryUnlockCamera(() => Toggle(opened));

    /// <summary>Deaths that came together light their rows together, and only the last one's action follows.</summary>
    private void TryUnlockCamera(Action action)
    {
        mLightsActivating = Math.Max(0, mLightsActivating - 1);
        TryUpdateLights();
        if (mOnCameraArrivedQueue.TryDequeue(out var next)) next();
        else this.After(_lights[0].ClipLength(ANIM_LIGHT_ON) + EXTRA_TIME_RELIEVE_CAMERA, action, ScheduleType.TimeScaleIndependent);
    }

    private void TryUpdateLights()
    {
        if (mLightCounter * LIGHTS_IN_A_ROW < _lights.Length)
            foreach (var light in _lights.AsSpan(mLightCounter++ * LIGHTS_IN_A_ROW, LIGHTS_IN_A_ROW)) light.Play(ANIM_LIGHT_ON);
        if (mLightsActivating == 0) AudioManager.Play(mLightCounter < ROWS_UNTIL_LAST_SOUND ? AudioID.Puzzle_DungeonGate_LightOn : AudioID.Puzzle_DungeonGate_LastLightOn);
    }

    public override void SetOpenedState(bool opened, bool instant)
    {
        if (opened && instant)
        {
            foreach (var light in _lights) light.Play(ANIM_LIGHT_ON);
            mLightCounter = _lights.Length / LIGHTS_IN_A_ROW;
        }
        base.SetOpenedState(opened, instant);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (_lights.Length == 0 || _lights.Length % LIGHTS_IN_A_ROW != 0) complain($"its lights come in rows of {LIGHTS_IN_A_ROW}");
    }

    protected override void OnPlaced(Action<string> complain)
    {
        base.OnPlaced(complain);
        foreach (var light in _lights.Skip(Warnable.ElementsNeededToClear.Count * LIGHTS_IN_A_ROW)) light.Object.Active = false;       // nobody would light it
        foreach (var element in Warnable.ElementsNeededToClear)
            if (element && element.Find<DungeonParticleAnchors>() is null) element.Add<DungeonParticleAnchors>();
    }
}

/// <summary>Where an enemy smokes while a dungeon gate waits for its death.</summary>
public sealed class DungeonParticleAnchors : Behaviour
{
    private static readonly Vector3 sMiddleOfBody = new(0, 70, -2), sHalfEyeDistance = new(9, 0, 0);       // units

    [Content("about the enemy's middle, unless said otherwise")] private SceneObject? _body;
    [Content("beside the part \"eyes\" of its drawing, unless said otherwise")] private SceneObject? _eye01, _eye02;

    private readonly List<ParticleEmitter> mAssignedParticles = [];

    public void Attach()
    {
        Attach(ParticleAlias.BodyParticleDungeon, _body ? _body : Object, _body ? default : sMiddleOfBody);
        var drawnEyes = FindBelow<FigureTree>()?.Part("eyes");
        if ((_eye01.Alive() ?? drawnEyes) is { } left) Attach(ParticleAlias.EyeParticle, left, _eye01 ? default : -sHalfEyeDistance);
        if ((_eye02.Alive() ?? drawnEyes) is { } right) Attach(ParticleAlias.EyeParticle, right, _eye02 ? default : sHalfEyeDistance);
    }

    private void Attach(ParticleAlias alias, SceneObject anchor, Vector3 offset)
    {
        if (ParticleRetriever.GetParticle(alias) is not { } smoke) return;
        smoke.Object.SetParent(anchor);
        (smoke.Object.LocalPosition, smoke.Object.LocalScale) = (offset, Vector3.One);
        mAssignedParticles.Add(smoke);
    }

    public void Release()
    {
        foreach (var smoke in mAssignedParticles)
            if (smoke) smoke.Find<PoolElement>()?.OnPoolElementActionFinished();
        mAssignedParticles.Clear();
    }
}

/// <summary>The pillars of a dungeon gate: they answer attacks like rock.</summary>
public sealed class Gate_Dungeon_Arch : Behaviour, IAttackReceiver
{
    public bool ShouldStopProjectiles => true;
    public AudioID? GetAudioID_AttackReceiveHit => AudioID.BigRock_Hit;
    public bool GetIsDestroyed() => false;

    public bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        attackResult = new(false, this, false);
        if (!attackInfo.HasFlag(Interactors.PropInteractor)) return false;
        GateEffects.ChipStone(attackObject, hitPoint);
        return true;
    }
}
