using vorel.Corvane.Characters;

/// <summary>A beam that drains the hero's life again and again, whatever he does. Only a message ends it: a hit, the hook, a range.</summary>
public abstract class AbstractEnemyState_Lifesteal(Character character) : AbstractEnemyState_BaseAttacking(character)
{
    private const float EXTRA_POSITION_DESTINY_LIFE_STEAL = 15;  // units up, and to the front

    private static readonly Vector3 sHitParticleOffset = new(0, 30, -10);

    private LifeSteal? mLifeSteal;
    private SoundHandle mAudioLifeStealing;

    /// <summary>What one drain does to the hero.</summary>
    protected abstract AttackInfo_Enemy AttackInfo { get; }
    protected abstract float TIME_TO_FIRST_HIT { get; }          // seconds
    protected abstract float TIME_BETWEEN_HIT { get; }
    /// <summary>The part of the enemy at which the beam ends.</summary>
    protected abstract SceneObject LifeStealDestiny();

    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetTargetTime() => float.PositiveInfinity;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => throw new InvalidOperationException("Nao deveria entrar neste metodo nunca");

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.WaitTimeFinished ? Transition.None : base.Answer(message, pack);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mAudioLifeStealing = AudioManager.Play(AudioID.Enemies_Desert_Zombie_Mage_LifeStealing, mEnemy.Position);
        base.OnStateActivated_Overridable(dataPack);
        BeginLifesteal();
    }

    private void BeginLifesteal()
    {
        CreateLifestealParticle();
        After(TIME_TO_FIRST_HIT, () =>
        {
            Every(TIME_BETWEEN_HIT, HitPlayer);                  // first: a drain that kills him ends the state, and with it this timer
            HitPlayer();
        });
    }

    private void CreateLifestealParticle()
    {
        mLifeSteal = PoolManager.Instance.PopWithoutPoolElement<LifeSteal>();
        mLifeSteal.Alive()?.StartLineEffect(Hero.Object, LifeStealDestiny(), new(0, Hero.Bounds.Center.Y, 0), new(0, EXTRA_POSITION_DESTINY_LIFE_STEAL, -EXTRA_POSITION_DESTINY_LIFE_STEAL));
    }

    private void HitPlayer()
    {
        if (Hero.IsDead) return;
        ParticleRetriever.Emit(ParticleAlias.LifeStolen, Hero.Position + sHitParticleOffset);
        AudioManager.Play(AudioID.Enemies_Desert_Zombie_Mage_LifeGetOut, Hero.Position);
        Hero.OnHitTook(mEnemy.GetNormalizedDirectionToMainCharIgnoringY(), AttackInfo, hitFeedback: !Hero.IsTravellingWithHook, forceDamage: true);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        mAudioLifeStealing.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        base.OnStateDeactivated_Overridable();
        mLifeSteal.Alive()?.StopLineEffect();
        mLifeSteal = null;
    }
}
