/// <summary>The one place through which the game plays its sounds, sets their volumes and holds them during menus.</summary>
public sealed class AudioManager
{
    public const float START_VOLUME = -9, MIN_VOLUME = -30, MUTE_VOLUME = -80;           // decibels
    public const float MASTER_GAIN = 3.2f;               // 10 dB: at the start volumes, play comes to -16 to -19 LUFS
    /// <summary>In seconds: what a sound that is cut short needs to end without a click.</summary>
    public const float STOP_FADE_OUT_LENGHT = 0.1f;

    private const string SFX_VOLUME_KEY = "SfxVolume", BGM_VOLUME_KEY = "BgmVolume";
    private const string MUSIC = "Music", AMBIENCE = "Gameplay2D", INTERFACE = "Interface", CINEMATICS = "Cinematics";
    private const string BUTTON_UP = "PZ_BUTTON-UP";
    private const float SNAPSHOT_TIME = 0.1f;            // seconds
    private const float VOLUME_PRECISION = 3e-5f;        // decibels; sliders don't hit their ends exactly

    private static readonly string[] sGameplayCategories = ["Prop", "Player", "Enemies", "Level", "Attacks", "Bosses", AMBIENCE];
    private static readonly string[] sCategoriesWithoutPlace = [MUSIC, INTERFACE, CINEMATICS, AMBIENCE];

    private readonly List<SoundHandle> mCurrentAudiosPlaying = [];

    static AudioManager() => ProcessState.OnReset(() => (Instance, CurrentMusicID) = (new(), AudioID.Default));

    private AudioManager() { }

    public static AudioManager Instance { get; private set; } = new();

    /// <summary>The last piece that was begun, even if it has been stopped since.</summary>
    public static AudioID CurrentMusicID { get; private set; }

    /// <summary>For whoever brings music of his own and gives this back: none where it is silent.</summary>
    public static AudioID PlayingMusicID => Sound.Music.IsPlaying ? CurrentMusicID : AudioID.Default;

    private static SoundSystem Sound => World.Current.Sound;

    /// <summary>Once, when the game starts: makes everything as loud as the player left it.</summary>
    public static void Initialize()
    {
        Sound.MasterGain = MASTER_GAIN;
        Sound.EffectsVolume = ReadVolume(SFX_VOLUME_KEY);
        Sound.MusicVolume = ReadVolume(BGM_VOLUME_KEY);
    }

    /// <summary>Nothing that is to be heard makes a scene wait: sounds are read in the background.</summary>
    public static bool IsThereAnyLoadingPending() => false;

    // ---- volumes, in decibels

    public float SoundEffectVolume
    {
        get => Sound.EffectsVolume;
        set => Sound.EffectsVolume = Store(SFX_VOLUME_KEY, value);
    }

    /// <summary>Setting it starts the current music again if that was stopped, so that the player hears the new volume.</summary>
    public float MusicVolume
    {
        get => Sound.MusicVolume;
        set
        {
            Sound.MusicVolume = Store(BGM_VOLUME_KEY, value);
            if (CurrentMusicID != AudioID.Default) PlayMusic(CurrentMusicID);
        }
    }

    private static float ReadVolume(string key) => World.Current.Settings.GetFloat(key, START_VOLUME);

    private static float Store(string key, float volume)
    {
        if (volume.Aproximate(MIN_VOLUME, VOLUME_PRECISION)) volume = MUTE_VOLUME;
        World.Current.Settings.Set(key, volume);
        return volume;
    }

    // ---- playing. The delay and the start within the sound are in seconds

    public static SoundHandle Play(AudioID id, float volume = 1, float delay = 0, float startTime = 0) =>
        id == AudioID.Default ? default : Play(NameOf(id), null, null, volume, delay, startTime);

    /// <summary>The sound moves with the parent object.</summary>
    public static SoundHandle Play(AudioID id, SceneObject parent, float volume = 1, float delay = 0, float startTime = 0) =>
        Play(id, parent.Position, parent, volume, delay, startTime);

    /// <summary>From a place in the world; with a parent, it moves along with it from there.</summary>
    public static SoundHandle Play(AudioID id, Vector3 worldPosition, SceneObject? parent = null, float volume = 1, float delay = 0, float startTime = 0) =>
        id == AudioID.Default ? default : Play(NameOf(id), worldPosition, parent, volume, delay, startTime);

    public static SoundHandle Play(AudioID_Cinematic id) => Play(NameOf(id), null, null);

    /// <summary>For dialogs: the throat says whose voice it is, as in content/sounds/effects.json.</summary>
    public static SoundHandle PlayVoice(AudioID id, int throat) => Play(NameOf(id), null, null, throat: throat);

    // A number without a name is reported as a sound that is missing.
    private static string NameOf<T>(T id) where T : struct, Enum => Names<T>.All.GetValueOrDefault(id) ?? id.ToString();

    // Enum.GetName forgets its names at each garbage collection, and the next sound would wait until all are read again.
    private static class Names<T> where T : struct, Enum
    {
        public static readonly Dictionary<T, string> All = Enum.GetValues<T>().Distinct().ToDictionary(id => id, id => id.ToString());
    }

    // An error in a sound is logged, and the attack or door that plays it goes on.
    private static SoundHandle Play(string item, Vector3? place, SceneObject? parent, float volume = 1, float delay = 0, float startTime = 0, int throat = 0)
    {
        try
        {
            var audio = place is { } there ? Sound.Play(item, there, parent, volume, delay, startTime) : Sound.Play(item, volume, delay, startTime, throat);
            if (audio.Item is { } found) audio.SpatialBlend = sCategoriesWithoutPlace.Contains(found.Category) ? 0 : 1;
            return audio;
        }
        catch (Exception e)
        {
            Log.Error($"<color=red><b>ERROR - Problema de tocar um som durante uma troca de cena: </b></color>{e.Message}");
            return default;
        }
    }

    public static bool IsPlaying(AudioID id) => Sound.IsPlaying(NameOf(id));

    /// <summary>Stops every playing instance of the sound.</summary>
    public static void Stop(AudioID id, float fadeOutLenght) => Sound.Stop(NameOf(id), fadeOutLenght);

    public static void Stop(SoundHandle audio, float fadeOutLenght) => audio.Stop(fadeOutLenght);

    // ---- shortcuts. Only a button in the floor that rises is heard, and from no place; buttons of menus, switches and turrets keep still here

    public static void PlayButtonUp(Vector3 position) => Play(BUTTON_UP, null, null);
    public static void PlayGenericButtonUp() { }
    public static void PlayTimedSwitchPressed(Vector3 position) { }
    public static void PlayColoredSwitchPressed(Vector3 position) { }
    public static void PlayEnergyTurretActivate(Vector3 position) { }
    public static void PlayEnergyTurretDeactivate(Vector3 position) { }
    public static void PlayEnergyTurretOrbSpawn(Vector3 position) { }
    public static void PlayEnergyTurretOrbCast(Vector3 position) { }
    public static void PlayEnergyTurretDestroyed(Vector3 position) { }

    // ---- music and ambience: what plays already goes on, anything else fades over into the new one

    public static AudioID GetCurrentMusicID() => CurrentMusicID;

    public static void PlayMusic(AudioID id)
    {
        if (!MustBegin(id, Sound.Music, MUSIC)) return;
        CurrentMusicID = id;
        Sound.PlayMusic(NameOf(id));
    }

    public static void PlayAmbience(AudioID id)
    {
        if (MustBegin(id, Sound.Ambience, AMBIENCE)) Sound.PlayAmbience(NameOf(id));
    }

    private static bool MustBegin(AudioID id, SoundHandle current, string category) =>
        Sound.Find(NameOf(id)) is { } item && item.Category == category && current.Item != item;

    public static void StopMusic(float fadeDuration) => Sound.StopMusic(fadeDuration);
    public static void StopAmbience(float fadeDuration) => Sound.StopAmbience(fadeDuration);

    // ---- moods of the whole mix

    public void SetSnapshotDefault() => Sound.SetMix("Default", SNAPSHOT_TIME);
    public void SetSnapshotDungeon() => Sound.SetMix("Dungeon", SNAPSHOT_TIME);
    public void SetSnapshotMenu() => Sound.SetMix("Menu", SNAPSHOT_TIME);

    // ---- holding and stopping what belongs to the game, while menus go on sounding

    public void PauseAudioGameplayToOpenInterface()
    {
        PauseAudioGameplay(null, onlyLoopAudio: false);
        SetSnapshotMenu();
    }

    /// <param name="exceptionAudios">What goes on.</param>
    /// <param name="onlyLoopAudio">Short sounds are heard out.</param>
    public void PauseAudioGameplay(IEnumerable<SoundHandle>? exceptionAudios, bool onlyLoopAudio)
    {
        if (onlyLoopAudio) PauseLoops();
        else Array.ForEach(sGameplayCategories, Sound.PauseCategory);
        if (exceptionAudios is null) return;
        foreach (var audio in exceptionAudios) SetPaused(audio, false);
    }

    private void PauseLoops()
    {
        mCurrentAudiosPlaying.Clear();
        Sound.FindPlaying(mCurrentAudiosPlaying);
        foreach (var audio in mCurrentAudiosPlaying)
            if (audio.Item is { Loops: true } item && sGameplayCategories.Contains(item.Category)) SetPaused(audio, true);
    }

    private static void SetPaused(SoundHandle audio, bool paused) => audio.Paused = paused;

    public void UnpauseAudioGameplay()
    {
        Array.ForEach(sGameplayCategories, Sound.ResumeCategory);
        if (AreaData.CurrentArea().IsSceneADungeon()) SetSnapshotDungeon();
        else SetSnapshotDefault();
    }

    public void StopAudioGameplay()
    {
        foreach (string category in sGameplayCategories) Sound.StopCategory(category);
    }

    public void StopAll()
    {
        StopMusic(0);
        Sound.StopCategory(INTERFACE);
        Sound.StopCategory(CINEMATICS);
        StopAudioGameplay();
    }
}
