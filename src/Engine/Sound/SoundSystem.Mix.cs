namespace Corvane.Engine;

// What reaches the ears: volumes, moods of the mix, and where sounds come from.
public sealed partial class SoundSystem
{
    // On the ground, in world units.
    private const float NEAR = 600;              // up to here a sound is as loud as it is
    private const float FAR = 2200;              // from here on it isn't heard
    private const float BESIDE = 900;            // from here on it comes from one side
    private const float MOST_ONE_SIDED = 0.8f;

    private SoundMixer? mMixer;
    private SoundMix mMixBefore = new(), mMix = new();
    private double mMixChangedAt;
    private float mMixSeconds, mMusicGain, mEffectsGain, mEchoGain;

    /// <summary>In decibels: 0 is full, -80 is silence.</summary>
    public float MusicVolume { get; set; }
    public float EffectsVolume { get; set; }

    /// <summary>A factor on all that sounds, before the limiter.</summary>
    public float MasterGain { get; set; } = 1;

    /// <summary>Where the ears are. Without it, placed sounds are heard as if they were everywhere.</summary>
    public SceneObject? Listener { get; set; }

    /// <summary>Moves the whole mix to one of the moods in content/sounds/mixes.json.</summary>
    public void SetMix(string name, float seconds = 0)
    {
        if (mBank.FindMix(name) is not { } mix)
        {
            if (mBank.Items.Count > 0 && mMissing.Add(name)) Log.Warning($"there is no mix called \"{name}\": define it in content/sounds/mixes.json");
            return;
        }
        (mMixBefore, mMix, mMixChangedAt, mMixSeconds) = (MixNow(), mix, Clock.UnscaledNow, seconds);
    }

    /// <summary>What a sound device should play. From now on, sounds are heard.</summary>
    /// <param name="waitsForFiles">Rather than to let a sound begin late: for recordings, where nobody sees the game pause.</param>
    public SoundMixer Connect(bool waitsForFiles = false)
    {
        mBank.ReadsAtOnce = waitsForFiles;
        mBank.RequestEffects();
        return mMixer = new();
    }

    /// <summary>Told of each sound that can be heard from now on.</summary>
    internal Action<string>? Began { private get; set; }

    internal void SetAsleep(bool asleep)
    {
        if (mMixer is not null) mMixer.IsAsleep = asleep;
    }

    private SoundMix MixNow()
    {
        float share = mMixSeconds <= 0 ? 1 : (float)Math.Min(1, (Clock.UnscaledNow - mMixChangedAt) / mMixSeconds);
        return share >= 1 ? mMix : new()
        {
            Music = float.Lerp(mMixBefore.Music, mMix.Music, share),
            Effects = float.Lerp(mMixBefore.Effects, mMix.Effects, share),
            MusicBelow = mMixBefore.MusicBelow * MathF.Pow(mMix.MusicBelow / mMixBefore.MusicBelow, share),
            Echo = float.Lerp(mMixBefore.Echo, mMix.Echo, share),
        };
    }

    private void UpdateMix()
    {
        if (mMixer is null) return;
        var mix = MixNow();
        mMusicGain = SoundMix.Gain(MusicVolume + mix.Music);
        mEffectsGain = SoundMix.Gain(EffectsVolume + mix.Effects);
        mEchoGain = SoundMix.Gain(mix.Echo);
        mMixer.MusicBelow = mix.MusicBelow;
        mMixer.MasterGain = MasterGain;
    }

    private void Feed(SoundVoice voice, SoundMixer mixer)
    {
        if (voice.Channel is { } channel) SetStrength(voice, channel);
        else if (voice.HasBegun && !voice.WasMixed && !voice.IsOver) Begin(voice, mixer);
    }

    private void Begin(SoundVoice voice, SoundMixer mixer)
    {
        mBank.Request(voice.Item);
        if (voice.Item.File is not { } file) return;             // it begins in one of the next frames
        voice.WasMixed = true;
        if (mixer.FindFree() is not { } channel) return;
        voice.Channel = channel;
        SetStrength(voice, channel);
        channel.Play(voice.Item, file, voice.Take, voice.StartFrame);
        if (!voice.IsPlaced || channel.Left + channel.Right > 0) Began?.Invoke(voice.Item.Name);
    }

    private void SetStrength(SoundVoice voice, MixerChannel channel)
    {
        float strength = voice.Volume * voice.FadeVolume * voice.ShareOfCrowd * (voice.Item.IsMusic ? mMusicGain : mEffectsGain);
        var (left, right) = Hear(voice);
        (channel.Left, channel.Right) = (strength * left, strength * right);
        channel.Echo = voice.SpatialBlend * mEchoGain;
        channel.Paused = voice.Paused;
    }

    private (float Left, float Right) Hear(SoundVoice voice)
    {
        if (!voice.IsPlaced || !Listener) return (1, 1);
        var place = voice.Followed is { } followed ? voice.Place + followed.Position : voice.Place;
        var away = place - Listener.Position;
        float distance = new Vector2(away.X, away.Z).Length();
        float strength = MathF.Pow(1 - Math.Clamp((distance - NEAR) / (FAR - NEAR), 0, 1), 2);
        strength = float.Lerp(1, strength, voice.SpatialBlend);
        float side = voice.SpatialBlend * MOST_ONE_SIDED * Math.Clamp(away.X / BESIDE, -1, 1);
        return (strength * MathF.Sqrt(1 - side), strength * MathF.Sqrt(1 + side));
    }
}
