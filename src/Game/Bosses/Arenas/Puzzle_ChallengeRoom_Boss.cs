using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using static CharacterStateMachine.eStateMachineMessage;
using Task = BossCinematicStep.Task;

/// <summary>Tasks that start together. The next step begins <paramref name="delayToRunNextStep"/> seconds after the last of them is done.</summary>
public sealed class BossCinematicStep(float delayToRunNextStep, params Task[] tasks)
{
    /// <summary>Calls <paramref name="done"/> once. One that never does ends its cinematic.</summary>
    public delegate void Task(Action done);

    private int mTasksCompleted;

    public float DelayToRunNextStep => delayToRunNextStep;

    public void Run(Action onAllDone)
    {
        foreach (var task in tasks)
            task(() =>
            {
                if (++mTasksCompleted == tasks.Length) onAllDone();
            });
    }
}

/// <summary>
/// A fight whose only wave is a boss, framed by cinematics. The arena tells the boss by messages what to play, and waits for the callback in
/// their data pack; the boss calls <see cref="CreateAndExecuteEndSteps"/> at the killing hit, and dies on <c>EndBattle</c>.
/// </summary>
public partial class Puzzle_ChallengeRoom_Boss : Puzzle_ChallengeRoom
{
    protected const float BEAT = 0.3f;                           // seconds between most steps

    private const float NAME_FADE = 1, MUSIC_FADE = 1, AMBIENCE_FADE = 0.5f;          // seconds

    [Content] private SceneObject _boss = null!;
    [Content("more bosses that must die")] private List<SceneObject> _others = [];
    [Content("appears when the boss is beaten")] private Chest? _lootChest;

    private Queue<BossCinematicStep> mSteps = [];
    private bool mForceChallengeRoomOpen, mIsEnding;

    public AbstractEnemy Boss => _boss.Find<AbstractEnemy>()!;

    // ---- what the arenas differ in

    /// <summary>From the boss to what the camera looks at; units.</summary>
    protected virtual Vector3 BOSS_POSITION_OFFSET => default;
    /// <summary>How much nearer the camera comes to the boss; units.</summary>
    protected virtual int ZOOM_AMOUNT => 0;
    /// <summary>Its height during the fight; units.</summary>
    protected virtual int DEFAULT_CAMERA_Y => 1600;
    /// <summary>Half the height of what it shows during the fight; units.</summary>
    protected virtual float FIGHT_CAMERA_SIZE => Constants.GENERIC_BOSS_FIGHT_CAMERA_ORTOGRAPHIC_SIZE;
    /// <summary>Keys of the sheet Cinematics, as the next.</summary>
    protected virtual string[] INTRO_DIALOGS => [];
    protected virtual string[] END_DIALOGS => [];
    protected virtual string BOSS_NAME_KEY => "";
    protected virtual string BOSS_SUBTITLE_KEY => "";
    /// <summary>Seconds.</summary>
    protected virtual float SHOWING_BOSS_NAME_DURATION => 3;
    /// <summary>The music after the fight.</summary>
    protected virtual AudioID SCENE_AUDIO_ID => AudioID.Default;
    protected virtual bool HasLifeBarShield => false;
    protected virtual bool EndsWithChest => true;
    /// <summary>The boss can be seen before the fight.</summary>
    protected virtual bool IsBossWaiting => false;

    protected virtual BossCinematicStep[] CreateIntroSteps() =>
    [
        new(BEAT, RemovePlayerControl, RemoveHud),
        new(BEAT, CameraGoToBoss(3), StopMusic),
        new(1, SendStateMessage(ReadyForIntroAnimation1)),
        new(BEAT, StartBossDialog(INTRO_DIALOGS)),
        new(BEAT, SendStateMessage(ReadyForIntroAnimation2), CameraZoomOut, ShowName, PlayBossMusic(AudioID.BGM_Boss)),
        new(BEAT, CameraGoToMainChar(0.5f), ReturnPlayerControl, ReturnHUD, ShowBossLifeBar, SendStateMessage(StartBattle)),
    ];

    protected virtual BossCinematicStep[] CreateEndSteps() =>
    [
        new(0, RemovePlayerControl, RemoveHud),
        new(BEAT, SendStateMessage(ReadyForEndAnimation1), CameraGoToBoss(0.5f), StopMusic),
        new(BEAT, StartBossDialog(END_DIALOGS)),
        new(BEAT, SendStateMessage(ReadyForEndAnimation2)),
        new(BEAT, CameraGoToChest),
        new(1, SpawnChest),
        new(BEAT, CameraGoToMainChar(0.5f, -ZOOM_AMOUNT, Constants.NORMAL_CAMERA_ORTOGRAPHIC_SIZE), ReturnPlayerControl, ReturnHUD, HideBossLifeBar, PlayAreaSounds),
        new(BEAT, Finish),
    ];

    // ---- the fight

    protected override void OnFirstFrame()
    {
        if (IsSolved) _lootChest.Alive()?.SpawnChest();
        base.OnFirstFrame();
    }

    protected override void OnTriggerEnterWhenPuzzleNotSolved()
    {
        ControllerHUD.Instance.HideMiniMap(this);
        base.OnTriggerEnterWhenPuzzleNotSolved();
    }

    public override void StartChallengeRoom()
    {
        if (IsSolved) ResetGateCamerasMoveEvent();
        else base.StartChallengeRoom();
    }

    protected override void StartWave(int wave)
    {
        foreach (var boss in Warnable.ElementsNeededToClear) boss.Active = true;
        Play(CreateIntroSteps());
    }

    /// <param name="bossWhoTookHit">Of several, the one that the cinematic is about.</param>
    public void CreateAndExecuteEndSteps(AbstractEnemy? bossWhoTookHit = null)
    {
        if (mIsEnding) return;
        mIsEnding = true;
        if (bossWhoTookHit) _boss = bossWhoTookHit.Object;
        Play(CreateEndSteps());
    }

    protected override void HandleWarnableClearStateChanged(bool statusClear)
    {
        if (!statusClear || IsSolved && !mForceChallengeRoomOpen) return;
        mForceChallengeRoomOpen = false;
        ActivateGateCameraAnimation(GateSolvedFocus);
        RestoreMusic();
        if (mSteps.Count == 0) Fight.EndIn(Object);
        OnPuzzleSummonSolved();
        ControllerHUD.Instance.ShowMiniMap(this);
    }

    // ---- the queue

    /// <summary>Replaces the cinematic that runs: what that one still waits for leads nowhere.</summary>
    protected void Play(BossCinematicStep[] steps) => ExecuteNextStep(mSteps = new(steps));

    private void ExecuteNextStep(Queue<BossCinematicStep> steps)
    {
        if (!this || steps != mSteps) return;
        if (steps.TryDequeue(out var step)) step.Run(() => this.After(step.DelayToRunNextStep, () => ExecuteNextStep(steps)));
        else if (mIsEnding) Fight.EndIn(Object);
    }

    // ---- tasks

    protected static Task AtOnce(Action action) => done =>
    {
        action();
        done();
    };

    protected void RemovePlayerControl(Action done)
    {
        MainCharacter.Instance!.RemovePlayerControl();
        done();
    }

    protected void ReturnPlayerControl(Action done)
    {
        MainCharacter.Instance!.ReturnPlayerControl();
        done();
    }

    protected void RemoveHud(Action done)
    {
        OnScreenController.HideStacked(this);
        done();
    }

    protected void ReturnHUD(Action done)
    {
        OnScreenController.ShowStacked(this);
        done();
    }

    protected Task SendStateMessage(eStateMachineMessage message) => done => Boss.SendStateMessage(message, new StateDataPack_Enemy_BossIntroInfo(done));

    protected Task StartBossDialog(params string[] lines) => done =>
    {
        if (lines.Length == 0) done();
        else if (DialogManager.IsDialogHappening) this.After(BEAT, () => StartBossDialog(lines)(done));      // joined to that one, it would never call back
        else DialogManager.StartDialog(DialogProperties.GetPropertiesFromLines(null, lines), LocalizationSheets.Cinematics, pauseGame: false, done, hasFadeBackground: false, isBossDialog: true);
    };

    protected void ShowName(Action done) => ShowBossName(BOSS_NAME_KEY, BOSS_SUBTITLE_KEY, done);

    protected void ShowBossName(string nameKey, string subtitleKey, Action done)
    {
        if (PoolManager.Instance.PopWithoutPoolElement<SpecialEnemyNameView>() is not { } title)
        {
            done();
            return;
        }
        title.Initialize(showDetails: true);
        title.ShowAndHideText(Text(nameKey), Text(subtitleKey), NAME_FADE, SHOWING_BOSS_NAME_DURATION, NAME_FADE, done);
    }

    protected static string Text(string key) => key == "" ? "" : GameTexts.GetText(key, LocalizationSheets.Default);

    protected void ShowBossLifeBar(Action done) => BigLifeBar.Instance.ShowBossLifeBar(Boss, Text(BOSS_NAME_KEY), done, HasLifeBarShield);
    protected static void HideBossLifeBar(Action done) => BigLifeBar.Instance.HideBossLifeBar(done);

    protected void StopMusic(Action done)
    {
        AudioManager.StopMusic(MUSIC_FADE);
        this.After(MUSIC_FADE, done);
    }

    protected static Task PlayMusic(AudioID music) => AtOnce(() => AudioManager.PlayMusic(music));

    protected static Task PlayBossMusic(AudioID music) => AtOnce(() =>
    {
        AudioManager.StopAmbience(AMBIENCE_FADE);
        AudioManager.PlayMusic(music);
    });

    protected void PlayAreaSounds(Action done)
    {
        AudioManager.PlayAmbience(AreaData.CurrentArea().AmbienceId);
        AudioManager.PlayMusic(SCENE_AUDIO_ID);
        done();
    }

    protected void SpawnChest(Action done)
    {
        if (_lootChest) _lootChest.SpawnChest(done);
        else done();
    }

    /// <summary>Won from now on, whatever happens; the boss's death then opens the gates.</summary>
    protected void Finish(Action done)
    {
        ObjectProgression.CompleteProgress();
        mForceChallengeRoomOpen = true;
        SendStateMessage(EndBattle)(done);
    }

    // ---- content

    protected override List<SceneObject> GatherEnemies(SceneObject parent)
    {
        List<SceneObject> bosses = [_boss, .. _others];
        foreach (var boss in bosses)
        {
            boss.SetParent(parent);
            if (!IsBossWaiting) WaveMember.HideUntilSummoned(boss);
        }
        return bosses;
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (!_boss || _boss.Find<AbstractEnemy>() is null)
        {
            complain("has no boss: name an enemy as its \"boss\"");
            return;
        }
        base.OnPlaced(complain);
        if (EndsWithChest && !(_lootChest && _lootChest.IsReward)) complain("its end shows a chest that is a reward: name one");
    }
}
