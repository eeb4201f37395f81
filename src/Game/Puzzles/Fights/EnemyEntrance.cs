using vorel.Corvane.Characters;

/// <summary>How an enemy with a name comes: the game stands still, the camera goes to his spot, an omen shows, he appears, the camera returns.</summary>
/// <param name="owner">Its timers end with it; it must call <see cref="ReleasePause"/> when it is destroyed.</param>
/// <param name="untilEnemiesStand">Seconds from their summons until they are held, too.</param>
public sealed class EnemyEntrance(Behaviour owner, float untilEnemiesStand)
{
    private const float CAMERA_SPEED = 700;                      // units a second
    private const float MUSIC_FADE = 1, OMEN_TIME = 3, NAME_FADE_IN = 1, NAME_TIME = 2, NAME_FADE_OUT = 0.3f;        // seconds

    private bool mHoldsPause;

    private static GameCamera Camera => GameCamera.Instance!;

    /// <param name="name">In the player's language.</param>
    /// <param name="summon">Brings him and his company in.</param>
    /// <param name="ended">The player has control again.</param>
    public void Begin(Vector3 spot, string name, Action summon, Action? ended = null)
    {
        AudioManager.StopMusic(MUSIC_FADE);
        MainCharacter.Instance!.RemovePlayerControl();
        HoldPause();
        float way = Vector3.Distance(Camera.Position, Camera.GetFocusedPosition(spot, clampCurrentArea: true)) / CAMERA_SPEED;           // seconds
        Camera.DetachAndFocusOnPosition(spot, way, zoom: default, null, clampCurrentArea: true, () => ShowOmen(spot, () => Present(name, summon, () => Leave(way, ended))));
    }

    private void ShowOmen(Vector3 spot, Action next)
    {
        var sound = AudioManager.Play(AudioID.Puzzle_SpecialEnemySpawn_Spawn, spot);
        var wisps = ParticleRetriever.Emit(ParticleAlias.PreSpecialEnemySummon, spot + SummonedEnemy.ParticleOffset);
        owner.After(OMEN_TIME, () =>
        {
            AudioManager.Stop(sound, AudioManager.STOP_FADE_OUT_LENGHT);
            wisps.Alive()?.Stop();
            next();
        });
    }

    private void Present(string name, Action summon, Action next)
    {
        AudioManager.Play(AudioID.Puzzle_ChallengeRoom_WaveStart);
        AudioManager.PlayMusic(AudioID.BGM_Mini_Boss);
        var title = PoolManager.Instance.PopWithoutPoolElement<SpecialEnemyNameView>();
        title.Alive()?.Initialize(showDetails: false);
        title.Alive()?.ShowText(name, "", NAME_FADE_IN);
        summon();
        owner.After(untilEnemiesStand, () =>
        {
            ReleasePause();                                      // a pause only reaches those who are there when it begins
            HoldPause();
        });
        owner.After(untilEnemiesStand + NAME_TIME, () =>
        {
            title.Alive()?.HideText(NAME_FADE_OUT);
            next();
        });
    }

    private void Leave(float way, Action? ended) => Camera.FocusAndAttachOnMainChar(null, way, default, clampCurrentArea: true, () =>
    {
        MainCharacter.Instance!.ReturnPlayerControl();
        ReleasePause();
        ended?.Invoke();
    });

    private void HoldPause()
    {
        if (!mHoldsPause) LogicalPauseManager.Instance.Pause(this);
        mHoldsPause = true;
    }

    public void ReleasePause()
    {
        if (mHoldsPause) LogicalPauseManager.Instance.Resume(this);
        mHoldsPause = false;
    }
}
