using vorel.Corvane.Characters;

/// <summary>The hero falls, and respawns at the last spawn point.</summary>
public sealed class VudOverState_Dead(Character character) : AbstractVudOverState(character)
{
    private const string DEATH_ANIMATION_NAME = "Death";
    private const float TURN_TIME = 0.15f;                       // seconds
    private const int DEATHS_TO_ASK = 3;                         // at the same place, after the first

    public override bool IsPauseBlocked => true;
    public override bool CanBeHeld => false;
    protected override AudioID EnterSound => AudioID.VudOver_Dead;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => Transition.None;

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mMainChar.ResetChargeSpecialAttack();
        Animator.CrossFade(DEATH_ANIMATION_NAME, TURN_TIME);
        mMainChar.OnDeath();
        After(Animator.ClipLength(DEATH_ANIMATION_NAME), EndDeath);
    }

    private void EndDeath()
    {
        mMainChar.OnDeadAnimationFinished?.Invoke();
        if (SubAreaManager.Instance.Alive() is { IsAChallengeArea: true }) return;           // its portal decides what comes
        if (GameStateManager.ActiveGameState is not { } game) World.Current.OpenScene(World.Current.SceneName);          // a maker has opened it without a game
        else if (IsOnNormal() && CountDeath(game) >= DEATHS_TO_ASK) OfferEasier(game);
        else TransitionLevelManager.ChangeSceneToLastSpawn(game);
    }

    private static bool IsOnNormal() => DifficultyManager.DifficultyAt(GameStateManager.ActiveGameStateConfig?.DifficultyLevel ?? 0) == typeof(Difficulty_Normal);

    /// <summary>How often he has died again where he died last.</summary>
    private static int CountDeath(GameState game)
    {
        string letter = game.LastSpawnLetter.ToString();
        if (game.deathSpawnArea == game.LastSpawnArea && game.deathSpawnLetter == letter) game.deathsOnTheSameCheckpoint++;
        else
        {
            game.deathsOnTheSameCheckpoint = 0;
            game.deathSpawnArea = game.LastSpawnArea;
            game.deathSpawnLetter = letter;
        }
        return game.deathsOnTheSameCheckpoint;
    }

    private static void OfferEasier(GameState game)
    {
        ConfirmationView.Instance.OpenView(Text("ADJUST_DIFFICULTY_POPUP_HEADER"), Text("ADJUST_DIFFICULTY_POPUP_TEXT"), Text("BUTTON_NO"), Restart, Text("BUTTON_YES"), () =>
        {
            int easy = Array.FindIndex([.. DifficultyManager.DIFFICULTIES_PUBLIC_DATA], difficulty => difficulty.Key == typeof(Difficulty_Easy));
            GameStateManager.ActiveGameStateConfig?.SetDifficultyLevel(easy);
            DifficultyManager.INSTANCE.SetDifficultyToUpdateOnSceneLoadings(easy);
            Restart();
        }, 0, true, 0);

        void Restart()
        {
            game.deathsOnTheSameCheckpoint = 0;
            TransitionLevelManager.ChangeSceneToLastSpawn(game);
        }
    }

    private static string Text(string key) => GameTexts.GetText(key, LocalizationSheets.UI);
}
