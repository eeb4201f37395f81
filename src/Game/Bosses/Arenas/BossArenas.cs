using static CharacterStateMachine.eStateMachineMessage;

public sealed class Puzzle_ChallengeRoom_BossShaman : Puzzle_ChallengeRoom_Boss
{
    protected override Vector3 BOSS_POSITION_OFFSET => new(0, 0, 99);
    protected override int ZOOM_AMOUNT => 300;
    protected override int DEFAULT_CAMERA_Y => 1800;
    protected override float FIGHT_CAMERA_SIZE => Constants.SHAMAN_BOSS_FIGHT_CAMERA_ORTOGRAPHIC_SIZE;
    protected override string BOSS_NAME_KEY => "BOSS_SHAMAN";
    protected override string BOSS_SUBTITLE_KEY => "BOSS_SHAMAN_SUBTITLE";
    protected override AudioID SCENE_AUDIO_ID => AudioID.BGM_Tropical;
    protected override string[] INTRO_DIALOGS => ["BOSS_SHAMAN_INTRO1", "BOSS_SHAMAN_INTRO2"];
    protected override string[] END_DIALOGS => ["BOSS_SHAMAN_END1", "BOSS_SHAMAN_END2"];
}

public sealed class Puzzle_ChallengeRoom_BossCrab : Puzzle_ChallengeRoom_Boss
{
    protected override Vector3 BOSS_POSITION_OFFSET => new(26, 0, 154);
    protected override int DEFAULT_CAMERA_Y => 2000;
    protected override string BOSS_NAME_KEY => "BOSS_CRAB";
    protected override string BOSS_SUBTITLE_KEY => "BOSS_CRAB_SUBTITLE";
    protected override AudioID SCENE_AUDIO_ID => AudioID.BGM_Swamp;
    protected override bool HasLifeBarShield => true;
    protected override string[] INTRO_DIALOGS => ["BOSS_CRAB_INTRO1", "BOSS_CRAB_INTRO2"];
    protected override string[] END_DIALOGS => ["BOSS_CRAB_END1", "BOSS_CRAB_END2"];
}

/// <summary>Its end sends the hero on to what rode the three.</summary>
public sealed class Puzzle_ChallengeRoom_BossDarkHook : Puzzle_ChallengeRoom_Boss
{
    private static readonly Vector3 sHollow = new(775, 0, 675);  // where the parasite vanishes; the scene is built round it

    [Content] public AreaData AreaDestiny { get; private set; } = null!;
    [Content] public char LetterDestiny { get; private set; } = 'A';

    protected override Vector3 BOSS_POSITION_OFFSET => new(-1, 0, 37);
    protected override int ZOOM_AMOUNT => 300;
    protected override int DEFAULT_CAMERA_Y => 1900;
    protected override string BOSS_NAME_KEY => "BOSS_DARK_HOOK";
    protected override string BOSS_SUBTITLE_KEY => "BOSS_DARK_HOOK_SUBTITLE";
    protected override float SHOWING_BOSS_NAME_DURATION => 2;
    protected override AudioID SCENE_AUDIO_ID => AudioID.BGM_DarkForest;
    protected override bool EndsWithChest => false;
    protected override string[] INTRO_DIALOGS => ["BOSS_DARK_HOOK_INTRO1", "BOSS_DARK_HOOK_INTRO2"];
    protected override string[] END_DIALOGS => ["BOSS_DARK_HOOK_END1", "BOSS_DARK_HOOK_END2"];

    protected override BossCinematicStep[] CreateEndSteps() =>
    [
        new(0, RemovePlayerControl, RemoveHud),
        new(1, SendStateMessage(ReadyForEndAnimation1), CameraGoToBoss(0.5f), StopMusic),
        new(BEAT, StartBossDialog(END_DIALOGS)),
        new(BEAT, SendStateMessage(ReadyForEndAnimation2)),
        new(BEAT, HideBossLifeBar, SendStateMessage(EndBattle)),
        new(BEAT, done => CameraGoToPosition(sHollow, 1, -ZOOM_AMOUNT, Constants.NORMAL_CAMERA_ORTOGRAPHIC_SIZE, done)),
        new(0, AtOnce(() => TransitionLevelManager.ChangeScene(AreaDestiny, LetterDestiny))),
    ];
}

/// <summary>The parasite itself hurts nobody. It rides whoever stands in its room.</summary>
public sealed class Puzzle_ChallengeRoom_BossParasiteDarkHook : Puzzle_ChallengeRoom_Boss
{
    protected override Vector3 BOSS_POSITION_OFFSET => new(-1, 0, 37);
    protected override int ZOOM_AMOUNT => 300;
    protected override int DEFAULT_CAMERA_Y => 1800;
    protected override float FIGHT_CAMERA_SIZE => Constants.NORMAL_CAMERA_ORTOGRAPHIC_SIZE;
    protected override string BOSS_NAME_KEY => "BOSS_PARASITE";
    protected override string BOSS_SUBTITLE_KEY => "BOSS_PARASITE_SUBTITLE";
    protected override float SHOWING_BOSS_NAME_DURATION => 2;
    protected override AudioID SCENE_AUDIO_ID => AudioID.BGM_DarkForest;

    protected override BossCinematicStep[] CreateIntroSteps() =>
    [
        new(1, RemovePlayerControl, RemoveHud),
        new(0.5f, done => CameraGoToPosition(Boss.Position, 2.5f, ZOOM_AMOUNT, CloseUpSize, done), ShowName),
        new(BEAT, CameraGoToMainChar(1, -ZOOM_AMOUNT), ReturnPlayerControl, ReturnHUD, ShowBossLifeBar, PlayMusic(SCENE_AUDIO_ID), SendStateMessage(StartBattle)),
    ];

    protected override BossCinematicStep[] CreateEndSteps() =>
    [
        new(0, RemovePlayerControl, RemoveHud),
        new(3, Finish),
        new(BEAT, CameraGoToChest),
        new(1, SpawnChest),
        new(BEAT, CameraGoToMainChar(0.5f), ReturnPlayerControl, ReturnHUD, HideBossLifeBar),
    ];
}

/// <summary>A boss who is beaten twice, with a cinematic in between.</summary>
public interface ITwoPhaseBoss
{
    void StartSecondPhase();
}

/// <summary>The last fight. Its end leads to the end of the game, after which the hero is found in the city.</summary>
public sealed class Puzzle_ChallengeRoom_BossDiver : Puzzle_ChallengeRoom_Boss
{
    private const string BOSS_NAME_KEY_2 = "BOSS_DIVER_2", BOSS_SUBTITLE_KEY_2 = "BOSS_DIVER_SUBTITLE_2";
    private const char RESUME_LETTER = 'B';

    protected override int ZOOM_AMOUNT => 300;
    protected override int DEFAULT_CAMERA_Y => 2000;
    protected override float FIGHT_CAMERA_SIZE => 540;           // the whole width of his hall; less would cut off his head
    protected override string BOSS_NAME_KEY => "BOSS_DIVER";
    protected override string BOSS_SUBTITLE_KEY => "BOSS_DIVER_SUBTITLE";
    protected override AudioID SCENE_AUDIO_ID => AudioID.BGM_Dungeon_3;
    protected override bool EndsWithChest => false;
    protected override bool IsBossWaiting => true;
    protected override string[] INTRO_DIALOGS => ["BOSS_DIVER_INTRO1", "BOSS_DIVER_INTRO2", "BOSS_DIVER_INTRO3", "BOSS_DIVER_INTRO4"];

    protected override BossCinematicStep[] CreateIntroSteps() =>
    [
        new(BEAT, RemovePlayerControl, RemoveHud),
        new(1, CameraGoToBoss(3), StopMusic),
        new(BEAT, StartBossDialog(INTRO_DIALOGS)),
        new(BEAT, SendStateMessage(ReadyForIntroAnimation2), CameraZoomOut, ShowName, PlayBossMusic(AudioID.BGM_Boss)),
        new(BEAT, CameraGoToMainChar(0.5f), ReturnPlayerControl, ReturnHUD, ShowBossLifeBar, SendStateMessage(StartBattle)),
    ];

    private BossCinematicStep[] CreateMiddleSteps() =>
    [
        new(0, RemovePlayerControl, RemoveHud),
        new(BEAT, CameraGoToBoss(3), SendStateMessage(ReadyForMiddleAnimation1), StopMusic),
        new(BEAT, StartBossDialog("BOSS_DIVER_MIDDLE1", "BOSS_DIVER_MIDDLE2")),
        new(BEAT, SendStateMessage(ReadyForMiddleAnimation2)),
        new(BEAT, CameraZoomOut, ShowSecondName, PlayBossMusic(AudioID.BGM_Boss_Final)),
        new(BEAT, CameraGoToMainChar(0.5f), ReturnPlayerControl, ReturnHUD, AtOnce(((ITwoPhaseBoss)Boss).StartSecondPhase)),
    ];

    /// <summary>Plays the cinematic between Diver's two lives.</summary>
    public void CreateAndExecuteMiddleSteps() => Play(CreateMiddleSteps());

    protected override BossCinematicStep[] CreateEndSteps() =>
    [
        new(0, RemovePlayerControl, RemoveHud, AtOnce(HoldBackSaves)),
        new(0, SendStateMessage(ReadyForEndAnimation1), CameraGoToBoss(0.5f), StopMusic),
        new(0, SendStateMessage(ReadyForEndAnimation2)),
        new(BEAT, SendStateMessage(ReadyForEndAnimation3), AtOnce(SetResumePoint)),
        new(BEAT, HideBossLifeBar, Finish),
        new(0, AtOnce(SaveAndEnd)),
    ];

    public void UpdateLifeBarName(string displayName) => BigLifeBar.Instance.UpdateLifeBarName(displayName);

    private void ShowSecondName(Action done)
    {
        UpdateLifeBarName(Text(BOSS_NAME_KEY_2));
        ShowBossName(BOSS_NAME_KEY_2, BOSS_SUBTITLE_KEY_2, done);
    }

    /// <summary>Whoever quits while Diver falls fights him again: a save would hold the won quest, and the ending would never come.</summary>
    private static void HoldBackSaves() => GameStateManager.isOnNoSaveArea = true;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GameStateManager.isOnNoSaveArea = false;
    }

    /// <summary>The credits lead to the title, which reads the game from its file: nothing would save the won fight any more.</summary>
    private static void SaveAndEnd()
    {
        GameStateManager.isOnNoSaveArea = false;
        GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);
        LoadingManager.LoadAnotherScene(Constants.SceneNames.END);
    }

    private static void SetResumePoint() => GameStateManager.ActiveGameState?.SetLastSpawn(AreaData.FindAreaBySceneName(Constants.SceneNames.CITY), RESUME_LETTER);
}
