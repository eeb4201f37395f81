/// <summary>
/// Plays every sound of the game by its name, shakes the camera in each way, and shows what the presets do to the picture.
/// </summary>
public sealed class SensesGallery : Behaviour
{
    private const int NAMES_BESIDE = 9;                  // above the chosen one, and below it
    private const float WAYPOINT_SECONDS = 1.5f;

    /// <summary>
    /// A null Shake marks the entry that NextShake plays through the CameraShakeer component
    /// instead of CameraShake. The waypoint entry is a copy with its own duration, so the preset
    /// stays unchanged.
    /// </summary>
    private static readonly (string Name, CustomCameraShake.Properties? Shake)[] sShakes =
    [
        ("TOOK_DAMAGE_SHAKE", CustomCameraShake.Properties.TOOK_DAMAGE_SHAKE),
        ("EXPLOSION_SHAKE", CustomCameraShake.Properties.EXPLOSION_SHAKE),
        ("BIG_EXPLOSION_SHAKE", CustomCameraShake.Properties.BIG_EXPLOSION_SHAKE),
        ("ENEMY_HIT_SHAKE", CustomCameraShake.Properties.ENEMY_HIT_SHAKE),
        ("WAYPOINT_SHAKE", CustomCameraShake.Properties.WAYPOINT_SHAKE with { Duration = WAYPOINT_SECONDS }),
        (nameof(CameraShakeer), null),
    ];

    [Content("the names around the chosen one")] private UiText _list = null!;
    [Content("what the chosen one is")] private UiText _about = null!;
    [Content("the preset and the last shake")] private UiText _picture = null!;
    [Content("where the camera looks, and where the sounds come from")] private SceneObject _stage = null!;

    /// <summary>
    /// Each entry pairs a name with a delegate that starts the sound and returns its handle. The
    /// names also serve for lookup in World.Sound and for grouping.
    /// </summary>
    private readonly List<(string Name, Func<SoundHandle> Play)> mSounds = [];
    /// <summary>
    /// In mShake, -1 means that no shake has been played: the first NextShake then arrives at (-1 +
    /// 1) % 6 = 0, and ShowPicture leaves out the second line until then.
    /// </summary>
    private int mChosen, mShake = -1;
    private SoundHandle mPlaying;

    protected override void OnFirstFrame()
    {
        // These sounds go through the local Play, which picks the channel by category, while the
        // cinematic ones below go straight to AudioManager.
        foreach (var id in Enum.GetValues<AudioID>())
            if (id != AudioID.Default) mSounds.Add((id.ToString(), () => Play(id)));
        foreach (var id in Enum.GetValues<AudioID_Cinematic>()) mSounds.Add((id.ToString(), () => AudioManager.Play(id)));
        var camera = GameCamera.Instance!;
        camera.Position = camera.GetFocusedPosition(_stage.Position, clampCurrentArea: false);
        ShowSound();
        // Sets the current preset once more, which brings the camera and the text in line with it
        // from the start.
        Show(GraphicSettingsManager.INSTANCE.GetGraphicSettingsIndex());
        World.State.Add("gallery", () => new
        {
            Sound = mSounds[mChosen].Name,
            mPlaying.IsPlaying,
            Music = World.Sound.Music.Item?.Name,
            Preset = GraphicSettingsManager.INSTANCE.GetGraphicSettingsIndex(),
            Effects = GameCamera.Instance!.CameraBehaviour.Effects.Count,
            Shaken = GameCamera.Instance.CameraShake.Object.LocalPosition.Length(),
        });
    }

    protected override void OnFrame()
    {
        if (ControllerManager.TestCommandDown("DOWN")) Choose(mChosen + 1);
        if (ControllerManager.TestCommandDown("UP")) Choose(mChosen - 1);
        if (ControllerManager.TestCommandDown("RIGHT")) Choose(NextGroup(1));
        if (ControllerManager.TestCommandDown("LEFT")) Choose(NextGroup(-1));
        if (ControllerManager.TestCommandDown("ATTACK")) Choose(mChosen);
        if (ControllerManager.TestCommandDown("TAB_NEXT")) Show(GraphicSettingsManager.INSTANCE.GetGraphicSettingsIndex() + 1);
        if (ControllerManager.TestCommandDown("TAB_BACK")) NextShake();
    }

    // ---- sounds

    private SoundHandle Play(AudioID id)
    {
        // Music and ambience are started first and then answered with the handle of their channel;
        // other sounds return their own handle. A name that World.Sound does not know has no
        // category and falls to the default.
        switch (World.Sound.Find(id.ToString())?.Category)
        {
            case "Music":
                AudioManager.PlayMusic(id);
                return World.Sound.Music;
            case "Gameplay2D":
                AudioManager.PlayAmbience(id);
                return World.Sound.Ambience;
            default:
                return AudioManager.Play(id, _stage.Position);
        }
    }

    private void Choose(int sound)
    {
        // Wraps at both ends: with 200 sounds, -1 becomes 199 and 200 becomes 0. The callers may
        // thus pass an index just outside the list.
        mChosen = (sound + mSounds.Count) % mSounds.Count;
        // Stops a looping effect that would otherwise run on under the next sound. Short sounds
        // ring out. This must come before mPlaying is overwritten, or the handle is lost.
        if (mPlaying.Item is { IsMusic: false, Loops: true }) AudioManager.Stop(mPlaying, AudioManager.STOP_FADE_OUT_LENGHT);
        mPlaying = mSounds[mChosen].Play();
        ShowSound();
    }

    /// <summary>The first sound whose name begins with another word.</summary>
    private int NextGroup(int way)
    {
        // Walks from the chosen sound until the first word changes, so going back lands on the
        // last sound of the group before. The result may lie outside the list, and Choose wraps
        // it. There must be at least two groups for the walk to end.
        string group = GroupOf(mChosen);
        int at = mChosen;
        while (GroupOf(at) == group) at += way;
        return at;
    }

    /// <summary>
    /// The group is the part before the first underscore, so a name such as "STEP_WOOD_1" belongs
    /// to "STEP"; a name without one is its own group.
    /// </summary>
    private string GroupOf(int sound) => mSounds[(sound + mSounds.Count) % mSounds.Count].Name.Split('_')[0];

    private void ShowSound()
    {
        var lines = new List<string>();
        // Gives 19 lines with the chosen name in the middle. Names wrap round: with 200 sounds and
        // the first one chosen, the top line is number 191 counted from 0.
        for (int i = -NAMES_BESIDE; i <= NAMES_BESIDE; i++)
        {
            string name = mSounds[(mChosen + i + mSounds.Count) % mSounds.Count].Name;
            lines.Add(i == 0 ? $"<color=#ffc933>{name}</color>" : name);
        }
        _list.Text = string.Join('\n', lines);
        var item = World.Sound.Find(mSounds[mChosen].Name);
        _about.Text = item is null ? "it has no sound" : $"{mChosen + 1} of {mSounds.Count}    {item.Category}{(item.Loops ? ", loops" : "")}{(item.Takes.Length > 1 ? $", {item.Takes.Length} takes" : "")}";
    }

    // ---- the picture

    private void Show(int preset)
    {
        var presets = GraphicSettingsManager.GRAPHIC_SETTINGS_PUBLIC_DATA;
        // The remainder leads from the last preset back to the first: with three presets, index 3
        // becomes 0. The setting has to be stored before the camera applies it on the next line.
        GraphicSettingsManager.INSTANCE.SetGraphicSettings(presets[preset % presets.Count].Key);
        GameCamera.Instance!.ApplyGraphicSettings();
        ShowPicture();
    }

    private void NextShake()
    {
        mShake = (mShake + 1) % sShakes.Length;
        if (sShakes[mShake].Shake is { } shake) GameCamera.Instance!.CameraShake.StartShake(shake);
        else GameCamera.Instance!.Find<CameraShakeer>()!.Shake(5, 15, WAYPOINT_SECONDS, 20, dontStopUponAnotherPlay: false);
        ShowPicture();
    }

    private void ShowPicture()
    {
        var (preset, about) = GraphicSettingsManager.GRAPHIC_SETTINGS_PUBLIC_DATA[GraphicSettingsManager.INSTANCE.GetGraphicSettingsIndex()];
        _picture.Text = $"{preset.Name}: {about.Name}" + (mShake < 0 ? "" : $"\n{sShakes[mShake].Name}");
    }
}
