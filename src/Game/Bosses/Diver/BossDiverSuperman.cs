using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

// Diver's flying charge: he appears at one side of the arena, lines up with the hero, and crosses it. The next charge goes the other way.

public sealed class BossDiverState_EnterSuperman(Character character) : AbstractBossDiverState_Teleport(character)
{
    protected override Vector3 Destination => Boss.SupermanStartingOnRight ? Boss.SupermanRightPosition : Boss.SupermanLeftPosition;
    protected override void OnArrived() => Boss.SupermanAttackCount = 0;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_PreSuperman);
}

/// <summary>In the air: he faces the far side, and can't be hit.</summary>
public abstract class AbstractBossDiverState_Flying(Character character) : AbstractEnemyState(character)
{
    protected Boss_Diver Boss => (Boss_Diver)mEnemy;
    /// <summary>1 eastwards, -1 westwards.</summary>
    protected int Heading => Boss.SupermanStartingOnRight ? -1 : 1;

    public override bool IsHitInvulnerable() => true;
    protected override bool GetShouldLoopAnimation() => true;
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => Boss.LookTo(Vector3.UnitX * Heading);
}

public sealed class BossDiverState_PreSuperman(Character character) : AbstractBossDiverState_Flying(character)
{
    private const float SEARCHING_PLAYER_Z_SPEED = 520;          // units a second
    private const float IN_LINE_WITHIN = 10, AIM_LINE_X = 700, AIM_LINE_HEIGHT = 55;     // units
    private const float DELAY_BEFORE_RUN = 0.35f;                // seconds

    /// <summary>Diver is about to set off along this line.</summary>
    public bool HasReachPlayerPosition { get; private set; }

    protected override string GetAnimationName() => "PreSuperman";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_PreAttackSuperman;
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => HasReachPlayerPosition = false;

    public override void StateFixedUpdate()
    {
        if (HasReachPlayerPosition) return;
        float step = SEARCHING_PLAYER_Z_SPEED * Clock.FIXED_DELTA;
        Boss.Move(new(0, 0, Math.Clamp(Hero.Position.Z - Boss.Position.Z, -step, step)));
        if (MathF.Abs(Hero.Position.Z - Boss.Position.Z) > IN_LINE_WITHIN) return;
        HasReachPlayerPosition = true;
        ParticleRetriever.Emit(ParticleAlias.LineAim, new(AIM_LINE_X, AIM_LINE_HEIGHT, Boss.Position.Z));
        After(DELAY_BEFORE_RUN, () => Send(OnAimCharacterInSuperman));
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == OnAimCharacterInSuperman ? GoTo<BossDiverState_Superman>() : base.Answer(message, pack);
}

/// <summary>Its attack is a trap's, so it also shatters his own thorned crystals.</summary>
public sealed class BossDiverState_Superman(Character character) : AbstractBossDiverState_Flying(character)
{
    private const float XZ_SPEED = 3000;                         // units a second

    private readonly AttackInfo_Enemy mAttackInfo = Boss_Diver.CreateSpellInfo();
    private Attack_Superman? mAttack;

    protected override string GetAnimationName() => "Superman";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_AttackSuperman;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mAttack = AbstractAttack.CreateStopped<Attack_Superman>(new(mAttackInfo, Boss.Position, default, Boss.Object, NewConstants.LayerNumbers.TRAP_ATTACK));
        mAttack.Alive()?.Object.SetParent(Boss.Object);
    }

    public override void StateFixedUpdate()
    {
        float rest = Heading * ((Boss.SupermanStartingOnRight ? Boss.SupermanLeftPosition : Boss.SupermanRightPosition).X - Boss.Position.X);
        float step = XZ_SPEED * Clock.FIXED_DELTA;
        Boss.Move(new(Heading * MathF.Min(rest, step), 0, 0));
        if (rest > step) return;
        Boss.SupermanStartingOnRight = !Boss.SupermanStartingOnRight;
        Boss.SupermanAttackCount++;
        Send(OnSupermanReachTargetX);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        mAttack.Alive()?.RemoveIfOwnedBy(Boss.Object);
        mAttack = null;
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message != OnSupermanReachTargetX ? base.Answer(message, pack)
        : Boss.SupermanAttackCount < DifficultyManager.INSTANCE.GetBoss_Diver_SupermanCharges() ? GoTo<BossDiverState_PreSuperman>()
        : GoTo<BossDiverState_LeaveSuperman>();
}

public sealed class BossDiverState_LeaveSuperman(Character character) : AbstractBossDiverState_Teleport(character)
{
    protected override Vector3 Destination => Boss.DiverTopPosition;
    protected override void OnStateDeactivated_Overridable() => Boss.OnSupermanFinished();
}
