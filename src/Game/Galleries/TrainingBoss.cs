using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>A big warrior who does the least that an arena asks of a boss: he answers each of its messages with a pose. Diver's arena has him beaten twice.</summary>
public sealed class TrainingBoss : Enemy_VovOza_Melee_Big, ITwoPhaseBoss
{
    private bool mIsInSecondPhase;

    /// <summary>The arena's messages so far.</summary>
    public List<eStateMachineMessage> Heard { get; } = [];

    public override Type GetInitialState() => typeof(TrainingBossState_Posing);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [.. base.GetStates_CharacterSpecific(), typeof(TrainingBossState_Posing)];

    public void StartSecondPhase()
    {
        mIsInSecondPhase = true;
        RestoreLife();
        SendStateMessage(StartBattle);
    }

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message is not (>= ReadyForIntroAnimation1 and <= ReadyForMiddleAnimation2)) return base.GetDefaultStateMachineTransition(message, pack);
        Heard.Add(message);
        return message switch
        {
            StartBattle => GoTo<AbstractEnemyState_Aggressive>(),
            EndBattle => GoTo<GenericEnemyState_Dead>(),
            _ => GoTo<TrainingBossState_Posing>(),
        };
    }

    protected override Transition TryGetDefaultStateToTransisitonToOnTookDamage(StateDataPack_Enemy_DamageInfo? hit)
    {
        if (hit is not { Killed: true }) return Transition.None;
        var arena = FindAbove<Puzzle_ChallengeRoom_Boss>()!;
        if (arena is Puzzle_ChallengeRoom_BossDiver diver && !mIsInSecondPhase) diver.CreateAndExecuteMiddleSteps();
        else arena.CreateAndExecuteEndSteps();
        return GoTo<TrainingBossState_Posing>();
    }
}

public sealed class TrainingBossState_Posing(Character character) : AbstractEnemyState(character)
{
    private const float POSE_TIME = 0.5f;                        // seconds

    protected override string GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        if (dataPack is StateDataPack_Enemy_BossIntroInfo step) After(POSE_TIME, step.Callback);
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message is >= ReadyForIntroAnimation1 and <= ReadyForMiddleAnimation2 ? base.Answer(message, pack) : Transition.None;
}
