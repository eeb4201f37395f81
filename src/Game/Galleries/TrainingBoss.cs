/*
 * Stands in for a real boss in an arena. Messages enter through SendStateMessage, which notes the
 * arena's in Heard before the base handles them; AnswerArena then picks the standing state for
 * StartBattle and the posing state for the others. In the diver's arena the first defeat runs the
 * middle steps instead of the base's ending, and StartSecondPhase sets the flag that lets the
 * second defeat through.
 */
using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>Does the least that an arena asks of a boss: he answers each of its messages with a pose, and stands to be hit. Diver's arena has him beaten twice.</summary>
public sealed class TrainingBoss : AbstractBoss, ITwoPhaseBoss
{
    /// <summary>
    /// Decides in OnBeaten whether a defeat in the diver's arena is the first or the final one.
    /// </summary>
    private bool mIsInSecondPhase;

    /// <summary>The arena's messages so far.</summary>
    public List<eStateMachineMessage> Heard { get; } = [];

    /// <summary>Seconds until he answers the arena.</summary>
    public float PoseTime { get; set; } = 0.5f;

    public override AudioID GetAudioID_Aggro => AudioID.Default;
    public override AudioID GetAudioID_Death => AudioID.Default;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Big };

    public override Type GetInitialState() => typeof(GenericBossState_WaitingForCinematic);

    protected override IReadOnlyList<Type> GetCharacterStates() =>
        [typeof(GenericBossState_WaitingForCinematic), typeof(TrainingBossState_Posing), typeof(TrainingBossState_Standing), typeof(GenericEnemyState_Dead)];

    /// <summary>
    /// The flag and the full life come before StartBattle, so that he is ready for the second fight
    /// when the message puts him back into the standing state.
    /// </summary>
    public void StartSecondPhase()
    {
        mIsInSecondPhase = true;
        RestoreLife();
        SendStateMessage(StartBattle);
    }

    public override void SendStateMessage(eStateMachineMessage message, AbstractCharacterStateDataPack? dataPack = null)
    {
        // Noted before the base acts, so Heard keeps the order of arrival even if handling one
        // message sends another.
        if (IsArenaMessage(message)) Heard.Add(message);
        base.SendStateMessage(message, dataPack);
    }

    protected override Transition AnswerArena(eStateMachineMessage message) => message == StartBattle ? GoTo<TrainingBossState_Standing>() : GoTo<TrainingBossState_Posing>();

    protected override void OnBeaten()
    {
        if (Arena is Puzzle_ChallengeRoom_BossDiver diver && !mIsInSecondPhase) diver.CreateAndExecuteMiddleSteps();
        else base.OnBeaten();
    }
}

public sealed class TrainingBossState_Posing(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;
    /// <summary>
    /// The cast ties this state to TrainingBoss; another enemy that used it would fail here.
    /// </summary>
    protected override float GetStepDuration() => ((TrainingBoss)mEnemy).PoseTime;
}

public sealed class TrainingBossState_Standing(Character character) : AbstractEnemyState(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;

    /// <summary>
    /// Only damage gets the base state's answer; any other message that reaches this method changes
    /// nothing.
    /// </summary>
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == TookDamage ? base.Answer(message, pack) : Transition.None;
}
