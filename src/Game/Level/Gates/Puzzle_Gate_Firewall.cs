using static AbstractAttackInfo;
using static vorel.Utils.GameTimeScheduler;

/// <summary>A wall of flames that fire switches put out for a while. It stays out once the hero has run through.</summary>
public sealed class Puzzle_Gate_Firewall : AbstractPuzzleGate
{
    private const float PERCENT_TO_RELIEVE_CAMERA = 0.7f;        // of the time that the flames take

    [Content("where it burns: a little more than the gate's volume, and switched off")] private BoxCollider _attackCollider = null!;

    private readonly AttackInfo_Trap mAttackInfo = new(DazeTypes.Knockdown) { BaseDamage = 100, TierType = typeof(Tier4) };
    private Attack_BoxCollider? mAttack;
    private SoundHandle mAudioFlameBar;
    private SchedulePayload? mParticleBarLifePayload;

    protected override bool ShowInitiallyOpened() => false;
    protected override IEnumerable<SoundHandle> GetAudiosPauseExceptionWhenCameraAnimating() => [mAudioFlameBar];

    protected override void InternalAwake()
    {
        base.InternalAwake();
        Volume.Find<ColliderBroadcaster>()!.TriggerEnter += HandleTriggerEnter;
    }

    protected override void InternalOnDestroy()
    {
        base.InternalOnDestroy();
        StopSound();
    }

    public override void SetOpenedState(bool opened, bool instant)
    {
        base.SetOpenedState(opened, instant);
        mAttack.Alive()?.RemoveIfOwnedBy(Object);
        mAttack = null;
        if (instant || !opened) StopSound();
        if (opened) return;
        mAudioFlameBar = AudioManager.Play(AudioID.Puzzle_FireGate_FlameBar, Object.Position);
        mAttack = AbstractAttack.Create<Attack_BoxCollider>(new AttackDataPack_BoxCollider(
            mAttackInfo, Object.Position, Vector3.Zero, Object, NewConstants.LayerNumbers.TRAP_ATTACK_SCENE, _attackCollider.Center, _attackCollider.Size, Object.LocalScale));
    }

    protected override void InternalToggleGate(bool opened)
    {
        if (opened) StopSound();
        mParticleBarLifePayload?.Stop();
        mParticleBarLifePayload = this.After(GateBarsRoot.GetBarOpeningTime() * PERCENT_TO_RELIEVE_CAMERA,
            () => TryToRelieveCamera(forceRelieve: true, disableCameraAnimation: false), ScheduleType.TimeScaleIndependent);
    }

    private void StopSound() => AudioManager.Stop(mAudioFlameBar, AudioManager.STOP_FADE_OUT_LENGHT);

    private void HandleTriggerEnter(Collider other)
    {
        if (other.Object.Layer != NewConstants.LayerNumbers.PLAYER_SCENE || !IsOpened()) return;
        foreach (var element in Warnable.ElementsNeededToClear) element.FindBelow<Puzzle_Firewall_Switch>()?.OnGateTrespassed();
        ObjectProgression.Alive()?.CompleteProgress();
    }
}
