using vorel.Corvane.Characters;
using static Boss_DarkHook;
using static CharacterStateMachine.eStateMachineMessage;

// The Dark Hooks' introduction, phase changes and ending.

public sealed class BossDarkHookSwordState_Hiding(Character character) : AbstractBossState_Cinematic(character)
{
    protected override string GetAnimationName() => "Hiding";
    protected override bool GetShouldLoopAnimation() => true;
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => ((Boss_DarkHook)mEnemy).Shadow.SetAlpha(0);
}

public sealed class BossDarkHookSwordState_IntroAnimation1(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "GetIn";
    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_Intro1;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override void OnStepFinished() => Send(WaitTimeFinished);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mEnemy.LookToMainChar();
        ((Boss_DarkHook)mEnemy).Shadow.Fade(AbstractFadeView.Mode.FadeIn, GetAnimationLength(false));
    }
}

public sealed class BossDarkHookSwordState_IntroAnimation2(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "Showing Name";
    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_Intro2;
    protected override void OnStepFinished() => Send(WaitTimeFinished);
}

public sealed class BossDarkHookState_WaitingCinematics(Character character) : GenericBossState_WaitingForCinematic(character);

/// <summary>
/// The end of a phase. The boss that took the hit, which alone has a pack, falls and releases a spirit for each boss of the next phase;
/// where they arrive, the bosses come back. The others only fade, or after the last phase die.
/// </summary>
public sealed class BossDarkHookState_Death(Character character) : AbstractEnemyState(character)
{
    private const float MOVEMENT_DURATION = 3, FADE_OUT = 0.3f, FADE_IN = 0.5f;  // seconds
    private const float SPIRIT_DISTANCE = 60;                    // units in front of the boss

    private readonly List<BossDarkHookSpirit> mSpirits = [];

    private Boss_DarkHook Boss => (Boss_DarkHook)mEnemy;
    private Vector3 BirthPoint => Boss.Position + Boss.Forward * SPIRIT_DISTANCE + new Vector3(0, 10, -5);

    protected override string GetAnimationName() => "Death";

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        bool isSeen = Boss.StateMachine.PreviousState is not BossDarkHookState_OutOfTheArena;
        StopAudio();
        PlayAudio(AudioID.Enemy_Generic_Death, Boss.GetAudioID_Death);
        Boss.CancelMoveToPosition();
        Boss.SetCollidersAndNavMesh(false);
        if (dataPack is StateDataPack_Enemy_NextPhase) After(GetAnimationLength(false), ReleaseSpirit);
        else if (Leader.IsBeaten) Die();
        else if (isSeen) FadeAway(Boss.Position);
        else Boss.Skin.SetAlpha(0);
    }

    private void Die()
    {
        Boss.OnDeath();
        Boss.Remove();
    }

    private void FadeAway(Vector3 particlePosition)
    {
        Boss.PlayDeathParticles(particlePosition);
        Boss.Skin.Fade(1, 0, FADE_OUT);
    }

    private void ReleaseSpirit()
    {
        FadeAway(BirthPoint);
        if (AddSpirit() is not { } spirit) return;
        spirit.CreateSpirit();
        After(spirit.CreationLength, SendSpiritsToFormation);
    }

    /// <summary>Null while a scene loads.</summary>
    private BossDarkHookSpirit? AddSpirit()
    {
        if (PoolManager.Instance.PopWithoutPoolElement<BossDarkHookSpirit>() is not { } spirit) return null;
        spirit.Object.Position = BirthPoint;
        mSpirits.Add(spirit);
        return spirit;
    }

    private void SendSpiritsToFormation()
    {
        var newcomer = Leader.AddNextBoss();
        var formation = Leader.GetFormationPosition();
        for (int i = 0; i < formation.Length; i++) (i == 0 ? mSpirits[0] : AddSpirit()).Alive()?.FlyTo(formation[i].LandPosition, MOVEMENT_DURATION);
        After(MOVEMENT_DURATION, () => StartNewPhase(newcomer, formation));
    }

    private void StartNewPhase(Boss_DarkHook newcomer, EnterArenaPosition[] formation)
    {
        AudioManager.Play(AudioID.Boss_DarkForest_DarkHook_SpiritDisappears, formation[0].LandPosition);
        newcomer.ResetSomeoneConfigurationInSpawnedMonsters();   // so that only the leader's death drops anything
        newcomer.RegisterMainCharacterEvents();
        Leader.ForceFreeFightAttack();
        for (int i = 0; i < formation.Length; i++) Revive(Leader.Bosses[i], formation[i].LandPosition);
        Leader.ResumeGameAfterCinematic();
    }

    private static void Revive(Boss_DarkHook boss, Vector3 place)
    {
        BossDarkHookParticle.Show<BossDarkHookParticle_Revive>(place + new Vector3(0, 50, -10));
        boss.Position = place;
        boss.ShowOriginalWeapon();
        boss.Skin.Fade(0, 1, FADE_IN);
        boss.StartNewPhase();
    }

    protected override void OnStateDeactivated_Overridable()
    {
        if (!Boss.IsDead) Boss.SetCollidersAndNavMesh(true);
        foreach (var spirit in mSpirits)
            if (spirit && spirit.Object.Active) spirit.ReturnToPool();           // the end of a scene has taken them back already
        mSpirits.Clear();
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == BossRevived ? GoTo<BossDarkHookState_WaitAndDecide>() : Transition.None;
}

// ---- the ending, of the boss that took the last hit

public sealed class BossDarkHookState_LastStagger(Character character) : AbstractBossState_EndingStep(character)
{
    protected override string GetAnimationName() => "Damage";
    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_Ending1;
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => mEnemy.CancelMoveToPosition();
    protected override void OnStepFinished() => Send(WaitTimeFinished);
}

public sealed class BossDarkHookState_PreDeath(Character character) : AbstractBossState_PreDeath(character)
{
    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_Ending2;
}

public sealed class BossDarkHookState_DeathReal(Character character) : GenericEnemyState_Dead(character);
