namespace Corvane.Engine;

/// <summary>
/// Plays sounds and music by name. The game's unscaled clock alone decides when a sound begins and ends, so that a machine
/// without a sound device, or a test, sees the same as everybody else; the mixer only makes it heard.
/// </summary>
public sealed partial class SoundSystem : IDisposable
{
    private readonly SoundBank mBank;
    private readonly List<SoundVoice> mVoices = [];
    private readonly Stack<SoundVoice> mSpare = new();
    private readonly HashSet<string> mMissing = [];
    private readonly Random mChance = new(0);    // not the game's: one sound more or less must not change what happens in a seeded game

    public SoundSystem(SoundBank bank)
    {
        mBank = bank;
        foreach (var item in bank.Items) item.Forget();
    }

    public SoundItem? Find(string name) => mBank.Find(name);

    // ---- playing

    /// <summary>As loud as if it were everywhere. The delay and the start within the sound are in seconds; the throat says who speaks.</summary>
    public SoundHandle Play(string name, float volume = 1, float delay = 0, float startTime = 0, int throat = 0) =>
        Start(name, volume, delay, startTime, throat) is { } voice ? new(voice) : default;

    /// <summary>
    /// At a place in the world; with an object, it moves along with it from there. A loop ends with its object; other sounds are heard
    /// out where it was last.
    /// </summary>
    public SoundHandle Play(string name, Vector3 place, SceneObject? along = null, float volume = 1, float delay = 0, float startTime = 0)
    {
        if (Start(name, volume, delay, startTime) is not { } voice) return default;
        (voice.IsPlaced, voice.SpatialBlend) = (true, 1);
        (voice.Place, voice.Followed) = along ? (place - along.Position, along) : (place, null);
        return new(voice);
    }

    private SoundVoice? Start(string name, float volume, float delay, float startTime, int throat = 0)
    {
        if (mBank.Find(name) is not { } item)
        {
            if (mBank.Items.Count > 0 && mMissing.Add(name)) Log.Warning($"there is no sound called \"{name}\": define it in content/sounds");
            return null;
        }
        var voice = mSpare.TryPop(out var spare) ? spare : new SoundVoice();
        voice.Begin(item, item.ChooseTake(mChance, throat), volume, delay, startTime);
        mVoices.Add(voice);
        return voice;
    }

    // ---- the two channels that go on in the background

    /// <summary>What plays as music now; a piece that fades out no longer counts.</summary>
    public SoundHandle Music { get; private set; }
    public SoundHandle Ambience { get; private set; }

    /// <summary>Begins a piece while the one before fades out.</summary>
    public SoundHandle PlayMusic(string name, float fadeSeconds = 0.5f)
    {
        StopMusic(fadeSeconds);
        return Music = Play(name);
    }

    public SoundHandle PlayAmbience(string name)
    {
        const float FADE_TIME = 1;
        StopAmbience(FADE_TIME);
        if (Start(name, 1, 0, 0) is not { } voice) return default;
        voice.FadeIn(FADE_TIME);
        return Ambience = new(voice);
    }

    public void StopMusic(float fadeSeconds = 0)
    {
        Music.Stop(fadeSeconds);
        Music = default;
    }

    public void StopAmbience(float fadeSeconds = 0)
    {
        Ambience.Stop(fadeSeconds);
        Ambience = default;
    }

    // ---- all that share a name or a category

    public bool IsPlaying(string name)
    {
        foreach (var voice in mVoices)
            if (voice.Item.Name == name && !voice.IsOver) return true;
        return false;
    }

    /// <summary>Adds everything that plays, waits or is paused.</summary>
    public void FindPlaying(List<SoundHandle> into)
    {
        foreach (var voice in mVoices)
            if (!voice.IsOver) into.Add(new(voice));
    }

    public void Stop(string name, float fadeSeconds = 0)
    {
        foreach (var voice in mVoices)
            if (voice.Item.Name == name) voice.Stop(fadeSeconds);
    }

    public void StopCategory(string category)
    {
        foreach (var voice in mVoices)
            if (voice.Item.Category == category) voice.Stop(0);
    }

    /// <summary>Holds what plays now; what starts later is heard.</summary>
    public void PauseCategory(string category) => SetPaused(category, true);

    /// <summary>Frees all sounds of the category, also those that were paused one by one.</summary>
    public void ResumeCategory(string category) => SetPaused(category, false);

    private void SetPaused(string category, bool paused)
    {
        foreach (var voice in mVoices)
            if (voice.Item.Category == category && !voice.IsOver) voice.Paused = paused;
    }

    // ---- once a frame

    internal void Update()
    {
        UpdateMix();
        int kept = 0;
        for (int i = 0; i < mVoices.Count; i++)
        {
            var voice = mVoices[i];
            Follow(voice);
            if (mMixer is not null) Feed(voice, mMixer);
            if (voice.IsOver) Recycle(voice);
            else mVoices[kept++] = voice;
        }
        mVoices.RemoveRange(kept, mVoices.Count - kept);
    }

    private static void Follow(SoundVoice voice)
    {
        if (voice.Followed is not { } followed) return;
        if (followed.IsInWorld && followed.ActiveInHierarchy) return;
        const float LAST_BREATH = 0.1f;          // seconds
        if (voice.Item.Loops) voice.Stop(LAST_BREATH);
        voice.Place += followed.Position;
        voice.Followed = null;
    }

    private void Recycle(SoundVoice voice)
    {
        voice.Stamp++;
        voice.Followed = null;
        if (!voice.EndsByItself) voice.Channel?.Stop();
        voice.Channel = null;
        mSpare.Push(voice);
    }

    public void Dispose()
    {
        foreach (var voice in mVoices) voice.Channel?.Stop();
        mMixer = null;
    }
}
