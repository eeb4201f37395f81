/*
 * Throws one or two projectiles at the hero from a hiding place, in a chain of timed steps:
 * activation starts the eyes' warm-up, Conjure freezes it, CreateAttacks makes the projectiles and
 * Release sends them off. Between the last two steps they wait in mHeldAttacks, which Release
 * empties, and which deactivation clears away if the state is broken off. The boss must have its
 * place and its ShadowEyesSpot before the state begins. At the end it reports the throw to the
 * boss, and the message that started the state can start it afresh.
 */
using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static Boss_DarkHook;
using static NewConstants.LayerNumbers;

/// <summary>
/// One throw from behind a pair of eyes: one boss throws saws, two throw potions, three either. Afterwards the boss stays here, unseen,
/// until the next wave or the next phase attack.
/// </summary>
public sealed class BossDarkHookState_DeathFromTheShadowsAttack(Character character) : AbstractEnemyState(character)
{
    private const float EYES_LAUGHING_ANIMATION_DURATION = 0.5f, PRE_CREATE_ATTACK_DURATION = 0.15f, PRE_RELEASE_ATTACK_DURATION = 0.5f;     // seconds
    private const float POS_ALL_ATTACK_DELAY = 1;                // seconds after the last throw of a wave
    private const float SAW_ANGLE = 20;                          // degrees between the two saws
    private const float BOMB_DISTANCE = 300;                     // units from the hero to where the second potion lands
    private const int MAX_ATTEMPTS_TO_FIND_VALID_POSITION = 10;

    /// <summary>Shown, but not thrown yet.</summary>
    private readonly List<AbstractAttack> mHeldAttacks = [];

    private Boss_DarkHook Boss => (Boss_DarkHook)mEnemy;

    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_WarmingUp;
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
    /// <summary>
    /// 0.5 + 0.15 + 0.5 = 1.15 seconds, which is the moment of the throw.
    /// </summary>
    protected override int? TryGetFrameToHideAttackWarningAt() => ConvertSecondsToFrame(EYES_LAUGHING_ANIMATION_DURATION + PRE_CREATE_ATTACK_DURATION + PRE_RELEASE_ATTACK_DURATION);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        Boss.ShadowEyesSpot!.PlayWarmUpAnimationEndlessly();
        After(EYES_LAUGHING_ANIMATION_DURATION, Conjure);
    }

    private void Conjure()
    {
        PlayAudio(AudioID.Boss_DarkForest_DarkHook_Projetil_Creating);
        Boss.ShadowEyesSpot!.StopWarmUpAnimation();
        BossDarkHookParticle.Show<BossDarkHookParticle_CreatingRangedAttack>(Boss.Position + new Vector3(0, 10, -10));
        After(PRE_CREATE_ATTACK_DURATION, CreateAttacks);
    }

    private void CreateAttacks()
    {
        // Decided once for the whole throw, so both projectiles are of one kind and the sound in
        // Release fits them.
        bool throwsSaws = Leader.Bosses.Count switch { 1 => true, 2 => false, _ => RandomSource.Range(0, 2) == 1 };
        int count = DifficultyManager.INSTANCE.GetBoss_DarkHook_DeathFromTheShadows_HasSecondAttack() ? 2 : 1;
        // A creation that gives nothing is left out, so the list may hold fewer than count.
        for (int i = 0; i < count; i++)
            if ((throwsSaws ? CreateSaw(isSecond: i > 0) : CreatePotion()) is { } attack) mHeldAttacks.Add(attack);
        After(PRE_RELEASE_ATTACK_DURATION, () => Release(throwsSaws ? AudioID.Boss_DarkForest_DarkHook_Projetil_Saw : AudioID.Boss_DarkForest_DarkHook_Projetil_Bomb));
    }

    /// <summary>
    /// Potions pass 0 for translation and duration, and get a target place instead.
    /// </summary>
    private static AttackInfo_Enemy GetAttackInfo(int translation, float duration, float size) =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = translation, AttackDuration = duration, AttackInitialSize = size };

    private AbstractAttack? CreateSaw(bool isSecond)
    {
        var direction = Boss.GetNormalizedDirectionToMainCharIgnoringY();
        // The first saw goes straight at the hero, the second 20 degrees to one side or the other
        // at random.
        if (isSecond) direction = PositionCheck.Turned(direction, RandomSource.Range(0, 2) == 0 ? -SAW_ANGLE : SAW_ANGLE);
        // The direction is fixed now, half a second before the saw runs, so a hero who moves in
        // between is out of its line.
        return AbstractAttack.CreateStopped<Attack_DarkHookSaw>(new(GetAttackInfo(translation: 4000, duration: 4, size: 1), Boss.Position, direction, Boss.Object, SCENARIO_SCENE));
    }

    private AbstractAttack? CreatePotion()
    {
        var potion = AbstractAttack.Create<Attack_DarkHookExplosivePotion>();
        // Only shows the potion at the boss. Its attack data and target are given in Throw.
        potion.Alive()?.SetInitialPositionAndAnimate(Boss.Position);
        return potion;
    }

    private void Release(AudioID sound)
    {
        PlayAudio(sound);
        // Potions take their aim only now: the first at the hero, the second near him. A saw runs
        // only if this boss still owns it.
        for (int i = 0; i < mHeldAttacks.Count; i++)
        {
            if (mHeldAttacks[i] is Attack_DarkHookExplosivePotion potion) Throw(potion, i == 0 ? Hero.Position : FindSpotNearHero());
            else if (mHeldAttacks[i].Owner == Boss.Object) mHeldAttacks[i].Run();
        }
        // Must come before the report below: if that ends the state, deactivation would remove the
        // attacks just thrown.
        mHeldAttacks.Clear();
        // The last thrower of a wave waits a second before it reports; the others report at once.
        if (Leader.IsTheLastBossAttack) After(POS_ALL_ATTACK_DELAY, Boss.OnFinishThrowBladeLureOrBomb);
        else Boss.OnFinishThrowBladeLureOrBomb();
    }

    private void Throw(Attack_DarkHookExplosivePotion potion, Vector3 target) => potion.ConfigureAndRun(
        new(GetAttackInfo(translation: 0, duration: 0, size: 2), Boss.Position, Boss.GetNormalizedDirectionToMainCharIgnoringY(), Boss.Object, SCENARIO_SCENE, target));

    /// <summary>The last try counts, on ground or not.</summary>
    private Vector3 FindSpotNearHero()
    {
        Boss.TryFindGroundAroundHero(BOMB_DISTANCE, out var spot, MAX_ATTEMPTS_TO_FIND_VALID_POSITION);
        return spot;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        // Matters only when the state ends before the throw, as the list is empty afterwards.
        // Attacks that are already gone are passed over.
        foreach (var attack in mHeldAttacks) attack.Alive()?.Remove(forceRemove: true);
        mHeldAttacks.Clear();
    }

    /// <summary>
    /// A transition to its own type runs the state again from the start for the next wave, without
    /// a move to another state first.
    /// </summary>
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.BossReadyToAttackFromTheShadow ? new(GetType()) : base.Answer(message, pack);
}
