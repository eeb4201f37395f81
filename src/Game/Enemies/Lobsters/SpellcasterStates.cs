using vorel.Corvane.Characters;
using vorel.Utils.Animations;
using static AbstractAttackInfo;

// The illusionist and his copies have the same states. Whenever he enters one, he orders them into the matching one.

internal static class SpellcasterOrders
{
    /// <summary>Does nothing for a copy.</summary>
    public static void OrderOwnCopies(this AbstractEnemy caster, Action<Enemy_Lobster_Spellcaster_Copy> order)
    {
        if (caster is Enemy_Lobster_Spellcaster_Ilusionist master) master.OrderCopies(order);
    }
}

// ---- moving and waiting

public sealed class LobstermanSpellcasterState_Idle(Character character) : GenericEnemyState_Idle(character)
{
    protected override Type GetStateToTransitionToOnCombatStarted() =>
        mEnemy is Enemy_Lobster_Spellcaster_Ilusionist master && !master.HasSplitted ? StateOf<LobstermanSpellcasterState_PreSplit>() : base.GetStateToTransitionToOnCombatStarted();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => mEnemy.OrderOwnCopies(copy => copy.StartIdleState());
}

public sealed class LobstermanSpellcasterState_Aggressive(Character character) : GenericEnemyState_Aggressive(character)
{
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.OrderOwnCopies(copy => copy.StartSurroundingState());
    }
}

public sealed class LobstermanSpellcasterState_Surrounding(Character character) : LobstermanState_Surrounding(character)
{
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.OrderOwnCopies(copy => copy.StartSurroundingState());
    }
}

public sealed class LobstermanSpellcasterState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        mEnemy is not Enemy_Lobster_Spellcaster_Ilusionist master ? StateOf<LobstermanSpellcasterState_Surrounding>()
        : master.CanWarp ? StateOf<LobstermanSpellcasterState_PreWarp>()
        : base.GetStateToTransitionToOnWaitTimeFinished();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.OrderOwnCopies(copy => copy.StartWaitAndDecideState());
    }
}

// ---- hit

public sealed class LobstermanSpellcasterState_Damage(Character character) : GenericEnemyState_DamageStagger_WaitAndDecideFollowUp(character)
{
    protected override bool HasSpriteToChange() => true;

    // A copy reels on the spot: only the end of a knockback ends this state.
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) =>
        base.OnStateActivated_Before_Overridable(dataPack as StateDataPack_Enemy_DamageInfo ?? new(Vector3.Zero, new AttackInfo_Enemy(DazeTypes.Knockdown), killed: false));

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => mEnemy.OrderOwnCopies(copy => copy.StartStaggerState(null));
}

public sealed class LobstermanSpellcasterState_Death(Character character) : GenericEnemyState_Dead(character)
{
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mEnemy.OrderOwnCopies(copy => copy.OnDeath());           // first: he takes them away unseen when he leaves the world
        base.OnStateActivated_Overridable(dataPack);
    }
}

// ---- attacks: the master's token serves for all

public sealed class LobstermanSpellcasterState_AttackingMelee : AbstractEnemyState_Attacking_Melee<Attack_Slash>
{
    public LobstermanSpellcasterState_AttackingMelee(Character character) : base(character) => UseAggroAllocation = character is Enemy_Lobster_Spellcaster_Ilusionist;

    public override int MaxRange => 200;                         // units
    protected override string GetAnimationName() => "AttackBackArm";
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Mage_PreMeleeAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int GetCreateAttackFrame() => 53;
    protected override MovementData CreateMovementData() => new(this, startFrame: 43, numberOfFrames: 10, translation: 40, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 50, AttackDuration = 0.2f, DistanceOfOwner = 180 };

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.OrderOwnCopies(copy => copy.StartMeeleAttack());
    }
}

/// <summary>A ball of magic swells on the staff, and then follows the hero.</summary>
public sealed class LobstermanSpellcasterState_AttackingRanged : AbstractEnemyState_Attacking_Ranged<Attack_Projectile_LobsterMage>
{
    private const int CREATE_ATTACK_FRAME = 130, SWELL_FRAME = 132, RUN_ATTACK_FRAME = 155;
    private const float TIME_TO_LARGEST = 0.3f, SCALE_ANIMATION_DURATION = 0.5f;             // seconds

    public LobstermanSpellcasterState_AttackingRanged(Character character) : base(character) => UseAggroAllocation = character is Enemy_Lobster_Spellcaster_Ilusionist;

    public override int MinRange => 150;                         // units
    public override AggroCategories AggroCategory => AggroCategories.Lobster_Projectile;
    protected override string GetAnimationName() => "Spell";
    protected override bool HasSpriteToChange() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Mage_PreSpellAttack;
    protected override int GetCreateAttackFrame() => CREATE_ATTACK_FRAME;
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() => [new(SWELL_FRAME, Swell), new(RUN_ATTACK_FRAME, Launch)];
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, AttackDuration = 4, StartStopped = true };

    protected override AttackDataPack GetAttackDataPack() =>
        new(mAttackInfo, ProjectileExitPosition, (Hero.Position - ProjectileExitPosition).NormalizedIgnoringY(), mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.OrderOwnCopies(copy => copy.StartRangedAttack());
    }

    private void Swell()
    {
        if (!Attack) return;
        var swelling = new GameobjectAbsoluteScaleAnimation([TIME_TO_LARGEST, SCALE_ANIMATION_DURATION], [new Vector3(2), Vector3.One], new Vector3(0.5f), loop: false);
        CodeAnimationManager.Instance.ActivateAnimation(swelling, [Attack.Object]);
    }

    private void Launch()
    {
        if (!Attack) return;
        Attack.Run();
        PlayAudio(AudioID.Enemies_Desert_Lobster_Mage_SpellCast);
        ParticleRetriever.Emit(ParticleAlias.ChargedSpecialAttack, Attack.Object.Position);
        Attack = null;                                           // no longer his to take back
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        RemoveAttack();
    }
}
