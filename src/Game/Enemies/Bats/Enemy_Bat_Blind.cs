using vorel.Corvane.Characters;
using static AbstractAttackInfo;

/// <summary>Blind bat: charges like any bat, and now and then whitens the whole screen.</summary>
[PoolElementDescriptor("bat-blind", 2, MapRegion.DarkForest)]
public class Enemy_Bat_Blind : Enemy_Bat_Regular
{
    protected override Type Tier => typeof(Tier3);
    protected override int Life => DifficultyManager.INSTANCE.EnemyLife_Small_VeryWeak;

    protected override IReadOnlyList<Type> GetCharacterStates() => [.. GetDefaultBatStates(), .. GetSpecificBatStates()];

    protected static IReadOnlyList<Type> GetDefaultBatStates() =>
    [
        typeof(BatBlindState_Idle), typeof(BatBlindState_Aggressive), typeof(BatBlindState_Patrolling), typeof(BatBlindState_DamageStagger), typeof(BatBlindState_FishingStun),
        typeof(BatBlindState_WaitAndDecide), typeof(BatBlindState_Surrounding),
    ];

    protected virtual IReadOnlyList<Type> GetSpecificBatStates() =>
        [typeof(BatBlindState_PreAttack), typeof(BatBlindState_Attack), typeof(BatBlindState_DamagePause), typeof(GenericEnemyState_Dead), typeof(BatBlindState_Flash)];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneOutsideMinRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());
}

/// <summary>Blind bat of a challenge: it flashes, and never charges.</summary>
public sealed class Enemy_Bat_Blind_Challenge : Enemy_Bat_Blind
{
    protected override Type Tier => typeof(Tier1);
    protected override int Life => 100;

    protected override IReadOnlyList<Type> GetSpecificBatStates() => [typeof(BatBlindState_DamagePause), typeof(GenericEnemyState_Dead), typeof(BatBlindState_Flash)];
}

// ---- the states of a bat whose looks change with them

public sealed class BatBlindState_Idle(Character character) : GenericEnemyState_Idle(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class BatBlindState_Aggressive(Character character) : BatState_Aggressive(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class BatBlindState_Patrolling(Character character) : BatState_Patrolling(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class BatBlindState_WaitAndDecide(Character character) : BatState_WaitAndDecide(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class BatBlindState_Surrounding(Character character) : BatState_Surrounding(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class BatBlindState_DamageStagger(Character character) : GenericEnemyState_DamageStagger_WaitAndDecideFollowUp(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class BatBlindState_FishingStun(Character character) : GenericEnemyState_FishingStun_WaitAndDecideFollowUp(character)
{
    protected override bool HasSpriteToChange() => true;
}

public class BatBlindState_DamagePause(Character character) : GenericEnemyState_DamagePause(character)
{
    protected override bool HasSpriteToChange() => true;
}

public class BatBlindState_PreAttack(Character character) : BatState_PreAttack(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class BatBlindState_Attack(Character character) : BatState_Attack(character)
{
    protected override bool HasSpriteToChange() => true;
}

/// <summary>The flash comes however the warning ends, also by a hit. Of several bats at once only one is seen: more than three flashes a second can hurt people.</summary>
public sealed class BatBlindState_Flash(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    private const float BETWEEN_FLASHES = 0.5f;                  // seconds, at least

    private static double sNextFlash;

    static BatBlindState_Flash() => ProcessState.OnReset(() => sNextFlash = 0);

    public override int MinRange => 0;
    public override AggroCategories AggroCategory => AggroCategories.Support;

    protected override string GetAnimationName() => "Flash";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Bat_Blind_PreFlash;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_WaitAndDecide>();

    protected override void OnStateDeactivated_Overridable()
    {
        if (mEnemy.LifetimeController.CurrentState == ObjectLifetimeState.Activated && !LoadingManager.IsLoading)
        {
            AudioManager.Play(AudioID.Enemies_DarkForest_Bat_Blind_Flash, mEnemy.Position);
            if (Clock.UnscaledNow >= sNextFlash) Whiten();
        }
        base.OnStateDeactivated_Overridable();
    }

    private static void Whiten()
    {
        sNextFlash = Clock.UnscaledNow + BETWEEN_FLASHES;
        AbstractFadeView.CreateAndShow<WhiteFadeView>(AbstractFadeView.Mode.FadeOut, withSaveSymbol: false);
    }
}

/// <summary>Fire bat: its life ends in one explosion, at the end of its charge or after a killing hit. Only the second leaves drops.</summary>
[PoolElementDescriptor("bat-fire", 6, MapRegion.Desert)]
public sealed class Enemy_Bat_Fire : Enemy_Bat_Blind
{
    [Content("how near to the hero a charge explodes; units, squared")] public float RangeValue { get; private set; } = 90 * 90;

    public bool ExcludeDrop { get; set; }

    protected override Type Tier => typeof(Tier4);
    protected override int Life => DifficultyManager.INSTANCE.EnemyLife_Small_Regular;
    protected override bool CanDropItems() => !ExcludeDrop;

    public override HookInteractionStates GetCurrentHookInteractionState() => IsDying ? HookInteractionStates.Ignore : HookInteractionStates.Attach;

    protected override IReadOnlyList<Type> GetSpecificBatStates() =>
        [typeof(BatFireState_PreAttack), typeof(BatFireState_Attack), typeof(BatFireState_Dead), typeof(BatFireState_Dying), typeof(BatFireState_DamagePause)];
}

public sealed class StateDataPack_BatFire_Dead(bool killedHimself) : AbstractCharacterStateDataPack
{
    public bool KilledHimself { get; } = killedHimself;
}

public sealed class BatFireState_PreAttack(Character character) : BatBlindState_PreAttack(character)
{
    protected override void PlayEnterSound() => PlayAudio(EnterSound, AudioID.Enemies_Desert_Bat_Fire_PreAttack);

    protected override Vector3? FindTarget() => IfValid(Hero.Position) ?? base.FindTarget();
}

public sealed class BatFireState_Attack(Character character) : BatState_Attack(character)
{
    protected override bool HasSpriteToChange() => true;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<BatFireState_Dead>();
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_BatFire_Dead(killedHimself: true);

    protected override void StateUpdate_Overridable()
    {
        if (Vector3.DistanceSquared(mEnemy.Position, Hero.Position) <= ((Enemy_Bat_Fire)mEnemy).RangeValue) Send(eStateMachineMessage.WaitTimeFinished, GetDatapackToSendOnWaitTimeFinished());
        else base.StateUpdate_Overridable();
    }
}

public sealed class BatFireState_DamagePause(Character character) : BatBlindState_DamagePause(character)
{
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.Died ? GoTo<BatFireState_Dying>() : base.Answer(message, pack);
}

/// <summary>Burns for a moment: time to get away.</summary>
public sealed class BatFireState_Dying(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "PreDeathFire";
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Bat_Fire_Dying;
    public override bool IsHitInvulnerable() => true;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<BatFireState_Dead>();
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_BatFire_Dead(killedHimself: false);

    protected override void PlayEnterSound()
    {
        StopAudio();
        base.PlayEnterSound();
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.WaitTimeFinished ? base.Answer(message, pack) : Transition.None;
}

public sealed class BatFireState_Dead(Character character) : GenericEnemyState_Dead(character)
{
    private readonly AttackInfo_Enemy mExplosion = new(DazeTypes.Knockdown, Interactors.BombInteractor, Interactors.BrokenRockInteractor, Interactors.PropInteractor, Interactors.CutBushInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 2, AttackDuration = 0.25f, TierType = typeof(Tier3),
    };

    public override bool IsHitInvulnerable() => true;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        var place = mEnemy.Position;
        AudioManager.Play(AudioID.Attack_Explosion, place);
        ((Enemy_Bat_Fire)mEnemy).ExcludeDrop = dataPack is StateDataPack_BatFire_Dead { KilledHimself: true };
        base.OnStateActivated_Overridable(dataPack);
        // Without an owner: the attacks of a dead enemy end with it, and never kill.
        AbstractAttack.Create<Attack_BombExplosion>(
            new AttackDataPack_Bomb(mExplosion, place, Vector3.Zero, null, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE, CustomCameraShake.Properties.BIG_EXPLOSION_SHAKE));
    }
}
