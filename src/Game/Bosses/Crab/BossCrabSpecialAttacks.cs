using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static NewConstants.LayerNumbers;

// The King Crab's five special attacks. Nothing hurts him during them, and after each he rises at the hero.

public abstract class AbstractBossCrabState_SpecialWindUp(Character character) : AbstractBossCrabState_Planned(character)
{
    public override bool IsHitInvulnerable() => true;
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
}

public abstract class AbstractBossCrabState_SpecialEnd(Character character) : AbstractBossCrabState_Planned(character)
{
    public override bool IsHitInvulnerable() => true;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_Dig);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => Crab.PlanToRiseAtHero();
}

/// <summary>Lines ahead, behind, north and south, and along the four diagonals.</summary>
public sealed class BossCrabState_CardinalAttack : AbstractBossCrabState_GroundLines
{
    private const int FRAME_FIRST_ATTACK = 193, FRAME_SECOND_ATTACK = 237, FRAME_THIRD_ATTACK = 298, FRAME_FOURTH_ATTACK = 350;
    private const int FRAMES_BEFORE_FIRST_AND_SECOND_ATTACK_TO_PLAY_AUDIO = 8, FRAMES_BEFORE_THIRD_AND_FOURTH_ATTACK_TO_PLAY_AUDIO = 33;

    public BossCrabState_CardinalAttack(Character character) : base(character) => mLookToMainCharOnStateActivated = false;

    public override bool IsHitInvulnerable() => true;

    protected override string GetAnimationName() => "CardinalAttack";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_PreCardinalAttack;
    protected override int GetCreateAttackFrame() => FRAME_FIRST_ATTACK;
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
    protected override int? TryGetFrameToHideAttackWarningAt() => 186;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_Dig);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => Crab.PlanToRiseAtHero();

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
    [
        .. Wave(FRAME_FIRST_ATTACK, FRAMES_BEFORE_FIRST_AND_SECOND_ATTACK_TO_PLAY_AUDIO, () => SendLines(Forward)),
        .. Wave(FRAME_SECOND_ATTACK, FRAMES_BEFORE_FIRST_AND_SECOND_ATTACK_TO_PLAY_AUDIO, () => SendLines(-Forward)),
        .. Wave(FRAME_THIRD_ATTACK, FRAMES_BEFORE_THIRD_AND_FOURTH_ATTACK_TO_PLAY_AUDIO, () => SendLines(Vector3.UnitZ, -Vector3.UnitZ)),
        .. Wave(FRAME_FOURTH_ATTACK, FRAMES_BEFORE_THIRD_AND_FOURTH_ATTACK_TO_PLAY_AUDIO, () => SendLines(new(1, 0, 1), new(1, 0, -1), new(-1, 0, 1), new(-1, 0, -1))),
    ];

    private FrameStampedAction[] Wave(int frame, int shoutFrames, Action sendLines) =>
        [new(frame - shoutFrames, () => PlayAudio(AudioID.Boss_Swamp_Crab_CardinalAttack)), new(frame, PlayImpact), new(frame, sendLines)];

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mLookToMainCharOnUpdate = false;
    }
}

// ---- two lines that follow the hero

public sealed class BossCrabState_PreFollowAttack(Character character) : AbstractBossCrabState_SpecialWindUp(character)
{
    protected override string GetAnimationName() => "FollowerAttack";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_PreFollowAttack;
    protected override int? TryGetFrameToHideAttackWarningAt() => 120;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_FollowAttack);
}

public sealed class BossCrabState_FollowAttack : AbstractBossCrabState_GroundLines
{
    private const int FRAMES_TO_STOP_BEFORE_ATTACK_COMPLETED = 40;

    private SoundHandle mAudioFollowAttack;

    public BossCrabState_FollowAttack(Character character) : base(character) => mLookToMainCharOnStateActivated = false;

    protected override uint NumberOfAttacks => 30;
    protected override float TimeBetweenAttacks => 0.24f;
    protected override Character WhoFollow => Hero;

    public override bool IsHitInvulnerable() => true;

    protected override string GetAnimationName() => "FollowerLoop";
    protected override bool GetShouldLoopAnimation() => true;
    protected override int GetCreateAttackFrame() => 42;
    protected override float GetTargetTime() => ConvertFrameToSeconds(GetCreateAttackFrame() - FRAMES_TO_STOP_BEFORE_ATTACK_COMPLETED) + NumberOfAttacks * TimeBetweenAttacks;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GetCreateAttackFrame(), () => SendLines(-Vector3.UnitX, Vector3.UnitX))];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_PosFollowAttack);
    protected override void PlayEnterSound() => mAudioFollowAttack = AudioManager.Play(AudioID.Boss_Swamp_Crab_FollowAttack, mEnemy.Position);

    protected override void OnStateDeactivated_Overridable()
    {
        mAudioFollowAttack.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        base.OnStateDeactivated_Overridable();
    }
}

public sealed class BossCrabState_PosFollowAttack(Character character) : AbstractBossCrabState_SpecialEnd(character)
{
    protected override string GetAnimationName() => "FollowerEnd";
}

// ---- three rings

public sealed class BossCrabState_PreRadialAttack(Character character) : AbstractBossCrabState_SpecialWindUp(character), IAttackRepeat
{
    public int GetSequenceAttackCounts() => 3;

    protected override string GetAnimationName() => "SpecialRadialPre";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_PreRadialAttack;
    protected override int? TryGetFrameToHideAttackWarningAt() => 60;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_RadialAttack);
}

public sealed class BossCrabState_RadialAttack : AbstractBossCrabState_Strike<Attack_Shockwave>
{
    public BossCrabState_RadialAttack(Character character) : base(character) => mLookToMainCharOnStateActivated = false;

    public override bool IsHitInvulnerable() => true;

    protected override string GetAnimationName() => "SpecialRadialLoop";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_RadialAttack;
    protected override int GetCreateAttackFrame() => 42;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GetCreateAttackFrame(), CreateAttack)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => IsLastOfPlan ? typeof(BossCrabState_PosRadialAttack) : typeof(BossCrabState_RadialAttack);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, AttackInitialSize = 0.5f, AttackEndSize = 3.5f, AttackDuration = 1 };

    protected override AttackDataPack GetAttackDataPack() => new AttackDataPack_Shockwave(
        mAttackInfo, mEnemy.Position.RemoveY(), default, mEnemy.Object, ENEMY_ATTACK, "ShockwaveKingCrab", AudioID.Boss_Swamp_Crab_ShockwaveRepercurssion);
}

public sealed class BossCrabState_PosRadialAttack(Character character) : AbstractBossCrabState_SpecialEnd(character)
{
    protected override string GetAnimationName() => "SpecialRadialEnd";
}

/// <summary>Strews the field with bubbles that trap the hero.</summary>
public sealed class BossCrabState_BubbleAttack : AbstractBossCrabState_SpecialEnd
{
    private const int NUMBER_OF_BUBBLES = 20, NUMBER_ATTEMPTS_BUBBLE_DESTINY = 5, FRAME_START_BUBBLING = 141, TOTAL_INTERVAL_FRAME_SHOT_BUBBLE = 39;
    private const float BUBBLE_VELOCITY = 800;                   // units a second

    public BossCrabState_BubbleAttack(Character character) : base(character) => mLookToMainCharOnStateActivated = true;

    protected override string GetAnimationName() => "Bubbles";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_PreBubbleAttack;
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
    protected override int? TryGetFrameToHideAttackWarningAt() => FRAME_START_BUBBLING;

    protected override List<FrameStampedAction> GetFrameStampedActions()
    {
        List<FrameStampedAction> actions = [];
        for (int i = 1; i <= NUMBER_OF_BUBBLES; i++) actions.Add(new(FRAME_START_BUBBLING + i * TOTAL_INTERVAL_FRAME_SHOT_BUBBLE / NUMBER_OF_BUBBLES, Blow));
        return actions;
    }

    private void Blow()
    {
        var exit = Crab.AttackBubbleExit.Position;
        SpawnerManager.SpawnProp<Puzzle_TrappingBubble>(exit)?.InitializeBubbleToAttack(PickDestination(), BUBBLE_VELOCITY);
        AudioManager.Play(AudioID.Puzzle_SpawnerBubble_Spit, exit);
    }

    private Vector3 PickDestination()
    {
        var place = Crab.QuadRanges.TryGetValidPositionRandom();
        for (int i = 1; i < NUMBER_ATTEMPTS_BUBBLE_DESTINY && mEnemy.VerifyPathIsValid(place) == PathStatus.Invalid; i++) place = Crab.QuadRanges.TryGetValidPositionRandom();
        return place;
    }
}

// ---- three claws from below

/// <summary>Strikes where the hero stood when its warning began.</summary>
public class BossCrabState_ClawAttack : AbstractBossCrabState_Strike<Attack_ClawAttack>
{
    private ParticleEmitter? mHeave;
    private SoundHandle mAudioPreRisingAttack;

    public BossCrabState_ClawAttack(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    protected virtual int FrameToShowWarning => 10;
    protected virtual int FrameToHideWarning => 40;

    public override bool IsHitInvulnerable() => true;

    protected override int? TryGetFrameToShowAttackWarningAt() => FrameToShowWarning;
    protected override int? TryGetFrameToHideAttackWarningAt() => FrameToHideWarning;
    protected override int GetCreateAttackFrame() => FrameToHideWarning;
    protected override float GetTargetTime() => ConvertFrameToSeconds(FrameToHideWarning + 1);
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() => [new(FrameToShowWarning, MoveUnderHero)];
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown) { BaseDamage = 100, AttackDuration = 1.5f };
    protected override AttackDataPack GetAttackDataPack() => new(mAttackInfo, mEnemy.Position.RemoveY(), default, Crab.AttackColliderParent, ENEMY_ATTACK);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => IsLastOfPlan ? typeof(BossCrabState_WaitBuriedInGround) : typeof(BossCrabState_ClawAttack);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => IsLastOfPlan ? Crab.PlanToRiseAtHero() : Plan;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        Crab.SetBuried(true);
        base.OnStateActivated_Overridable(dataPack);
    }

    private void MoveUnderHero()
    {
        mEnemy.Position = Hero.Position.RemoveY();
        mAudioPreRisingAttack = AudioManager.Play(AudioID.Boss_Swamp_Crab_PreRiseClawAttack, mEnemy.Position);
        mHeave = ParticleRetriever.Emit(ParticleAlias.PreRisingAttack, mEnemy.Position);
        if (mHeave) mHeave.Loops = true;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        mAudioPreRisingAttack.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        Crab.SetBuried(false);
        if (mHeave) mHeave.Loops = false;
        mHeave = null;
    }
}

public sealed class BossCrabState_ClawAttackFirst(Character character) : BossCrabState_ClawAttack(character), IAttackRepeat
{
    protected override int FrameToShowWarning => 0;
    protected override int FrameToHideWarning => 60;

    public int GetSequenceAttackCounts() => 3;
}
