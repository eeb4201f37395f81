namespace Corvane.Game.Tests.Combat;

public sealed class AudioTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery foundation");

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void Every_identifier_has_its_sound()
    {
        string[] names = [.. Enum.GetNames<AudioID>(), .. Enum.GetNames<AudioID_Cinematic>()];
        Assert.Equal(["Default"], Array.FindAll(names, name => mGame.World.Sound.Find(name) is null));
    }

    [Theory]
    [InlineData(AudioID.Interface_Dialog_Open)]
    [InlineData(AudioID.Interface_Dialog_Next)]
    [InlineData(AudioID.Interface_Dialog_End)]
    public void Everybody_who_speaks_has_a_throat(AudioID sound) =>
        Assert.Equal(Enum.GetValues<Throat>().Length, mGame.World.Sound.Find(sound.ToString())!.Throats);

    [Theory]
    [InlineData(null, -9)]
    [InlineData(-29.9f, -29.9f)]
    [InlineData(-30f, -80)]                               // the lowest end of the slider
    public void Volumes_are_kept(float? set, float stored)
    {
        if (set is { } volume) AudioManager.Instance.MusicVolume = AudioManager.Instance.SoundEffectVolume = volume;
        AudioManager.Initialize();
        var settings = mGame.World.Settings;
        Assert.Equal((stored, stored), (settings.GetFloat("BgmVolume", -9), settings.GetFloat("SfxVolume", -9)));
        Assert.Equal((stored, stored), (mGame.World.Sound.MusicVolume, mGame.World.Sound.EffectsVolume));
    }

    [Fact]
    public void Music_goes_on_until_another_piece_comes_and_returns_when_its_volume_is_moved()
    {
        var sound = mGame.World.Sound;
        AudioManager.PlayMusic(AudioID.BGM_Camp);
        var camp = sound.Music;
        AudioManager.PlayMusic(AudioID.BGM_Camp);
        AudioManager.PlayMusic(AudioID.Wood_Hit);                    // no music
        Assert.Equal(camp, sound.Music);

        AudioManager.PlayMusic(AudioID.BGM_Swamp);
        Assert.True(camp.IsPlaying && sound.Music.IsPlaying);        // one fades into the other
        mGame.Run(1);
        Assert.False(camp.IsPlaying);

        AudioManager.StopMusic(0);
        AudioManager.Instance.MusicVolume = -12;
        Assert.Equal("BGM_Swamp", sound.Music.Item?.Name);

        AudioManager.PlayAmbience(AudioID.BGM_Swamp);
        Assert.False(sound.Ambience.IsPlaying);
        Assert.False(AudioManager.Play(AudioID.Default).IsPlaying);
    }

    [Fact]
    public void Menus_hold_the_sounds_of_the_game_but_not_the_music_and_their_own()
    {
        var music = mGame.World.Sound.PlayMusic("BGM_Camp");
        var click = AudioManager.Play(AudioID.Interface_UI_Navigate, new Vector3(5000, 0, 0));
        var hit = AudioManager.Play(AudioID.Wood_Hit, new Vector3(50, 0, 0));
        var flame = AudioManager.Play(AudioID.FireStatue_Loop, new Vector3(50, 0, 0));
        var reel = AudioManager.Play(AudioID.VudOver_FishingRod_Loop);
        Assert.Equal((0, 1), (click.SpatialBlend, hit.SpatialBlend));

        AudioManager.Instance.PauseAudioGameplay([reel], onlyLoopAudio: true);
        Assert.Equal((false, false, true, false), (music.Paused, hit.Paused, flame.Paused, reel.Paused));
        AudioManager.Instance.PauseAudioGameplayToOpenInterface();
        Assert.Equal((false, false, true, true, true), (music.Paused, click.Paused, hit.Paused, flame.Paused, reel.Paused));
        AudioManager.Instance.UnpauseAudioGameplay();
        Assert.Equal((false, false, false), (hit.Paused, flame.Paused, reel.Paused));
    }
}
