using vorel.Corvane.Characters;
using vorel.Corvane.Traps;

/// <summary>A raft. The hero gets on and off by the hook alone: he hangs below it while he rides, and can't walk over its edge.</summary>
public sealed class MovingPlatform : AbstractMovingElement
{
    private ParticleEmitter? mTrail;
    private SoundHandle mMoveSound;

    protected override Puzzle_Button.eSwitchActivationTargets GetSwitchActivationTarget() => Puzzle_Button.eSwitchActivationTargets.MovingPlatform;
    protected override void PlayMovingSound() => mMoveSound = AudioManager.Play(AudioID.Puzzle_MovingPlatform_Move, Object);
    protected override void StopMovingSound() => mMoveSound.Stop(AudioManager.STOP_FADE_OUT_LENGHT);

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        if (!mTrail || !mTrail.Object.Active) mTrail = IsActivated ? ParticleRetriever.Emit(ParticleAlias.MovingPlatformWaterTrail, Object.Position) : null;
        if (!mTrail) return;
        mTrail.Object.Position = Object.Position - Vector3.UnitY;
        mTrail.Emits = IsActivated;
    }

    protected override void OnSleep()
    {
        if (MainCharacter.Instance.Alive() is { } hero && hero.Parent == Object) hero.Parent = null;
        if (mTrail) mTrail.Find<PoolElement>()!.OnPoolElementActionFinished();
        mTrail = null;
        base.OnSleep();
    }
}
