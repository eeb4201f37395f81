using vorel.Corvane.Characters;

/// <summary>
/// While a fish fights on the hook: the dial is open, hero and camera turn to the fish, and map, prompt and shoals wait.
/// All of that is given back by <see cref="End"/>, however the fight ends.
/// </summary>
internal sealed class FishingSession
{
    private const float CAMERA_FOCUS_DURATION = 1, SPLASH_LINGERS = 2;           // seconds
    private const float FOCUS_BEYOND_ROD = 60, FOCUS_BEYOND_HOOK = 40;           // units to the north

    private readonly SceneObject mFish;
    private readonly Puzzle_Shoal mShoal;
    private readonly MainCharacter mHero;
    private readonly Action mBrokenOff;
    private readonly ParticleEmitter? mSplash;
    private SoundHandle mAudioSplash;

    /// <param name="brokenOff">The hero has given up, rolled away or been hit.</param>
    public FishingSession(SceneObject fish, Puzzle_Shoal shoal, MainCharacter hero, Action brokenOff)
    {
        (mFish, mShoal, mHero, mBrokenOff) = (fish, shoal, hero, brokenOff);
        ControllerHUD.Instance.HideMiniMap(this);
        ControllerHUD.Instance.Subtitles.Lock.SetLock(this, true);
        hero.StateMachine.InterpretMessage(CharacterStateMachine.eStateMachineMessage.MinigameFishHooked);
        hero.StateMachine.OnStateDidChange += OnMainCharStateChanged;
        ParticleRetriever.Emit(ParticleAlias.FishingSpotHooking, fish.Position);
        mSplash = ParticleRetriever.Emit(shoal.Water.SplashInside, fish.Position);
        mAudioSplash = AudioManager.Play(AudioID.MinigameFishing_Splash, fish.Position);
        KeepHookOnFish();
        DoCameraFocus();
        ShoalsController.Instance!.RemoveShoalInteractions();
    }

    public void KeepHookOnFish()
    {
        mHero.FishingRod.SetCurrentWorkingHookPosition(mFish.Position);
        if (mSplash) mSplash.Object.Position = mFish.Position;
    }

    public void End()
    {
        mHero.StateMachine.OnStateDidChange -= OnMainCharStateChanged;
        MinigameFishingUI.Instance.CloseMinigame();
        ControllerHUD.Instance.ShowMiniMap(this);
        ControllerHUD.Instance.Subtitles.Lock.SetLock(this, false);
        if (mHero.StateMachine.CurrentStateType == typeof(VudOverState_MinigameFishing)) mHero.StateMachine.InterpretMessage(CharacterStateMachine.eStateMachineMessage.FishingFinished);
        RemoveCameraFocus();
        mAudioSplash.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        if (mSplash) mShoal.LetFade(mSplash, SPLASH_LINGERS);
        ShoalsController.Instance.Alive()?.RestoreShoalInteractions();
    }

    private void OnMainCharStateChanged(CharacterStateMachine stateMachine, AbstractCharacterStateDataPack? dataPack)
    {
        if (stateMachine.PreviousStateType == typeof(VudOverState_MinigameFishing)) mBrokenOff();
    }

    private void DoCameraFocus()
    {
        if (GameCamera.Instance.Alive() is not { } camera) return;
        Vector3 rod = mHero.FishingRod.Caster.ExitPoint.Position, hook = mFish.Position;
        var middle = ((rod + hook) / 2) with { Z = rod.Z > hook.Z ? rod.Z + FOCUS_BEYOND_ROD : hook.Z + FOCUS_BEYOND_HOOK };
        camera.DetachAndFocusOnPosition(middle, CAMERA_FOCUS_DURATION, zoom: default, null, clampCurrentArea: true, callback: null);
    }

    private void RemoveCameraFocus()
    {
        if (GameCamera.Instance.Alive() is { IsMoving: true } camera) camera.MoveTo(camera.Position, 0, null, null, ignoreY: true);
        mHero.AttachToCamera(attachInstantly: false);
    }
}
