using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

// The Shaman's cinematics, decisions and teleports.

public sealed class BossShamanState_Hiding(Character character) : AbstractBossState_Cinematic(character)
{
    protected override string GetAnimationName() => "Hiding";
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => ((Boss_Shaman)mEnemy).Shadow.SetAlpha(0);
}

public sealed class BossShamanState_IntroAnimation1(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "Rising";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override AudioID EnterSound => AudioID.Boss_Tropical_Shaman_Intro1;
    protected override void OnStepFinished() => Send(WaitTimeFinished);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mEnemy.LookToMainChar();
        ((Boss_Shaman)mEnemy).Shadow.Fade(AbstractFadeView.Mode.FadeIn, GetAnimationLength(false));
    }
}

public sealed class BossShamanState_WaitingCinematics(Character character) : GenericBossState_WaitingForCinematic(character)
{
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0.4f;
}

public sealed class BossShamanState_LastStagger(Character character) : AbstractBossState_EndingStep(character)
{
    protected override string GetAnimationName() => "Damage";
    protected override AudioID EnterSound => AudioID.Boss_Tropical_Shaman_Ending1;
    protected override float GetAnimationSpeedMultiplier_Level2() => 0.5f;
    protected override void OnStepFinished() => Send(WaitTimeFinished);
}

/// <summary>The arena goes on halfway through the slowed clip.</summary>
public sealed class BossShamanState_PreDeath(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "DeathHuge";
    protected override float GetAnimationSpeedMultiplier_Level2() => 0.5f;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0.5f;
    protected override float GetStepDuration() => GetAnimationLength(false);
    protected override void PlayEnterSound() => AudioManager.Play(AudioID.Boss_Tropical_Shaman_Ending2, mEnemy.Position);

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == EndBattle ? base.Answer(message, pack) : Transition.None;
}

public sealed class BossShamanState_WaitAndDecide(Character character) : GenericEnemyState_BigEnemy_WaitAndDecide(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => (Boss_Shaman)mEnemy switch
    {
        { CanRestartCycle: true } => typeof(BossShamanState_StartTotemCycle),
        { IsInsideCameraFrustum: false, IsShieldShockActivated: false } => StateOf<GenericEnemyState_Surrounding>(),
        _ => typeof(BossShamanState_Aggressive),
    };
}

/// <summary>He attacks also from outside the picture, and keeps his place while the shield is up.</summary>
public sealed class BossShamanState_Aggressive(Character character) : GenericEnemyState_BigEnemy_Aggressive(character)
{
    protected override bool NeedIsInsideFrustumToEnterInAggressive() => false;
    protected override Type GetStateToTransitionToWhenCouldNotAllocateAggro(AbstractCharacterStateDataPack? dataPack) => GetStateToTransitionToOnWaitTimeFinished();

    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        ((Boss_Shaman)mEnemy).IsShieldShockActivated ? typeof(BossShamanState_WaitAndDecide) : StateOf<GenericEnemyState_Surrounding>();
}

public sealed class BossShamanState_ShieldDestroyed(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "Damage";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossShamanState_WaitAndDecide);

    protected override void PlayEnterSound()
    {
        StopAudio();
        PlayAudio(AudioID.Boss_Tropical_Shaman_StaggerHit, AudioID.Boss_Tropical_Shaman_StaggerHit_ShieldBreak);
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.SetStunStarsActivation(true);
    }

    protected override void OnStateDeactivated_Overridable() => mEnemy.SetStunStarsActivation(false);
}

/// <summary>Away from a hit, to another island.</summary>
public class BossShamanState_Teleporting(Character character) : VovOzaShamanSummonState_Teleporting(character)
{
    protected override (int Min, int Max) TeleportDistance => (700, 900);
    protected override PathStatus GetForcePathStatus() => PathStatus.Partial;
    protected override string GetAnimationName() => "Teleporting_Boss";
    protected override AudioID EnterSound => AudioID.Boss_Tropical_Shaman_TeleportAway;
    protected override AudioID GetAudioID_TeleportBack => AudioID.Boss_Tropical_Shaman_TeleportBack;
}

/// <summary>To the casting spot. In the intro it hands the arena's step on to the cast.</summary>
public sealed class BossShamanState_StartTotemCycle(Character character) : BossShamanState_Teleporting(character)
{
    private StateDataPack_Enemy_BossIntroInfo? mIntro;

    protected override Vector3 GetDestinyTeleportPosition() => ((Boss_Shaman)mEnemy).CastShieldPosition;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossShamanState_ThunderStrike_CreateShield);
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => mIntro;
    protected override float GetTargetTime() => Vector3.DistanceSquared(mEnemy.Position.RemoveY(), GetDestinyTeleportPosition()) < 1 ? 0 : base.GetTargetTime();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mIntro = dataPack as StateDataPack_Enemy_BossIntroInfo;
        base.OnStateActivated_Overridable(null);
    }
}
